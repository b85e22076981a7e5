import { clamp, finiteOr } from '../numbers.ts'
import type {
  AspectRatioId,
  AspectRatioSpec,
  CssPercentBox,
  ExportQuality,
  StageRect,
} from '../records/index.ts'
import { ASPECT_RATIO_SPECS, DEFAULT_VIDEO_ASPECT_RATIO, VIDEO_ASPECT_RATIO_ORDER } from './aspect-ratios.ts'

export interface StageDimensions {
  aspectRatio: AspectRatioId
  width: number
  height: number
  isLandscape: boolean
  uiScale: number
  subFontScale: number
}

export interface ExportQualityDimensions {
  quality: ExportQuality
  width: number
  height: number
}

/** Export qualities in the order in which they are offered. */
export const VIDEO_EXPORT_QUALITY_ORDER: readonly ExportQuality[] = Object.freeze(['720p', '1080p', '2k'])

/** Length in pixels of the shorter side of the finished picture. */
const SHORT_SIDE: Record<ExportQuality, number> = { '720p': 720, '1080p': 1080, '2k': 1440 }

/** One of the five shapes; anything else becomes the default shape. */
export function normalizeVideoAspectRatio(raw: unknown): AspectRatioId {
  return VIDEO_ASPECT_RATIO_ORDER.find((id) => id === raw) ?? DEFAULT_VIDEO_ASPECT_RATIO
}

/** One of the three export qualities; anything else becomes "1080p". */
export function normalizeVideoExportQuality(raw: unknown): ExportQuality {
  return VIDEO_EXPORT_QUALITY_ORDER.find((quality) => quality === raw) ?? '1080p'
}

/** The catalogue row of a shape, whatever value is stored. */
export function resolveAspectRatioSpec(raw: unknown): Readonly<AspectRatioSpec> {
  return ASPECT_RATIO_SPECS[normalizeVideoAspectRatio(raw)]
}

/** The nearest even number, halves going up, and at least `min`; encoders refuse odd sizes. */
export function ensureEvenInt(value: number, min = 2): number {
  return Math.max(min, Math.round(value / 2) * 2)
}

/** Pixel size of the exported file for a shape and a quality. */
export function resolveExportQualityDimensions(
  aspectRatio: unknown,
  quality: unknown,
): ExportQualityDimensions {
  const spec = resolveAspectRatioSpec(aspectRatio)
  const normalized = normalizeVideoExportQuality(quality)
  const scale = SHORT_SIDE[normalized] / 1080
  return {
    quality: normalized,
    width: ensureEvenInt(spec.width * scale),
    height: ensureEvenInt(spec.height * scale),
  }
}

/** Size and scale factors of the stage on which a shape is composed, whatever the export quality. */
export function resolveStageDimensions(aspectRatio: unknown): StageDimensions {
  const { id, width, height, isLandscape, uiScale, subFontScale } = resolveAspectRatioSpec(aspectRatio)
  return { aspectRatio: id, width, height, isLandscape, uiScale, subFontScale }
}

/** Subtitle font size in stage pixels for a shape. */
export function resolveSubtitleScaledFontSize(
  rawFontSize: number | null | undefined,
  aspectRatio: unknown,
): number {
  const size = finiteOr(rawFontSize, 0) || 44
  return clamp(Math.round(size * resolveAspectRatioSpec(aspectRatio).subFontScale), 24, 72)
}

/** The place of a rectangle as CSS percentages of a stage of the given size. */
export function rectToRatioCssStyle(rect: StageRect, width: number, height: number): CssPercentBox {
  const percent = (part: number, whole: number) => `${((part / whole) * 100).toFixed(4)}%`
  return {
    left: percent(rect.x, width),
    top: percent(rect.y, height),
    width: percent(rect.w, width),
    height: percent(rect.h, height),
  }
}
