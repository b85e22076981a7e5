import { clamp } from '../numbers.ts'

export interface LogoCenterPercent {
  xPercent: number
  yPercent: number
}

const LOGO_CENTERS = new Map<string, LogoCenterPercent>([
  ['top_left', { xPercent: 14, yPercent: 9 }],
  ['top_right', { xPercent: 86, yPercent: 9 }],
  ['bottom_left', { xPercent: 14, yPercent: 82 }],
  ['bottom_right', { xPercent: 86, yPercent: 82 }],
  ['center_top', { xPercent: 50, yPercent: 8.5 }],
])

/** Whether media already has about the stage's shape and may fill it without a backdrop. */
export function isMediaNativeFullBleedForStage(
  mediaWidth: number,
  mediaHeight: number,
  stageWidth: number,
  stageHeight: number,
): boolean {
  if (!(mediaWidth > 0 && mediaHeight > 0)) return false
  const stageRatio = stageWidth / stageHeight
  if (stageRatio < 0.85) return mediaHeight >= mediaWidth * 1.15
  if (stageRatio > 1.15) return mediaWidth >= mediaHeight * 1.15
  return Math.max(mediaWidth, mediaHeight) <= Math.min(mediaWidth, mediaHeight) * 1.35
}

/** The centre of the static logo in percent of the stage. */
export function resolveLogoPresetCenterPercent(
  positionPreset: string,
  customXPercent: unknown = 50,
  customYPercent: unknown = 12,
): LogoCenterPercent {
  const preset = LOGO_CENTERS.get(positionPreset)
  if (preset) return { ...preset }
  return {
    xPercent: clamp(Number(customXPercent) || 50, 5, 95),
    yPercent: clamp(Number(customYPercent) || 12, 5, 95),
  }
}
