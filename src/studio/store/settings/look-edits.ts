import {
  type BouncingLogoConfig,
  type BouncingTextConfig,
  type CustomOverlayConfig,
  changeBackdrop,
  DEFAULT_BOUNCING_LOGO_CONFIG,
  DEFAULT_BOUNCING_TEXT_CONFIG,
  DEFAULT_STATIC_TEXT_CONFIG,
  type NewsVisualConfig,
  type OverlayBackgroundConfig,
  patched,
  type StaticLogoConfig,
  type StaticTextConfig,
  type SubtitleConfig,
} from '../../../shared/index.ts'
import type { Change } from '../action-row.ts'
import type { StudioState } from '../state.ts'

/** Changes a part of the overlay and uncovers the stage, where the edit shows. */
function showOverlay(state: StudioState, patch: Partial<CustomOverlayConfig>): Change {
  return { customOverlay: patched(state.customOverlay, patch), demoVideoOpen: false }
}

export function updateCustomOverlayRoot(state: StudioState, patch: Partial<CustomOverlayConfig>): Change {
  return { customOverlay: patched(state.customOverlay, patch) }
}

/** Changes the backdrop and uncovers the stage. */
export function updateCustomBackground(state: StudioState, patch: Partial<OverlayBackgroundConfig>): Change {
  return { ...changeBackdrop(state, patch), demoVideoOpen: false }
}

export function updateStaticLogo(state: StudioState, patch: Partial<StaticLogoConfig>): Change {
  return showOverlay(state, { staticLogo: patched(state.customOverlay.staticLogo, patch) })
}

export function updateStaticText(state: StudioState, patch: Partial<StaticTextConfig>): Change {
  return showOverlay(state, { staticText: patched(state.customOverlay.staticText, patch) })
}

export function updateBouncingText(state: StudioState, patch: Partial<BouncingTextConfig>): Change {
  const { bouncingText = DEFAULT_BOUNCING_TEXT_CONFIG } = state.customOverlay
  return showOverlay(state, { bouncingText: patched(bouncingText, patch) })
}

export function updateBouncingLogo(state: StudioState, patch: Partial<BouncingLogoConfig>): Change {
  const { bouncingLogo = DEFAULT_BOUNCING_LOGO_CONFIG } = state.customOverlay
  return showOverlay(state, { bouncingLogo: patched(bouncingLogo, patch) })
}

/** The static text as it was at first; it stays switched on or off. */
export function resetStaticText(state: StudioState): Change {
  const { enabled } = state.customOverlay.staticText
  return updateCustomOverlayRoot(state, { staticText: { ...DEFAULT_STATIC_TEXT_CONFIG, enabled } })
}

export function updateSubtitleConfig(state: StudioState, patch: Partial<SubtitleConfig>): Change {
  return { subtitleConfig: patched(state.subtitleConfig, patch) }
}

export function updateNewsVisualConfig(state: StudioState, patch: Partial<NewsVisualConfig>): Change {
  return { newsVisualConfig: patched(state.newsVisualConfig, patch) }
}
