/** Sites that list their stories: feeds, sections and the services that search the news. Every story can be read. */
import type { NewsPage } from './news-pages.ts'

const HOUR_MS = 3_600_000

/**
 * Holds no host, so one story can stand on several sites: newsLists puts the first 30 technology
 * stories on both TECH_SITE and LARGE_SITE.
 */
interface Story {
  title: string
  /**
   * Starts with a slash and may carry a query and a fragment, as one story of the small site does.
   */
  path: string
  /**
   * Counted back from the `now` that the builders below are given, so lists stay equally fresh on
   * whatever day they are built.
   */
  ageHours: number
  /** Its picture in the feed; without one only its own page names it. */
  picture?: string
}

/** Names that lead to these sites beside those under ".example". */
export const REAL_NAMES = ['vnexpress.net', 'news.google.com', 'bing.com']

const TECH_SITE = 'https://vnexpress.net'
/**
 * The article `largeSite` in news-pages.ts has the same host, so a new path here must not repeat
 * its path.
 */
const SMALL_SITE = 'https://tin-thu.example'
const LARGE_SITE = 'https://lon.example'
/**
 * The last four belong to the large site: front page, section, feed, and `/khong-con`, for which
 * newsLists has no page.
 */
export const SITES_WITH_LISTS = [
  TECH_SITE,
  SMALL_SITE,
  ...['', '/the-thao', '/rss/the-thao.rss', '/khong-con'].map((path) => LARGE_SITE + path),
]

/**
 * The ampersand has to go first: "a&b<c" becomes "a&amp;b&lt;c", while the other order would
 * escape the ampersand of "&lt;" again. Titles need none of this in the feed, as they stand in
 * CDATA.
 */
const escaped = (text: string) => text.replace(/&/g, '&amp;').replace(/</g, '&lt;')

/** The stories of the small site, as its feed has them. */
const SMALL_SITE_STORIES: Story[] = [
  { title: 'Tin ngắn', ageHours: 1, path: '/tin-ngan-4751000.html' },
  {
    title: 'Giá vàng tăng mạnh, vượt 90 triệu đồng',
    ageHours: 2,
    path: '/gia-vang-tang-manh-4751234.html?utm_content=rss&id=7#top',
  },
  { title: 'GIÁ VÀNG TĂNG MẠNH: vượt 90 triệu đồng!', ageHours: 1, path: '/vang-lap-dinh-4751299.html' },
  {
    title: 'Bão số 5 đổ bộ miền Trung đêm nay',
    ageHours: 30,
    path: '/bao-so-5-do-bo-mien-trung-4751300.html',
  },
  {
    title: 'Hà Nội mở thêm ba tuyến xe buýt điện',
    ageHours: 240,
    path: '/ha-noi-mo-them-ba-tuyen-4740000.html',
  },
]

const WHO = [
  'Sinh viên Đà Nẵng',
  'Nhóm kỹ sư Hà Nội',
  'Trường học ở Huế',
  'Bệnh viện Cần Thơ',
  'Nông dân Lâm Đồng',
  'Startup Sài Gòn',
  'Ngư dân Phú Yên',
  'Làng nghề Bát Tràng',
]
/**
 * Seven endings times eight subjects from WHO give 56 different titles, though many share half
 * their words. The slices in newsLists and searchNews count on that number and order.
 */
const WHAT = [
  'làm robot hái chè chạy bằng điện mặt trời',
  'ra mắt ứng dụng tìm đường cho người khiếm thị',
  'dùng AI đọc phim chụp phổi trong mười giây',
  'thử máy bay không người lái chở thuốc qua sông',
  'biến rác nhựa thành gạch lát đường nhẹ và bền',
  'dạy lập trình miễn phí cho trẻ em vùng cao',
  'chế cảm biến báo lũ sớm giá hai triệu đồng',
]
const TECH_STORIES: Story[] = WHAT.flatMap((what, row) =>
  WHO.map((who, place) => {
    // Runs from 0 to 55 without gaps: row 2, place 3 gives 19, hence path number 4800019 and an
    // age of 0.2 + 19 * 1.7 = 32.5 hours. Ages grow with the number, so a slice from the start
    // holds the newest stories.
    const number = row * WHO.length + place
    // Numbers 4, 9, 14 and so on get no `picture` key at all, because spreading `false` adds
    // nothing. Their feed items then come without an image, and `article` falls back to its own
    // default.
    return {
      title: `${who} ${what}`,
      path: `/chuyen-cong-nghe-so-${4_800_000 + number}.html`,
      ageHours: 0.2 + number * 1.7,
      ...(number % 5 !== 4 && { picture: `/photos/cong-nghe-${number}.jpg` }),
    }
  }),
)

/** The sports of the large site. */
const SPORT_STORIES: Story[] = ['về nhất chặng leo núi', 'lần đầu vào chung kết'].flatMap((what, row) =>
  WHO.map((who, place) => ({
    title: `${who} ${what}`,
    path: `/tran-hay-so-${4_900_000 + row * WHO.length + place}.html`,
    ageHours: 1 + row * 30 + place,
  })),
)

/**
 * Links are absolute and escaped here, so the query "&id=7" is written "&amp;id=7". A story
 * without a picture keeps its description but loses the linked image before it.
 */
const feed = (site: string, stories: readonly Story[], now: number) =>
  `<?xml version="1.0" encoding="UTF-8"?><rss version="2.0"><channel><title>Tin</title><link>${site}</link>${stories
    .map(
      ({ title, path, ageHours, picture }) => `<item><title><![CDATA[${title}]]></title>
<description><![CDATA[${picture ? `<a href="${site}${path}"><img src="${site}${picture}"></a></br>` : ''}${title}: câu chuyện bắt đầu từ một ý tưởng nhỏ và ba năm thử nghiệm.]]></description>
<pubDate>${new Date(now - ageHours * HOUR_MS).toUTCString()}</pubDate><link>${escaped(site + path)}</link></item>`,
    )
    .join('\n')}</channel></rss>`

/** "30/12/2026 - 20:10" */
const written = (time: number) => {
  // The Swedish locale writes "2026-12-30 20:10:00", which splits cleanly at the space. The time
  // is in the zone of the running process, unlike the dates in the feeds, which are in UTC.
  const [date, clock] = new Date(time).toLocaleString('sv').split(' ') as [string, string]
  return `${date.split('-').reverse().join('/')} - ${clock.slice(0, 5)}`
}

/**
 * Addresses of stories and pictures stay relative here, so a reader must resolve them against the
 * page; the feed gives them in full.
 */
const section = (stories: readonly Story[], now: number, siteName = 'VnExpress') =>
  `<html><head><title>Chuyên mục</title><meta property="og:site_name" content="${siteName}"></head><body>${stories
    .map(
      ({ title, path, picture, ageHours }) =>
        `<article class="item-news">${picture ? `<img src="${picture}">` : ''}<h3 class="title-news"><a href="${path}">${title}</a></h3><span class="time">${written(now - ageHours * HOUR_MS)}</span></article>`,
    )
    .join('\n')}</body></html>`

/**
 * A story without a picture gets one named after all digits in its path: "/tin-ngan-4751000.html"
 * leads to "/photos/bai4751000.jpg". The second photo adds "-2" before the ending, so a picture's
 * name has to end in ".jpg" or both would be the same.
 */
const article = (
  site: string,
  { title, path, picture = `/photos/bai${path.replace(/\D/g, '')}.jpg` }: Story,
) => `
<html lang="vi"><head><title>${title}</title><meta property="og:title" content="${title}">
<meta property="og:image" content="${site}${picture}"></head><body><article class="fck_detail"><h1>${title}</h1>
<p>Câu chuyện bắt đầu từ một ý tưởng nhỏ trong lớp học và ba năm thử nghiệm không mệt mỏi của cả nhóm.</p>
<img src="${picture}"><p>Đến nay, hơn hai nghìn người đã dùng thử và gửi lại nhận xét cho những người làm ra nó.</p>
<img src="${picture.replace('.jpg', '-2.jpg')}"><p>Nhóm dự định mở rộng ra năm tỉnh trong năm tới, với sự giúp đỡ của địa phương.</p>
</article></body></html>`

/** All lists and their stories, as old as they say at this time. */
export function newsLists(now = Date.now()): NewsPage[] {
  const rss = (address: string, html: string) => ({ address, html, contentType: 'application/rss+xml' })
  // The page lies at the address without the tracking parameter and the fragment: the feed links
  // "...4751234.html?utm_content=rss&id=7#top", the page is at "...4751234.html?id=7". The `id`
  // has to stay.
  const articles = (site: string, stories: readonly Story[]) =>
    stories.map((story) => ({
      address: `${site}${story.path.replace(/utm_content=rss&|#.*/g, '')}`,
      html: article(site, story),
    }))
  // All three feeds carry the same 40 stories, so whoever reads more than one meets each story
  // again.
  const techSections = ['khoa-hoc-cong-nghe', 'so-hoa', 'tin-moi-nhat']
  // The lists overlap on purpose of their slices: stories 40 to 44 are on the first section page
  // but in no technology feed, and the last 11 only on the page ending in "-p2". The large site
  // repeats 30 titles under its own host. The final entry is 500 openings of items and CDATA that
  // never close.
  return [
    {
      address: SMALL_SITE,
      html: `<html><head><meta property="og:site_name" content="Tin Thử">
<link rel="alternate" type="application/rss+xml" href="/rss/tin-moi.rss"></head><body><a href="/lien-he">Liên hệ</a></body></html>`,
    },
    rss(`${SMALL_SITE}/rss/tin-moi.rss`, feed(SMALL_SITE, SMALL_SITE_STORIES, now)),
    ...articles(SMALL_SITE, SMALL_SITE_STORIES),
    ...techSections.map((name) =>
      rss(`${TECH_SITE}/rss/${name}.rss`, feed(TECH_SITE, TECH_STORIES.slice(0, 40), now)),
    ),
    { address: `${TECH_SITE}/khoa-hoc-cong-nghe`, html: section(TECH_STORIES.slice(0, 45), now) },
    { address: `${TECH_SITE}/khoa-hoc-cong-nghe-p2`, html: section(TECH_STORIES.slice(45), now) },
    { address: `${TECH_SITE}/tin-xem-nhieu`, html: section(TECH_STORIES.slice(5, 15), now) },
    ...articles(TECH_SITE, TECH_STORIES),
    {
      address: LARGE_SITE,
      html: `<html><head><meta property="og:site_name" content="Báo Lớn">
<link rel="alternate" type="application/rss+xml" href="/rss/trang-chu.rss"></head><body><a href="/the-thao">Thể thao</a></body></html>`,
    },
    rss(`${LARGE_SITE}/rss/trang-chu.rss`, feed(LARGE_SITE, TECH_STORIES.slice(0, 30), now)),
    rss(`${LARGE_SITE}/rss/the-thao.rss`, feed(LARGE_SITE, SPORT_STORIES, now)),
    { address: `${LARGE_SITE}/the-thao`, html: section(SPORT_STORIES, now, 'Báo Lớn') },
    ...articles(LARGE_SITE, [...TECH_STORIES.slice(0, 30), ...SPORT_STORIES]),
    { address: 'https://rac.example', html: '<item><title><![CDATA[<entry>'.repeat(500) },
  ]
}

/** A site that lets nobody read its lists; only the search knows its stories. */
const CLOSED_SITE = 'https://dong-cua.example'

/** What the services that search the news answer. */
export function searchNews({ hostname, searchParams }: URL, now = Date.now()): string | undefined {
  const query = searchParams.get('q') ?? ''
  // Each result is dated one hour back, whatever the age of the story in the lists.
  const date = new Date(now - HOUR_MS).toUTCString()
  if (hostname === 'news.google.com') {
    // Stories 20 to 23 come back with titles and dates but no links, and " - VnExpress" is added
    // to each title. Any other query gets an empty list, not `undefined`.
    const found = query.includes('site:vnexpress.net') ? TECH_STORIES.slice(20, 24) : []
    return `<rss>${found.map(({ title }) => `<item><title>${title} - VnExpress</title><pubDate>${date}</pubDate></item>`).join('')}</rss>`
  }
  // `undefined` says that the host is no search service, which differs from a search that found
  // nothing.
  if (hostname !== 'www.bing.com') return undefined
  // The first three stories all have a picture, which the image line below relies on; a slice
  // reaching story 4 would print "undefined" in its address.
  const found = query.includes(new URL(CLOSED_SITE).hostname) ? TECH_STORIES.slice(0, 3) : []
  // The story's own address is percent-encoded in the `url` parameter of a link on the service's
  // host, so it must be unpacked before use. The site it leads to is not among the pages of
  // newsLists.
  return `<rss xmlns:News="x">${found
    .map(
      ({ title, path, picture }) => `<item><title>${title}</title><pubDate>${date}</pubDate>
<link>http://www.bing.com/news/apiclick.aspx?ref=x&amp;url=${encodeURIComponent(CLOSED_SITE + path)}&amp;c=1</link>
<News:Image>${TECH_SITE}${picture}</News:Image></item>`,
    )
    .join('')}</rss>`
}
