import { clamp, roundToDecimals } from '../numbers.ts'
import type { OverlayBackgroundConfig } from '../records/index.ts'

/** How opaque a backdrop is from the bottom up; heights and opacities are fractions from 0 to 1. */
export interface BottomToTopFadeProfile {
  /** Off: one opacity, that of the bottom, over the whole height. */
  fadeEnabled: boolean
  bottomAlpha: number
  topAlpha: number
  /** Height of the band at the bottom that does not fade. */
  solidBottomRatio: number
  /** Height at which the fade ends. */
  fadeReachRatio: number
}

type FadeFields = Partial<
  Pick<
    OverlayBackgroundConfig,
    'fadeEnabled' | 'bottomOpacityPercent' | 'topOpacityPercent' | 'solidBottomPercent' | 'fadeReachPercent'
  >
>

/** A stored percentage as a number; old files hold texts, damaged ones anything. */
function percent(value: unknown, fallback: number): number {
  const read = value === undefined || value === null ? fallback : Number(value)
  return Number.isFinite(read) ? read : fallback
}

/** The bounded fade of a backdrop. */
export function resolveBottomToTopFadeProfile(
  background: FadeFields | null | undefined,
): BottomToTopFadeProfile {
  const ratio = (value: number): number => roundToDecimals(value / 100, 4)
  const solid = clamp(percent(background?.solidBottomPercent, 18), 0, 80)
  return {
    fadeEnabled: background?.fadeEnabled !== false,
    bottomAlpha: ratio(clamp(percent(background?.bottomOpacityPercent, 100), 0, 100)),
    topAlpha: ratio(clamp(percent(background?.topOpacityPercent, 0), 0, 100)),
    solidBottomRatio: ratio(solid),
    // At least 6 points of fade, so that there is never a hard edge.
    fadeReachRatio: ratio(Math.max(solid + 6, Math.min(100, percent(background?.fadeReachPercent, 46)))),
  }
}

const smoothstep = (t: number): number => t * t * (3 - 2 * t)

/** Opacity, 0 to 1, of a pixel row counted from the top. */
export function computeBottomToTopAlphaAtY(
  y: number,
  height: number,
  background: FadeFields | null | undefined,
): number {
  const profile = resolveBottomToTopFadeProfile(background)
  if (!profile.fadeEnabled) return profile.bottomAlpha
  const lastRow = Math.max(1, height - 1)
  const fromBottom = (lastRow - clamp(y, 0, lastRow)) / lastRow
  if (fromBottom <= profile.solidBottomRatio) return profile.bottomAlpha
  if (fromBottom >= profile.fadeReachRatio) return profile.topAlpha
  const span = Math.max(0.01, profile.fadeReachRatio - profile.solidBottomRatio)
  const s = smoothstep((fromBottom - profile.solidBottomRatio) / span)
  return roundToDecimals(profile.bottomAlpha + (profile.topAlpha - profile.bottomAlpha) * s, 4)
}

/** The same curve as a CSS mask; the browser draws lines between its stops. */
export function buildBottomToTopCssMaskGradient(background: FadeFields | null | undefined): string {
  const { fadeEnabled, bottomAlpha, topAlpha, solidBottomRatio, fadeReachRatio } =
    resolveBottomToTopFadeProfile(background)
  const gradient = (stops: [alpha: number, percent: number][]): string =>
    `linear-gradient(to top, ${stops.map(([alpha, at]) => `rgba(0,0,0,${alpha}) ${at}%`).join(', ')})`
  if (!fadeEnabled) {
    return gradient([
      [bottomAlpha, 0],
      [bottomAlpha, 100],
    ])
  }
  const solid = Math.round(solidBottomRatio * 100)
  const reach = Math.round(fadeReachRatio * 100)
  const between = (t: number): [number, number] => [
    roundToDecimals(bottomAlpha + (topAlpha - bottomAlpha) * smoothstep(t), 3),
    Math.round(solid + (reach - solid) * t),
  ]
  return gradient([
    [bottomAlpha, 0],
    ...(solid > 0 ? [[bottomAlpha, solid] satisfies [number, number]] : []),
    between(0.35),
    between(0.68),
    [topAlpha, reach],
    ...(reach < 100 ? [[topAlpha, 100] satisfies [number, number]] : []),
  ])
}
