import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { type NewsSite, networkTo, startNewsSite } from '../../../test/fakes/news-site.ts'
import { setNetworkSteps } from '../../host/index.ts'
import type { NewsCrawlProgress, NewsDiscoveryRequest } from '../../shared/index.ts'
import { createIntake } from '../index.ts'
import { fetchArticleHeadThumbnail } from './article-thumbnails.ts'

vi.setConfig({ testTimeout: 60_000 })
let site: NewsSite

beforeAll(async () => {
  site = await startNewsSite()
  setNetworkSteps(site.network)
})
afterAll(async () => {
  setNetworkSteps({})
  await site.stop()
})
beforeEach(() => void site.requests.splice(0))

const discover = (
  request: Partial<NewsDiscoveryRequest>,
  onProgress?: (progress: NewsCrawlProgress) => void,
) => createIntake().discoverWebsiteArticles({ siteUrl: 'tin-thu.example', ...request }, onProgress)
const titlesOf = ({ articles }: Awaited<ReturnType<typeof discover>>) => articles.map(({ title }) => title)
const asked = () => site.requests.map(({ address }) => `${address.hostname}${address.pathname}`)

const GOLD = 'Giá vàng tăng mạnh, vượt 90 triệu đồng'
const STORM = 'Bão số 5 đổ bộ miền Trung đêm nay'

test('an unknown site tells its name, its feed and its newest stories', async () => {
  const steps: string[] = []
  const found = await discover({ siteUrl: ' TIN-THU.example ', limit: 2 }, ({ phase, completed, total }) =>
    steps.push(`${phase} ${completed}/${total}`),
  )
  expect(found).toMatchObject({ ok: true, domain: 'tin-thu.example', siteName: 'Tin Thử', totalScanned: 4 })
  expect(titlesOf(found)).toEqual([GOLD, STORM])
  expect(found).not.toHaveProperty('note')
  expect(found.articles[0]).toMatchObject({
    url: 'https://tin-thu.example/gia-vang-tang-manh-4751234.html?id=7',
    id: expect.stringMatching(/e77a1e3719$/),
    thumbnailUrl: expect.stringContaining('/photos/'),
    publishedLabel: '2 giờ trước',
    topicLabel: 'Tất cả',
    rankIndex: 1,
  })
  expect(steps).toEqual([1, 2, 5, 5].map((step) => `discovering ${step}/5`))

  const today = await discover({ limit: 2, timeframe: '24h' })
  expect(titlesOf(today)).toEqual([GOLD])
  expect(today.note).toContain('1/2')
  expect(titlesOf(await discover({ limit: 2, keywordFilter: 'x; bao so 5' }))).toEqual([STORM])
  const none = await discover({ keywordFilter: 'bóng chuyền' })
  expect(none).toMatchObject({
    ok: true,
    articles: [],
    note: expect.stringContaining('Không có bài nào của'),
  })
})

test('a known site is read by its own feeds, and by its pages as far as they fall short', async () => {
  const short = await discover({ siteUrl: 'vnexpress.net', topic: 'cong-nghe', limit: 20 })
  expect(short.articles).toHaveLength(20)
  expect(short).toMatchObject({ siteName: 'VnExpress', sourcesUsed: ['RSS'] })
  expect(asked().filter((address) => !address.includes('chuyen'))).toEqual([
    'vnexpress.net/rss/khoa-hoc-cong-nghe.rss',
    'vnexpress.net/rss/so-hoa.rss',
  ])
  const long = await discover({ siteUrl: 'vnexpress.net', topic: 'cong-nghe', limit: 50 })
  expect(long.articles).toHaveLength(50)
  expect(long.sourcesUsed).toEqual(['RSS', 'Trang chuyên mục', 'Các trang tiếp theo'])

  const popular = await discover({
    siteUrl: 'vnexpress.net',
    topic: 'cong-nghe',
    sortBy: 'most_viewed',
    limit: 5,
  })
  expect(popular.articles.map(({ popularityBadge }) => popularityBadge)).toEqual(
    [1, 2, 3, 4, 5].map((rank) => `Đọc nhiều #${rank}`),
  )
  expect(popular.note).toContain('VnExpress không công bố lượt xem')
})

test('the news search ranks stories, and finds those of a site that shows no lists', async () => {
  const request = { topic: 'cong-nghe', limit: 14, sortBy: 'most_viewed' } as const
  const { articles, sourcesUsed } = await discover({ siteUrl: 'vnexpress.net', ...request })
  expect(articles.slice(10).map(({ popularityBadge }) => popularityBadge)).toEqual(
    Array(4).fill('Nổi bật nhất 1 tuần'),
  )
  expect(sourcesUsed.at(-1)).toBe('Độ nổi bật trên mạng')

  const closed = await discover({ siteUrl: 'dong-cua.example' })
  expect(closed).toMatchObject({ totalScanned: 3, sourcesUsed: ['Tìm kiếm tin tức'], siteName: 'DONG-CUA' })
  expect(closed.articles[0]).toMatchObject({
    url: 'https://dong-cua.example/chuyen-cong-nghe-so-4800000.html',
    thumbnailUrl: 'https://vnexpress.net/photos/cong-nghe-0.jpg',
  })
})

test('a typed feed is read as a feed, and a known site that moved is found again', async () => {
  const item = (host: string, place: number) =>
    `<item><title>Chuyện thứ ${place} của làng</title><link>https://${host}/?p=${place}</link></item>`
  const feed = `<rss><channel><link>https://blog.example/</link>${item('blog.example', 1)}${item('khac.example', 2)}</channel></rss>`
  for (const siteUrl of ['feeds.kho.example/blog/rss.php?id=3', 'blog.example/?feed=rss2']) {
    site.serve({ address: `https://${siteUrl}`, html: feed })
    const typed = await discover({ siteUrl, topic: 'cong-nghe', isTopicPreset: true })
    expect(titlesOf(typed), siteUrl).toEqual(['Chuyện thứ 1 của làng'])
  }
  const shared = await discover({ siteUrl: 'tin-thu.example/?utm_source=zalo', limit: 2 })
  expect(shared.sourcesUsed).toContain('Trang chủ')

  site.serve({
    address: 'https://moved.dw.com',
    html: `<h2><a href="/en/talks-go-on-in-geneva-tonight-2026">Talks go on in Geneva tonight</a></h2>`,
  })
  setNetworkSteps(networkTo(site.port, ['dw.com']))
  const moved = await discover({ siteUrl: 'moved.dw.com', topic: 'all' })
  setNetworkSteps(site.network)
  expect(moved).toMatchObject({ siteName: 'DW', totalScanned: 1 })
})

test('a named section or feed gives its own stories, and others only where it cannot be read', async () => {
  const preset = { topic: 'cong-nghe', isTopicPreset: true }
  const ownTopic = { topic: 'the-thao' }
  const unread = /^Không đọc được địa chỉ đã nhập, nên đã tìm trong các nguồn khác của Báo Lớn\./
  const cases: [
    path: string,
    request: Partial<NewsDiscoveryRequest>,
    sports: number,
    others: number,
    note: RegExp,
  ][] = [
    ['/the-thao', preset, 16, 0, /^Chỉ có 16\/20 bài\. Hãy chọn khung thời gian dài hơn\.$/],
    ['/the-thao', { ...preset, timeframe: 'all' }, 16, 0, /^Chỉ có 16\/20 bài\.$/],
    ['/the-thao', ownTopic, 16, 0, /đúng chủ đề Thể thao\./],
    ['/the-thao', { ...preset, sortBy: 'most_viewed', limit: 16 }, 16, 0, /vị trí trong danh sách/],
    ['/the-thao', { timeframe: '24h', keywordFilter: 'leo núi' }, 8, 0, /dài hơn hoặc bớt từ khóa\.$/],
    ['/the-thao', { topic: 'cong-nghe', timeframe: 'all' }, 2, 0, /Công nghệ\. Hãy chọn tất cả chủ đề\.$/],
    ['/rss/the-thao.rss', { ...preset, limit: 16 }, 16, 0, /^$/],
    ['/khong-con', preset, 0, 20, unread],
    ['/khong-con', ownTopic, 16, 0, unread],
  ]
  for (const [path, request, sports, others, note] of cases) {
    site.requests.splice(0)
    const found = await discover({ siteUrl: `lon.example${path}`, ...request })
    const ofSports = found.articles.filter(({ url }) => url.includes('tran-hay')).length
    expect([ofSports, found.articles.length - ofSports], path).toEqual([sports, others])
    expect(found.note ?? '').toMatch(note)
    const lists = asked().filter((address) => !/-so-\d+/.test(address))
    if (path !== '/khong-con') expect(lists).toEqual([`lon.example${path}`])
  }

  const long = await discover({ siteUrl: 'vnexpress.net/khoa-hoc-cong-nghe', ...preset, limit: 50 })
  expect(long.articles).toHaveLength(50)
  expect(long).toMatchObject({ topic: 'all', sourcesUsed: ['Trang chuyên mục', 'Các trang tiếp theo'] })
})

test('a list of best stories that has stood still for years counts as absent', async () => {
  const old = new Date(Date.now() - 40 * 86_400_000).toUTCString()
  const feed = `<item><title>Tin đọc nhiều đã cũ từ lâu</title><pubDate>${old}</pubDate><link>https://vnexpress.net/tin-cu-4000001.html</link></item>`
  site.serve({ address: 'https://vnexpress.net/rss/tin-xem-nhieu.rss', html: feed })
  const request = { siteUrl: 'vnexpress.net', topic: 'cong-nghe', timeframe: 'all', limit: 5 }
  const { sourcesUsed, articles } = await discover({ ...request, sortBy: 'most_viewed' })
  expect(sourcesUsed).toContain('Trang đọc nhiều')
  expect(sourcesUsed).not.toContain('RSS đọc nhiều')
  expect(articles[0]?.title).toMatch(/^Startup Sài Gòn/)
})

test('a site that gives nothing is told from one that cannot be reached', async () => {
  const cases: [siteUrl: string, ok: boolean, words: RegExp][] = [
    ['', false, /^Địa chỉ này không dùng được/],
    ['192.168.1.1', false, /^Địa chỉ này không dùng được/],
    ['khong-co.example', true, /^Không tìm thấy trang khong-co\.example/],
    ['tat-may.example', true, /^Không kết nối được với tat-may\.example/],
    ['noi-bo.example', true, /không được phép truy cập/],
    ['trong-rong.example', true, /^HTTP 404/],
    ['rac.example', true, /^Không tìm thấy bài nào của rac\.example\.$/],
  ]
  for (const [siteUrl, ok, words] of cases) {
    const { ok: answered, articles, note, errorMessage } = await discover({ siteUrl })
    expect([siteUrl, answered, articles.length]).toEqual([siteUrl, ok, 0])
    expect(note ?? errorMessage, siteUrl).toMatch(words)
  }
})

test('a stop keeps what was found', async () => {
  const intake = createIntake()
  const request = { siteUrl: 'vnexpress.net', topic: 'cong-nghe', limit: 50 }
  const found = await intake.discoverWebsiteArticles(request, ({ completed }) => {
    if (completed === 2) intake.cancelNewsCrawl()
  })
  expect(found).toMatchObject({ ok: true, sourcesUsed: ['RSS'] })
  expect(found.articles).toHaveLength(40)
  expect(found).not.toHaveProperty('note')

  const early = intake.discoverWebsiteArticles({ siteUrl: 'tin-thu.example' })
  intake.cancelNewsCrawl()
  expect(await early).toMatchObject({ ok: false, errorMessage: 'Đã dừng quét.', siteName: 'Tin Thử' })
  expect((await intake.discoverWebsiteArticles({ siteUrl: 'tin-thu.example' })).ok).toBe(true)
})

test('one run is stopped and the others go on', async () => {
  const intake = createIntake()
  const links = ['a', 'b'].map((name) => ({ url: `https://lon.example/${name}` }))
  const download = intake.batchHarvestDiscoveredArticles({ articles: links, concurrency: 1 })
  const scan = intake.discoverWebsiteArticles({ siteUrl: 'tin-thu.example', runId: 'scan-1' })
  intake.cancelNewsCrawl('scan-1')
  expect(await scan).toMatchObject({ ok: false, errorMessage: 'Đã dừng quét.' })
  expect(await download).toMatchObject({ cancelled: false, failedCount: 2 })
})

test("a story's picture is read from the head of its page, and never from the own network", async () => {
  const head = (...tags: string[]) => `<html><head>${tags.join('')}</head>`
  const image = (content: string, name = 'property="og:image"') => `<meta content="${content}" ${name}>`
  const cases: [html: string, picture: string | undefined][] = [
    [head(image('/b.jpg', 'name="twitter:image"'), image('/a.jpg')) + 'x'.repeat(9_000_000), '/a.jpg'],
    [head(image('/logo/a.jpg')), undefined],
    [head(image('http://192.168.1.10/a.jpg')), undefined],
  ]
  for (const [place, [html, picture]] of cases.entries()) {
    const address = `https://anh.example/bai-${place}`
    site.serve({ address, html })
    expect(await fetchArticleHeadThumbnail(address)).toBe(picture && `https://anh.example${picture}`)
  }
  expect(await fetchArticleHeadThumbnail('https://noi-bo.example/a')).toBeUndefined()
})
