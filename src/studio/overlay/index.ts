export { drawBottomFadeBackgroundDeckOnCanvas } from './decks/backdrop-deck.ts'
export {
  drawPresetBackdropPng,
  getPresetBaseThumbnailDataUrl,
  getPresetFullBackdropDataUrl,
} from './decks/deck-pictures.ts'
export { changeMove, moveKeysOf } from './element-moves.ts'
export { stagePictures } from './marks/canvas-pictures.ts'
export type { OptionalPicture } from './marks/pictures.ts'
export { drawOptionalLogoBadge, loadOptionalHtmlImage } from './marks/pictures.ts'
export type { OverlayBoxBounds } from './marks/static-box.ts'
export {
  exportProjectOverlayPngs,
  type OverlayExportOptions,
  type ProjectOverlayRenderInput,
} from './project-export.ts'
export type {
  OverlayElementKey,
  OverlayHitRegion,
  OverlayScene,
  SceneOverlayRenderParams,
  SceneOverlayRenderResult,
} from './records.ts'
export { findHeadlineEnd } from './records.ts'
export { renderSceneOverlayToCanvas } from './scene-renderer.ts'
export { settleVideoFonts, videoFontsReady } from './video-fonts.ts'
