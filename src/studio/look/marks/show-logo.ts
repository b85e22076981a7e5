import {
  DEFAULT_CUSTOM_OVERLAY_CONFIG,
  resolveStageLayoutMetrics,
  roundToDecimals,
  type StaticLogoConfig,
} from '../../../shared/index.ts'
import { type StudioState, useLumetraStore } from '../../store/index.ts'
import { placeSceneTexts } from '../subtitles/scene-texts.ts'
import { anyScenes, findFreeHeight } from './show-text.ts'

type LogoPlace = Pick<StaticLogoConfig, 'positionPreset' | 'posXPercent' | 'posYPercent'>

/** With the longest headline a logo finds the same place in every film and covers no longer one of the next. */
const SCENES = anyScenes('TIÊU ĐỀ '.repeat(15))
const { positionPreset, posXPercent, posYPercent } = DEFAULT_CUSTOM_OVERLAY_CONFIG.staticLogo
const CORNER: LogoPlace = { positionPreset, posXPercent, posYPercent }

/** Where a logo so high for its width stands at first: in its corner, clear of the texts there. */
export function findFirstPlace(studio: StudioState, proportion: number): LogoPlace {
  const { width, height } = resolveStageLayoutMetrics(studio.aspectRatio)
  const { scalePercent } = studio.customOverlay.staticLogo
  const [left, right] = [posXPercent - scalePercent / 2, posXPercent + scalePercent / 2]
  const taken = SCENES.flatMap((scene) =>
    placeSceneTexts(studio, scene)
      .hitRegions.filter(({ xPct, wPct }) => xPct < right && xPct + wPct > left)
      .map(({ yPct, hPct }) => ({ from: yPct, to: yPct + hPct })),
  )
  const logoHeight = (scalePercent * width * proportion) / height
  const free = roundToDecimals(findFreeHeight(posYPercent, logoHeight, taken), 1)
  return free === posYPercent ? CORNER : { positionPreset: 'custom', posXPercent, posYPercent: free }
}

export const standsAt = (logo: LogoPlace, place: LogoPlace): boolean =>
  logo.positionPreset === place.positionPreset &&
  logo.posXPercent === place.posXPercent &&
  logo.posYPercent === place.posYPercent

/** Puts a logo on the video. At its first place it covers neither headline nor badges; `proportion` is height by width. */
export function showLogo(logoPath: string, proportion = 1): void {
  const studio = useLumetraStore.getState()
  const { staticLogo: before } = studio.customOverlay
  const isFirst = !before.logoPath && standsAt(before, CORNER)
  studio.updateStaticLogo({ enabled: true, logoPath, ...(isFirst && findFirstPlace(studio, proportion)) })
}
