/**
 * Measures how long pages take that are made to harm, or only broken: 1 MB of each takes at most four times as long as
 * 1 MB of ordinary paragraphs, and 8 MB, the most that is fetched, at most twelve times as long as 1 MB.
 */
import { readArticle } from '../../src/intake/article/article-facts.ts'

const MEGABYTE = 1024 * 1024
const RUNS = 5
const address = new URL('https://bao.example/bai')
const PARAGRAPH =
  '<p>Sáng nay, người dân hai bờ sông đổ về cây cầu mới để xem lễ thông xe, nhiều gia đình đi từ tờ mờ sáng.</p>\n'
const STORY = `<article><h1>Tin</h1>${PARAGRAPH.repeat(5)}</article>`

const fill = (piece: string, length: number) =>
  piece.repeat(Math.ceil(length / piece.length)).slice(0, length)
const nested = (opening: string, length: number) => {
  const depth = Math.floor(length / (opening.length + 6))
  return opening.repeat(depth) + PARAGRAPH.repeat(5) + '</div>'.repeat(depth)
}

const ORDINARY = 'ordinary paragraphs'
const PAGES: Record<string, (length: number) => string> = {
  [ORDINARY]: (length) => `<article><h1>Tin</h1>${fill(PARAGRAPH, length)}</article>`,
  'en dashes in one paragraph': (length) => `<article><p>${fill('–', length)}</p></article>`,
  '"<!--" in the description': (length) =>
    `<meta property="og:description" content="${fill('<!--', length)}">${STORY}`,
  'digits in the address of a picture': (length) =>
    `${STORY}<article><img src="/${fill('1', length)}.jpg"></article>`,
  '"<time"': (length) => fill('<time', length),
  'articles with nothing but a headline': (length) => fill('<article><h1>a</h1></article>', length),
  'nested blocks': (length) => nested('<div>', length),
  'nested containers': (length) => nested('<div class="story-body">', length),
}

/** Milliseconds of the processor: others may be busy on this machine as well. */
function measure(html: string, runs: number): number {
  const times = Array.from({ length: runs }, () => {
    const start = process.cpuUsage()
    readArticle({ html, address, base: address })
    const { user, system } = process.cpuUsage(start)
    return (user + system) / 1000
  })
  return Math.min(...times)
}

let ordinary = 0
for (const [name, make] of Object.entries(PAGES)) {
  const small = measure(make(MEGABYTE), RUNS)
  const large = measure(make(8 * MEGABYTE), 2)
  ordinary ||= small
  const figures = [`${small.toFixed(0).padStart(6)} ms`, `${(small / ordinary).toFixed(1).padStart(5)} ×`]
  console.log(...figures, `${(large / small).toFixed(1).padStart(5)} × for 8 MB `, name)
}
