import { beforeEach, expect, test, vi } from 'vitest'
import { FakeBridge } from '../../../test/page/fake-bridge.ts'
import { DEFAULT_PRONUNCIATION_CONFIG, presentFilmOf } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { testJob, testScene } from '../store/test-studio.ts'
import { runOrStopStudioBatch } from './batch-run.ts'
import { takeNewPronunciation } from './stale-narrations.ts'

const opened = useLumetraStore.getState()
const studio = useLumetraStore.getState
const [plain, changed] = [DEFAULT_PRONUNCIATION_CONFIG, { ...DEFAULT_PRONUNCIATION_CONFIG, entries: [] }]
/** The letters stand in many words, of which only one is read by the dictionary. */
const matches = (narration: string) => narration.toLowerCase().includes('th')
let bridge: FakeBridge

const fileFilm = (jobId: string) => {
  const filmContents = presentFilmOf(studio().getProject(jobId)!)
  const film = { outputPath: `/${jobId}.mp4`, filmContents }
  studio().updateQueueJobProgress({ jobId, status: 'done', progress: 100, ...film })
}
const statuses = () => studio().queue.map(({ id, status }) => `${id} ${status}`)

beforeEach(() => {
  bridge = new FakeBridge({
    previewPronunciationDict: ({ text, config }) => {
      const output = config === changed ? text.replaceAll('TH', 'trường hợp') : text
      return { ok: true, input: text, output }
    },
  })
  vi.stubGlobal('window', { lumetraApi: bridge.api })
  useLumetraStore.setState({ ...opened, queue: [] })
  const lines = { city: 'Thành phố mưa.', case: 'Một TH khác.', new: 'Thêm một TH.' }
  for (const [id, line] of Object.entries(lines))
    studio().enqueueJob(testJob(id, { snapshot: { scenes: [testScene(`${id}-1`, line)] } }))
})

test('only films that sound different are made again, after all others, until they are read as before', async () => {
  for (const id of ['city', 'case']) fileFilm(id)
  studio().selectQueueJobForEditing('city')
  expect(await takeNewPronunciation(plain, changed, matches)).toMatchObject({ films: 1 })
  expect(statuses()).toEqual(['city done', 'case idle', 'new idle'])
  bridge.answer('runBatchQueue', ({ jobs }) => {
    expect(jobs.map(({ id }) => id)).toEqual(['new', 'case'])
    throw new Error('Dừng.')
  })
  await runOrStopStudioBatch()
  expect(studio().statusToast?.message).toBe('Lỗi Batch: Dừng.')

  expect(await takeNewPronunciation(changed, plain, matches)).toMatchObject({ films: 0 })
  expect(statuses()).toEqual(['city done', 'case done', 'new idle'])
})

test('a film that is being made in the old reading waits again as soon as it is there', async () => {
  studio().setBatchRunning(true)
  studio().updateQueueJobProgress({ jobId: 'case', status: 'rendering', progress: 70 })
  await takeNewPronunciation(plain, changed, matches)
  fileFilm('case')
  await vi.waitFor(() => expect(statuses()).toContain('case idle'))
  fileFilm('case')
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(statuses()).toContain('case done')
})
