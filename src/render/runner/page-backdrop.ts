import { join } from 'node:path'
import { getFfmpegPath, runChild } from '../../host/index.ts'
import { resolveStageDimensions } from '../../shared/index.ts'
import { writeBottomToTopGrayMaskRaw } from '../backdrop/backdrop-rasters.ts'
import { rasterFileName } from '../compiler/raster-files.ts'
import type { ExportTask } from './export-task.ts'

/**
 * Brings the backdrop that the page drew into the form and to the places where the compiler looks for its own simpler
 * drawing: once as it is, and once fading out upwards. What fails here leaves that drawing to the compiler.
 */
export async function takePageBackdrop(task: ExportTask, picture: string): Promise<void> {
  const { workDir, signal, settings } = task
  const background = settings.customOverlay?.background
  if (background?.mode !== 'preset_deck') return
  const { width, height } = resolveStageDimensions(settings.aspectRatio)
  const mask = join(workDir, 'backdrop_mask.gray')
  writeBottomToTopGrayMaskRaw(mask, width, height, background)
  const size = `${width}x${height}`
  const input = [
    '-v',
    'error',
    '-y',
    '-i',
    picture,
    '-f',
    'rawvideo',
    '-pix_fmt',
    'gray',
    '-s',
    size,
    '-i',
    mask,
  ]
  const whole = `[0]scale=${width}:${height},format=rgba,split[full][copy]`
  const faded = '[copy][1]alphamerge[deck]'
  const output = (label: string, file: string) => [
    ...['-map', `[${label}]`, '-frames:v', '1', '-f', 'rawvideo', '-pix_fmt', 'rgba', file],
  ]
  await runChild(
    getFfmpegPath(),
    [
      ...[...input, '-filter_complex', `${whole};${faded}`],
      ...output('full', rasterFileName('fullPreset')),
      ...output('deck', rasterFileName('fadeDeck')),
    ],
    { cwd: workDir, signal },
  )
}
