import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { runChild } from '../src/host/index.ts'

/* Draws the product's icon from its SVG: PNGs for page, window and shortcut, and one .ico with the small sizes. */

const BRANDING = join(import.meta.dirname, '../resources/branding')
const BROWSER = process.env.CHROMIUM ?? 'chromium'
const PNG_SIZES = [32, 64, 128, 256, 512]
const ICO_SIZES = [16, 32, 48, 64, 128, 256]

async function draw(size: number, work: string): Promise<Buffer> {
  const page = join(work, `${size}.html`)
  const file = join(work, `${size}.png`)
  const svg = await readFile(join(BRANDING, 'icon.svg'), 'utf8')
  const style = `html,body{margin:0;background:transparent}svg{display:block;width:${size}px;height:${size}px}`
  await writeFile(page, `<!doctype html><style>${style}</style>${svg}`)
  const sandbox = process.getuid?.() === 0 ? ['--no-sandbox'] : []
  const picture = await runChild(
    BROWSER,
    [
      ...sandbox,
      '--headless',
      '--disable-gpu',
      '--hide-scrollbars',
      '--default-background-color=00000000',
      `--user-data-dir=${join(work, 'profile')}`,
      `--window-size=${size},${size}`,
      `--screenshot=${file}`,
      pathToFileURL(page).href,
    ],
    { timeoutMs: 60_000 },
  )
  if (picture.code !== 0) throw new Error(picture.errorTail)
  return readFile(file)
}

/** An icon file is a list of places followed by the PNGs themselves. */
function icoOf(pictures: { size: number; png: Buffer }[]): Buffer {
  const head = Buffer.alloc(6 + 16 * pictures.length)
  head.writeUInt16LE(1, 2)
  head.writeUInt16LE(pictures.length, 4)
  let offset = head.length
  pictures.forEach(({ size, png }, index) => {
    const at = 6 + 16 * index
    head.writeUInt8(size % 256, at)
    head.writeUInt8(size % 256, at + 1)
    head.writeUInt16LE(1, at + 4)
    head.writeUInt16LE(32, at + 6)
    head.writeUInt32LE(png.length, at + 8)
    head.writeUInt32LE(offset, at + 12)
    offset += png.length
  })
  return Buffer.concat([head, ...pictures.map(({ png }) => png)])
}

const work = await mkdtemp(join(tmpdir(), 'lumetra-branding-'))
try {
  const drawn = new Map<number, Buffer>()
  for (const size of new Set([...PNG_SIZES, ...ICO_SIZES])) drawn.set(size, await draw(size, work))
  for (const size of PNG_SIZES) await writeFile(join(BRANDING, `icon-${size}.png`), drawn.get(size)!)
  await writeFile(join(BRANDING, 'icon.png'), drawn.get(512)!)
  await writeFile(
    join(BRANDING, 'icon.ico'),
    icoOf(ICO_SIZES.map((size) => ({ size, png: drawn.get(size)! }))),
  )
} finally {
  await rm(work, { recursive: true, force: true })
}
