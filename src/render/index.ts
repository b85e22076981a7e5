export { compileLumetraTimelineJob } from './compiler/compile.ts'
export type { SceneRenderInput, TimelineRenderJob } from './job.ts'
export { type Render, startRender } from './start.ts'
export { prepareSubtitleAssetsForRender } from './subtitles/subtitle-files.ts'
