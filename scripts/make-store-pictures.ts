/**
 * Draws the logos and covers of the catalogue into resources/page: `node scripts/make-store-pictures.ts`. They are one
 * family: each program has a colour, a sign, and a little scene of what it does.
 */
import { mkdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import {
  AudioLines,
  CalendarDays,
  ChartNoAxesColumn,
  Clapperboard,
  Download,
  Film,
  Image,
  Images,
  Languages,
  type LucideIcon,
  MessagesSquare,
  MicVocal,
  Music,
  Radio,
  ScanText,
  ScrollText,
  TextSearch,
  Users,
} from 'lucide-react'
import { createElement } from 'react'
import { renderToStaticMarkup } from 'react-dom/server'
import { ECOSYSTEM_APPS } from '../src/studio/dialogs/catalogue/apps.ts'
import { launchPageBrowser } from '../test/page-browser.ts'

const OUT = join(import.meta.dirname, '../resources/page')
/**
 * Side of the square in CSS pixels. The tile and the cut of the screenshot both use it, so they
 * stay equal.
 */
const LOGO = 144
const COVER = { width: 960, height: 600 }

/** A white block of the scene, 0 to 100 wide and 0 to 60 high; `light` is its share of white. */
const block = (x: number, y: number, width: number, height: number, light = 0.3, radius = 1.5) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="#fff" fill-opacity="${light}"/>`
/**
 * Here x and y are the centre, while `block` takes its upper left corner; the units are the same.
 */
const disc = (x: number, y: number, radius: number, light = 0.3) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="#fff" fill-opacity="${light}"/>`
/**
 * The index counts from 0, so a count of 3 joins draw(0), draw(1) and draw(2) with nothing between
 * them.
 */
const repeat = (count: number, draw: (index: number) => string) =>
  Array.from({ length: count }, (_, index) => draw(index)).join('')
/** Always the same sizes between 0 and 1, without a pattern that one sees. */
const some = (index: number) => Math.abs(Math.sin(index * 12.9898) * 43758.5453) % 1

/**
 * Thirty bars around the middle line `y`. They span the scene from 8 to about 92, whatever the
 * height.
 */
const wave = (y: number, height: number, light: number) =>
  repeat(30, (index) => {
    // The sine makes the wave swell in the middle and fade at both ends. With a height of 38 the
    // outermost bars reach at most about 5.8 and the middle ones nearly 40, while none is under 2.
    // Counting from 1 matters twice: `some(0)` is exactly 0, and the sine stays above 0 for all
    // thirty bars.
    const size = 2 + height * some(index + 1) * Math.sin((Math.PI * (index + 1)) / 31)
    return block(8 + index * 2.85, y - size / 2, 1.5, size, light, 0.75)
  })
/**
 * Rows of text, one for each width, 5 apart and 2.2 high. Nine rows from y = 9 put the last at 49,
 * ending at 51.2, so a sheet behind them must reach at least that far down.
 */
const lines = (x: number, y: number, widths: readonly number[], light = 0.35) =>
  widths.map((width, index) => block(x, y + index * 5, width, 2.2, light, 1.1)).join('')

/** Hue, sign and scene of each program. */
const LOOKS: Readonly<Record<string, [hue: number, sign: LucideIcon, scene: () => string]>> = {
  lumetra: [
    8,
    Clapperboard,
    () =>
      repeat(
        3,
        (at) =>
          block(16 + at * 24, 6, 20, 46, at === 1 ? 0.5 : 0.2, 3) +
          block(18 + at * 24, 32, 16, 5, 0.9) +
          lines(18 + at * 24, 41, [14, 10], 0.6),
      ),
  ],
  dubbing: [
    200,
    Languages,
    () =>
      block(8, 8, 44, 16, 0.5, 5) +
      lines(13, 12, [34, 22], 0.9) +
      block(48, 30, 44, 16, 0.25, 5) +
      lines(53, 34, [30, 34], 0.7) +
      wave(53, 8, 0.5),
  ],
  'batch-edit': [
    262,
    Film,
    () =>
      repeat(12, (at) =>
        block(9 + (at % 4) * 21, 6 + Math.floor(at / 4) * 15, 18, 12, at === 5 ? 0.9 : 0.28, 2),
      ) +
      block(9, 52, 81, 2.5, 0.25, 1.2) +
      block(9, 52, 54, 2.5, 0.95, 1.2),
  ],
  downloader: [
    150,
    Download,
    () =>
      repeat(
        4,
        (at) =>
          block(10, 7 + at * 12, 12, 9, 0.5, 2) +
          block(26, 9 + at * 12, 62, 2, 0.25, 1) +
          block(26, 9 + at * 12, [62, 48, 30, 12][at]!, 2, 0.95, 1) +
          block(26, 13 + at * 12, 24, 1.8, 0.35, 0.9),
      ),
  ],
  'ai-film': [
    292,
    Clapperboard,
    () =>
      block(5, 12, 90, 34, 0.15, 2) +
      repeat(
        15,
        (at) => block(7 + at * 6, 14, 3, 2.4, 0.6, 0.6) + block(7 + at * 6, 41.5, 3, 2.4, 0.6, 0.6),
      ) +
      repeat(
        3,
        (at) =>
          block(8 + at * 29, 19, 26, 20, 0.35, 2) +
          disc(21 + at * 29, 27, 4, 0.95) +
          block(14 + at * 29, 32, 14, 7, 0.95, 3.5),
      ),
  ],
  'voice-lab': [178, AudioLines, () => wave(24, 38, 0.85) + lines(12, 48, [74, 56], 0.3)],
  'karaoke-maker': [
    325,
    MicVocal,
    () =>
      block(10, 14, 80, 7, 0.25, 3.5) +
      block(10, 14, 52, 7, 0.95, 3.5) +
      block(20, 27, 60, 7, 0.25, 3.5) +
      wave(46, 12, 0.45),
  ],
  'photo-desk': [
    38,
    Images,
    () =>
      block(14, 8, 34, 42, 0.3, 2) +
      disc(31, 23, 8, 0.45) +
      block(22, 33, 18, 12, 0.45, 5) +
      block(52, 8, 34, 42, 0.3, 2) +
      disc(69, 23, 8, 0.95) +
      block(60, 33, 18, 12, 0.95, 5),
  ],
  'script-writer': [
    222,
    ScrollText,
    () =>
      repeat(
        4,
        (at) =>
          block(9, 6 + at * 13, 10, 10, 0.55, 2) +
          lines(23, 7 + at * 13, [34, 26], 0.85) +
          block(66, 6 + at * 13, 24, 10, 0.25, 2),
      ),
  ],
  'text-reader': [
    98,
    ScanText,
    () =>
      block(26, 4, 48, 52, 0.25, 2) +
      lines(31, 9, [38, 34, 38, 28, 36, 38, 30, 34, 20], 0.55) +
      block(20, 27, 60, 1.6, 1, 0.8),
  ],
  'music-maker': [
    348,
    Music,
    () =>
      repeat(26, (at) =>
        block(
          8 + (at % 13) * 6.5,
          7 + Math.floor(some(at + 3) * 8) * 5.5,
          4 + some(at) * 5,
          4,
          0.35 + some(at + 9) * 0.6,
          1.2,
        ),
      ),
  ],
  'cover-maker': [
    18,
    Image,
    () =>
      repeat(
        3,
        (at) =>
          block(10 + at * 28, 10, 24, 38, at === 1 ? 0.6 : 0.25, 2) +
          disc(22 + at * 28, 22, 5, 0.9) +
          block(13 + at * 28, 34, 18, 4, 1) +
          block(13 + at * 28, 40, 12, 4, 1),
      ),
  ],
  'post-planner': [
    188,
    CalendarDays,
    () =>
      repeat(28, (at) =>
        block(
          10 + (at % 7) * 11.6,
          6 + Math.floor(at / 7) * 12.5,
          9.6,
          10.5,
          [3, 8, 12, 17, 19, 25].includes(at) ? 0.95 : 0.22,
          2,
        ),
      ),
  ],
  'page-groups': [
    236,
    Users,
    () =>
      repeat(
        3,
        (at) =>
          block(8 + at * 29, 8, 26, 42, 0.25, 3) +
          disc(21 + at * 29, 19, 6, 0.9) +
          lines(13 + at * 29, 31, [16, 12, 16], 0.7),
      ),
  ],
  'livestream-desk': [
    356,
    Radio,
    () =>
      block(8, 7, 56, 42, 0.28, 3) +
      disc(36, 26, 9, 0.95) +
      block(12, 11, 13, 5, 1, 2) +
      repeat(5, (at) => disc(71, 11 + at * 9, 2.5, 0.8) + block(76, 9.5 + at * 9, 10 + some(at) * 6, 3, 0.5)),
  ],
  'comment-desk': [
    166,
    MessagesSquare,
    () =>
      repeat(
        4,
        (at) =>
          disc(at % 2 ? 88 : 12, 12 + at * 12, 3.4, 0.9) +
          block(at % 2 ? 32 : 19, 7 + at * 12, 49, 9.5, at % 2 ? 0.85 : 0.32, 4),
      ),
  ],
  'channel-insights': [
    210,
    ChartNoAxesColumn,
    () =>
      repeat(9, (at) =>
        block(
          11 + at * 9,
          50 - [10, 16, 13, 22, 20, 29, 26, 35, 42][at]!,
          6,
          [10, 16, 13, 22, 20, 29, 26, 35, 42][at]!,
          at === 8 ? 1 : 0.4,
          1.5,
        ),
      ),
  ],
  'seo-writer': [
    128,
    TextSearch,
    () =>
      block(10, 6, 80, 9, 0.95, 4.5) +
      block(10, 20, 42, 5, 0.85) +
      lines(10, 29, [46, 42, 46, 36, 30], 0.4) +
      block(62, 20, 28, 32, 0.3, 2),
  ],
}

/**
 * Gives the sign as SVG text that can stand directly in the page, so no React has to run there. As
 * the stroke is not absolute it grows with the size: 2 units of the icon's 24 become 7.2 pixels at
 * a size of 86.4.
 */
const signOf = (sign: LucideIcon, size: number) =>
  renderToStaticMarkup(
    createElement(sign, { size, color: '#fff', strokeWidth: 2, absoluteStrokeWidth: false }),
  )
/**
 * The second hue may pass 360, which CSS takes round the circle: 348 leads to 372, the same as 12.
 */
const fill = (hue: number) => `linear-gradient(135deg, hsl(${hue} 78% 52%), hsl(${hue + 24} 82% 38%))`

const browser = await launchPageBrowser()
try {
  // One page serves all pictures. Its viewport is exactly the cover, so the cover's screenshot
  // needs no clip.
  const page = await browser.newPage({ viewport: COVER })
  // Each call replaces the whole document, so the styles must come along every time. Without the
  // zero margin the tile would not begin at the corner where the clip starts, and without the
  // transparent body the logo's corners would be filled.
  const draw = async (html: string) =>
    page.setContent(
      `<style>*{box-sizing:border-box;margin:0}body{background:transparent;font-family:"Be Vietnam Pro","Noto Sans",sans-serif}</style>${html}`,
    )
  // writeFile makes no folders, so the catalogue's logo and cover paths must lie in one of these
  // two.
  for (const folder of ['store-logos', 'store-covers']) await mkdir(join(OUT, folder), { recursive: true })
  for (const { id, logoPath, coverPath } of ECOSYSTEM_APPS) {
    // Every program of the catalogue needs an entry in `LOOKS`. The exclamation mark only quiets
    // the type check; a missing entry throws here and ends the run. An entry without a program is
    // simply not drawn.
    const [hue, sign, scene] = LOOKS[id]!
    // Corners and sign are shares of the side, so the logo keeps its look at another size: 144
    // gives a radius of 34.56 and a sign of 86.4 pixels.
    const logo = (size: number) =>
      `<div id="logo" style="width:${size}px;height:${size}px;display:grid;place-items:center;border-radius:${size * 0.24}px;background:${fill(hue)}">${signOf(sign, size * 0.6)}</div>`
    await draw(logo(LOGO))
    const clip = { x: 0, y: 0, width: LOGO, height: LOGO }
    // PNG, the default type, keeps transparency, so what lies outside the rounded corners stays
    // clear.
    await writeFile(join(OUT, logoPath), await page.screenshot({ clip, omitBackground: true }))
    // The padding leaves 864 by 504 pixels, and the border takes 1.5 more on each side. The scene
    // of 100 by 60 keeps its proportions, so the height decides: about 8.35 pixels a unit, with a
    // narrow empty band left and right.
    await draw(`<div style="width:${COVER.width}px;height:${COVER.height}px;padding:48px;display:grid;background:
        radial-gradient(circle at 85% 0%, hsl(${hue + 24} 80% 46%), transparent 55%), linear-gradient(150deg, hsl(${hue} 60% 26%), hsl(${hue + 12} 62% 12%))">
      <svg viewBox="0 0 100 60" style="width:100%;height:100%;border-radius:18px;background:#ffffff17;border:1.5px solid #ffffff30">${scene()}</svg></div>`)
    // JPEG has no transparency, and none is needed, as the background covers the whole viewport.
    await writeFile(join(OUT, coverPath), await page.screenshot({ type: 'jpeg', quality: 82 }))
  }
} finally {
  // Runs after a failed drawing too, so that no browser process is left behind.
  await browser.close()
}
