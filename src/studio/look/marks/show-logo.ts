import {
  DEFAULT_CUSTOM_OVERLAY_CONFIG,
  resolveStageLayoutMetrics,
  roundToDecimals,
  type StaticLogoConfig,
} from '../../../shared/index.ts'
import { type StudioState, useLumetraStore } from '../../store/index.ts'
import { placeSceneTexts } from '../subtitles/scene-texts.ts'
import { findFreeHeight } from './show-text.ts'

const PHASES = ['hook', 'body'] as const

/** Where a logo so high for its width can stand near its wished height, clear of the texts below and above it. */
function findLogoHeight(studio: StudioState, logo: StaticLogoConfig, proportion: number): number {
  const { width, height } = resolveStageLayoutMetrics(studio.aspectRatio)
  const [left, right] = [-1, 1].map((side) => logo.posXPercent + (side * logo.scalePercent) / 2) as [
    number,
    number,
  ]
  const canvas = document.createElement('canvas')
  // A film that isn't written yet has no later scenes.
  const kinds = PHASES.map((phase) => ({ isSoundbite: false, ...studio.scenes[0], phase }))
  const taken = [...studio.scenes, ...kinds].flatMap((scene) =>
    placeSceneTexts(canvas, studio, scene)
      .hitRegions.filter(({ xPct, wPct }) => xPct < right && xPct + wPct > left)
      .map(({ yPct, hPct }) => ({ from: yPct, to: yPct + hPct })),
  )
  const logoHeight = (logo.scalePercent * width * proportion) / height
  return roundToDecimals(findFreeHeight(logo.posYPercent, logoHeight, taken), 1)
}

/** Puts a logo on the video. At its first place it covers neither headline nor badges; `proportion` is height by width. */
export function showLogo(logoPath: string, proportion = 1): void {
  const studio = useLumetraStore.getState()
  const { staticLogo: before } = studio.customOverlay
  const { positionPreset, posYPercent } = DEFAULT_CUSTOM_OVERLAY_CONFIG.staticLogo
  const isFirst =
    !before.logoPath && before.positionPreset === positionPreset && before.posYPercent === posYPercent
  const free = isFirst ? findLogoHeight(studio, before, proportion) : before.posYPercent
  studio.updateStaticLogo({
    enabled: true,
    logoPath,
    ...(free !== before.posYPercent && { positionPreset: 'custom', posYPercent: free }),
  })
}
