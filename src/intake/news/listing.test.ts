import { expect, test, vi } from 'vitest'
import { discoverFeedsAndCategoryLinksFromHomepage } from './homepage.ts'
import { extractArticlesFromListingHtml, type ListingParseOptions } from './listing.ts'

vi.stubEnv('TZ', 'Asia/Ho_Chi_Minh')
const nowMs = new Date('2026-11-20T10:00:00+07:00').getTime()
const site = 'https://tin-thu.example'
const read = (html: string, options: Partial<ListingParseOptions> = {}) =>
  extractArticlesFromListingHtml(html, `${site}/the-thao`, 'tin-thu.example', {
    source: 'listing',
    topicVerified: true,
    nowMs,
    ...options,
  })

const title = (place: number) => `Đội bóng số ${place} thắng trận`
const link = (place: number, text = title(place)) => `<a href="/doi-bong-${4751000 + place}.html">${text}</a>`
const block = (place: number) => `<article><h3>${link(place)}</h3></article>`
const blocks = (count: number) => Array.from({ length: count }, (_, place) => block(place + 1)).join('')
const heading = (place: number) => `<h2>${link(place)}</h2>`
const data = (place: number) =>
  `<script type="application/ld+json">${JSON.stringify({
    itemListElement: [
      {
        item: {
          url: `/doi-bong-${4751000 + place}.html`,
          name: title(place),
          image: { url: '/photos/a.jpg' },
          datePublished: '2026-11-19T10:00:00+07:00',
        },
      },
    ],
  })}</script>`

test('a story in a list comes with its picture, its time and its counts', () => {
  const [story] =
    read(`<article class="item"><a href="/x"><img src="data:x" data-src="/photos/a.jpg?w=1&amp;h=2"></a>
    <h3><a href="/doi-bong-4751234.html" title="Đội tuyển thắng trận mở màn">Xem thêm</a></h3>
    <span class="time-ago">2 giờ trước</span><p class="sapo">Trận đấu <b>hay</b> nhất.</p>
    <i>1,2K lượt xem</i> <i>35 bình luận</i></article>`)
  expect(story).toEqual({
    url: `${site}/doi-bong-4751234.html`,
    title: 'Đội tuyển thắng trận mở màn',
    summary: 'Trận đấu hay nhất.',
    thumbnailUrl: `${site}/photos/a.jpg?w=1&h=2`,
    publishedAtMs: nowMs - 2 * 3_600_000,
    publishedDatePrecision: 'exact',
    viewsCount: 1200,
    commentsCount: 35,
    source: 'listing',
    topicVerified: true,
    categoryHeroRank: 1,
  })
})

test('headings and data are read only where the blocks are few', () => {
  const cases: [html: string, stories: number][] = [
    [blocks(12) + heading(20) + data(30), 12],
    [blocks(9) + heading(20) + data(30), 10],
    [blocks(6) + heading(20) + data(30), 8],
    [blocks(2) + heading(1), 2],
  ]
  for (const [html, stories] of cases) expect(read(html)).toHaveLength(stories)
  const [story] = read(`${data(1)}<script type="application/ld+json">{hỏng</script>`)
  expect(story).toMatchObject({ thumbnailUrl: `${site}/photos/a.jpg`, publishedAtMs: nowMs - 24 * 3_600_000 })
  const [near] = read(`<img src="/photos/b.jpg"><h2>${link(1)}</h2>`)
  expect(near?.thumbnailUrl).toBe(`${site}/photos/b.jpg`)
})

test('a short headline leaves the address free for a longer one', () => {
  const [first, second, ...more] = read(
    `<article>${link(1, 'Thắngtrậnđầu tiên')}</article><article>${link(2)}</article><article>${link(1)}</article>`,
    { isMostViewedPage: true },
  )
  expect(more).toEqual([])
  expect(first).toMatchObject({ title: title(2), mostViewedRank: 1 })
  expect(second).toMatchObject({ title: title(1), mostViewedRank: 2 })
})

test('a homepage names its site, its feeds and its sections', () => {
  const feed = (address: string) => `<link rel="alternate" type="application/rss+xml" href="${address}">`
  const html = `<meta property="og:site_name" content="Tin &amp; Thử">${feed('/1.rss')}${feed('https://khac.example/2.rss')}
    ${feed('https://m.tin-thu.example/3.rss')}${feed('/1.rss')}${feed('/4.rss')}${feed('/5.rss')}${feed('/6.rss')}
    <a href="/">Công nghệ</a><a href="/tag/cong-nghe">Công nghệ</a><a href="/thai-lan">Hải ngoại</a>
    <a href="/ai-thang-tran-4751234.html">AI</a><a href="/so-hoa">Số hóa</a><a href="/muc-7">Điện thoại</a>
    <a href="/tin-cong-nghe.htm">Tin</a><a href="/ai">AI</a>`
  expect(discoverFeedsAndCategoryLinksFromHomepage(html, site, 'tin-thu.example', 'cong-nghe')).toEqual({
    detectedSiteName: 'Tin & Thử',
    rssUrls: [`${site}/1.rss`, 'https://m.tin-thu.example/3.rss', `${site}/4.rss`, `${site}/5.rss`],
    categoryUrls: [`${site}/so-hoa`, `${site}/muc-7`, `${site}/tin-cong-nghe.htm`],
  })
  expect(
    discoverFeedsAndCategoryLinksFromHomepage(html, site, 'tin-thu.example', 'all').categoryUrls,
  ).toEqual([])
})
