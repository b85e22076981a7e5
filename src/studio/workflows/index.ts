export {
  describeHarvest,
  executeHarvestOnlyPreview,
  type HarvestPreviewOptions,
  type HarvestPreviewOutcome,
  MOVED_ON,
} from './harvest-preview.ts'
export {
  drawProjectOverlays,
  findBackdropPicturePath,
  type OverlayProject,
  resolveCachedOrDiskDataUrl,
} from './project-overlays.ts'
