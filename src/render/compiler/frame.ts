import type { StageLayoutMetrics, VideoTemplate } from '../../shared/index.ts'
import type { TimelineRenderJob } from '../job.ts'
import type { ProjectBackdrop } from './backdrop.ts'
import type { FilterGraph } from './filter-graph.ts'
import type { BackdropRasters } from './raster-files.ts'
import type { WorkFiles } from './work-files.ts'

/** What every step of one compile shares. */
export interface CompileFrame {
  job: TimelineRenderJob
  template: VideoTemplate
  stage: StageLayoutMetrics
  backdrop: ProjectBackdrop
  rasters: BackdropRasters
  graph: FilterGraph
  files: WorkFiles
}
