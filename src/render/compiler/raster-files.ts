import { statSync } from 'node:fs'
import type { OverlayBackgroundConfig, StageLayoutMetrics } from '../../shared/index.ts'
import {
  writeBottomToTopGrayMaskRaw,
  writeFullPresetBackdropRgbaRaw,
  writeHeadlessBottomFadeDeckRgbaRaw,
} from '../backdrop/backdrop-rasters.ts'
import type { WorkFiles } from './work-files.ts'

/** The raw pictures of the stage's size that stand for a backdrop. */
export type RasterName = 'fadeMask' | 'fadeDeck' | 'fullPreset'

const RASTERS = {
  fadeMask: { file: 'lumetra_mask', extension: '.gray', pixelBytes: 1, write: writeBottomToTopGrayMaskRaw },
  fadeDeck: {
    file: 'lumetra_deck',
    extension: '.rgba',
    pixelBytes: 4,
    write: writeHeadlessBottomFadeDeckRgbaRaw,
  },
  fullPreset: {
    file: 'lumetra_ph',
    extension: '.rgba',
    pixelBytes: 4,
    write: writeFullPresetBackdropRgbaRaw,
  },
} as const

/** What a raster is called in an export's own folder. */
export const rasterFileName = (name: RasterName): string => RASTERS[name].file + RASTERS[name].extension

/** Draws each raster when the first scene asks for it; another attempt of the same export finds it drawn. */
export class BackdropRasters {
  readonly #stage: StageLayoutMetrics
  readonly #files: WorkFiles
  readonly #drawn = new Map<RasterName, string>()

  constructor(stage: StageLayoutMetrics, files: WorkFiles) {
    this.#stage = stage
    this.#files = files
  }

  /** The path of a raster of this backdrop. */
  get(name: RasterName, background: OverlayBackgroundConfig): string {
    const drawn = this.#drawn.get(name)
    if (drawn) return drawn
    const { file, extension, pixelBytes, write } = RASTERS[name]
    const { width, height } = this.#stage
    const path = this.#files.lastingFile(file, extension)
    if (sizeOf(path) !== width * height * pixelBytes) write(path, width, height, background)
    this.#drawn.set(name, path)
    return path
  }
}

function sizeOf(path: string): number {
  return statSync(path, { throwIfNoEntry: false })?.size ?? 0
}
