import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import {
  compileFilmPart,
  compileFilmSound,
  compileLumetraTimelineJob,
  planFilm,
  planParts,
} from '../compiler/compile.ts'
import { INDEX_IN_FRONT, SOFTWARE_ENCODER } from '../compiler/encoder-arguments.ts'
import { countFrames, type FilmPart, FPS } from '../compiler/film-parts.ts'
import type { FilmPlan } from '../compiler/frame.ts'
import { isImageAsset } from '../compiler/image-motion.ts'
import { metadataVariationArguments } from '../compiler/output-variation.ts'
import type { TimelineRenderJob } from '../job.ts'
import { runTogether } from './cancelling.ts'
import type { ExportTask } from './export-task.ts'
import { FinalRenderError, renderProgress, StalledRenderError } from './ffmpeg-run.ts'
import { measureFilm } from './measure-film.ts'
import { PhotoShrinker } from './photo-shrinker.ts'

/*
 * A film is rendered in parts, several at once, with its sound beside them; then they are joined without encoding
 * anything again. One that gives only one part, or whose parts don't fit together, comes from a single run of ffmpeg.
 */

/** The parts can't become one film. */
class MisfitError extends Error {}

const SOUND_FILE = 'sound.m4a'
const partFile = ({ startFrame }: FilmPart) => `part_${startFrame}.mp4`

/** A film under way with one encoder. */
interface Film {
  task: ExportTask
  plan: FilmPlan
  photos: PhotoShrinker
  onCard: boolean
  /** Takes what a stretch of the film, known by its first frame, has done. */
  report(startFrame: number, doneSec: number): void
}

/** Adds up what all parts have done, and tells the listener of the export. */
function followFilm(
  { jobId, onProgress }: ExportTask,
  totalSec: number,
  activeEncoder: string,
): Film['report'] {
  const startedAt = Date.now()
  const done = new Map<number, number>()
  return (startFrame, doneSec) => {
    done.set(startFrame, Math.max(done.get(startFrame) ?? 0, doneSec))
    const sum = [...done.values()].reduce((total, seconds) => total + seconds, 0)
    const figures = renderProgress(sum, totalSec, (Date.now() - startedAt) / 1000)
    onProgress?.({ itemId: jobId, status: 'processing', ...figures, activeEncoder })
  }
}

/** Names the scene whose clip let ffmpeg stand still: what it waited for comes behind the last finished frame. */
function explainStall({ job, timeline }: FilmPlan, stalledSec: number): FinalRenderError {
  const isAhead = (at: number) => timeline.scenes[at]!.startSec + timeline.scenes[at]!.durSec > stalledSec
  const isClip = ({ scene, primaryKind }: TimelineRenderJob['scenes'][number]) =>
    Boolean(scene.mediaPath) && !isImageAsset(scene.mediaPath, primaryKind)
  const clip = job.scenes.findIndex((input, at) => isAhead(at) && isClip(input))
  const scene = (clip < 0 ? timeline.scenes.findIndex((_, at) => isAhead(at)) : clip) + 1
  return new FinalRenderError(
    `Video ở cảnh ${scene} làm quá trình dựng đứng yên. Hãy thay video đó rồi xuất lại.`,
  )
}

/** Runs ffmpeg for the film from a frame on. */
async function runFfmpeg(
  { task, plan, report }: Film,
  args: readonly string[],
  signal: AbortSignal,
  startFrame?: number,
): Promise<void> {
  try {
    await task.services.spawnFfmpegWithProgress(args, {
      cwd: task.workDir,
      signal,
      isCancelled: task.isStopped,
      onProgress: (doneSec) => startFrame !== undefined && report(startFrame, doneSec),
    })
  } catch (error) {
    if (!(error instanceof StalledRenderError)) throw error
    throw explainStall(plan, (startFrame ?? 0) / FPS + error.doneSec)
  }
}

async function renderPart(film: Film, part: FilmPart, signal: AbortSignal): Promise<string> {
  const { plan, photos } = film
  const scenes = await Promise.all(
    plan.job.scenes.map((input, at) =>
      at >= part.firstScene && at <= part.lastScene ? photos.shrink(input, signal) : input,
    ),
  )
  const { args } = compileFilmPart({ ...plan, job: { ...plan.job, scenes } }, part, partFile(part))
  await runFfmpeg(film, args, signal, part.startFrame)
  const facts = await measureFilm(join(film.task.workDir, partFile(part)))
  if (facts?.frames !== part.endFrame - part.startFrame) throw new MisfitError()
  return facts.parameters
}

/** The list by which ffmpeg joins the parts. Without their exact lengths the time stamps would drift. */
function listParts(parts: readonly FilmPart[]): string {
  const micros = (frame: number) => Math.round((frame / FPS) * 1e6)
  return parts
    .map((part) => {
      const length = (micros(part.endFrame) - micros(part.startFrame)) / 1e6
      return `file '${partFile(part)}'\nduration ${length.toFixed(6)}\n`
    })
    .join('')
}

async function joinParts(film: Film, parts: readonly FilmPart[]): Promise<void> {
  const { task, plan } = film
  const list = 'parts.txt'
  await writeFile(join(task.workDir, list), listParts(parts))
  const args = [
    ...['-hide_banner', '-y', '-loglevel', 'error', '-stats'],
    ...['-f', 'concat', '-i', list, '-i', SOUND_FILE, '-map', '0:v', '-map', '1:a', '-c', 'copy'],
    // An MP4 keeps the parameters of its picture in its head; those at the begin of each part confuse some players.
    ...['-bsf:v', 'filter_units=remove_types=7|8'],
    ...(plan.job.recreateVideoParams ? metadataVariationArguments() : []),
    ...INDEX_IN_FRONT,
    plan.job.outputPath,
  ]
  await runFfmpeg(film, args, task.signal)
  const facts = await measureFilm(plan.job.outputPath)
  if (facts?.frames !== countFrames(plan.timeline)) throw new MisfitError()
}

async function renderInParts(film: Film, parts: readonly FilmPart[]): Promise<void> {
  const { task, plan, onCard } = film
  const { places } = task.services
  const request = { owner: task, onCard: false }
  const parameters = new Set<string>()
  await runTogether(task.signal, (signal) => {
    const renderSound = () => runFfmpeg(film, compileFilmSound(plan, SOUND_FILE).args, signal)
    const sound =
      parts.length > places.count ? places.run({ ...request, signal }, renderSound) : renderSound()
    const pictures = parts.map((part) =>
      places.run({ ...request, onCard, signal }, async () => {
        parameters.add(await renderPart(film, part, signal))
      }),
    )
    return [sound, ...pictures]
  })
  if (parameters.size > 1) throw new MisfitError()
  await joinParts(film, parts)
}

/** Renders a film with one encoder; answers its length in seconds. */
export async function renderFilm(task: ExportTask, job: TimelineRenderJob): Promise<number> {
  const { places } = task.services
  const plan = planFilm({ ...job, ffmpegThreads: job.ffmpegThreads ?? places.threads })
  const { totalSec } = plan.timeline
  const onCard = job.encoder !== SOFTWARE_ENCODER
  const photos = new PhotoShrinker(plan, task.workDir)
  const film: Film = { task, plan, photos, onCard, report: followFilm(task, totalSec, job.encoder) }
  const parts = planParts(plan, places.count)
  if (parts.length > 1) {
    try {
      await renderInParts(film, parts)
      return totalSec
    } catch (error) {
      if (!(error instanceof MisfitError)) throw error
    }
  }
  await places.run({ owner: task, onCard, signal: task.signal }, () =>
    runFfmpeg(film, compileLumetraTimelineJob(job).args, task.signal, 0),
  )
  return totalSec
}
