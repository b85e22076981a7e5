import { describe, expect, it } from 'vitest'
import type { WorkspaceSession } from '../../../shared/index.ts'
import { openTestStudio, type TestStudio, testAsset, testJob, testScene } from '../test-studio.ts'

/** What a restart makes of a session, on its way through a file. */
function restart(session: unknown): TestStudio {
  const studio = openTestStudio()
  studio.now.hydrateWorkspaceSession(JSON.parse(JSON.stringify(session)) as WorkspaceSession)
  return studio
}

const split = (id: string) =>
  testScene(id, 'Lời.', { motionStyle: 'split_vertical_collage', secondaryMediaPath: `/${id}.jpg` })

/** A session as the first release wrote it: one workspace, at the top. */
const firstRelease = (fields: object): object => ({ version: 1, isDemoProject: false, ...fields })

describe('a restart', () => {
  it('drops what is of another kind than its field', () => {
    const job = testJob('j', { mediaDurationSec: 12, thumbnailUrl: '/a.jpg' })
    const harvestedBundle = { ok: true, title: 7, siteName: 'Báo', cleanBodyText: ['x'], assets: [] }
    const queue = [{ ...job, mediaDurationSec: 'x', thumbnailUrl: 5, harvestedBundle }]
    const [restored] = restart(firstRelease({ scenes: [], queue })).now.queue
    expect(restored).not.toHaveProperty('mediaDurationSec')
    expect(restored).not.toHaveProperty('thumbnailUrl')
    expect(restored!.harvestedBundle).toEqual({ ok: true, siteName: 'Báo', cleanBodyText: '', assets: [] })
  })

  it('brings back both workspaces, the queue and the settings', () => {
    const studio = openTestStudio()
    studio.now.addBatchUrlsFromMultiline('https://bao.example/1')
    studio.now.selectQueueJobForEditing(studio.now.queue[0]!.id)
    studio.now.setScenes([testScene('a', 'Một.', { audioWavPath: '/a.wav' }), testScene('b', 'Hai.')])
    studio.now.addAssets([testAsset('/1.jpg')])
    studio.now.selectScene('b')
    studio.now.setInputSourceMode('video')
    studio.now.appendMediaAssetsToTimeline([testAsset('/a.mp4')])
    studio.now.setProjectTitle('Video của tôi')
    studio.now.updateStaticText({ enabled: true, content: 'Kênh tôi' })
    studio.now.setBgmIds(['a', 'b'])
    const session = studio.now.buildWorkspaceSessionSnapshot()

    const again = restart(session)
    const fresh = again.now.buildWorkspaceSessionSnapshot()
    expect({ ...fresh, savedAt: '' }).toEqual({ ...JSON.parse(JSON.stringify(session)), savedAt: '' })
    expect(again.now).toMatchObject({
      canUndo: false,
      workspaceHydrated: true,
      projectTitle: 'Video của tôi',
    })
    again.now.setInputSourceMode('article')
    expect(again.now).toMatchObject({ selectedSceneId: 'b', scenes: [{ audioWavPath: '/a.wav' }, {}] })
  })

  it('saves the open job as it stands, its playlist too, and no overlay pictures', () => {
    const studio = openTestStudio()
    const overlayPngs = [{ sceneId: 'a', pngDataUrl: 'data:image/png;base64,AAAA' }]
    studio.now.enqueueJob(testJob('a'))
    studio.now.enqueueJob(testJob('b', { snapshot: { scenes: [testScene('s')], overlayPngs } }))
    studio.now.selectQueueJobForEditing('a')
    studio.now.updateScene(studio.now.scenes[0]!.id, { ttsSpokenText: 'Vừa gõ.' })
    studio.now.setBgmIds(['x', 'y'])
    const { queue } = studio.now.buildWorkspaceSessionSnapshot()
    expect(queue).toMatchObject([
      { snapshot: { scenes: [{ ttsSpokenText: 'Vừa gõ.' }], bgmIds: ['x', 'y'] } },
      {},
    ])
    expect(JSON.stringify(queue)).not.toContain('base64')
  })

  it('gives each item its own of the media that all items of a tab once shared', () => {
    const studio = openTestStudio()
    const files = ['/a.mp4', '/b.mp4', '/thẻ.jpg', '/mạng.jpg', '/web.jpg', '/lạ.mp4'].map((path) =>
      testAsset(path, { ...(/mạng|web/.test(path) && { id: `web-${path}` }) }),
    )
    studio.now.addBatchVideoFiles(files.slice(0, 2))
    const { queue, modeWorkspaces, ...session } = studio.now.buildWorkspaceSessionSnapshot()
    const [a, b] = queue.map((job) => ({ ...job, addedAssets: undefined }))
    const shown = [
      testScene('s', 'Lời.', { mediaPath: '/b.mp4' }),
      testScene('t', '', { mediaPath: '/web.jpg' }),
    ]
    const former = {
      ...session,
      queue: [a, { ...b, snapshot: { scenes: shown } }],
      modeWorkspaces: { ...modeWorkspaces, video: { ...modeWorkspaces.video, assets: files } },
    }
    const again = restart(former)
    // What she adds to an item and what the web brought for it stays when another one is opened.
    again.now.selectQueueJobForEditing(b!.id)
    const filesOf = ({ id }: { id: string }) => again.now.getProject(id)!.assets.map(({ path }) => path)
    expect(again.now.queue.map(filesOf)).toEqual([
      ['/a.mp4', '/mạng.jpg', '/web.jpg'],
      ['/b.mp4', '/web.jpg'],
    ])
  })

  it('makes interrupted jobs ready again', () => {
    const queue = [testJob('a', { status: 'rendering', progress: 65 }), testJob('b', { status: 'error' })]
    expect(restart(firstRelease({ queue })).now.queue).toMatchObject([
      { status: 'idle', progress: 0, progressMessage: 'Sẵn sàng chạy tiếp' },
      { status: 'error' },
    ])
  })

  it('keeps the splits that the user chose; only the first release made them by itself', () => {
    const scenes = [split('a'), split('b')]
    const queue = [testJob('j', { snapshot: { scenes } })]
    const motions = (studio: TestStudio): string[] =>
      [...studio.now.scenes, ...studio.now.queue[0]!.snapshot!.scenes].map((scene) => scene.motionStyle)

    const kept = openTestStudio()
    kept.now.enqueueJob(queue[0]!)
    kept.now.setScenes(scenes)
    expect(new Set(motions(restart(kept.now.buildWorkspaceSessionSnapshot())))).toEqual(
      new Set(['split_vertical_collage']),
    )
    const old = restart(firstRelease({ scenes, queue }))
    expect(new Set(motions(old))).toEqual(new Set(['blur_3zone']))
    expect(old.now.scenes[0]).not.toHaveProperty('secondaryMediaPath')
    const dual = firstRelease({ scenes, queue: [], selectedTemplateId: 'news_dual_stack_equal' })
    expect(restart(dual).now.scenes[0]!.secondaryMediaPath).toBe('/a.jpg')
    expect(restart(firstRelease({ scenes: [split('a')] })).now.scenes[0]!.secondaryMediaPath).toBe('/a.jpg')
  })

  it.each([
    ['nothing', null],
    ['a list', []],
    ['another program’s file', { scenes: 7, queue: 'x', assets: {}, modeWorkspaces: 3, brandKit: 'y' }],
    [
      'broken records',
      { scenes: [null, 3, { id: 4 }], queue: [{}, { id: 'a', snapshot: { scenes: 1 } }], assets: [{}] },
    ],
    ['broken backdrops', { customBackgroundLibrary: [7, {}, { path: '/nen.jpg' }] }],
    [
      'broken workspaces',
      {
        inputSourceMode: 'video',
        modeWorkspaces: { video: { scenes: [{ outSec: null }], playTimeSec: 'x' } },
      },
    ],
  ])('opens a working studio from %s', (_name, session) => {
    const studio = restart(session)
    expect(studio.now.scenes.length).toBeGreaterThan(0)
    for (const scene of studio.now.scenes) {
      expect(scene).toMatchObject({ id: expect.stringMatching(/./), displayHeadline: expect.any(String) })
      expect(scene.outSec).toBeGreaterThan(0)
    }
    for (const job of [...studio.now.queue]) studio.now.selectQueueJobForEditing(job.id)
    studio.now.addScene()
    studio.now.addCustomBackgroundItem({ path: '/moi.jpg', kind: 'image' })
    studio.now.setInputSourceMode('video')
    studio.now.setInputSourceMode('article')
    expect(studio.now.brandKit.channelBadge).toBe('LUMETRA 24H')
  })

  it.each([
    ['theme', 'blue', 'dark'],
    ['batchConcurrency', 12.4, 8],
    ['batchConcurrency', -3, 0],
    ['batchConcurrency', 'x', 0],
    ['activeQueueJobId', 'weg', null],
    ['selectedSceneId', 'weg', 'scene-news-1'],
    ['bgmId', 'none', 'none'],
    ['exportQuality', '2k', '1080p'],
  ])('reads %s %s as %s', (field, stored, expected) => {
    expect(restart(firstRelease({ [field]: stored })).now).toMatchObject({ [field]: expected })
  })
})

it('begins both workspaces anew and keeps the settings', () => {
  const studio = openTestStudio()
  studio.now.setVoiceSpeed(1.3)
  studio.now.addBatchVideoFiles([testAsset('/a.mp4')])
  studio.now.resetWorkspaceToFresh()
  expect(studio.now).toMatchObject({ queue: [], isDemoProject: true, canUndo: false, voiceSpeed: 1.3 })
})

describe('a project file', () => {
  it('brings a project back into the workspace that it was made in', () => {
    const studio = openTestStudio()
    studio.now.setInputSourceMode('video')
    studio.now.appendMediaAssetsToTimeline([testAsset('/a.mp4')])
    studio.now.updateSubtitleConfig({ fontSize: 60 })
    const text = studio.now.serializeProjectSnapshot()
    const { scenes, assets, subtitleConfig } = studio.now

    const other = openTestStudio()
    other.now.setProjectTitle('Bài báo')
    expect(other.now.loadProjectSnapshot(text)).toBe(true)
    expect(other.now).toMatchObject({
      inputSourceMode: 'video',
      scenes,
      assets,
      subtitleConfig,
      undoCount: 1,
    })
    other.now.undo()
    expect(other.now.projectTitle).toBe('Tin Nóng Video 24H')
    other.now.setInputSourceMode('article')
    expect(other.now.projectTitle).toBe('Bài báo')
  })

  it('of another kind changes nothing', () => {
    const studio = openTestStudio()
    const before = studio.now
    for (const text of ['', '[]', 'null', '{"version":2}', '{"scenes":{}}']) {
      expect(studio.now.loadProjectSnapshot(text)).toBe(false)
    }
    expect(studio.now).toBe(before)
  })

  it('with little in it loads with sensible settings', () => {
    const studio = openTestStudio()
    const file = { scenes: [], inputSourceMode: 'audio', ttsEngine: 'vieneu', targetLanguage: 'en-US' }
    expect(studio.now.loadProjectSnapshot(JSON.stringify(file))).toBe(true)
    expect(studio.now).toMatchObject({
      inputSourceMode: 'article',
      ttsEngine: 'vieneu',
      projectTitle: 'Dự án đã lưu',
      enrichRelatedMedia: false,
      smartEditorialAuto: true,
      scenes: [],
      selectedSceneId: '',
    })
  })
})
