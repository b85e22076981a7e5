import {
  type BackgroundPreset,
  getBackgroundPresetById,
  resolveStageDimensions,
} from '../../../shared/index.ts'
import { drawPresetBaseAndMotif } from './preset-deck.ts'

const MAX_FULL_BACKDROPS = 41

/** Picture addresses by preset, and by shape and preset; each is drawn once. */
const thumbnails = new Map<string, string>()
const fullBackdrops = new Map<string, string>()

let scratch: HTMLCanvasElement | undefined

/** A preset's picture as a WebP address, or as PNG without a quality; empty where nothing can be drawn. */
function drawPresetPicture(
  width: number,
  height: number,
  preset: BackgroundPreset,
  quality?: number,
): string {
  scratch ??= document.createElement('canvas')
  const canvas = scratch
  canvas.width = width
  canvas.height = height
  const ctx = canvas.getContext('2d')
  if (!ctx) return ''
  drawPresetBaseAndMotif(ctx, width, height, preset)
  return quality === undefined ? canvas.toDataURL('image/png') : canvas.toDataURL('image/webp', quality)
}

/** The small picture of a backdrop's card, without fade. */
export function getPresetBaseThumbnailDataUrl(preset: BackgroundPreset): string {
  const known = thumbnails.get(preset.id)
  if (known || typeof document === 'undefined') return known ?? ''
  const url = drawPresetPicture(126, 224, preset, 0.86)
  if (url) thumbnails.set(preset.id, url)
  return url
}

/** A backdrop that fills the stage behind a framed scene, at half the stage's size. */
export function getPresetFullBackdropDataUrl(presetId: string, aspectRatio: string): string {
  const preset = getBackgroundPresetById(presetId)
  const stage = resolveStageDimensions(aspectRatio)
  const key = `${stage.aspectRatio}:${preset.id}`
  const known = fullBackdrops.get(key)
  if (known || typeof document === 'undefined') return known ?? ''
  const width = Math.max(240, Math.round(stage.width / 2))
  const height = Math.max(240, Math.round(stage.height / 2))
  const url = drawPresetPicture(width, height, preset, 0.9)
  if (!url) return ''
  if (fullBackdrops.size >= MAX_FULL_BACKDROPS) fullBackdrops.delete(fullBackdrops.keys().next().value!)
  fullBackdrops.set(key, url)
  return url
}

/** The backdrop for the film, in the stage's full size. */
export function drawPresetBackdropPng(presetId: string, aspectRatio: string): string {
  const { width, height } = resolveStageDimensions(aspectRatio)
  return drawPresetPicture(width, height, getBackgroundPresetById(presetId))
}
