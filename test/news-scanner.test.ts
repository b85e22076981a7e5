import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import type { BatchHarvestResult, NewsCrawlProgress, NewsDiscoveryResult } from '../src/shared/index.ts'
import { openStudioForEachTest } from './studio-page.ts'

/** The window that finds stories, on a back end that the test holds in its hands. */

let page: Page
const load = openStudioForEachTest({ width: 1200, height: 740 }, (opened) => {
  page = opened
})

const openScanner = async () => {
  await page.evaluate(`
    window.scans = fakeBridge.hold('discoverWebsiteArticles')
    window.downloads = fakeBridge.hold('batchHarvestArticles')
    fakeBridge.answer('cancelNewsCrawl', () => {})
    fakeBridge.answer('readImageDataUrl', () => null)`)
  await page.getByRole('button', { name: 'Nhập RSS / Quét Trang Web' }).click()
}
beforeEach(openScanner)

const scanner = () => page.getByRole('dialog', { name: 'Nhập & Lọc Bài Viết' })
const site = () => scanner().getByRole('textbox', { name: 'Trang web hoặc RSS' })
const rights = () => scanner().getByRole('checkbox', { name: 'Tôi xác nhận' })
const rows = () => scanner().getByRole('listitem')
const button = (name: string | RegExp) => scanner().getByRole('button', { name })
const queue = () => page.evaluate<string[]>('studio.getState().queue.map((job) => job.sourceInput)')
const send = (progress: Partial<NewsCrawlProgress>) =>
  page.evaluate(
    `fakeBridge.send('onNewsCrawlProgress', ${JSON.stringify({ completed: 1, total: 5, message: 'x', ...progress })})`,
  )

const addressOf = (place: number) => `https://tin-thu.example/chuyen-${place}`
const found: NewsDiscoveryResult = {
  ok: true,
  siteUrl: 'https://tin-thu.example',
  domain: 'tin-thu.example',
  siteName: 'Tin Thử',
  topic: 'cong-nghe',
  sortBy: 'latest',
  timeframe: '7d',
  totalScanned: 9,
  sourcesUsed: ['RSS'],
  articles: [1, 2, 3, 4].map((place) => ({
    id: `news-${place}`,
    url: addressOf(place),
    title: `Câu chuyện số ${place}`,
    summary: `Tóm tắt số ${place}`,
    siteName: 'Báo Lớn',
    domain: 'tin-thu.example',
    topicLabel: 'Công nghệ',
    publishedLabel: '2 giờ trước',
    popularityScore: 0,
    rankIndex: place,
    discoverySource: 'rss',
  })),
}

/** Answers the request that waits, and gives what it asked for. */
const answer = (held: 'scans' | 'downloads', value: NewsDiscoveryResult | Partial<BatchHarvestResult>) =>
  page.evaluate<unknown>(
    `${held}().then((request) => (request.answer(${JSON.stringify(value)}), request.args[0]))`,
  )

async function scan(): Promise<unknown> {
  await rights().check()
  await site().fill('tin-thu.example')
  await site().press('Enter')
  const request = await answer('scans', found)
  await rows().first().waitFor()
  return request
}
const harvested = (place: number) => ({
  url: addressOf(place),
  ok: true,
  bundle: {
    ok: true,
    sourceUrl: addressOf(place),
    sourceKind: 'article' as const,
    title: `Câu chuyện số ${place}`,
    siteName: 'Tin Thử',
    publishedDateText: '',
    cleanBodyText: 'Chuyện. '.repeat(80),
    assets: [],
  },
})

test('a click from a typed number into the next field is there', async () => {
  await scanner().getByRole('textbox', { name: 'Nhập số lượng tùy chỉnh' }).fill('7')
  await scanner().getByPlaceholder('chứng khoán').click()
  await page.keyboard.type('vàng')
  expect(await scanner().getByPlaceholder('chứng khoán').inputValue()).toBe('vàng')
})

test('a scan that fails leaves the list of the last one as it is, and says why above it', async () => {
  await scan()
  await rows().nth(1).click()
  const ticked = () => scanner().getByRole('listitem').getByRole('checkbox', { checked: true }).count()
  expect(await ticked()).toBe(3)
  const failures: Partial<NewsDiscoveryResult>[] = [
    { ok: false, errorMessage: 'Đã dừng quét.' },
    { note: 'Không kết nối được với tin-thu.example.' },
  ]
  for (const failure of failures) {
    await site().press('Enter')
    await answer('scans', { ...found, articles: [], sourcesUsed: [], ...failure })
    await scanner()
      .locator('.scan-list')
      .getByText(failure.errorMessage ?? failure.note!)
      .waitFor()
    expect([await rows().count(), await ticked()]).toEqual([4, 3])
  }
  await scan()
  expect(await scanner().getByText('Không kết nối được').count()).toBe(0)
})

test('a scan shows its own steps, ticks what it finds and cannot be lost', async () => {
  await site().fill('tin-thu.example')
  await site().press('Enter')
  await page.getByText('Vui lòng tích xác nhận quyền').waitFor()
  await rights().check()
  await scanner().getByRole('radio', { name: 'Xem nhiều nhất' }).click()
  await scanner()
    .getByRole('textbox', { name: /^Nhập số lượng/ })
    .fill('75')
  await scanner().getByRole('textbox', { name: 'Từ khóa' }).fill(' robot ')
  await scanner().getByRole('textbox', { name: 'Từ khóa' }).press('Enter')

  await send({ phase: 'downloading', message: 'Của việc khác', currentUrl: addressOf(9) })
  await send({ phase: 'discovering', message: 'Đang đọc RSS', completed: 3 })
  await scanner().getByText('3/5 (60%)').waitFor()
  expect(await scanner().getByText('Của việc khác').count()).toBe(0)
  await page.keyboard.press('Escape')
  await page.mouse.click(5, 400)
  expect(await button('Đóng (Esc)').isDisabled()).toBe(true)

  expect(await answer('scans', found)).toEqual({
    runId: expect.any(String),
    siteUrl: 'tin-thu.example',
    topic: 'cong-nghe',
    isTopicPreset: true,
    sortBy: 'most_viewed',
    timeframe: '7d',
    limit: 50,
    keywordFilter: 'robot',
  })
  await rows().nth(3).waitFor()
  expect(await rows().first().locator('.scan-thumb').innerText()).toBe('BAO')
  expect(await scanner().getByRole('progressbar').count()).toBe(0)
  await send({ phase: 'downloading', message: 'Của việc khác' })
  expect(await scanner().getByRole('progressbar').count()).toBe(0)

  await scanner().getByRole('textbox', { name: 'Lọc nhanh' }).fill('chuyen so 2')
  expect(await rows().count()).toBe(1)
  await rows().getByRole('checkbox').click()
  await scanner().getByRole('textbox', { name: 'Lọc nhanh' }).fill('')
  await rows().first().click()
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Thu gọn cột danh sách' }).click()
  await page.getByRole('button', { name: 'Quét tin web tự động' }).click()
  await button('Chỉ Nạp Link (2)').click()
  await scanner().waitFor({ state: 'detached' })
  expect(await queue()).toEqual([addressOf(3), addressOf(4)])
})

test('a download marks each story, and a failed one waits as a link', async () => {
  await button('Thể thao').click()
  expect(await scan()).toMatchObject({ topic: 'the-thao', isTopicPreset: false })
  await button(/^Tải Toàn Bộ/).click()
  await send({
    phase: 'downloading',
    currentUrl: addressOf(2),
    itemResult: { url: addressOf(2), ok: false, mediaCount: 0 },
  })
  await rows().nth(1).getByText('Lỗi tải').waitFor()
  const items = [harvested(1), { url: addressOf(2), ok: false }, harvested(3), harvested(4)]
  expect(
    await answer('downloads', { ok: true, totalRequested: 4, successCount: 3, failedCount: 1, items }),
  ).toMatchObject({
    concurrency: 5,
    enrichRelatedWeb: false,
  })
  await page.getByText('Đã tải xong 3/4 bài').waitFor()
  expect(await queue()).toEqual([1, 2, 3, 4].map(addressOf))
  const fetched = await page.evaluate('studio.getState().queue.map((job) => Boolean(job.harvestedBundle))')
  expect(fetched).toEqual([true, false, true, true])
})

test('a stopped download says so until it ends, and queues what has come in', async () => {
  const cancelled = { ok: true, cancelled: true, totalRequested: 4, failedCount: 0 }
  await scan()
  await button(/^Tải Toàn Bộ/).click()
  await button('Dừng').click()
  await send({ phase: 'downloading', message: 'Đã tải 1/4 bài.', currentUrl: addressOf(1) })
  await scanner().getByText('Đang dừng, chờ các bài đang tải xong...').waitFor()
  const request = await answer('downloads', { ...cancelled, ok: false, successCount: 0, items: [] })
  const stops = await page.evaluate("fakeBridge.argumentsOf('cancelNewsCrawl')")
  expect(stops).toEqual([[(request as { runId: string }).runId]])
  await page.getByText('Đã hủy tải danh sách bài báo.').waitFor()

  await button(/^Tải Toàn Bộ/).click()
  await button('Dừng').click()
  await answer('downloads', { ...cancelled, successCount: 1, items: [harvested(3)] })
  await scanner().waitFor({ state: 'detached' })
  expect(await queue()).toEqual([addressOf(3)])
})

test('own sources are one click away after a restart', async () => {
  await site().fill('tin-thu.example:8443/rss/')
  await button('Lưu nguồn').click()
  await rights().check()
  await scanner().getByRole('button', { name: 'TechCrunch' }).click()
  expect(await site().inputValue()).toBe('techcrunch.com')
  await load()
  await openScanner()
  expect(await rights().isChecked()).toBe(true)
  await scanner().getByRole('button', { name: 'tin-thu.example:8443/rss', exact: true }).click()
  expect(await site().inputValue()).toBe('https://tin-thu.example:8443/rss')
  await button('Xóa nguồn tin-thu.example:8443/rss').click()
  await scanner().getByText('Chưa có nguồn đã lưu').waitFor()
})

test('pasted links that are being fetched show only their own progress', async () => {
  await page.keyboard.press('Escape')
  await page.getByRole('textbox', { name: 'Thêm từ nguồn khác' }).fill(`${addressOf(1)}\n${addressOf(2)}`)
  await page.getByRole('button', { name: 'Tải & Thêm (2 bài)' }).click()
  await send({ phase: 'downloading', message: 'Của mình', currentUrl: addressOf(2) })
  await page.getByText('Của mình').waitFor()
  await send({ phase: 'discovering', message: 'Của lần quét' })
  await send({ phase: 'downloading', message: 'Của bài khác', currentUrl: addressOf(3) })
  expect(await page.getByText('Của mình').isVisible()).toBe(true)
})
