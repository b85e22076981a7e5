import type { Browser, Page } from 'playwright-core'
import { afterAll, beforeAll, beforeEach } from 'vitest'
import { launchPageBrowser } from './page-browser.ts'
import { startPageServer } from './page-server.ts'

/** Opens the studio's page on a prepared back end, anew and with nothing remembered for each test of the file. */
export function openStudioForEachTest(
  viewport: { width: number; height: number },
  take: (page: Page) => void,
): void {
  let server: Awaited<ReturnType<typeof startPageServer>>
  let browser: Browser
  let page: Page
  beforeAll(async () => {
    server = await startPageServer()
    browser = await launchPageBrowser()
    page = await browser.newPage({ viewport })
    page.setDefaultNavigationTimeout(0)
    await page.addInitScript('localStorage.clear()')
    take(page)
  })
  afterAll(async () => {
    await browser?.close()
    await server?.stop()
  })
  beforeEach(async () => {
    await page.goto(`${server.address}/test/page/studio.html`)
    await page.waitForFunction('studio.getState().workspaceHydrated')
  })
}
