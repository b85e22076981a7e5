import type { Browser, Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, beforeEach } from 'vitest'
import { pageServer } from './page-address.ts'
import { launchPageBrowser } from './page-browser.ts'

/**
 * Opens the studio's page on a prepared back end, anew and with nothing remembered for each test of the file. `wishes`
 * are those of `test/page/studio.tsx`. The answer loads the page again, which then remembers.
 */
export function openStudioForEachTest(
  viewport: { width: number; height: number },
  take: (page: Page) => void,
  wishes = '',
): (wishes?: string) => Promise<void> {
  let browser: Browser
  let page: Page
  const open = async (others = wishes) => {
    await page.goto(`${pageServer()}/test/page/studio.html${others}`)
    await page.waitForFunction('window.studio?.getState().workspaceHydrated')
  }
  beforeAll(async () => {
    browser = await launchPageBrowser()
  })
  afterAll(() => browser?.close())
  beforeEach(async () => {
    page = await browser.newPage({ viewport })
    page.setDefaultNavigationTimeout(0)
    take(page)
    await open()
  })
  afterEach(() => page.close())
  return open
}
