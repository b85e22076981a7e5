import puppeteer, { type Browser, type Page } from 'puppeteer-core'
import { PAGE_ORIGIN } from '../../shared/index.ts'

const WINDOW_SIZE = '1480,920'

export interface WindowOptions {
  browserPath: string
  profileDir: string
  /** The first address; it can be opened once. */
  address: string
  port: number
  headless: boolean
  devtoolsPort?: string
}

function browserArguments(options: WindowOptions): string[] {
  return [
    `--app=${options.address}`,
    `--window-size=${WINDOW_SIZE}`,
    `--host-resolver-rules=MAP ${new URL(PAGE_ORIGIN).host}:80 127.0.0.1:${options.port}`,
    // Takes away the warning strips about the two flags above and below.
    '--test-type',
    '--no-first-run',
    '--disable-background-networking',
    '--disable-component-update',
    '--disable-sync',
    ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
    ...(options.headless ? ['--headless=new'] : []),
    ...(options.devtoolsPort ? [`--remote-debugging-port=${options.devtoolsPort}`] : []),
  ]
}

/** The one window of the studio: an application window of a Chromium browser. */
export class StudioWindow {
  readonly #browser: Browser
  readonly page: Page

  private constructor(browser: Browser, page: Page) {
    this.#browser = browser
    this.page = page
  }

  static async open(options: WindowOptions): Promise<StudioWindow> {
    const browser = await puppeteer.launch({
      executablePath: options.browserPath,
      userDataDir: options.profileDir,
      pipe: true,
      headless: false,
      defaultViewport: null,
      ignoreDefaultArgs: ['--enable-automation', 'about:blank'],
      args: browserArguments(options),
      // The program saves and stops in its own order.
      handleSIGINT: false,
      handleSIGTERM: false,
      handleSIGHUP: false,
    })
    const target = await browser.waitForTarget((candidate) => candidate.type() === 'page')
    return new StudioWindow(browser, (await target.page())!)
  }

  onClosed(listener: () => void): void {
    this.#browser.once('disconnected', listener)
    this.page.once('close', listener)
  }

  async close(): Promise<void> {
    await this.#browser.close()
  }
}
