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
  // The one that waits has no script yet: a new number of its shop is meant for it, too.
  open(bep)
  studio.now.updateBrandKit({ sourceLabel: '0922' })
  expect([waiting, added()].map(shopOf)).toEqual(['BẾP 0922', 'HẠNH 0901'])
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
