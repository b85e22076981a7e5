import { beforeEach, expect, test, vi } from 'vitest'
import { FakeBridge } from '../../../test/page/fake-bridge.ts'
import type { MediaAsset, MediaKind, SourceBundle } from '../../shared/index.ts'
import { runsAnywhere, useLumetraStore } from '../store/index.ts'
import { stopClipDownload } from './harvest-address.ts'
import { executeHarvestOnlyPreview } from './harvest-preview.ts'

const opened = useLumetraStore.getState()
const studio = useLumetraStore.getState
const bridge = new FakeBridge()
vi.stubGlobal('window', { lumetraApi: bridge.api })
beforeEach(() => useLumetraStore.setState({ ...opened }))

const address = 'https://baovungcao.example/y-ty'
const media = (kind: MediaKind, index: number) =>
  ({ id: `harvest-${kind}-${index}`, kind, path: `/${kind}-${index}`, name: kind, duration: 0 }) as MediaAsset
const bundle: SourceBundle = {
  ok: true,
  sourceUrl: address,
  sourceKind: 'article',
  title: 'Y Tý kín phòng mùa biển mây đẹp nhất 10 năm',
  siteName: 'Báo Vùng Cao',
  publishedDateText: '29/12/2026',
  cleanBodyText: 'x'.repeat(1200),
  assets: [...[1, 2, 3, 4, 5].map((index) => media('image', index)), media('video', 1)],
}

test('an article becomes an open job, and one sentence sums it up', async () => {
  bridge.answer('harvestSourceFromUrl', () => bundle)
  const { ok, message } = await executeHarvestOnlyPreview({ urlOverride: ` ${address} ` })
  expect([ok, message]).toEqual([true, 'Đã tải bài gốc (1200 ký tự · 5 ảnh · 1 video) từ Báo Vùng Cao.'])
  expect(studio().statusToast).toEqual({ kind: 'success', message })
  expect(studio().queue).toHaveLength(1)
  expect(studio()).toMatchObject({
    activeQueueJobId: studio().queue[0]?.id,
    isAnalyzing: false,
    sourceUrl: address,
  })
})

test('who changed to the other tab meanwhile finds it as she left it', async () => {
  const next = bridge.hold('harvestSourceFromUrl')
  const run = executeHarvestOnlyPreview({ urlOverride: address })
  const request = await next()
  expect(runsAnywhere(studio(), 'links')).toBe(true)
  studio().setInputSourceMode('video')
  const { scenes, assets, projectTitle } = studio()
  request.answer(bundle)
  await run
  expect(studio()).toMatchObject({ scenes, assets, projectTitle, isAnalyzing: false })
  studio().setInputSourceMode('article')
  expect(studio()).toMatchObject({ projectTitle: bundle.title, queue: [{ harvestedBundle: { ok: true } }] })
})

test('a clip joins the video project with its source and date', async () => {
  studio().setInputSourceMode('video')
  bridge.answer('harvestSourceFromUrl', () => bundle)
  await executeHarvestOnlyPreview({ urlOverride: address, silent: true })
  expect(studio()).toMatchObject({
    projectTitle: bundle.title,
    brandKit: { sourceLabel: 'Báo Vùng Cao', dateBadgeText: '29/12/2026' },
    harvestedPreview: { charCount: 1200, imageCount: 5, videoCount: 1 },
    statusToast: null,
  })
})

test('a video that comes in by its link shows how much is there, until she stops it', async () => {
  const clip = 'https://kho.example/clip.mp4'
  const next = bridge.hold('harvestSourceFromUrl')
  const run = executeHarvestOnlyPreview({ urlOverride: clip, isNewArticle: true })
  const request = await next()
  const progress = { phase: 'video', total: 19, message: '' }
  bridge.send('onNewsCrawlProgress', { ...progress, completed: 3, currentUrl: 'https://kho.example/b.mp4' })
  expect(studio().clipDownload).toBeNull()
  bridge.send('onNewsCrawlProgress', { ...progress, completed: 7, currentUrl: clip })
  expect(studio().clipDownload).toMatchObject({ loadedMb: 7, totalMb: 19 })
  bridge.answer('cancelNewsCrawl', () => request.answer({ ...bundle, ok: false }))
  stopClipDownload()
  expect(await run).toEqual({ ok: false, message: 'Đã dừng tải video.' })
  expect(bridge.argumentsOf('cancelNewsCrawl')).toEqual([[request.args[0].runId]])
  expect(studio()).toMatchObject({ clipDownload: null, statusToast: { kind: 'info' }, queue: [] })
})

test.each([
  [
    'refused',
    () => ({ ...bundle, ok: false, errorMessage: 'Trang này chặn máy đọc.' }),
    'Trang này chặn máy đọc.',
  ],
  ['without a reason', () => ({ ...bundle, ok: false }), 'Không thể tải nội dung từ đường dẫn đã nhập.'],
  [
    'lost',
    () => {
      throw new Error('Mất kết nối.')
    },
    'Mất kết nối.',
  ],
])('a failure is said: %s', async (_name, answer, message) => {
  bridge.answer('harvestSourceFromUrl', answer)
  expect(await executeHarvestOnlyPreview({ urlOverride: address, silent: true })).toEqual({
    ok: false,
    message,
  })
  expect(studio()).toMatchObject({ statusToast: { kind: 'error', message }, isAnalyzing: false, queue: [] })
})
