import { closeSync, fstatSync, openSync, readSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { fileInput, getFfmpegPath, probeMediaFile, runChild, shortRuns } from '../../host/index.ts'
import { clamp, roundToDecimals } from '../../shared/index.ts'
import { isFinishedAudio, publishAudio, temporaryName } from './speech-files.ts'

const HEADER_BYTES = 4096
const PLAIN_HEADER_BYTES = 44
const RETIME_LIMIT_MS = 25_000
const JOIN_LIMIT_MS = 120_000
const UNKNOWN_LENGTH_SEC = 2
/** The pause after a full stop. */
export const DEFAULT_TAIL_PAUSE_SEC = 0.42

/** The first bytes of a file, with the heads of its chunks; nothing when it can't be read. */
export function readStart(path: string): { bytes: Buffer; fileSize: number } | undefined {
  let file: number | undefined
  try {
    file = openSync(path, 'r')
    const fileSize = fstatSync(file).size
    const bytes = Buffer.alloc(Math.min(HEADER_BYTES, fileSize))
    return { bytes: bytes.subarray(0, readSync(file, bytes, 0, bytes.length, 0)), fileSize }
  } catch {
    return undefined // No length from the header; the caller has other ways.
  } finally {
    if (file !== undefined) closeSync(file)
  }
}

/** Length of a WAV file in seconds by its header, or nothing. */
export function measureWavPcmDuration(path: string): number | undefined {
  const start = readStart(path)
  if (!start || start.bytes.length < PLAIN_HEADER_BYTES) return undefined
  const { bytes, fileSize } = start
  const name = (offset: number) => bytes.toString('latin1', offset, offset + 4)
  if (name(0) !== 'RIFF' || name(8) !== 'WAVE') return undefined

  let byteRate = 0
  let dataBytes = 0
  for (let at = 12; at + 8 <= bytes.length; ) {
    const size = bytes.readUInt32LE(at + 4)
    if (name(at) === 'fmt ' && at + 20 <= bytes.length) byteRate = bytes.readUInt32LE(at + 16)
    if (name(at) === 'data') {
      // Streamed files state a placeholder here; only what the file holds can be heard.
      dataBytes = Math.min(size, fileSize - at - 8)
      break
    }
    if (size === 0) break
    at += 8 + size + (size % 2)
  }
  byteRate ||= bytes.readUInt32LE(28)
  if (byteRate === 0) return undefined
  return roundToDecimals((dataBytes || Math.max(0, fileSize - PLAIN_HEADER_BYTES)) / byteRate, 3)
}

/** Length of an audio file in seconds; 2 when nothing can tell it. */
export async function getAccurateAudioDuration(path: string): Promise<number> {
  const measured = measureWavPcmDuration(path)
  if (measured !== undefined && measured > 0.05) return measured
  const probed = await probeMediaFile(path).catch(() => undefined)
  return probed && probed.duration > 0 ? roundToDecimals(probed.duration, 3) : UNKNOWN_LENGTH_SEC
}

/** The ffmpeg filters that change the tempo and bring the sound to 48 kHz. */
export function buildSpeedChain(speed: number): string {
  const tempo = clamp(Number.isFinite(speed) ? speed : 1, 0.5, 2)
  const steps = Math.abs(tempo - 1) > 0.01 ? [`atempo=${tempo.toFixed(4)}`] : []
  return [...steps, 'aresample=48000'].join(',')
}

/** Silence of a pause that a file can end with. */
export function pauseFilter(tailPadSec: number): string {
  const pause = clamp(Number(tailPadSec) || DEFAULT_TAIL_PAUSE_SEC, 0.15, 0.85)
  return `apad=pad_dur=${pause.toFixed(2)}`
}

/** Goes before a sound that is cut: some ffmpeg versions lose the whole sound when it begins at once. */
const LEAD_SEC = 0.03

/** Cuts the silence at the start, but for what is kept of it; that must be less than the lead. */
const cutStart = (keptSec: number) =>
  `silenceremove=start_periods=1:start_silence=${keptSec}:start_threshold=-48dB`

/** Cuts the silence at the end; ffmpeg does it well at the start only, so the sound is turned round for it. */
const cutEnd = (keptSec: number) => `apad=pad_dur=${LEAD_SEC},areverse,${cutStart(keptSec)},areverse`

/** Makes of any recording the form of a narration: no silence around the speech but the given pause behind it. */
export async function convertMp3ToBroadcastWav(
  input: string,
  output: string,
  speed = 1,
  tailPadSec = DEFAULT_TAIL_PAUSE_SEC,
): Promise<void> {
  const cut = [`adelay=${LEAD_SEC * 1000}:all=1`, cutStart(0.02), cutEnd(0.02)]
  const chain = [...cut, buildSpeedChain(speed), pauseFilter(tailPadSec)].join(',')
  const form = { channels: 2, sampleRate: 48_000, largestEmpty: 512 }
  await writeWithFfmpeg(output, [...fileInput(input), '-af', chain], { ...form, timeoutMs: RETIME_LIMIT_MS })
}

/** Writes a copy of a WAV at another tempo, with the silence at its end replaced by the given pause. */
export async function applyFfmpegSpeed(
  input: string,
  output: string,
  speed: number,
  tailPadSec = DEFAULT_TAIL_PAUSE_SEC,
): Promise<void> {
  const chain = [cutEnd(0.025), buildSpeedChain(speed), pauseFilter(tailPadSec)].join(',')
  await writeWithFfmpeg(output, ['-i', input, '-af', chain], { timeoutMs: RETIME_LIMIT_MS })
}

/** Joins WAV files one after the other; they may differ in their formats. What their heads say is left behind. */
export async function joinAudio(inputs: readonly string[], output: string): Promise<void> {
  const parts = inputs.flatMap((input) => ['-i', input])
  const filter = `concat=n=${inputs.length}:v=0:a=1`
  const args = [...parts, '-filter_complex', filter, '-map_metadata', '-1']
  await writeWithFfmpeg(output, args, { timeoutMs: JOIN_LIMIT_MS })
}

export interface WavOptions {
  timeoutMs: number
  /** Channels and samples a second; otherwise as the sound comes. */
  channels?: number
  sampleRate?: number
  /** Size in bytes up to which the result counts as empty. */
  largestEmpty?: number
}

/** The input has no sound, or none is left of it. */
export class NoSoundError extends Error {
  override name = 'NoSoundError'
}

/** Has ffmpeg write a 16-bit WAV, which gets its name only when it is complete. */
export async function writeWithFfmpeg(
  output: string,
  args: readonly string[],
  { timeoutMs, channels, sampleRate, largestEmpty }: WavOptions,
): Promise<void> {
  const temporary = temporaryName(output)
  const form = [...(channels ? ['-ac', `${channels}`] : []), ...(sampleRate ? ['-ar', `${sampleRate}`] : [])]
  try {
    const run = await shortRuns.run(() =>
      runChild(
        getFfmpegPath(),
        ['-hide_banner', '-y', ...args, ...form, '-c:a', 'pcm_s16le', '-f', 'wav', temporary],
        { timeoutMs },
      ),
    )
    if (run.outcome === 'timeout') throw new Error(`FFmpeg did not finish within ${timeoutMs / 1000} s`)
    if (run.outcome === 'missing') throw new Error(`FFmpeg could not be started: ${run.errorTail}`)
    if (run.code !== 0 || !isFinishedAudio(temporary, largestEmpty)) {
      const hasNone = run.code === 0 || /does not contain any stream/.test(run.errorTail)
      const Failure = hasNone ? NoSoundError : Error
      throw new Failure(`FFmpeg failed (${run.code}): ${run.errorTail.slice(-260)}`)
    }
    await publishAudio(temporary, output)
  } finally {
    await rm(temporary, { force: true })
  }
}
