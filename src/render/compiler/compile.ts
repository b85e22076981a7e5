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
import { addClipSound } from './clip-reading.ts'
import { AUDIO_ARGUMENTS, COLOR_TAGS, INDEX_IN_FRONT, videoEncoderArguments } from './encoder-arguments.ts'
import { FILM, type FilmStep, layOverFilm } from './film.ts'
import { cutFilm, type FilmPart, FPS, joinPart } from './film-parts.ts'
import { FilterGraph } from './filter-graph.ts'
import type { CompileFrame, FilmPlan } from './frame.ts'
import { joinScenes } from './join.ts'
import { addMusicBus } from './music-bus.ts'
import { drawVariation, metadataVariationArguments, pictureVariationSteps } from './output-variation.ts'
import { BackdropRasters } from './raster-files.ts'
import { canEnterLater, composeScene } from './scene.ts'
import { addSceneSound, type SceneSound } from './scene-sound.ts'
import { alignSequentialVideoSceneSlices, planTimeline } from './scene-timing.ts'
import { createShot } from './shot.ts'
import { addNarrationBus, addSoundEffects, mixSound, SOUND } from './sound-mix.ts'
import { tickerSteps } from './ticker.ts'
import { WorkFiles } from './work-files.ts'

/*
 * One project becomes one run of ffmpeg: first each scene for itself, then the join, then what lies over the whole
 * film, then the sound. Or it becomes several runs of the same plan: one for the sound and one for each part of the
 * picture.
 */

/** Works out what all runs of ffmpeg for one film share; throws when there is no scene. */
export function planFilm(job: TimelineRenderJob): FilmPlan {
  if (!Array.isArray(job.scenes) || job.scenes.length === 0) {
    throw new Error('Chưa có cảnh nào để dựng thành video.')
  }
  const stage = resolveStageLayoutMetrics(job.aspectRatio)
  const template = getTemplateById(job.templateId)
  const files = new WorkFiles(job.jobId, job.workDir)
  const scenes = alignSequentialVideoSceneSlices(job.scenes)
  return {
    job: { ...job, scenes },
    template,
    stage,
    timeline: planTimeline(scenes, template),
    backdrop: readBackdrop(job, files),
    rasters: new BackdropRasters(stage, files),
    files,
    ...(job.recreateVideoParams && { variation: drawVariation() }),
  }
}

/** Brings the film from the stage's size to that of the export, where they differ. */
function exportSizeSteps({ job, stage, graph }: CompileFrame): FilmStep[] {
  const { width, height } = resolveExportQualityDimensions(job.aspectRatio, job.exportQuality)
  if (width === stage.width && height === stage.height) return []
  const filters = [`scale=${width}:${height}:flags=bicubic`, 'format=yuv420p', 'setsar=1']
  return [(film, to) => graph.chain([film], filters, [to])]
}

/** Everything that lies over the whole film. */
const filmSteps = (frame: CompileFrame): FilmStep[] => [
  ...tickerSteps(frame),
  ...subtitleSteps(frame),
  ...bouncingLogoSteps(frame),
  ...bouncingTextSteps(frame),
  ...pictureVariationSteps(frame),
  ...exportSizeSteps(frame),
]

/** Mixes the sound of the scenes with music and effects. */
function addFilmSound(frame: CompileFrame, sounds: readonly SceneSound[]): void {
  const narration = addNarrationBus(
    frame,
    sounds.map(({ sound }) => sound),
  )
  const music = addMusicBus(
    frame,
    sounds.every(({ isSilent }) => isSilent),
  )
  const others = [...(music ? [music] : []), ...addSoundEffects(frame)]
  mixSound(frame, narration, others)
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

/** Writes the filters and puts the whole command together; `output` begins with what is mapped. */
function finishJob(frame: CompileFrame, expectedDurationSec: number, output: string[]): CompiledFfmpegJob {
  const { job, graph, files } = frame
  const filterScriptPath = writeScript(frame)
  return {
    args: [
      ...['-hide_banner', '-y', '-loglevel', 'error', '-stats'],
      // Each filter would start threads of its own: thousands in a long video, and no frame would come.
      ...['-filter_complex_threads', '1'],
      ...graph.inputArgs,
      ...[job.filterScriptOption ?? '-filter_complex_script', files.nameOf(filterScriptPath)],
      ...output,
    ],
    filterScriptPath,
    expectedDurationSec,
    tempFilesToCleanup: files.temporary,
  }
}

function pictureArguments({ encoder, exportQuality, ffmpegThreads }: TimelineRenderJob): string[] {
  const threads = ffmpegThreads && ffmpegThreads >= 1 ? Math.min(16, Math.round(ffmpegThreads)) : 0
  return [
    ...(threads ? ['-threads', String(threads)] : []),
    ...videoEncoderArguments(encoder, normalizeVideoExportQuality(exportQuality)),
    ...COLOR_TAGS,
  ]
}

function compileFilm(plan: FilmPlan): CompiledFfmpegJob {
  const frame: CompileFrame = { ...plan, graph: new FilterGraph() }
  const { job, graph, timeline } = frame
  const pictures: string[] = []
  const sounds = job.scenes.map((input, index) => {
    const shot = createShot(frame, input, timeline.scenes[index]!, index)
    const { picture, soundInput } = composeScene(shot)
    pictures.push(picture)
    return addSceneSound(shot, () => soundInput ?? addClipSound(shot))
  })
  layOverFilm(frame, (to) => joinScenes(graph, pictures, timeline.scenes, to), filmSteps(frame))
  addFilmSound(frame, sounds)
  return finishJob(frame, timeline.totalSec, [
    ...['-map', `[${FILM}]`, '-map', `[${SOUND}]`, '-r', '30'],
    ...(job.recreateVideoParams ? metadataVariationArguments() : []),
    ...pictureArguments(job),
    ...AUDIO_ARGUMENTS,
    ...INDEX_IN_FRONT,
    job.outputPath,
  ])
}

/** Turns one project into one ffmpeg run. Writes the filter script; throws when there is no scene. */
export function compileLumetraTimelineJob(job: TimelineRenderJob): CompiledFfmpegJob {
  const plan = planFilm(job)
  try {
    return compileFilm(plan)
  } catch (error) {
    for (const file of plan.files.temporary) rmSync(file, { force: true })
    throw error
  }
}

/** The parts of a film when so many can be rendered at once. */
export function planParts(plan: FilmPlan, atOnce: number): FilmPart[] {
  const frame: CompileFrame = { ...plan, graph: new FilterGraph() }
  const { job, timeline } = frame
  return cutFilm(timeline, atOnce, (index) =>
    canEnterLater(createShot(frame, job.scenes[index]!, timeline.scenes[index]!, index)),
  )
}

/** The run that makes the picture of one part. */
export function compileFilmPart(plan: FilmPlan, part: FilmPart, outputPath: string): CompiledFfmpegJob {
  const frame: CompileFrame = { ...plan, graph: new FilterGraph() }
  const { job, graph, timeline } = frame
  const seen = job.scenes.slice(part.firstScene, part.lastScene + 1)
  const pictures = seen.map((input, place) => {
    const index = part.firstScene + place
    const skipped = place === 0 ? part.skipped : 0
    return composeScene(createShot(frame, input, timeline.scenes[index]!, index, skipped)).picture
  })
  // Everything over the film goes by the film's clock; the file begins at 0.
  const restart: FilmStep = (film, to) => graph.chain([film], ['setpts=PTS-STARTPTS'], [to])
  layOverFilm(frame, (to) => joinPart(graph, pictures, timeline, part, to), [...filmSteps(frame), restart])
  return finishJob(frame, (part.endFrame - part.startFrame) / FPS, [
    ...['-map', `[${FILM}]`, '-r', '30'],
    ...pictureArguments(job),
    outputPath,
  ])
}

/** The run that makes the sound of the whole film. */
export function compileFilmSound(plan: FilmPlan, outputPath: string): CompiledFfmpegJob {
  const frame: CompileFrame = { ...plan, graph: new FilterGraph() }
  const { job, timeline } = frame
  const sounds = job.scenes.map((input, index) => {
    const shot = createShot(frame, input, timeline.scenes[index]!, index)
    return addSceneSound(shot, () => addClipSound(shot))
  })
  addFilmSound(frame, sounds)
  return finishJob(frame, timeline.totalSec, ['-map', `[${SOUND}]`, ...AUDIO_ARGUMENTS, outputPath])
}
