export { compileLumetraTimelineJob } from './compiler/compile.ts'
export type { CompiledFfmpegJob, SceneRenderInput, TimelineRenderJob } from './job.ts'
export {
  prepareSubtitleAssetsForRender,
  type SubtitleHost,
  type SubtitleRenderAssets,
  type SubtitleRenderRequest,
} from './subtitle-files.ts'
export { explainWriteError } from './write-errors.ts'
