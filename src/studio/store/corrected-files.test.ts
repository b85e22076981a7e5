import { expect, it } from 'vitest'
import { presentFilmOf } from '../../shared/index.ts'
import { openTestStudio, testAsset, testJob, testScene } from './test-studio.ts'

const clip = (duration: number) =>
  testAsset('/Hàng Mới.mp4', { id: `measured-${duration}`, duration, sizeBytes: duration * 1000 })

it('a clip that was corrected under its old name is shown to its new end, in a new film', () => {
  const studio = openTestStudio()
  studio.now.addBatchVideoFiles([clip(10)])
  const { id } = studio.now.queue[0]!
  studio.now.fileExport(id, { ok: true, outputPath: '/phim.mp4' }, presentFilmOf(studio.now))
  studio.now.addBatchVideoFiles([clip(10)])
  studio.wait(3000)
  studio.now.setVoiceSpeed(1.2)
  studio.now.fileExport(id, { ok: true, outputPath: '/phim 2.mp4' }, presentFilmOf(studio.now))

  studio.now.takeCorrectedFiles([clip(14)])
  const lengths = () => studio.now.queue.map((job) => job.mediaDurationSec)
  const shown = () => studio.now.scenes.map(({ inSec, outSec }) => [inSec, outSec])
  expect([lengths(), shown()]).toEqual([[14, 14], [[0, 14]]])
  expect(studio.now.queue[0]).toMatchObject({ status: 'idle', outputPath: '/phim 2.mp4' })
  expect(studio.now.assets).toEqual([{ ...clip(14), id: 'measured-10' }])

  studio.now.undo()
  expect([lengths(), shown(), studio.now.queue[0]!.status]).toEqual([[14, 14], [[0, 14]], 'idle'])
  studio.now.fileExport(id, { ok: true, outputPath: '/phim 3.mp4' }, presentFilmOf(studio.now))
  expect(studio.now.queue[0]!.status).toBe('done')
})

it.each([
  ['longer', 14, '0-14 2-5 6-9 4-10'],
  ['shorter', 8, '0-8 2-5 6-8 4-8'],
])('what she cut away from a clip stays away when its correction is %s', (_, duration, expected) => {
  const studio = openTestStudio()
  studio.now.addAssets([clip(10)], { autoAttachEmptyScenes: false })
  const shown = { mediaPath: clip(10).path, userTrimmed: true }
  studio.now.setScenes([
    testScene('whole', '', { ...shown, outSec: 10 }),
    testScene('middle', '', { ...shown, inSec: 2, outSec: 5 }),
    testScene('later', '', { ...shown, inSec: 6, outSec: 9 }),
    testScene('under a line', 'Áo lụa mới về.', { ...shown, inSec: 4, outSec: 10 }),
  ])
  studio.now.takeCorrectedFiles([clip(duration)])
  expect(studio.now.scenes.map(({ inSec, outSec }) => `${inSec}-${outSec}`).join(' ')).toBe(expected)
})

it('lines are read again when the recording was made anew whose voice reads them', () => {
  const studio = openTestStudio()
  studio.now.setCustomVoiceWavPath('/giọng tôi.wav')
  studio.now.setScenes([testScene('s', 'Chợ phiên họp từ sáng sớm.', { audioWavPath: '/1.wav' })])
  studio.now.takeCorrectedFiles([testAsset('/nhạc.mp3', { kind: 'audio' })])
  expect(studio.now.scenes[0]!.audioWavPath).toBe('/1.wav')
  studio.now.takeCorrectedFiles([testAsset('/giọng tôi.wav', { kind: 'audio' })])
  expect(studio.now.scenes[0]).not.toHaveProperty('audioWavPath')
})

it('the film of a photo waits for its correction, that of a logo stays finished', () => {
  const studio = openTestStudio()
  studio.now.enqueueJob(testJob('a'))
  studio.now.selectQueueJobForEditing('a')
  studio.now.updateStaticLogo({ enabled: true, logoPath: '/logo.png' })
  studio.now.setScenes([testScene('s', 'Chợ phiên họp từ sáng sớm.', { mediaPath: '/chợ.png' })])
  studio.now.fileExport('a', { ok: true, outputPath: '/a.mp4' }, presentFilmOf(studio.now))
  studio.now.setImageDataUrl('/logo.png', 'data:,old')
  studio.now.takeCorrectedFiles([testAsset('/logo.png')])
  expect([studio.now.queue[0]!.status, studio.now.imageDataUrlCache]).toEqual(['done', {}])
  studio.now.takeCorrectedFiles([testAsset('/chợ.png')])
  expect(studio.now.queue[0]!.status).toBe('idle')
})

it.each(['in a run', 'alone'])(
  'a film that is made %s while its photo is corrected waits to be made again',
  (how) => {
    const studio = openTestStudio()
    for (const id of ['a', 'b']) {
      studio.now.enqueueJob(testJob(id))
      studio.now.selectQueueJobForEditing(id)
      studio.now.setScenes([testScene(id, 'Chợ phiên họp từ sáng sớm.', { mediaPath: `/${id}.png` })])
    }
    const correct = (id: string) => studio.now.takeCorrectedFiles([testAsset(`/${id}.png`)])
    studio.now.setBatchRunning(how === 'in a run')
    const make = (id: string, meanwhile: () => void) => {
      const began = studio.now.getProject(id)!
      const filmContents = presentFilmOf(began)
      const film = { outputPath: `/${id}.mp4`, durationSec: 4 }
      if (how === 'in a run')
        studio.now.updateQueueJobProgress({ jobId: id, status: 'rendering', progress: 65 })
      meanwhile()
      if (how === 'alone') studio.now.fileExport(id, { ok: true, ...film }, filmContents, '1080p', began)
      else
        studio.now.updateQueueJobProgress({ jobId: id, status: 'done', progress: 100, filmContents, ...film })
      return studio.now.queue.find((job) => job.id === id)!.status
    }
    correct('a')
    expect([make('a', () => correct('b')), make('b', () => correct('b'))]).toEqual(['done', 'idle'])
    expect(make('b', () => {})).toBe('done')
  },
)
