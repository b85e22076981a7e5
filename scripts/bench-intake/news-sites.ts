/**
 * Measures what a scan of a news site costs. Reading a listing page takes at most three times as long as finding
 * its tags, also when it is broken: the whole back end stands still meanwhile. Ten feeds that each answer after
 * 0.5 s take less than twice that together.
 */
import { setNetworkSteps } from '../../src/host/index.ts'
import { extractArticlesFromListingHtml } from '../../src/intake/news/listing.ts'
import { normalizeSiteInput } from '../../src/intake/news/site-address.ts'
import { SiteScan } from '../../src/intake/news/site-scan.ts'
import { scanTags } from '../../src/intake/page/html-tags.ts'
import { startNewsSite } from '../../test/fakes/news-site.ts'

const RUNS = 30
const show = (name: string, value: number, unit: string) =>
  console.log(`${value.toFixed(1).padStart(9)} ${unit.padEnd(6)} ${name}`)

/** What the work costs the back end's thread, in milliseconds; other programs don't count. */
function costOf(work: () => unknown): number {
  // The work must be synchronous, because a returned promise would not be awaited. The counter
  // gives microseconds, hence the division by 1,000, and only user time is taken, not the
  // system's.
  const costs = Array.from({ length: RUNS }, () => {
    const before = process.threadCpuUsage()
    work()
    return process.threadCpuUsage(before).user / 1000
  })
  // Of 30 sorted costs this takes index 15, the upper of the two middle ones. The comparison
  // function is needed, since a plain sort would order numbers as text, 10 before 9.
  return costs.sort((one, other) => one - other)[Math.floor(RUNS / 2)]!
}

const SITE = 'https://bao.example'
const title = (place: number) => `Câu chuyện thứ ${place} của một ngôi làng nhỏ`
/**
 * The place makes each story's address and title unique. As on real sites, the story is linked
 * twice, from the picture and from the headline, and the description's link leads nowhere. The
 * hours start again at 0 after 23.
 */
const card = (
  place: number,
) => `<article class="item-news"><div class="thumb-art"><a href="/chuyen-lang-${4_700_000 + place}.html">
<picture><source data-srcset="/photos/${place}.jpg 1x"><img class="lazy" data-src="/photos/${place}.jpg" alt=""></picture></a></div>
<h3 class="title-news"><a href="/chuyen-lang-${4_700_000 + place}.html" title="${title(place)}">${title(place)}</a></h3>
<p class="description"><a href="#">Sáng nay, người dân hai bên sông đã đi qua cây cầu mới trong niềm vui chung.</a></p>
<span class="time-count">${place % 24} giờ trước</span><a class="count_cmt"><span class="txt_num_comment">${place}</span></a></article>`
/** What stands between the stories of a large site. */
const between = `<div class="box"><ul class="menu">${'<li class="menu-item"><a href="/muc" title="Mục"><span>Mục</span></a></li>'.repeat(15)}</ul>
<script>window.ads=window.ads||[];ads.push({slot:"giua-trang"})</script></div>`

/**
 * The second page turns opening and closing article tags into div tags; $1 keeps the "<" or "</"
 * in front. The third never closes an article, so each lies inside the one before, and the cut at
 * 600,000 characters ends it in the middle of a link tag.
 */
const pages = {
  'a listing page of a large site': Array.from({ length: 300 }, (_, place) => card(place) + between).join(
    '\n',
  ),
  'a page of headings without blocks': Array.from(
    { length: 400 },
    (_, place) => card(place).replace(/(<\/?)article/g, '$1div') + between,
  ).join('\n'),
  'a page with 20,000 open article tags': '<article class="a"><a href="x">b</a>'
    .repeat(20_000)
    .slice(0, 600_000),
}
// Both costs come from the same text, so their ratio says how much reading adds, whatever the
// speed of the machine. With 10 ms for the tags and 25 ms for the page it shows 2.5 ×.
for (const [name, html] of Object.entries(pages)) {
  const tags = costOf(() => scanTags(html))
  const reading = costOf(() =>
    extractArticlesFromListingHtml(html, SITE, 'bao.example', { source: 'listing', topicVerified: true }),
  )
  show(`${name}, ${Math.round(html.length / 1000)} KB: its tags`, tags, 'ms')
  show('the whole page', reading / tags, '×')
}

/**
 * Story 7 of feed 3 gets number 3007, so stories of different feeds stay distinct as long as a
 * feed has at most 1,000. They are dated one minute apart, so even 1,000 of them reach back less
 * than 17 hours, well inside the seven days asked for below.
 */
const feed = (number: number, stories: number) =>
  `<rss><channel>${Array.from(
    { length: stories },
    (
      _,
      place,
    ) => `<item><title>${title(number * 1000 + place)}</title><description><![CDATA[<img src="/photos/${place}.jpg">${'Tin mới. '.repeat(20)}]]></description>
<pubDate>${new Date(Date.now() - place * 60_000).toUTCString()}</pubDate><link>${SITE}/chuyen-lang-${4_000_000 + number * 1000 + place}.html</link></item>`,
  ).join('')}</channel></rss>`

const site = await startNewsSite()
try {
  // This has to come before the first scan, so that the addresses of the made-up site are answered
  // from this machine.
  setNetworkSteps(site.network)
  const nowMs = Date.now()
  const wish = { topic: 'kinh-doanh', sortBy: 'latest', timeframe: '7d', limit: 50, nowMs } as const
  // Calls share addresses such as /0.rss, so each one serves its own feeds before it scans. The
  // clock starts after that, which keeps the making of the feeds out of the figure.
  const scanOf = async (feeds: number, stories: number, delayMs: number) => {
    const lists = Array.from({ length: feeds }, (_, place) => ({
      url: `${SITE}/${place}.rss`,
      topicVerified: false,
    }))
    for (const [place, { url }] of lists.entries())
      site.serve({ address: url, html: feed(place, stories), delayMs })
    const scan = new SiteScan(normalizeSiteInput(SITE)!, 'Báo', wish, {
      isCancelled: () => false,
      progress() {},
    })
    const start = performance.now()
    await scan.readLists({ feeds: lists, pages: [] })
    return performance.now() - start
  }
  // This time is dropped on purpose: what only a first scan costs should not count in the two
  // figures below.
  await scanOf(1, 50, 0)
  // One after another, the ten answers would take at least 5,000 ms; a figure under 1,000 shows
  // that the feeds are read side by side.
  show('ten feeds with 50 stories, each after 500 ms', await scanOf(10, 50, 500), 'ms')
  show('a feed with 1,000 stories', await scanOf(1, 1000, 0), 'ms')
} finally {
  await site.stop()
}
