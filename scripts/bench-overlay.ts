import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from 'playwright-core'
import { findBrowser } from '../src/shell/platform/find-browser.ts'
import { startPageServer } from '../test/page-server.ts'
import { ffmpeg } from '../test/render/material.ts'

/*
 * Measures how long the overlay pictures take at 1080 × 1920 and how long they hold up the window. Where there is
 * a display, the exports run in a minimised window too: `xvfb-run -a node scripts/bench-overlay.ts`.
 */

const folder = await mkdtemp(join(tmpdir(), 'lumetra-bench-'))
const photoPath = join(folder, 'photo.jpg')
const server = await startPageServer()
const hasDisplay = Boolean(process.env.DISPLAY)
const browser = await chromium.launch({
  executablePath: findBrowser(),
  headless: !hasDisplay,
  args: process.getuid?.() === 0 ? ['--no-sandbox'] : [],
})
try {
  await ffmpeg([
    '-f',
    'lavfi',
    '-i',
    'testsrc2=s=1920x1080,noise=alls=12,gblur=sigma=1',
    '-frames:v',
    '1',
    photoPath,
  ])
  const page = await browser.newPage()
  await page.goto(`${server.address}/test/page/overlay-bench.html`)
  await page.waitForSelector('body[data-ready]', { state: 'attached' })
  const measure = async (what: string, limit: string, call: string) =>
    console.log(`${what}: ${await page.evaluate(`bench.${call}`)} (${limit})`)

  await measure('repaint with a globe', 'under 16 ms', "repaint('bg_01_breaking_crimson_globe')")
  await measure('repaint with a dotted map', 'under 16 ms', "repaint('bg_04_world_wire_garnet')")
  await measure('card of a backdrop', 'under 10 ms', 'thumbnails()')
  await measure('full backdrop', 'under 60 ms', 'backdrops()')
  const photo = JSON.stringify(`media-local://file?path=${encodeURIComponent(photoPath)}`)
  const exportAll = async (where: string) => {
    await measure(`100 scenes${where}`, 'under 10 s, busy under 50 ms', 'exportScenes(100)')
    await measure(
      `100 scenes over a photo${where}`,
      'under 20 s, busy under 100 ms',
      `exportScenes(100, ${photo})`,
    )
  }
  await exportAll('')
  if (hasDisplay) {
    const devTools = await page.context().newCDPSession(page)
    const { windowId } = await devTools.send('Browser.getWindowForTarget')
    await devTools.send('Browser.setWindowBounds', { windowId, bounds: { windowState: 'minimized' } })
    await exportAll(', window minimised')
  }
} finally {
  await browser.close()
  await server.stop()
  await rm(folder, { recursive: true, force: true })
}
