export {
  drawProjectOverlays,
  findBackdropPicturePath,
  type OverlayProject,
  resolveCachedOrDiskDataUrl,
} from './project-overlays.ts'
