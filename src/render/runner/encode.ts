import type { HardwareInfo } from '../../shared/index.ts'
import { SOFTWARE_ENCODER } from '../compiler/encoder-arguments.ts'
import { drawsTextsByOldRule } from '../drawn-colors.ts'
import type { TimelineRenderJob } from '../job.ts'
import { untilStopped } from './cancelling.ts'
import type { ExportTask } from './export-task.ts'
import { FinalRenderError } from './ffmpeg-run.ts'
import { findFilterScriptOption } from './filter-script-option.ts'
import { renderFilm } from './render-film.ts'

const NVIDIA_ENCODER = 'h264_nvenc'

interface EncoderAttempt {
  encoder: string
  hwDecodeCuda: boolean
}

/** The ways to encode on this computer, the fastest first; each next one needs less of the graphics card. */
export function encoderAttempts(
  hardware: Pick<HardwareInfo, 'bestEncoder' | 'hwDecodeSupported'>,
  wishedCuda?: boolean,
): EncoderAttempt[] {
  const { bestEncoder: encoder, hwDecodeSupported } = hardware
  const isNvidia = encoder === NVIDIA_ENCODER
  const hwDecodeCuda = wishedCuda ?? (isNvidia && hwDecodeSupported)
  const attempts = [{ encoder, hwDecodeCuda }]
  if (isNvidia && hwDecodeCuda) attempts.push({ encoder, hwDecodeCuda: false })
  if (encoder !== SOFTWARE_ENCODER) attempts.push({ encoder: SOFTWARE_ENCODER, hwDecodeCuda: false })
  return attempts
}

type JobWithoutEncoder = Omit<
  TimelineRenderJob,
  'encoder' | 'hwDecodeCuda' | 'filterScriptOption' | 'drawsTextsByOldRule'
>

/** Renders with the fastest encoder that works here; answers it and the length of the timeline in seconds. */
export async function encode(task: ExportTask, wanted: JobWithoutEncoder) {
  const { detectHardwareEncoders, prepareOmniVoiceVramForNvenc } = task.services
  const drawsText = wanted.customOverlay?.bouncingText.enabled
  const [hardware, filterScriptOption, oldRule] = await untilStopped(
    Promise.all([detectHardwareEncoders(), findFilterScriptOption(), drawsText && drawsTextsByOldRule()]),
    task.signal,
  )
  const job = { ...wanted, filterScriptOption, drawsTextsByOldRule: oldRule }
  if (hardware.bestEncoder === NVIDIA_ENCODER) {
    // Without that room the encoder may fail, and then the next one is tried.
    await untilStopped(prepareOmniVoiceVramForNvenc(), task.signal).catch(() => {})
  }
  const attempts = encoderAttempts(hardware, task.options.hwDecodeCuda)
  for (const [index, attempt] of attempts.entries()) {
    try {
      return { durationSec: await renderFilm(task, { ...job, ...attempt }), encoderUsed: attempt.encoder }
    } catch (error) {
      const isLast = index === attempts.length - 1
      if (isLast || task.isStopped() || error instanceof FinalRenderError) throw error
    }
  }
  throw new Error('No encoder to try')
}
