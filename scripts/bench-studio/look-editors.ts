/**
 * Measures the editors of the look in a browser, each figure against another of the same run. The page is built as
 * it ships; the back end is a fake that answers at once.
 */
import type { Page } from 'playwright-core'
import { launchPageBrowser } from '../../test/page-browser.ts'
import { startBuiltPage } from '../../test/page-server.ts'

const STEPS = 40
const TRIED_PICTURES = 30

const print = (what: string, value: string, limit: string): void =>
  console.log(`${what.padEnd(66)} ${value.padStart(10)}   ${limit}`)

/** The median time from a change of the look until the stage is painted, in milliseconds. */
const timeOf = (page: Page, change: string): Promise<number> =>
  page.evaluate(`(async () => {
    const painted = () => new Promise((done) => requestAnimationFrame(() => {
      const { port1, port2 } = new MessageChannel()
      port1.onmessage = done
      port2.postMessage(0)
    }))
    const times = []
    for (let step = 0; step < ${STEPS}; step++) {
      const start = performance.now()
      ;(${change})(step)
      // The canvas draws in the frame after the change; reading a pixel waits for it.
      await painted()
      await painted()
      document.querySelector('.stage-canvas').getContext('2d').getImageData(0, 0, 1, 1)
      times.push(performance.now() - start)
    }
    return times.sort((a, b) => a - b)[${STEPS >> 1}]
  })()`)

async function measureFade(page: Page): Promise<void> {
  const letter = `(step) => studio.getState().updateBrandKit({ channelBadge: 'KÊNH ' + step })`
  const fade = `(step) => studio.getState().updateCustomBackground({ fadeReachPercent: 40 + step })`
  await timeOf(page, letter)
  const [typed, faded] = [await timeOf(page, letter), await timeOf(page, fade)]
  print('A letter of the channel’s name over a deck', `${typed.toFixed(1)} ms`, '')
  print('A step of the fade over the same deck', `${faded.toFixed(1)} ms`, `under ${(2 * typed).toFixed(1)}`)
}

async function countThumbnails(page: Page): Promise<void> {
  await page.evaluate(`(() => {
    window.thumbnails = 0
    const draw = HTMLCanvasElement.prototype.toDataURL
    HTMLCanvasElement.prototype.toDataURL = function (...args) {
      if (this.width === 126) window.thumbnails++
      return draw.apply(this, args)
    }
    studio.getState().setActiveInspectorTab('template')
  })()`)
  await page.waitForTimeout(1000)
  const opened = await page.evaluate<number>('window.thumbnails')
  print('Small backdrops drawn when the second tab opens', String(opened), 'at most 12')
  for (let reach = 30; reach < 60; reach += 2)
    await page.evaluate(`studio.getState().updateCustomBackground({ fadeReachPercent: ${reach} })`)
  await page.waitForTimeout(500)
  const moved = (await page.evaluate<number>('window.thumbnails')) - opened
  print('The same while the fade moves', String(moved), 'none')
}

async function countKeptPictures(page: Page): Promise<void> {
  await page.evaluate(
    `fakeBridge.answer('readImageDataUrl', (path) => 'data:image/png;base64,' + btoa(path).repeat(1000))`,
  )
  for (let picture = 0; picture < TRIED_PICTURES; picture++) {
    await page.evaluate(`(() => {
      const path = '/nen-${picture}.png'
      studio.getState().addCustomBackgroundItem({ path, kind: 'image' })
      studio.getState().updateCustomBackground({ mode: 'custom_media', customMediaPath: path, customMediaKind: 'image' })
    })()`)
    await page.waitForTimeout(50)
  }
  const kept = await page.evaluate<number>('Object.keys(studio.getState().imageDataUrlCache).length')
  print(`Pictures kept after ${TRIED_PICTURES} were tried as a backdrop`, String(kept), 'at most 2')
}

const [server, browser] = await Promise.all([startBuiltPage(), launchPageBrowser()])
try {
  const page = await browser.newPage({ viewport: { width: 1480, height: 920 } })
  await page.goto(`${server.address}/test/page/studio.html`)
  await page.waitForFunction('window.studio?.getState().workspaceHydrated')
  await page.evaluate(`studio.getState().updateCustomBackground({ mode: 'preset_deck' })`)
  await measureFade(page)
  await countThumbnails(page)
  await countKeptPictures(page)
} finally {
  await browser.close()
  await server.stop()
}
