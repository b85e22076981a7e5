import type { TimelineRenderJob } from '../../src/render/index.ts'
import { resolveStageDimensions } from '../../src/shared/index.ts'
import { ffmpeg, renderOneFrameOfEach } from './material.ts'

/** The grey value of each frame's part, given as a crop filter, from 0 to 255. */
export async function brightnessOfFrames(file: string, part = 'iw:ih'): Promise<number[]> {
  const filter = `crop=${part},scale=1:1:flags=area,format=gray`
  return [...(await ffmpeg(['-i', file, '-an', '-vf', filter, '-f', 'rawvideo', '-']))]
}

/** The red, green and blue of one place in a film's sixth frame. */
export async function colorAt(file: string, x: number, y: number): Promise<number[]> {
  const filter = `trim=start_frame=5,scale=in_color_matrix=bt709,format=rgb24,crop=1:1:${x}:${y}`
  return [...(await ffmpeg(['-i', file, '-an', '-vf', filter, '-frames:v', '1', '-f', 'rawvideo', '-']))]
}

/** One frame of each scene of a job, a byte for each pixel. */
export async function greyFrameOfEach(job: TimelineRenderJob, frame: number): Promise<Buffer[]> {
  const { width, height } = resolveStageDimensions(job.aspectRatio)
  const grey = ['-f', 'rawvideo', '-pix_fmt', 'gray', '-']
  const bytes = await renderOneFrameOfEach(job, frame, grey)
  const size = width * height
  return Array.from({ length: bytes.length / size }, (_, i) => bytes.subarray(i * size, (i + 1) * size))
}

/** The longest white runs across and down: those of a disc are equal. */
export function roundness(frame: Buffer, width: number): { across: number; down: number } {
  const height = frame.length / width
  const longest = (lines: number, length: number, at: (line: number, place: number) => number) => {
    let best = 0
    for (let line = 0; line < lines; line += 1) {
      let run = 0
      for (let place = 0; place < length; place += 1) {
        run = frame[at(line, place)]! > 240 ? run + 1 : 0
        if (run > best) best = run
      }
    }
    return best
  }
  return {
    across: longest(height, width, (y, x) => y * width + x),
    down: longest(width, height, (x, y) => y * width + x),
  }
}

const SOUND_RATE = 8000

/** The sound as numbers from -1 to 1, 8000 a second. */
export async function samplesOf(file: string): Promise<Float32Array> {
  const bytes = await ffmpeg(['-i', file, '-vn', '-ac', '1', '-ar', String(SOUND_RATE), '-f', 'f32le', '-'])
  return new Float32Array(bytes.buffer.slice(bytes.byteOffset, bytes.byteOffset + bytes.byteLength))
}

/** How strong a tone is within a stretch, in dB. */
export function toneLevel(samples: Float32Array, hz: number, fromSec: number, toSec: number): number {
  const stretch = samples.subarray(Math.round(fromSec * SOUND_RATE), Math.round(toSec * SOUND_RATE))
  let [cosine, sine] = [0, 0]
  stretch.forEach((value, index) => {
    const angle = (2 * Math.PI * hz * index) / SOUND_RATE
    cosine += value * Math.cos(angle)
    sine += value * Math.sin(angle)
  })
  return 20 * Math.log10((2 * Math.hypot(cosine, sine)) / stretch.length + 1e-9)
}

/** The moment at which the sound first exceeds a level after a given time, in seconds. */
export function soundStart(samples: Float32Array, afterSec: number, level = 0.02): number {
  const from = Math.round(afterSec * SOUND_RATE)
  const index = samples.findIndex((value, at) => at >= from && Math.abs(value) > level)
  return index / SOUND_RATE
}
