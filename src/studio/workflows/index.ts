export {
  type DirectorRunOptions,
  type DirectorRunOutcome,
  executeFullStudioDirector,
} from './director-run.ts'
export {
  describeHarvest,
  executeHarvestOnlyPreview,
  type HarvestPreviewOptions,
  type HarvestPreviewOutcome,
  MOVED_ON,
} from './harvest-preview.ts'
export { fetchPastedLinks, SOURCE_WANTED, type SourceWanted } from './pasted-links.ts'
export {
  drawProjectOverlays,
  findBackdropPicturePath,
  type OverlayProject,
  resolveCachedOrDiskDataUrl,
} from './project-overlays.ts'
export { computeSourceSignature } from './source-signature.ts'
export { studioExport } from './studio-export.ts'
export { splitManualCommentaryLines } from './typed-script.ts'
export { synthesizeAllStudioVoices, type VoicingOutcome } from './voicing.ts'
