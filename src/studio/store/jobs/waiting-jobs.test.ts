import { beforeEach, expect, it } from 'vitest'
import { openTestStudio, type TestStudio, testAsset } from '../test-studio.ts'

let studio: TestStudio
let hanh: string
let bep: string

const open = (id: string): void => {
  studio.wait(1000)
  studio.now.selectQueueJobForEditing(id)
}

/** Dresses the open item for a shop and writes its script. */
function makeFilm(name: string, phone: string): string {
  studio.now.updateBrandKit({ channelBadge: name, sourceLabel: phone })
  studio.now.updateStaticLogo({ enabled: true, logoPath: `/${name}.png` })
  studio.now.updateNewsVisualConfig({ bottomTickerText: `${name} ${phone}` })
  studio.now.applyManualVideoScript({ scriptText: 'Hàng mới về.' })
  return studio.now.activeQueueJobId!
}

/** For whom a project is made: name, number, logo and ticker, each once where they agree. */
function shopOf(id: string): string {
  const { brandKit, customOverlay, newsVisualConfig } = studio.now.getProject(id)!
  const { channelBadge, sourceLabel } = brandKit
  const signs = [
    channelBadge,
    customOverlay.staticLogo.logoPath.slice(1, -4),
    newsVisualConfig.bottomTickerText.split(' ')[0],
  ]
  return [...new Set(signs), sourceLabel].join(' ')
}

/** Two films of goods, one of each shop; that of the second one is open. */
beforeEach(() => {
  studio = openTestStudio()
  studio.now.addBatchVideoFiles([testAsset('/1.mp4'), testAsset('/2.mp4')])
  studio.now.setMode('sales')
  hanh = makeFilm('HẠNH', '0901')
  open(studio.now.queue[1]!.id)
  bep = makeFilm('BẾP', '0902')
})

const page = {
  ok: true,
  sourceUrl: 'https://tin.example/1',
  sourceKind: 'article' as const,
  title: 'Bài',
  siteName: 'NGUỒN: BÁO',
  publishedDateText: '',
  cleanBodyText: 'Mưa lớn. '.repeat(30),
  assets: [],
}

it.each<[string, () => void]>([
  ['clips', () => studio.now.addBatchVideoFiles([testAsset('/3.mp4')])],
  ['photos', () => studio.now.addPhotoItem([testAsset('/3.jpg')])],
  ['a link', () => studio.now.addBatchUrlsFromMultiline('https://clip.example/3')],
  ['an article', () => studio.now.upsertHarvestedArticleInQueue(page)],
  [
    'articles',
    () =>
      studio.now.addBatchHarvestedArticles([{ article: { url: page.sourceUrl, title: '' }, bundle: page }]),
  ],
])('%s are for the shop on the screen, with all that names it', (_what, add) => {
  const added = () => studio.now.queue.at(-1)!.id
  studio.now.updateBrandKit({ sourceLabel: '0912' })
  studio.now.addBatchUrlsFromMultiline('https://clip.example/bep')
  const waiting = added()
  open(hanh)
  add()
  expect([hanh, bep, waiting, added()].map(shopOf)).toEqual([
    'HẠNH 0901',
    'BẾP 0912',
    'BẾP 0912',
    'HẠNH 0901',
  ])
})

it('a corrected number reaches the items of its shop that wait, and no other text does', () => {
  const numbers = () => studio.now.queue.map(({ id }) => studio.now.getProject(id)!.brandKit.sourceLabel)
  const correct = (sourceLabel: string): number => {
    const former = studio.now.brandKit.sourceLabel
    studio.now.updateBrandKit({ sourceLabel })
    studio.wait(1000)
    return studio.now.correctShopNumber(former)
  }
  correct('GỌI 0902 222 222')
  studio.now.addBatchVideoFiles([testAsset('/3.mp4')])
  open(studio.now.queue[2]!.id)
  studio.now.applyManualVideoScript({ scriptText: 'Chảo mới.' })
  expect(correct('GỌI 0922-222-222')).toBe(1)
  expect(numbers()).toEqual(['0901', 'GỌI 0922-222-222', 'GỌI 0922-222-222'])
  expect(correct('CHỈ 199K')).toBe(0)
  expect(numbers()).toEqual(['0901', 'GỌI 0922-222-222', 'CHỈ 199K'])
})

it('a corrected number reaches what is said, shown and moving, however it is written there', () => {
  studio.now.updateBrandKit({ sourceLabel: 'Hotline 0902.222.222' })
  studio.now.updateNewsVisualConfig({ bottomTickerText: 'FREESHIP · 0902 222 222' })
  const scriptText = 'Gọi 0902222222 hoặc 0903 333 333 nhé.'
  studio.now.applyManualVideoScript({ scriptText })
  studio.now.updateBrandKit({ sourceLabel: 'Hotline 0922.222.222' })
  expect(studio.now.correctShopNumber('Hotline 0902.222.222')).toBe(1)
  expect(studio.now.newsVisualConfig.bottomTickerText).toBe('FREESHIP · 0922.222.222')
  expect(studio.now.scenes[0]).toMatchObject({
    ttsSpokenText: 'Gọi 0922.222.222 hoặc 0903 333 333 nhé.',
    displayHeadline: expect.stringContaining('0922.222.222'),
  })
  studio.now.addBatchVideoFiles([testAsset('/3.mp4')])
  open(studio.now.queue.at(-1)!.id)
  expect(studio.now.newsVisualConfig.bottomTickerText).toBe('FREESHIP · 0922.222.222')
})

it('a corrected film of another shop leaves the items that wait with theirs', () => {
  studio.now.addBatchUrlsFromMultiline('https://clip.example/bep')
  const waiting = studio.now.queue.at(-1)!.id
  open(hanh)
  for (const sourceLabel of ['091', '0911']) studio.now.updateBrandKit({ sourceLabel })
  expect(shopOf(waiting)).toBe('BẾP 0902')
  open(waiting)
  studio.now.addBatchUrlsFromMultiline('https://clip.example/bep2')
  expect(shopOf(studio.now.queue.at(-1)!.id)).toBe('BẾP 0902')
})

it('news and goods have names, numbers and logos of their own, in one film and in the next', () => {
  open(hanh)
  studio.now.updateBrandKit({ sourceLabel: '0911' })
  studio.now.setMode('news')
  studio.now.updateBrandKit({ channelBadge: 'TIN' })
  studio.now.updateStaticLogo({ logoPath: '/TIN.png' })
  studio.now.updateNewsVisualConfig({ bottomTickerText: 'TIN MỚI' })
  studio.now.setMode('sales')
  expect(shopOf(hanh)).toBe('HẠNH 0911')
  studio.now.setMode('news')
  expect(shopOf(hanh)).toMatch(/^TIN /)
  studio.now.addBatchVideoFiles([testAsset('/3.mp4')])
  open(bep)
  studio.now.updateBrandKit({ sourceLabel: '0922' })
  open(studio.now.queue.at(-1)!.id)
  expect(studio.now).toMatchObject({ mode: 'news', brandKit: { channelBadge: 'TIN' } })
  studio.now.setMode('sales')
  expect(shopOf(studio.now.activeQueueJobId!)).toBe('BẾP 0922')
})

it("a film that leaves its shop for the first news leaves the shop's logo, too, and gets it back", () => {
  open(hanh)
  studio.now.setMode('news')
  expect(shopOf(hanh).trim()).toBe('LUMETRA 24H')
  studio.now.setMode('sales')
  expect(shopOf(hanh)).toBe('HẠNH 0901')
})

it('a correction of the news is none for the next film of goods', () => {
  open(hanh)
  studio.now.setMode('news')
  studio.now.updateBrandKit({ channelBadge: 'TIN' })
  open(bep)
  studio.now.setMode('news')
  studio.now.setMode('sales')
  open(hanh)
  studio.now.updateBrandKit({ channelBadge: 'TIN MỚI' })
  studio.now.addBatchUrlsFromMultiline('https://clip.example/3')
  const { mode, brandKit } = studio.now.getProject(studio.now.queue.at(-1)!.id)!
  expect([mode, brandKit.channelBadge]).toEqual(['sales', 'BẾP'])
})

it('a voice chosen in a film of another shop counts for items that wait, which keep their own shop', () => {
  studio.now.addBatchVideoFiles([testAsset('/3.mp4')])
  const waiting = studio.now.queue.at(-1)!.id
  open(hanh)
  studio.now.setVoiceSpeed(1.3)
  expect([studio.now.getProject(waiting)!.voiceSpeed, shopOf(waiting)]).toEqual([1.3, shopOf(bep)])
})
