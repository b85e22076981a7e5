export { compileLumetraTimelineJob } from './compiler/compile.ts'
export type { CompiledFfmpegJob, SceneRenderInput, TimelineRenderJob } from './job.ts'
