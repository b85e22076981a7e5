export { compileLumetraTimelineJob } from './compiler/compile.ts'
export type { CompiledFfmpegJob, SceneRenderInput, TimelineRenderJob } from './job.ts'
export type { ExportRunOptions } from './runner/export-task.ts'
export { type Render, startRender } from './start.ts'
export {
  prepareSubtitleAssetsForRender,
  type SubtitleHost,
  type SubtitleRenderAssets,
  type SubtitleRenderRequest,
} from './subtitle-files.ts'
export { explainWriteError } from './write-errors.ts'
