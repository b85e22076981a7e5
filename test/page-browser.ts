import { type Browser, chromium, type Page } from 'playwright-core'
import { findBrowser } from '../src/shell/platform/find-browser.ts'

/** An invisible browser of the kind that shows the studio. */
export async function launchPageBrowser(...options: string[]): Promise<Browser> {
  return chromium.launch({
    executablePath: findBrowser(),
    args: [...(process.getuid?.() === 0 ? ['--no-sandbox'] : []), ...options],
  })
}

/** Timers of the page wait from now on until the test moves the clock, however long the computer takes. */
export async function stopClock(page: Page): Promise<void> {
  await page.clock.install()
  await page.clock.pauseAt(Date.now() + 1000)
}
