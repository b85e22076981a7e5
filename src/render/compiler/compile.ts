import { rmSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import {
  getTemplateById,
  normalizeVideoExportQuality,
  resolveExportQualityDimensions,
  resolveStageLayoutMetrics,
} from '../../shared/index.ts'
import type { CompiledFfmpegJob, TimelineRenderJob } from '../job.ts'
import { explainWriteError } from '../write-errors.ts'
import { readBackdrop } from './backdrop.ts'
import { bouncingLogoSteps, bouncingTextSteps } from './bouncing-elements.ts'
import { subtitleSteps } from './burnt-subtitles.ts'
import { AUDIO_AND_FILE_ARGUMENTS, COLOR_TAGS, videoEncoderArguments } from './encoder-arguments.ts'
import { FILM, type FilmFrame, type FilmStep, layOverFilm } from './film.ts'
import { FilterGraph } from './filter-graph.ts'
import type { CompileFrame } from './frame.ts'
import { joinScenes } from './join.ts'
import { addMusicBus } from './music-bus.ts'
import { metadataVariationArguments, pictureVariationSteps } from './output-variation.ts'
import { BackdropRasters } from './raster-files.ts'
import { composeScene } from './scene.ts'
import { alignSequentialVideoSceneSlices, planTimeline } from './scene-timing.ts'
import { createShot } from './shot.ts'
import { addNarrationBus, addSoundEffects, mixSound, SOUND } from './sound-mix.ts'
import { tickerSteps } from './ticker.ts'
import { WorkFiles } from './work-files.ts'

/*
 * One project becomes one run of ffmpeg: first each scene for itself, then the join, then what lies over the
 * whole film, then the sound.
 */

function openFrame(job: TimelineRenderJob): CompileFrame {
  const stage = resolveStageLayoutMetrics(job.aspectRatio)
  const files = new WorkFiles(job.jobId, job.workDir)
  return {
    job: { ...job, scenes: alignSequentialVideoSceneSlices(job.scenes) },
    template: getTemplateById(job.templateId),
    stage,
    backdrop: readBackdrop(job, files),
    rasters: new BackdropRasters(stage, files),
    graph: new FilterGraph(),
    files,
  }
}

/** Brings the film from the stage's size to that of the export, where they differ. */
function exportSizeSteps({ job, stage, graph }: FilmFrame): FilmStep[] {
  const { width, height } = resolveExportQualityDimensions(job.aspectRatio, job.exportQuality)
  if (width === stage.width && height === stage.height) return []
  const filters = [`scale=${width}:${height}:flags=bicubic`, 'format=yuv420p', 'setsar=1']
  return [(film, to) => graph.chain([film], filters, [to])]
}

function encoderThreads(threads: number | undefined): string[] {
  if (!threads || !(threads >= 1)) return []
  return ['-threads', String(Math.min(16, Math.max(1, Math.round(threads))))]
}

/** Turns one project into one ffmpeg run. Writes the filter script; throws when there is no scene. */
export function compileLumetraTimelineJob(job: TimelineRenderJob): CompiledFfmpegJob {
  if (!Array.isArray(job.scenes) || job.scenes.length === 0) {
    throw new Error('Chưa có cảnh nào để dựng thành video.')
  }
  const frame = openFrame(job)
  try {
    return compileFrame(frame)
  } catch (error) {
    for (const file of frame.files.temporary) rmSync(file, { force: true })
    throw error
  }
}

function writeScript({ graph, files }: CompileFrame): string {
  const script = files.newFile('lumetra_fg', '.txt')
  try {
    writeFileSync(script, graph.lines.join(';\n'))
  } catch (error) {
    throw explainWriteError(error, 'tệp dựng video', dirname(script))
  }
  return script
}

function compileFrame(frame: CompileFrame): CompiledFfmpegJob {
  const { job, graph, files } = frame
  const timeline = planTimeline(job.scenes, frame.template)
  const scenes = job.scenes.map((input, index) =>
    composeScene(createShot(frame, input, timeline.scenes[index]!, index)),
  )

  const film: FilmFrame = { ...frame, totalSec: timeline.totalSec }
  const pictures = scenes.map(({ picture }) => picture)
  layOverFilm(film, (to) => joinScenes(graph, pictures, timeline.scenes, to), [
    ...tickerSteps(film),
    ...subtitleSteps(film),
    ...bouncingLogoSteps(film),
    ...bouncingTextSteps(film),
    ...pictureVariationSteps(film),
    ...exportSizeSteps(film),
  ])

  const narration = addNarrationBus(
    film,
    scenes.map(({ sound }) => sound),
  )
  const music = addMusicBus(film, timeline)
  const others = [...(music ? [music] : []), ...addSoundEffects(film, timeline)]
  mixSound(
    film,
    narration,
    others,
    scenes.every(({ isSilent }) => isSilent),
  )

  const script = writeScript(frame)
  const quality = normalizeVideoExportQuality(job.exportQuality)
  return {
    args: [
      ...['-hide_banner', '-y', '-loglevel', 'error', '-stats'],
      // Each filter would start threads of its own: thousands in a long video, and no frame would come.
      ...['-filter_complex_threads', '1'],
      ...graph.inputArgs,
      ...[job.filterScriptOption ?? '-filter_complex_script', files.nameOf(script)],
      ...['-map', `[${FILM}]`, '-map', `[${SOUND}]`, '-r', '30'],
      ...(job.recreateVideoParams ? metadataVariationArguments() : []),
      ...encoderThreads(job.ffmpegThreads),
      ...videoEncoderArguments(job.encoder, quality),
      ...COLOR_TAGS,
      ...AUDIO_AND_FILE_ARGUMENTS,
      job.outputPath,
    ],
    filterScriptPath: script,
    expectedDurationSec: timeline.totalSec,
    tempFilesToCleanup: files.temporary,
  }
}
