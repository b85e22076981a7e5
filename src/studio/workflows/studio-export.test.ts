import { beforeEach, expect, test, vi } from 'vitest'
import { FakeBridge } from '../../../test/page/fake-bridge.ts'
import type { MediaAsset, Scene, SceneOverlayPng, StudioExportResult } from '../../shared/index.ts'
import { startBackEndEvents } from '../frame/back-end-events.ts'
import { useLumetraStore } from '../store/index.ts'
import { testJob, testScene } from '../store/test-studio.ts'
import { drawProjectOverlays } from './project-overlays.ts'
import { StudioExport } from './studio-export.ts'

// A canvas needs a browser; everything else of the road is real.
vi.mock('./project-overlays.ts', () => ({ drawProjectOverlays: vi.fn() }))

const opened = useLumetraStore.getState()
const studio = useLumetraStore.getState
const pictures = (scenes: readonly Scene[]): SceneOverlayPng[] =>
  scenes.map(({ id }) => ({ sceneId: id, pngDataUrl: 'data:image/png;base64,' }))
let bridge: FakeBridge
let movie: StudioExport

beforeEach(() => {
  bridge = new FakeBridge({ cancelActiveRender: () => {} })
  vi.stubGlobal('window', Object.assign(new EventTarget(), { lumetraApi: bridge.api }))
  vi.mocked(drawProjectOverlays).mockImplementation(async ({ scenes }) => pictures(scenes))
  movie = new StudioExport()
  const scenes = ['a', 'b'].map((id): Scene => ({ ...opened.scenes[0]!, id, mediaPath: '/a.jpg' }))
  useLumetraStore.setState({ ...opened, scenes, isDemoProject: false })
})

const done: StudioExportResult = {
  ok: true,
  outputPath: '/ra/tin.mp4',
  srtOutputPath: '/ra/tin.srt',
  durationSec: 37.25,
  encoderUsed: 'libx264',
}
const requests = () => bridge.argumentsOf('exportStudioProject').map(([request]) => request)

test('photos that were missing come before the film, for the scenes that show nothing', async () => {
  const address = 'https://bao.example/cau'
  const photo = { id: 'harvest-1', kind: 'image', path: '/cầu.jpg', name: 'cầu' } as MediaAsset
  const page = {
    ok: true,
    sourceUrl: address,
    sourceKind: 'article' as const,
    title: 'Cầu mới',
    siteName: '',
    publishedDateText: '',
    cleanBodyText: 'Cầu đã thông xe. '.repeat(9),
    assets: [],
  }
  const scenes = [testScene('a', 'Cầu đã thông xe.')]
  const harvestedBundle = { ...page, missingPhotoCount: 2 }
  studio().enqueueJob(testJob('cầu', { sourceInput: address, harvestedBundle, snapshot: { scenes } }))
  studio().selectQueueJobForEditing('cầu')
  bridge.answer('harvestSourceFromUrl', () => ({ ...page, assets: [photo], missingPhotoCount: 1 }))
  bridge.answer('exportStudioProject', () => done)
  await movie.toggle()
  expect(requests()[0]?.scenes[0]?.mediaPath).toBe('/cầu.jpg')
  expect(studio().statusToast?.message).toMatch(/^Còn thiếu 1 ảnh của bài báo/)
  studio().setStatusToast(null)
  await movie.toggle()
  expect(studio().statusToast?.message).toMatch(/^Còn thiếu 1 ảnh của bài báo/)
  expect(bridge.argumentsOf('harvestSourceFromUrl')).toHaveLength(1)
})

test('the request holds the project as it stands', async () => {
  useLumetraStore.setState({
    aspectRatio: '16:9',
    exportQuality: '2k',
    ttsEngine: 'edge',
    customVoiceWavPath: '/mẫu.wav',
    recreateVideoParams: true,
    outputDir: ' D:\\Video ',
  })
  bridge.answer('exportStudioProject', () => done)
  await movie.toggle()
  const [request] = requests()
  expect(request).toMatchObject({
    aspectRatio: '16:9',
    exportQuality: '2k',
    ttsEngine: 'edge',
    voiceSpeed: 1,
    outputDir: ' D:\\Video ',
    recreateVideoParams: false,
  })
  expect(request).not.toHaveProperty('customRefWavPath')
  expect(request).not.toHaveProperty('sourceUrl')
  expect(request?.overlayPngs?.map((overlay) => overlay.sceneId)).toEqual(['a', 'b'])
  expect(studio()).toMatchObject({
    isRendering: false,
    lastExportPath: '/ra/tin.mp4',
    lastSrtPath: '/ra/tin.srt',
    statusToast: { kind: 'success', message: 'Đã xuất MP4 (37.3s • libx264) kèm .SRT!' },
  })
})

test('what a finished video lacks stays beside its buttons', async () => {
  const warningMessage = 'Cảnh 2 không có hình.'
  bridge.answer('exportStudioProject', () => ({ ...done, warningMessage }))
  await movie.toggle()
  expect(studio()).toMatchObject({
    lastExportPath: '/ra/tin.mp4',
    renderProgress: { status: 'done', errorMessage: warningMessage },
    statusToast: { kind: 'info', message: warningMessage },
  })
})

test('an export tells what its script lacks, and its bar never jumps back', async () => {
  const stop = startBackEndEvents(bridge.api)
  const shown: number[] = []
  const end = useLumetraStore.subscribe(({ renderProgress }) => {
    if (renderProgress?.status === 'processing') shown.push(renderProgress.progress)
  })
  useLumetraStore.setState({ isDemoProject: true, topicPrompt: 'Chợ phiên' })
  const scenes = [{ ...opened.scenes[0]!, mediaPath: '/a.jpg' }]
  const names = { usedModel: '', projectTitle: 'Chợ phiên', suggestedSourceLabel: '', suggestedDateBadge: '' }
  bridge.answer('generateDirectorScript', () => ({
    ok: true,
    scenes,
    ...names,
    warningMessage: 'Chưa có Key',
  }))
  vi.mocked(drawProjectOverlays).mockImplementationOnce(async (project, options) => {
    for (const done of [1, 2, 3, 4]) options?.onProgress?.(done, 4)
    return pictures(project.scenes)
  })
  bridge.answer('exportStudioProject', ({ jobId = '' }) => {
    for (const progress of [4, 30])
      bridge.send('onRenderProgress', { itemId: jobId, status: 'processing', progress })
    return done
  })
  await movie.toggle()
  stop()
  end()
  expect([...new Set(shown)]).toEqual([2, 5, 7, 10, 12, 30])
  expect(shown).toEqual(shown.toSorted((one, other) => one - other))
  expect(studio().statusToast).toEqual({
    kind: 'info',
    message: 'Chưa có Key. Đã xuất MP4 (37.3s • libx264) kèm .SRT!',
  })
})

test('an export that is stopped before its request is never sent', async () => {
  const { promise, resolve } = Promise.withResolvers<SceneOverlayPng[]>()
  vi.mocked(drawProjectOverlays).mockReturnValueOnce(promise)
  const run = movie.toggle()
  await vi.waitFor(() => expect(drawProjectOverlays).toHaveBeenCalled())
  await movie.toggle()
  expect(studio()).toMatchObject({
    isRendering: false,
    renderProgress: null,
    statusToast: { kind: 'info', message: 'Đã hủy tiến trình xuất MP4.' },
  })
  resolve(pictures(studio().scenes))
  await run
  expect(bridge.calls.map(({ operation }) => operation)).toEqual(['synthesizeScenesBatchTts'])
})

test('an export can be stopped while its script is still written; the answer is dropped', async () => {
  useLumetraStore.setState({ isDemoProject: true, topicPrompt: 'Chợ phiên' })
  const next = bridge.hold('generateDirectorScript')
  const run = movie.toggle()
  const request = await next()
  await movie.toggle()
  await run
  expect(studio()).toMatchObject({ isRendering: false, isAnalyzing: false })
  const kept = studio().scenes
  const scenes = [{ ...opened.scenes[0]!, id: 'written', mediaPath: '/a.jpg' }]
  const names = { usedModel: '', projectTitle: 'Chợ phiên', suggestedSourceLabel: '', suggestedDateBadge: '' }
  request.answer({ ok: true, scenes, ...names })
  await new Promise(setImmediate)
  expect(bridge.argumentsOf('exportStudioProject')).toEqual([])
  expect(studio().scenes).toBe(kept)
})

test('a stopped export that ends late leaves the next one alone', async () => {
  const next = bridge.hold('exportStudioProject')
  const first = movie.toggle()
  const old = await next()
  await movie.toggle()
  expect(bridge.argumentsOf('cancelActiveRender')).toEqual([[old.args[0].jobId]])

  const second = movie.toggle()
  const current = await next()
  old.answer({ ok: false, errorMessage: 'Đã hủy.' })
  await first
  expect(studio()).toMatchObject({
    isRendering: true,
    renderProgress: { status: 'processing' },
    statusToast: { kind: 'info' },
  })
  current.answer(done)
  await second
  expect(studio()).toMatchObject({ isRendering: false, lastExportPath: '/ra/tin.mp4' })
})

test('edits made meanwhile stay out of the video and in the project', async () => {
  const next = bridge.hold('exportStudioProject')
  const run = movie.toggle()
  const request = await next()
  studio().updateScene('a', { displayHeadline: 'TIÊU ĐỀ MỚI' })
  studio().setVoiceSpeed(1.3)
  request.answer(done)
  await run
  expect(request.args[0].scenes[0]?.displayHeadline).not.toBe('TIÊU ĐỀ MỚI')
  expect(studio()).toMatchObject({ voiceSpeed: 1.3, scenes: [{ displayHeadline: 'TIÊU ĐỀ MỚI' }, {}] })
})

test('the files stay with the project that they were made from', async () => {
  useLumetraStore.setState({ isDemoProject: true })
  studio().addBatchUrlsFromMultiline('https://bao.example/1\nhttps://bao.example/2')
  const [first, second] = studio().queue.map((job) => job.id)
  studio().selectQueueJobForEditing(first!)
  const spoken = { mediaPath: '/a.jpg', ttsSpokenText: 'Lời.' }
  useLumetraStore.setState({ scenes: studio().scenes.map((scene) => ({ ...scene, ...spoken })) })
  const address = studio().sourceUrl
  useLumetraStore.setState({ lastAnalyzedUrl: address })
  const next = bridge.hold('exportStudioProject')

  const run = movie.toggle()
  const request = await next()
  studio().selectQueueJobForEditing(second!)
  request.answer(done)
  await run
  expect(studio().lastExportPath).toBe('')
  studio().undo()
  expect(studio().queue.map((job) => job.status)).toEqual(['done', 'idle'])
  expect(studio().lastExportPath).toBe('/ra/tin.mp4')

  const other = movie.toggle()
  const again = await next()
  studio().setInputSourceMode('video')
  again.answer({ ...done, outputPath: '/ra/tin_1.mp4' })
  await other
  expect(studio().lastExportPath).toBe('')
  studio().setInputSourceMode('article')
  expect(studio().lastExportPath).toBe('/ra/tin_1.mp4')
})

test.each([
  ['refused', () => ({ ok: false, errorMessage: 'Ổ D: hết chỗ.' }), 'Ổ D: hết chỗ.'],
  ['without a reason', () => ({ ok: false }), 'Xuất MP4 thất bại.'],
  [
    'broken off',
    () => {
      throw new Error('Mất kết nối.')
    },
    'Lỗi Export: Mất kết nối.',
  ],
])('a failure stays beside the button: %s', async (_name, answer, message) => {
  bridge.answer('exportStudioProject', answer)
  await movie.toggle()
  expect(studio()).toMatchObject({
    isRendering: false,
    renderProgress: { status: 'error', errorMessage: message },
    statusToast: { kind: 'error', message },
    lastExportPath: '',
  })
})

const asset = (id: string, kind: MediaAsset['kind']) => ({ id, kind, path: `/${id}` }) as MediaAsset
const bare = (id: string, mediaPath?: string): Scene => {
  const scene = { ...opened.scenes[0]!, id }
  delete scene.mediaPath
  return mediaPath ? { ...scene, mediaPath } : scene
}

test('bare scenes get the pictures and clips in turn, by one step', async () => {
  useLumetraStore.setState({
    assets: [asset('A', 'image'), asset('sound', 'audio'), asset('B', 'image')],
    scenes: [bare('1'), bare('2', '/own.jpg'), bare('3'), bare('4')],
  })
  bridge.answer('exportStudioProject', () => done)
  await movie.toggle()
  expect(requests()[0]?.scenes.map((scene) => scene.mediaPath)).toEqual(['/A', '/own.jpg', '/B', '/A'])
  studio().undo()
  expect(studio().scenes.map((scene) => scene.mediaPath)).toEqual([
    undefined,
    '/own.jpg',
    undefined,
    undefined,
  ])
})

test('a link that was only pasted is fetched first; when that fails, nothing is exported', async () => {
  const pasted = 'https://bao.example/tin'
  useLumetraStore.setState({ isDemoProject: true, articleLinkDraft: pasted })
  bridge.answer('harvestSourceFromUrl', () => {
    throw new Error('Không có mạng.')
  })
  await movie.toggle()
  expect(bridge.argumentsOf('harvestSourceFromUrl')).toMatchObject([[{ url: pasted }]])
  expect(studio()).toMatchObject({
    isRendering: false,
    articleLinkDraft: pasted,
    articleLinkError: 'Không có mạng.',
    queue: [],
  })
  expect(requests()).toEqual([])
})

test.each([
  ['an empty demo', { isDemoProject: true }, 'Dự án đang ở chế độ Demo trống.'],
  ['a project with nothing to see', { scenes: [bare('1')] }, 'Không có ảnh/video nguồn hợp lệ để dựng MP4'],
])('%s is refused', async (_name, fields, message) => {
  useLumetraStore.setState(fields)
  await movie.toggle()
  expect(studio().statusToast?.message).toContain(message)
  expect(studio()).toMatchObject({ isRendering: false, renderProgress: null })
  expect(bridge.calls).toEqual([])
})

test('a script that no longer fits its address is written anew, and only once', async () => {
  useLumetraStore.setState({ sourceUrl: 'https://bao.example/1', topicPrompt: 'Chợ phiên' })
  bridge.answer('harvestSourceFromUrl', () => {
    throw new Error('unreachable')
  })
  await movie.toggle()
  expect(requests()).toEqual([])

  bridge.answer('harvestSourceFromUrl', ({ url }) => ({
    ok: true,
    sourceUrl: url,
    sourceKind: 'article',
    title: '',
    siteName: '',
    publishedDateText: '',
    cleanBodyText: 'Tin.',
    assets: [asset('harvest-1', 'image')],
  }))
  bridge.answer('generateDirectorScript', () => ({
    ok: true,
    usedModel: 'gemini',
    projectTitle: 'Tựa',
    suggestedSourceLabel: '',
    suggestedDateBadge: '',
    scenes: [bare('new')],
  }))
  bridge.answer('exportStudioProject', () => done)
  await movie.toggle()
  await movie.toggle()
  expect(requests().map(({ scenes }) => scenes.map((scene) => scene.mediaPath))).toEqual([
    ['/harvest-1'],
    ['/harvest-1'],
  ])
  expect(bridge.argumentsOf('generateDirectorScript')).toHaveLength(1)
  studio().setCommentaryStyle('serious')
  await movie.toggle()
  expect(bridge.argumentsOf('generateDirectorScript')).toHaveLength(1)
})
