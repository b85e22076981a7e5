import {
  clamp,
  completeSubtitleConfig,
  DEFAULT_STATIC_TEXT_CONFIG,
  HALF_SUBTITLE_LINE,
  resolveStageLayoutMetrics,
  resolveSubtitleScaledFontSize,
  roundToDecimals,
  type StaticTextConfig,
} from '../../../shared/index.ts'
import type { OverlayScene } from '../../overlay/index.ts'
import { type StudioState, useLumetraStore } from '../../store/index.ts'
import { placeSceneTexts } from '../subtitles/scene-texts.ts'

/** Left free between two texts, in percent of the stage's height. */
const GAP = 0.8
const TOLERANCE = 0.001

/** A scene of each kind that a film can get, also one that isn't written yet. */
export const anyScenes = (displayHeadline: string): OverlayScene[] => [
  { phase: 'hook', isSoundbite: false, displayHeadline },
  { phase: 'body', isSoundbite: false, displayHeadline },
  { phase: 'body', isSoundbite: true, displayHeadline },
]
/** With a headline of ordinary length. */
const LIKELY_SCENES = anyScenes('TIÊU ĐỀ '.repeat(6))

/** What lies across the stage, in percent of its height. */
interface Band {
  from: number
  to: number
}

/**
 * The height nearest to the wished one at which the middle of something so high can stand without covering any of the
 * bands; the wished one when there is none. What would reach over the edge is drawn inside. All in percent of the stage's
 * height.
 */
export function findFreeHeight(wished: number, height: number, taken: readonly Band[]): number {
  const half = height / 2 + GAP
  const isFree = (middle: number): boolean =>
    middle >= half &&
    middle <= 100 - half &&
    taken.every(({ from, to }) => middle + half <= from + TOLERANCE || middle - half >= to - TOLERANCE)
  if (isFree(clamp(wished, half, 100 - half))) return wished
  const places = taken.flatMap(({ from, to }) => [from - half, to + half]).filter(isFree)
  return places.toSorted((one, other) => Math.abs(one - wished) - Math.abs(other - wished))[0] ?? wished
}

/** What subtitles whose line stands at this height cover, or will cover once they are switched on. */
function findSubtitleBand({ subtitleConfig, aspectRatio }: StudioState, middle: number): Band {
  const { fontSize } = completeSubtitleConfig(subtitleConfig)
  const linePx = HALF_SUBTITLE_LINE * resolveSubtitleScaledFontSize(fontSize, aspectRatio)
  const half = (linePx / resolveStageLayoutMetrics(aspectRatio).height) * 100
  return { from: middle - half, to: middle + half }
}

/**
 * Where the text can stand near its wished height, clear of what the template and the subtitles say in any scene, also
 * in those of a script that is written later.
 */
export function findTextHeight(studio: StudioState, staticText: StaticTextConfig): number {
  const { scenes, aspectRatio, newsVisualConfig } = studio
  const look = { ...studio, customOverlay: { ...studio.customOverlay, staticText } }
  const { ticker, height } = resolveStageLayoutMetrics(aspectRatio)
  const taken: Band[] = newsVisualConfig.bottomTickerEnabled
    ? [{ from: (ticker.lineY / height) * 100, to: 100 }]
    : []
  let textHeight = 0
  for (const scene of [...scenes, ...LIKELY_SCENES]) {
    const { hitRegions, textBounds, subtitlePercent } = placeSceneTexts(look, scene)
    textHeight = textBounds?.heightPct ?? 0
    taken.push(...hitRegions.map(({ yPct, hPct }) => ({ from: yPct, to: yPct + hPct })))
    taken.push(findSubtitleBand(studio, subtitlePercent))
  }
  return roundToDecimals(findFreeHeight(staticText.posYPercent, textHeight, taken), 1)
}

/** Shows the text. At its first place, and at one that was chosen by its name, it covers no other text. */
export function showText(change: Partial<StaticTextConfig> = {}): void {
  const studio = useLumetraStore.getState()
  const { staticText: before } = studio.customOverlay
  const text = { ...before, ...change, enabled: true }
  const isFirst = !before.enabled && before.posYPercent === DEFAULT_STATIC_TEXT_CONFIG.posYPercent
  const isNamed = change.posYPercent !== undefined
  studio.updateStaticText({
    ...change,
    enabled: true,
    ...((isFirst || isNamed) && { posYPercent: findTextHeight(studio, text) }),
  })
}
