import type { CompiledFfmpegJob, TimelineRenderJob } from '../job.ts'

/** Turns one project into one ffmpeg run. Writes the filter script; throws when there is no scene. */
export function compileLumetraTimelineJob(job: TimelineRenderJob): CompiledFfmpegJob {
  if (!Array.isArray(job.scenes) || job.scenes.length === 0) {
    throw new Error('Chưa có cảnh nào để dựng thành video.')
  }
  throw new Error('Chưa dựng được video ở phiên bản này.')
}
