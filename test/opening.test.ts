import type { Browser, Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openTestStudio, testAsset, testJob, testScene } from '../src/studio/store/test-studio.ts'
import { launchPageBrowser } from './page-browser.ts'
import { startPageServer } from './page-server.ts'

/** The page while her work is on its way, and with work that was damaged on the disk. */

let server: Awaited<ReturnType<typeof startPageServer>>
let browser: Browser
let page: Page

const { now, store } = openTestStudio()
now.enqueueJob(testJob('a', { addedAssets: [testAsset('/3.jpg')] }))
now.selectQueueJobForEditing('a')
now.setScenes([testScene('s', 'Một.', { mediaPath: '/1.jpg' }), testScene('t', 'Hai.')])
now.setProjectTitle('Bão số 3')
const session = store.getState().buildWorkspaceSessionSnapshot()

beforeAll(async () => {
  server = await startPageServer()
  browser = await launchPageBrowser()
  page = await browser.newPage({ viewport: { width: 1480, height: 920 } })
  page.setDefaultNavigationTimeout(0)
  await page.addInitScript('window.savedSession = new Promise((bring) => { window.bringSession = bring })')
})
afterAll(async () => {
  await browser?.close()
  await server?.stop()
})

async function bring(saved: unknown): Promise<void> {
  await page.goto(`${server.address}/test/page/studio.html`)
  await page.getByText('Đang mở công việc của bạn...').waitFor()
  expect(await page.getByRole('textbox').count(), 'there is nothing to type into').toBe(0)
  await page.evaluate('dispatchEvent(new KeyboardEvent("keydown", { key: "z", ctrlKey: true }))')
  await page.evaluate(`bringSession(${JSON.stringify(saved)})`)
  await page.getByRole('tab', { name: 'Bài Báo' }).waitFor()
}

test('the studio stands there as soon as her work does, and not before', async () => {
  await bring(session)
  expect(await page.getByRole('textbox', { name: 'Tiêu đề bài báo' }).inputValue()).toBe('Bão số 3')
})

/** The session with another value in place of each one of its kind. */
const damaged = (value: unknown, kind: string, other: unknown): unknown => {
  if (typeof value === kind) return other
  if (Array.isArray(value)) return value.map((item) => damaged(item, kind, other))
  if (typeof value !== 'object' || value === null) return value
  const fields = Object.entries(value).filter(([key]) => key !== 'version')
  return Object.fromEntries(
    fields.map(([key, inner]) => [key, key === 'id' ? inner : damaged(inner, kind, other)]),
  )
}

test('a session is drawn, whatever kind of value every field holds', async () => {
  await bring(session)
  const cases = [
    ['string', 5],
    ['string', { toString: 5 }],
    ['number', 'x'],
    ['boolean', []],
  ] as const
  for (const [kind, other] of cases) {
    const saved = damaged(JSON.parse(JSON.stringify(session)), kind, other)
    await page.evaluate(`studio.getState().hydrateWorkspaceSession(${JSON.stringify(saved)})`)
    for (const tab of ['Video', 'Bài Báo']) {
      await page.getByRole('tab', { name: tab }).click()
      expect(await page.locator('.region-failure').count(), `${kind} as ${JSON.stringify(other)}`).toBe(0)
    }
  }
})
