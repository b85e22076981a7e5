import { expect, test } from 'vitest'
import type { HarvestOptions, SourceBundle } from '../../shared/index.ts'
import { batchHarvest } from './batch-harvest.ts'

const bundle = (url: string) => ({ ok: true, sourceUrl: url, assets: [] }) as unknown as SourceBundle
const articles = Array.from({ length: 9 }, (_, place) => ({ url: `https://a.example/${place}` }))

test('reads as many articles at once as asked, at most six', async () => {
  const cases: [concurrency: number | undefined, atOnce: number][] = [
    [undefined, 5],
    [0, 5],
    [10, 6],
    [2.5, 2],
    [-3, 1],
  ]
  for (const [concurrency, atOnce] of cases) {
    let running = 0
    let most = 0
    const harvest = async (url: string) => {
      running += 1
      most = Math.max(most, running)
      await new Promise((resolve) => setTimeout(resolve, 2))
      running -= 1
      return bundle(url)
    }
    const { items } = await batchHarvest(harvest, { articles, concurrency })
    expect([concurrency, most]).toEqual([concurrency, atOnce])
    expect(items.map(({ url }) => url)).toEqual(articles.map(({ url }) => url))
  }
})

test('an article that fails is told, and the others come in', async () => {
  const asked: HarvestOptions[] = []
  const harvest = async (url: string, options: HarvestOptions) => {
    asked.push(options)
    if (url.endsWith('1')) throw new Error('Đĩa đã đầy.')
    return bundle(url)
  }
  const result = await batchHarvest(harvest, { articles: articles.slice(0, 3), enrichRelatedWeb: true })
  expect(result).toMatchObject({ ok: true, totalRequested: 3, successCount: 2, failedCount: 1 })
  expect(result.items[1]).toEqual({ url: articles[1]!.url, ok: false, errorMessage: 'Đĩa đã đầy.' })
  expect(asked[0]).toEqual({
    autoScanOcr: false,
    enrichRelatedWeb: true,
    preferVideo: false,
    skipEmbeddedVideos: true,
    maxImages: 10,
  })
  for (const nothing of [{ articles: [] }, { articles: null as never }])
    expect(await batchHarvest(harvest, nothing)).toEqual({
      ok: true,
      totalRequested: 0,
      successCount: 0,
      failedCount: 0,
      items: [],
    })
})

test('after a stop the articles under way come in, and no others', async () => {
  let isCancelled = false
  const harvest = async (url: string) => {
    if (url.endsWith('/1')) isCancelled = true
    return url.endsWith('/1') ? { ...bundle(url), ok: false, errorMessage: 'HTTP 500' } : bundle(url)
  }
  const stopped = await batchHarvest(
    harvest,
    { articles, concurrency: 2 },
    () => {},
    () => isCancelled,
  )
  expect(stopped).toMatchObject({
    ok: true,
    cancelled: true,
    totalRequested: 9,
    successCount: 1,
    failedCount: 1,
  })
  expect(stopped.items.map(({ url }) => url)).toEqual(articles.slice(0, 2).map(({ url }) => url))
  expect(
    await batchHarvest(
      harvest,
      { articles },
      () => {},
      () => true,
    ),
  ).toMatchObject({ ok: false, cancelled: true, items: [] })
})
