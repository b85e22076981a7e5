import { type ChildProcess, spawn } from 'node:child_process'
import { readFileSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { type Browser, chromium, type Page } from 'playwright-core'

const ROOT = join(import.meta.dirname, '..')
const START_LIMIT_MS = 120_000

/** The browser takes a port that is free at that moment, and notes it in its profile. */
export const OWN_PORT = { LUMETRA_DEVTOOLS_PORT: '0' }
const portNote = (userData: string) => join(userData, 'browser', 'DevToolsActivePort')

/** The address at which the window of a studio can be driven; fails until there is one. */
export const driverAddress = (userData: string): string =>
  `http://127.0.0.1:${readFileSync(portNote(userData), 'utf8').split('\n', 1)[0]}`

/** A process of the test, with everything that it wrote and the promise of its end. */
export interface Run {
  process: ChildProcess
  output: { text: string }
  /** The exit code. */
  ended: Promise<number | null>
}

/** Starts the program without driving it; its files go to `userData`. */
export function runProgram(
  userData: string,
  env: Record<string, string> = {},
  entry = 'src/shell/main.ts',
): Run {
  const child = spawn(process.execPath, [join(ROOT, entry)], {
    env: { ...process.env, LUMETRA_HEADLESS: '1', LUMETRA_USER_DATA: userData, ...env },
    stdio: ['ignore', 'pipe', 'pipe'],
  })
  const output = { text: '' }
  const take = (chunk: Buffer) => {
    output.text += chunk
  }
  child.stdout.on('data', take)
  child.stderr.on('data', take)
  return { process: child, output, ended: new Promise((resolve) => child.once('close', resolve)) }
}

export interface Studio extends Run {
  browser: Browser
  page: Page
  /** Takes hold of the page anew: after a crash the old hold is dead for ever. */
  attach(): Promise<Page>
  /** Quits as the system would, and waits for the end. */
  quit(): Promise<number | null>
  /** Ends the program at once, as a crash does, and then the window that it leaves open. */
  kill(): Promise<void>
}

async function attach(userData: string): Promise<{ browser: Browser; page: Page }> {
  const browser = await chromium.connectOverCDP(driverAddress(userData))
  const page = browser.contexts()[0]!.pages()[0]
  if (!page) {
    // It has crashed and is on its way back.
    await browser.close()
    await new Promise((resolve) => setTimeout(resolve, 100))
    return attach(userData)
  }
  // Without a listener the driver would answer the page's questions itself.
  page.on('dialog', () => {})
  await page.waitForFunction('"lumetraApi" in window')
  return { browser, page }
}

/** Leaves the first day behind, as its user would: accepts the terms and closes the demo. */
async function settle(page: Page): Promise<void> {
  await page.locator('.workspace').waitFor()
  const accept = page.getByRole('button', { name: /^(Đồng ý & Bắt đầu sử dụng|Accept & Continue)$/ })
  if (await accept.isVisible()) {
    await page.getByRole('dialog').getByRole('checkbox').check()
    await accept.click()
  }
  // Found and pressed in one go: the restored work may close the demo at any moment.
  await page
    .getByTitle(/(bấm để tắt|click to close)$/)
    .evaluateAll(([button]) => (button as unknown as { click(): void } | undefined)?.click())
}

/** Starts the real program for somebody who isn't new to it, and takes hold of its page. */
export async function startStudio(...start: Parameters<typeof startNewStudio>): Promise<Studio> {
  const studio = await startNewStudio(...start)
  await settle(studio.page)
  return studio
}

/** The same on the first day: the terms stand before everything, and the demo is open. */
export async function startNewStudio(
  userData: string,
  env: Record<string, string> = {},
  entry?: string,
): Promise<Studio> {
  rmSync(portNote(userData), { force: true })
  const run = runProgram(userData, { ...env, ...OWN_PORT }, entry)
  const end = Date.now() + START_LIMIT_MS
  for (;;) {
    try {
      const driver = await attach(userData)
      return {
        ...run,
        ...driver,
        attach: async () => (await attach(userData)).page,
        async quit() {
          run.process.kill('SIGTERM')
          const code = await run.ended
          await driver.browser.close()
          return code
        },
        async kill() {
          run.process.kill('SIGKILL')
          await run.ended
          // Closing the driver alone would only let go of the window.
          const session = await driver.browser.newBrowserCDPSession()
          await session.send('Browser.close')
          await driver.browser.close()
        },
      }
    } catch (error) {
      if (run.process.exitCode !== null || Date.now() > end)
        throw new Error(`The studio did not start: ${run.output.text}`, { cause: error })
      await new Promise((resolve) => setTimeout(resolve, 100))
    }
  }
}
