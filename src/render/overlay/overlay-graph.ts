import { existsSync } from 'node:fs'
import { fileInput } from '../../host/index.ts'
import { clamp, isCustomBackgroundVideo, resolveLogoPresetCenterPercent } from '../../shared/index.ts'
import { BackdropRasters } from '../compiler/raster-files.ts'
import type { WorkFiles } from '../compiler/work-files.ts'
import { fixed, numberOr } from '../filter-text.ts'
import type { DrawingContext } from './drawing-context.ts'

/** Inputs and filters that give one picture; its label is "overlay". */
export interface OverlayGraph {
  inputs: string[][]
  filters: string[]
}

const FULL_COLOR = 'if(y,min(255,round(x*255/y)),0)'

/**
 * The steps on a transparent ground. ffmpeg's boxes and texts mix colours rightly only on an opaque one, so they
 * are painted on black and on white: where the two pictures differ, the ground shows through.
 */
function paintOnNothing(steps: readonly string[], output: string): string[] {
  const painted = steps.length > 0 ? steps.join(',') : 'null'
  // Without the formats in between, ffmpeg would go through video colours and lose some of the transparency.
  return [
    '[0:v]format=rgb24,split[dark][ground]',
    '[ground]negate[light]',
    `[dark]${painted},format=gbrp,split[onDark][colors]`,
    `[light]${painted},format=gbrp[onLight]`,
    '[onLight][onDark]blend=all_mode=difference,negate,format=gbrp,split[share][shown]',
    '[shown]extractplanes=g[alpha]',
    // On black a colour has lost as much as shows through.
    `[colors][share]lut2=c0='${FULL_COLOR}':c1='${FULL_COLOR}':c2='${FULL_COLOR}',format=rgba[opaque]`,
    `[opaque][alpha]alphamerge[${output}]`,
  ]
}

/** The backdrop that fades out over the scene's picture. Under a video the render itself lays it. */
function addDeck(graph: OverlayGraph, context: DrawingContext, files: WorkFiles): boolean {
  const { isFadeDeck, isCleanSoundbiteBody, customOverlay, stage } = context
  const background = customOverlay?.background
  if (!isFadeDeck || isCleanSoundbiteBody || !background) return false
  const { width, height } = stage
  const isCustom = background.mode === 'custom_media'
  if (isCustom && isCustomBackgroundVideo(background)) return false

  const rasters = new BackdropRasters(stage, files)
  const raw = (format: string, path: string) => [
    ...['-f', 'rawvideo', '-pix_fmt', format, '-s', `${width}x${height}`, '-i', files.nameOf(path)],
  ]
  if (!isCustom || !existsSync(background.customMediaPath)) {
    graph.inputs.push(raw('rgba', rasters.get('fadeDeck', background)))
    graph.filters.push('[1:v]format=rgba[deck]')
    return true
  }
  graph.inputs.push(fileInput(files.nameOf(background.customMediaPath)))
  graph.inputs.push(raw('gray', rasters.get('fadeMask', background)))
  const dim = clamp(numberOr(background.dimPercent, 0), 0, 85) / 100
  const picture = [
    `scale=${width}:${height}:force_original_aspect_ratio=increase`,
    `crop=${width}:${height}`,
    'format=rgb24',
    ...(dim > 0 ? [`drawbox=t=fill:color=black@${fixed(dim * 0.55)}`] : []),
    'format=rgba',
  ]
  graph.filters.push(`[1:v]${picture.join(',')}[picture]`, '[picture][2:v]alphamerge[deck]')
  return true
}

function addLogo(graph: OverlayGraph, context: DrawingContext, files: WorkFiles): boolean {
  const { customOverlay, stage } = context
  const logo = customOverlay?.staticLogo
  if (!logo?.enabled || !logo.logoPath || !existsSync(logo.logoPath)) return false
  const { xPercent, yPercent } = resolveLogoPresetCenterPercent(
    logo.positionPreset,
    logo.posXPercent,
    logo.posYPercent,
  )
  const wished = Math.round((stage.width * (numberOr(logo.scalePercent, 0) || 14)) / 100)
  const width = Math.max(40, Math.min(Math.round(stage.width * 0.6), wished))
  const opacity = fixed(clamp(numberOr(logo.opacity, 95) / 100, 0.1, 1), 2)
  const cx = Math.round((xPercent / 100) * stage.width)
  const cy = Math.round((yPercent / 100) * stage.height)
  const input = graph.inputs.push(fileInput(files.nameOf(logo.logoPath))) - 1
  graph.filters.push(
    `[${input}:v]format=rgba,scale=${width}:-1,colorchannelmixer=aa=${opacity}[logo_ov]`,
    `[base_ov][logo_ov]overlay=x=${cx}-w/2:y=${cy}-h/2:format=auto[final_ov]`,
  )
  return true
}

/** Puts the deck, the painted steps and the logo over each other. */
export function overlayGraph(context: DrawingContext, steps: string[], files: WorkFiles): OverlayGraph {
  const { width, height } = context.stage
  const canvas = ['-f', 'lavfi', '-i', `color=c=black:s=${width}x${height}:d=0.1`]
  const graph: OverlayGraph = { inputs: [canvas], filters: [] }
  const hasDeck = addDeck(graph, context, files)
  graph.filters.push(...paintOnNothing(steps, hasDeck ? 'chrome_ov' : 'base_ov'))
  if (hasDeck) graph.filters.push('[deck][chrome_ov]overlay=format=auto[base_ov]')
  const hasLogo = addLogo(graph, context, files)
  graph.filters.push(`[${hasLogo ? 'final_ov' : 'base_ov'}]format=rgba[overlay]`)
  return graph
}
