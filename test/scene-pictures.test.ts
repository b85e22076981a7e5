/*
 * Drives the running program through its page and checks the pictures that scripts receive. A
 * local news site answers the requests and records them, and one studio serves all tests, so files
 * from earlier scripts are still there when later ones are made. Article tests harvest a page
 * first and pass its text and assets on; the topic test goes straight to the script.
 */
import { createHash } from 'node:crypto'
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import type { DirectorRequest, DirectorResult, SourceBundle } from '../src/shared/index.ts'
import { NEWS_PAGES } from './fakes/news-pages.ts'
import { type NewsSite, startNewsSite } from './fakes/news-site.ts'
import { answerSearches } from './fakes/picture-search.ts'
import { type Studio, startStudio } from './program.ts'

/** From an article or a topic to a script with pictures, in the running program and without a key. */

let userData: string
let news: NewsSite
let studio: Studio

beforeAll(async () => {
  userData = mkdtempSync(join(tmpdir(), 'lumetra-ảnh '))
  // The site must be up before the studio, which receives its port through the environment. The
  // folder's name has an accented letter and a space, so paths with both are exercised as well.
  news = await startNewsSite(answerSearches)
  studio = await startStudio(userData, { TEST_NEWS_PORT: String(news.port) }, 'test/studio-with-news.ts')
})
afterAll(async () => {
  // Either may be unset if beforeAll failed midway; the folder is still removed then.
  await studio?.quit()
  await news?.stop()
  rmSync(userData, { recursive: true, force: true })
})
beforeEach(() => {
  // Empties the site's own list in place, so that searched counts the requests of the current test
  // alone.
  news.requests.length = 0
})

/**
 * The request is written into the evaluated source as JSON, so it must consist of plain data.
 */
const call = (operation: string, request: unknown) =>
  studio.page.evaluate(`lumetraApi.${operation}(${JSON.stringify(request)})`)
const direct = (request: Partial<DirectorRequest>) =>
  call('generateDirectorScript', {
    mode: 'news',
    inputSourceMode: 'article',
    modelChoice: 'offline_local',
    targetDurationPreset: 'standard',
    templateId: 'news_60giay',
    enrichWebImages: true,
    ...request,
  }) as Promise<DirectorResult>
const searched = () => news.requests.filter(({ address }) => address.hostname === 'www.bing.com').length
/**
 * A scene without a picture keeps its place in the list, so indexes and counts match the scenes.
 */
const picturesOf = ({ scenes }: DirectorResult) => scenes.map(({ mediaPath }) => mediaPath ?? '')
const digests = (paths: string[]) =>
  paths.map((path) => createHash('sha256').update(readFileSync(path)).digest('hex'))

async function directArticle(request: Partial<DirectorRequest> = {}): Promise<DirectorResult> {
  const { address } = NEWS_PAGES.largeSite
  const bundle = (await call('harvestSourceFromUrl', { url: address })) as SourceBundle
  return direct({
    sourceUrl: address,
    articleTitle: bundle.title,
    articleBodyText: bundle.cleanBodyText,
    assets: bundle.assets,
    ...request,
  })
}

test('the second script of an article leaves every picture of the first as it is', async () => {
  const first = await directArticle()
  const pictures = picturesOf(first)
  expect(pictures.length).toBeGreaterThan(3)
  expect(new Set(pictures).size).toBe(pictures.length)
  // Hashes are taken before the second script is made, because a file overwritten under the same
  // path would not show in the paths.
  const before = digests(pictures)
  const second = await directArticle()
  expect(digests(pictures)).toEqual(before)
  expect(new Set(picturesOf(second)).size).toBe(second.scenes.length)
})

test('a topic alone brings its news and photos', async () => {
  const result = await direct({ topicOrOffer: 'Nước lũ dâng nhanh ở ba xã ven sông' })
  expect(result.ok).toBe(true)
  expect(result.relatedArticlesCount).toBeGreaterThan(0)
  // Reading each file is the real check here, since digests throws when one can't be read.
  expect(digests(picturesOf(result))).toHaveLength(result.scenes.length)
})

test('with the switch off nothing is searched, and neighbours still differ', async () => {
  const result = await directArticle({ enrichWebImages: false })
  expect(searched()).toBe(0)
  const pictures = picturesOf(result)
  // Only direct neighbours count: A, B, A passes, while A, A, B fails. The first picture is
  // compared with undefined and so can't match.
  expect(pictures.filter((path, place) => path === pictures[place - 1])).toEqual([])
})
