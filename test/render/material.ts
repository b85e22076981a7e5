import { appendFileSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { getFfmpegPath, probeMediaFile, runChild } from '../../src/host/index.ts'
import {
  compileLumetraTimelineJob,
  type SceneRenderInput,
  type TimelineRenderJob,
} from '../../src/render/index.ts'
import { findFilterScriptOption } from '../../src/render/runner/filter-script-option.ts'
import { isTransparent } from '../../src/render/runner/scene-media.ts'
import { type AspectRatioId, resolveStageDimensions, type Scene } from '../../src/shared/index.ts'

/*
 * Pictures, clips and sounds that ffmpeg draws for the tests of the render. Each picture has a white disc where
 * a face would be, so that stretching, cutting and wrong colours show.
 */

/** Runs ffmpeg to its end; throws with its complaint. */
export async function ffmpeg(args: readonly string[], cwd?: string): Promise<Buffer> {
  const all = ['-hide_banner', '-v', 'error', '-y', ...args]
  const { outcome, code, stdout, errorTail } = await runChild(getFfmpegPath(), all, { cwd })
  if (code !== 0) throw new Error(`ffmpeg: ${outcome} ${code}\n${errorTail}`)
  return stdout
}

const disc = (x: string, y: string, radius: number) => `lt(hypot(X-${x},Y-${y}),${radius})`

/** A picture of the given size in a gradient between two colours, with a white disc in its upper half. */
export async function makePhoto(
  path: string,
  w: number,
  h: number,
  colors: [string, string],
): Promise<string> {
  const gradient = `gradients=s=${w}x${h}:c0=${colors[0]}:c1=${colors[1]}:x0=0:y0=0:x1=0:y1=${h}:d=1:n=2`
  const lit = disc('W/2', 'H*0.38', Math.round(Math.min(w, h) * 0.15))
  const planes = ['r', 'g', 'b'].map((plane) => `${plane}='if(${lit},255,${plane}(X,Y))'`).join(':')
  await ffmpeg([
    '-f',
    'lavfi',
    '-i',
    gradient,
    '-vf',
    `format=gbrp,geq=${planes},format=rgb24`,
    '-frames:v',
    '1',
    path,
  ])
  return path
}

/** A clip with a running counter and a tone. */
export async function makeClip(path: string, size: string, seconds: number, toneHz = 1000): Promise<string> {
  const picture = ['-f', 'lavfi', '-i', `testsrc2=s=${size}:r=25:d=${seconds}`]
  const sound = ['-f', 'lavfi', '-i', `sine=f=${toneHz}:r=48000:d=${seconds}`]
  const encoding = ['-c:v', 'libx264', '-preset', 'ultrafast', '-pix_fmt', 'yuv420p', '-c:a', 'aac']
  await ffmpeg([...picture, ...sound, ...encoding, path])
  return path
}

/** A transparent picture of the stage's size with a dark band where headlines stand. */
export async function makeOverlay(folder: string, aspectRatio: AspectRatioId): Promise<string> {
  const { width, height } = resolveStageDimensions(aspectRatio)
  const path = join(folder, `overlay-${width}x${height}.png`)
  const band = `drawbox=x=0:y=ih*0.82:w=iw:h=ih*0.06:color=0x111827@0.7:t=fill:replace=1`
  // On RGBA this filter crashes ffmpeg 5.1 when it replaces transparency.
  const source = `color=c=black@0.0:s=${width}x${height}:d=0.1,format=yuva444p,${band},format=rgba`
  await ffmpeg(['-f', 'lavfi', '-i', source, '-frames:v', '1', path])
  return path
}

/** A scene with plain values. */
export function makeScene(fields: Partial<Scene>): Scene {
  return {
    id: `scene-${Math.random().toString(36).slice(2)}`,
    index: 0,
    phase: 'hook',
    displayHeadline: 'Tin thử',
    ttsSpokenText: '',
    imageSearchQuery: '',
    motionStyle: 'blur_3zone',
    inSec: 0,
    outSec: 0,
    estimatedDurationSec: 2,
    isSoundbite: false,
    bgVideoVolumePercent: 0,
    safetyRedX: false,
    ...fields,
  }
}

/** A scene as the export hands it to the compiler, with the measured facts of its medium. */
export async function makeInput(fields: Partial<Scene>, overlayPngPath: string): Promise<SceneRenderInput> {
  const scene = makeScene(fields)
  const input: SceneRenderInput = { scene, overlayPngPath }
  if (scene.mediaPath) {
    const facts = await probeMediaFile(scene.mediaPath)
    input.primaryKind = facts.kind
    input.primaryCodec = facts.codec
    input.primaryHasAudio = facts.hasAudio
    input.primaryChannels = facts.channels
    input.primaryWidth = facts.width
    input.primaryHeight = facts.height
    input.primaryHdr = facts.hdr
    input.primaryIsTransparent = isTransparent(facts)
    input.primaryDuration = facts.duration
  }
  if (scene.secondaryMediaPath) {
    const facts = await probeMediaFile(scene.secondaryMediaPath)
    input.secondaryKind = facts.kind
    input.secondaryDuration = facts.duration
    input.secondaryHeight = facts.height
  }
  return input
}

const filterScriptOption = await findFilterScriptOption()

/** A job with plain values: no music, no effects, the software encoder. */
export function makeJob(
  fields: Partial<TimelineRenderJob> & Pick<TimelineRenderJob, 'scenes' | 'outputPath'>,
): TimelineRenderJob {
  return {
    jobId: 'test',
    templateId: 'news_60giay',
    aspectRatio: '9:16',
    exportQuality: '720p',
    encoder: 'libx264',
    bgmId: 'none',
    filterScriptOption,
    ...fields,
  }
}

type Compiled = ReturnType<typeof compileLumetraTimelineJob>

async function compileAndRun<T>(job: TimelineRenderJob, run: (compiled: Compiled) => Promise<T>): Promise<T> {
  const compiled = compileLumetraTimelineJob(job)
  try {
    return await run(compiled)
  } finally {
    for (const file of compiled.tempFilesToCleanup) rmSync(file, { force: true })
  }
}

/** Compiles and renders a job; answers the path of the film. */
export async function render(job: TimelineRenderJob): Promise<string> {
  await compileAndRun(job, ({ args }) => ffmpeg(args, job.workDir))
  return job.outputPath
}

/** Renders the sound alone, as it is in the film. */
export async function renderSound(job: TimelineRenderJob): Promise<string> {
  await compileAndRun(job, ({ args, filterScriptPath }) => {
    appendFileSync(filterScriptPath, ';\n[vout]trim=end_frame=1,nullsink')
    const inputs = args.slice(0, args.indexOf('-map'))
    return ffmpeg([...inputs, '-map', '[aout]', '-c:a', 'pcm_s16le', job.outputPath], job.workDir)
  })
  return job.outputPath
}

/**
 * One frame of each scene, one after another: the scenes are composed as for an export, but neither joined nor heard,
 * which takes a fraction of the time. `output` says in what form; answers what ffmpeg wrote to its own output.
 */
export function renderOneFrameOfEach(
  job: TimelineRenderJob,
  frame: number,
  output: readonly string[],
): Promise<Buffer> {
  return compileAndRun({ ...job, exportQuality: '1080p' }, ({ args, filterScriptPath }) => {
    const lines = readFileSync(filterScriptPath, 'utf8').split(';\n')
    const scenes = lines.filter((line) => !/^\[(?:vscene|vxf|film)_/.test(line))
    const labels = job.scenes.map((_, i) => `[pick${i}]`)
    const picks = labels.map((to, i) => `[vscene_${i}]trim=start_frame=${frame}:end_frame=${frame + 1}${to}`)
    const row = `${labels.join('')}concat=n=${labels.length},settb=1/30,setpts=N[vout]`
    writeFileSync(filterScriptPath, [...scenes, ...picks, row, '[aout]anullsink'].join(';\n'))
    return ffmpeg([...args.slice(0, args.indexOf('-map')), '-map', '[vout]', ...output], job.workDir)
  })
}
