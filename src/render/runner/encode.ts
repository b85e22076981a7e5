import { rm } from 'node:fs/promises'
import type { HardwareInfo } from '../../shared/index.ts'
import { compileLumetraTimelineJob } from '../compiler/compile.ts'
import type { TimelineRenderJob } from '../job.ts'
import { untilStopped } from './cancelling.ts'
import type { ExportTask } from './export-task.ts'
import { FinalRenderError } from './ffmpeg-run.ts'
import { findFilterScriptOption } from './filter-script-option.ts'

const SOFTWARE_ENCODER = 'libx264'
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

type JobWithoutEncoder = Omit<TimelineRenderJob, 'encoder' | 'hwDecodeCuda' | 'filterScriptOption'>

/** Renders with one encoder; answers the length of the timeline. */
async function renderOnce(
  task: ExportTask,
  job: Omit<TimelineRenderJob, keyof EncoderAttempt>,
  attempt: EncoderAttempt,
): Promise<number> {
  const compiled = compileLumetraTimelineJob({ ...job, ...attempt })
  try {
    await task.services.spawnFfmpegWithProgress(
      compiled.args,
      compiled.expectedDurationSec,
      task.jobId,
      attempt.encoder,
      task.onProgress,
      task.isStopped,
      { cwd: task.workDir, signal: task.signal },
    )
    return compiled.expectedDurationSec
  } finally {
    await Promise.all(compiled.tempFilesToCleanup.map((file) => rm(file, { force: true })))
  }
}

/** Renders with the fastest encoder that works here; answers it and the length of the timeline in seconds. */
export async function encode(task: ExportTask, wanted: JobWithoutEncoder) {
  const { detectHardwareEncoders, prepareOmniVoiceVramForNvenc } = task.services
  const [hardware, filterScriptOption] = await untilStopped(
    Promise.all([detectHardwareEncoders(), findFilterScriptOption()]),
    task.signal,
  )
  const job = { ...wanted, filterScriptOption }
  if (hardware.bestEncoder === NVIDIA_ENCODER) {
    // Without that room the encoder may fail, and then the next one is tried.
    await untilStopped(prepareOmniVoiceVramForNvenc(), task.signal).catch(() => {})
  }
  const attempts = encoderAttempts(hardware, task.options.hwDecodeCuda)
  for (const [index, attempt] of attempts.entries()) {
    try {
      return { durationSec: await renderOnce(task, job, attempt), encoderUsed: attempt.encoder }
    } catch (error) {
      const isLast = index === attempts.length - 1
      if (isLast || task.isStopped() || error instanceof FinalRenderError) throw error
    }
  }
  throw new Error('No encoder to try')
}
