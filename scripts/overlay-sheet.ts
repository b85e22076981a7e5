import { mkdirSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { parseArgs } from 'node:util'
import { VIDEO_ASPECT_RATIO_ORDER } from '../src/shared/index.ts'
import { launchPageBrowser } from '../test/page-browser.ts'
import { startPageServer } from '../test/page-server.ts'

/*
 * Draws contact sheets of the overlay pictures with the studio's own code, to look at: every template in every
 * shape, headlines that test the type, and the ready-made backdrops.
 *
 *   npm run overlay-sheet -- [--out sheets] [--photo photo.jpg] [--logo logo.png] [--shape 9:16]
 *     [--sheet templates|headlines|backdrops] [--template news_60giay] [--width 300]
 */

const { values } = parseArgs({
  options: {
    out: { type: 'string', default: 'sheets' },
    photo: { type: 'string' },
    logo: { type: 'string' },
    shape: { type: 'string' },
    sheet: { type: 'string' },
    template: { type: 'string' },
    width: { type: 'string' },
  },
})
const { out, photo, logo, shape, sheet, template, width } = values
mkdirSync(out, { recursive: true })

const mediaAddress = (path: string) => `/media-local/file?path=${encodeURIComponent(resolve(path))}`
const server = await startPageServer()
const browser = await launchPageBrowser()
try {
  const page = await browser.newPage({ deviceScaleFactor: 1 })
  page.on('pageerror', (error) => console.error(error))
  for (const kind of ['templates', 'headlines', 'backdrops'].filter((kind) => !sheet || kind === sheet)) {
    const shapes = kind === 'backdrops' && !shape ? ['9:16'] : VIDEO_ASPECT_RATIO_ORDER
    for (const aspectRatio of shapes.filter((id) => !shape || id === shape)) {
      const wishes = new URLSearchParams({ sheet: kind, shape: aspectRatio })
      if (photo) wishes.set('photo', mediaAddress(photo))
      if (logo) wishes.set('logo', mediaAddress(logo))
      if (template) wishes.set('template', template)
      if (width) wishes.set('width', width)
      await page.goto(`${server.address}/test/page/overlay-sheet.html?${wishes}`)
      await page.locator('body[data-ready]').waitFor()
      const path = join(out, `overlay-${kind}-${aspectRatio.replace(':', 'x')}.png`)
      await page.screenshot({ path, fullPage: true })
      console.log(path)
    }
  }
} finally {
  await browser.close()
  await server.stop()
}
