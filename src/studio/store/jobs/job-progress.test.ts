import { describe, expect, it } from 'vitest'
import {
  type BatchJobUpdate,
  type DirectorResult,
  type ItemPreparation,
  prepareProject,
  presentFilmOf,
  type Scene,
} from '../../../shared/index.ts'
import { settingsOf } from '../settings-table.ts'
import { installOnlineVoices, openTestStudio, type TestStudio, testJob, testScene } from '../test-studio.ts'

const FIRST = 'Câu thứ nhất.'
const SECOND = 'Câu thứ hai.'

const voiced = (id: string, text: string): Scene =>
  testScene(id, text, { audioWavPath: `/${id}.wav`, measuredAudioSec: 2.5, estimatedDurationSec: 2.5 })

/** An article job that is open and whose batch has begun. */
function studioInBatch(...scenes: Scene[]): TestStudio {
  const studio = openTestStudio()
  studio.now.enqueueJob(testJob('a'))
  studio.now.selectQueueJobForEditing('a')
  if (scenes.length > 0) studio.now.setScenes(scenes)
  studio.now.syncActiveStudioToQueueJob()
  studio.now.setBatchRunning(true)
  return studio
}

const update = (studio: TestStudio, fields: Partial<BatchJobUpdate>): void =>
  studio.now.updateQueueJobProgress({ jobId: 'a', status: 'rendering', progress: 65, ...fields })

const rendered = [voiced('s0', FIRST), voiced('s1', SECOND)]

/** What a run made of an item: a script, and what goes with it. */
function prepared(fields: Partial<DirectorResult> = {}, more: ItemPreparation = {}): ItemPreparation {
  const result: DirectorResult = {
    ok: true,
    usedModel: 'gemini',
    projectTitle: 'Tin mới',
    suggestedSourceLabel: 'Báo Vùng Cao',
    suggestedDateBadge: '12/03',
    scenes: [testScene('s0', FIRST, { mediaPath: '/1.jpg' }), testScene('s1', SECOND)],
    ...fields,
  }
  return { script: { result }, ...more }
}

describe('a script that is edited while its batch renders', () => {
  it('keeps the edits and takes the audio that still fits', () => {
    const studio = studioInBatch(testScene('s0', FIRST), testScene('s1', SECOND))
    const filmContents = presentFilmOf(studio.now)
    studio.now.setScriptModalOpen(true)
    studio.now.updateScene('s1', { ttsSpokenText: 'Câu thứ hai đã sửa.' })
    update(studio, {
      status: 'done',
      progress: 100,
      outputPath: '/a.mp4',
      filmContents,
      generatedScenes: rendered,
      generatedTitle: 'MÁY',
    })
    const expected = [{ audioWavPath: '/s0.wav' }, { ttsSpokenText: 'Câu thứ hai đã sửa.' }]
    expect(studio.now.scenes).toMatchObject(expected)
    expect(studio.now.scenes[1]).not.toHaveProperty('audioWavPath')
    expect(studio.now.queue).toMatchObject([
      {
        title: 'Bài a',
        status: 'idle',
        progressMessage: 'Đã sửa sau lần xuất trước — chờ xuất lại',
        outputPath: '/a.mp4',
        snapshot: { scenes: expected },
      },
    ])
    studio.now.setScriptModalOpen(false)
    studio.now.updateScene('s1', { ttsSpokenText: SECOND })
    expect(studio.now.queue).toMatchObject([{ status: 'done', progress: 100 }])
  })

  it('takes no audio of a voice that was changed', () => {
    const studio = studioInBatch(testScene('s0', FIRST))
    studio.now.setVoiceSpeed(1.5)
    update(studio, { status: 'done', generatedScenes: rendered })
    expect(studio.now.scenes[0]).not.toHaveProperty('audioWavPath')
  })

  it('gets its audio too while the other mode is on screen', () => {
    const studio = studioInBatch(testScene('s0', FIRST))
    studio.now.setInputSourceMode('video')
    update(studio, { status: 'done', generatedScenes: rendered })
    studio.now.setInputSourceMode('article')
    expect(studio.now.scenes).toMatchObject([{ audioWavPath: '/s0.wav' }])
  })
})

describe('a script that the run wrote', () => {
  it('comes on the screen with title and selection when there was none', () => {
    const studio = studioInBatch()
    update(studio, { preparation: prepared() })
    expect(studio.now).toMatchObject({ projectTitle: 'Tin mới', selectedSceneId: 's0', scenes: [{}, {}] })
    expect(studio.now.queue).toMatchObject([{ title: 'Tin mới', snapshot: { projectTitle: 'Tin mới' } }])
    studio.now.undo()
    expect(studio.now.scenes).toHaveLength(2)
  })

  it('shows at once in the open script window, under the title that the user typed', () => {
    const studio = studioInBatch()
    studio.now.setScriptModalOpen(true)
    studio.now.setProjectTitle('Tít của tôi')
    update(studio, { preparation: prepared() })
    expect(studio.now).toMatchObject({ projectTitle: 'Tít của tôi', scenes: [{}, {}] })
    const scenes = studio.now.queue[0]!.snapshot!.scenes.map((scene) => ({
      ...scene,
      audioWavPath: '/1.wav',
    }))
    update(studio, { status: 'done', progress: 100, outputPath: '/a.mp4', generatedScenes: scenes })
    expect(studio.now.queue).toMatchObject([
      { status: 'done', snapshot: { scenes: [{ audioWavPath: '/1.wav' }, {}] } },
    ])
  })

  it.each([
    ['its own voice', 'vieneu'],
    ['one that speaks it here', 'edge'],
  ])('keeps the narrations and the film of the language that it brought, with %s', (_, ttsEngine) => {
    const studio = studioInBatch()
    if (ttsEngine === 'edge') installOnlineVoices(studio.now)
    const preparation = prepared({ language: 'en-US' })
    const filmContents = presentFilmOf({ ...studio.now, ...prepareProject(studio.now, preparation) })
    update(studio, { preparation })
    update(studio, { status: 'rendering', generatedScenes: rendered })
    update(studio, { status: 'done', progress: 100, outputPath: '/a.mp4', filmContents })
    expect(studio.now).toMatchObject({
      ...{ targetLanguage: 'en-US', ttsEngine },
      scenes: [{ audioWavPath: '/s0.wav' }, {}],
      queue: [{ status: 'done' }],
    })
  })

  it('comes with its scenes alone, too, but not again when she has undone it', () => {
    const told = studioInBatch()
    update(told, { status: 'rendering', generatedScenes: rendered, generatedTitle: 'Tin mới' })
    expect(told.now).toMatchObject({ projectTitle: 'Tin mới', scenes: [{ id: 's0' }, { id: 's1' }] })
    const undone = studioInBatch()
    update(undone, { preparation: prepared() })
    undone.now.removeScene('s0')
    undone.now.updateScene('s1', { ttsSpokenText: '' })
    update(undone, { status: 'rendering', generatedScenes: rendered })
    expect(undone.now.scenes).toMatchObject([{ id: 's1', ttsSpokenText: '' }])
  })

  it('never replaces lines that the user wrote meanwhile', () => {
    const studio = studioInBatch(testScene('cu', 'Lời của tôi.'))
    update(studio, { status: 'synthesizing', preparation: prepared() })
    update(studio, { status: 'rendering', generatedScenes: rendered })
    expect(studio.now.scenes).toMatchObject([{ ttsSpokenText: 'Lời của tôi.' }])
  })

  it('is filed with the source, look and music of its own item, never with those on the screen', () => {
    const studio = studioInBatch(testScene('mo', 'Bài đang mở.'))
    studio.now.enqueueJob(testJob('b'))
    studio.now.updateBrandKit({ sourceLabel: 'Báo Đang Mở' })
    const settings = { ...settingsOf(studio.now), bgmIds: ['x', 'y'], voiceSpeed: 1.25, studioChoices: {} }
    const scenes = [testScene('b0', FIRST), testScene('b1', SECOND)]
    const script = { result: prepared({ scenes }).script!.result, writtenFrom: undefined }
    const preparation = {
      script,
      settings,
      bgmIds: ['y', 'x'],
      pictures: [{ id: 'b1', mediaPath: '/2.jpg' }],
    }
    studio.now.updateQueueJobProgress({ jobId: 'b', status: 'synthesizing', progress: 40, preparation })
    expect(studio.now.scenes).toMatchObject([{ id: 'mo' }])
    expect(studio.now.queue[1]).toMatchObject({
      title: 'Tin mới',
      snapshot: {
        brandKit: { sourceLabel: 'Báo Vùng Cao', dateBadgeText: '12/03' },
        voiceSpeed: 1.25,
        bgmIds: ['y', 'x'],
        scenes: [{ id: 'b0' }, { mediaPath: '/2.jpg' }],
      },
    })
    expect(studio.now.brandKit.sourceLabel).toBe('Báo Đang Mở')
    studio.now.undo()
    expect(studio.now.queue[1]).toMatchObject({ snapshot: { scenes: [{ id: 'b0' }, {}] } })
  })
})

it('lands in one job record; a message that is missing is gone, a path stays', () => {
  const studio = studioInBatch()
  studio.now.enqueueJob(testJob('b'))
  update(studio, { status: 'error', errorMessage: 'Lỗi', outputPath: '/a.mp4' })
  const untouched = studio.now.queue[1]
  update(studio, { status: 'analyzing', progress: 12 })
  expect(studio.now.queue[0]).toMatchObject({ status: 'analyzing', outputPath: '/a.mp4' })
  expect(studio.now.queue[0]).not.toHaveProperty('errorMessage')
  expect(studio.now.queue[1]).toBe(untouched)
  studio.now.resetInterruptedQueueJobs()
  expect(studio.now.queue[0]).toMatchObject({
    status: 'idle',
    progressMessage: 'Đã dừng — sẵn sàng chạy tiếp',
  })
})
