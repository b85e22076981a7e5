import { type Browser, chromium } from 'playwright-core'
import { findBrowser } from '../src/shell/platform/find-browser.ts'

/** An invisible browser of the kind that shows the studio. */
export async function launchPageBrowser(): Promise<Browser> {
  return chromium.launch({
    executablePath: findBrowser(),
    args: process.getuid?.() === 0 ? ['--no-sandbox'] : [],
  })
}
