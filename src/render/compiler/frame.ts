import type { StageLayoutMetrics, VideoTemplate } from '../../shared/index.ts'
import type { TimelineRenderJob } from '../job.ts'
import type { ProjectBackdrop } from './backdrop.ts'
import type { FilterGraph } from './filter-graph.ts'
import type { OutputVariation } from './output-variation.ts'
import type { BackdropRasters } from './raster-files.ts'
import type { Timeline } from './scene-timing.ts'
import type { WorkFiles } from './work-files.ts'

/** What all runs of ffmpeg for one film share: its times, its files and what chance decided. */
export interface FilmPlan {
  job: TimelineRenderJob
  template: VideoTemplate
  stage: StageLayoutMetrics
  timeline: Timeline
  backdrop: ProjectBackdrop
  rasters: BackdropRasters
  files: WorkFiles
  /** Missing when the film isn't to differ from others of its project. */
  variation?: OutputVariation
}

/** What every step of one compile shares. */
export interface CompileFrame extends FilmPlan {
  graph: FilterGraph
}
