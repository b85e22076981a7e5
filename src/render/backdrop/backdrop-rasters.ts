import { mkdirSync, rmSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import type { OverlayBackgroundConfig } from '../../shared/index.ts'
import { explainWriteError } from '../write-errors.ts'
import { drawBackdropDeck, drawFadeMask, drawFullBackdropDeck } from './backdrop-drawing.ts'

// ffmpeg reads these files as single raw frames without a header. They are written synchronously, because the
// compiler needs their paths at once.

/** Writes one grey byte a pixel: how opaque the backdrop is there. Answers the path. */
export function writeBottomToTopGrayMaskRaw(
  path: string,
  width: number,
  height: number,
  background: Partial<OverlayBackgroundConfig>,
): string {
  return writeRaster(path, drawFadeMask(width, height, background))
}

/** Writes four bytes a pixel, red, green, blue and the fade as alpha. Answers the path. */
export function writeHeadlessBottomFadeDeckRgbaRaw(
  path: string,
  width: number,
  height: number,
  background: Partial<OverlayBackgroundConfig>,
): string {
  return writeRaster(path, drawBackdropDeck(width, height, background))
}

/** Writes the same picture without a fade, opaque everywhere. Answers the path. */
export function writeFullPresetBackdropRgbaRaw(
  path: string,
  width: number,
  height: number,
  background: Partial<OverlayBackgroundConfig>,
): string {
  return writeRaster(path, drawFullBackdropDeck(width, height, background))
}

function writeRaster(path: string, pixels: Uint8Array): string {
  const folder = dirname(path)
  try {
    mkdirSync(folder, { recursive: true })
    try {
      writeFileSync(path, pixels)
    } catch (error) {
      // Half a picture would shift all rows of the render.
      rmSync(path, { force: true })
      throw error
    }
  } catch (error) {
    throw explainWriteError(error, 'hình nền', folder)
  }
  return path
}
