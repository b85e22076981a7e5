import type { Browser } from 'playwright-core'
import { HEIGHT, WIDTH } from './landscapes.ts'

/** A busy computer draws them too. */
const PATIENCE_MS = 300_000

/** Draws pictures as PNG; what is empty in them stays transparent. */
export async function drawPictures(
  drawer: Browser,
  svgs: readonly string[],
  { width = WIDTH, scale = 1 } = {},
): Promise<Buffer[]> {
  const canvas = await drawer.newPage({ viewport: { width, height: HEIGHT }, deviceScaleFactor: scale })
  canvas.setDefaultTimeout(PATIENCE_MS)
  const pictures: Buffer[] = []
  for (const svg of svgs) {
    await canvas.setContent(`<style>body { margin: 0 } svg { display: block }</style>${svg}`)
    pictures.push(await canvas.screenshot({ omitBackground: true }))
  }
  await canvas.close()
  return pictures
}
