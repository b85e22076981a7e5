import { freemem } from 'node:os'
import {
  EngineWorker,
  type SendCommand,
  type WorkerLimits,
  type WorkerLine,
  type WorkerProgram,
} from '../../host/index.ts'
import { clamp } from '../../shared/index.ts'
import { reportSpeechFailure, SPEECH_MESSAGES, SpeechError } from '../messages.ts'
import { calculateRamSafeVieNeuSlots, calculateRamSafeVieNeuThreads } from './cpu-worker-size.ts'

const ANSWER_MS = 60_000
const IDLE_MS = 90_000
const LIMITS: WorkerLimits = { start: 120_000, answer: ANSWER_MS, idle: IDLE_MS }
const ERROR_TAIL_CHARS = 800
/** A start of the natural voices takes long, so they wait for the next sentence, unless memory is short. */
const NATURAL_IDLE_MS = 600_000
const SHORT_MEMORY_BYTES = 2 * 1024 ** 3
/** What an old computer may need for each character, beside the usual limit. */
const NATURAL_CHAR_MS = 500

interface InferCommand {
  text: string
  outputPath: string
  voiceId: string
  refAudio: string
  tailPadSec: number
  speed: number
  /** Its short code. */
  language: string
}

interface CpuWorkerSetup {
  /** Tells what to start; throws a sentence for the user when something is missing. */
  findProgram(slots: number, threads: number): Promise<WorkerProgram>
  limits?: Partial<WorkerLimits>
  /** For the natural voices: called when they can't be started. They aren't tried again. */
  onNaturalLost?(): void
}

/** The worker of the CPU voices. */
export function createCpuWorker({ findProgram, limits, onNaturalLost }: CpuWorkerSetup): EngineWorker {
  const speaker = onNaturalLost ? 'natural' : 'simple'
  const idle = () => (freemem() < SHORT_MEMORY_BYTES ? IDLE_MS : NATURAL_IDLE_MS)
  let lost = false
  const failedStart = (error: unknown) => {
    if (!lost) reportSpeechFailure(error)
    lost = true
    onNaturalLost?.()
    return new SpeechError(SPEECH_MESSAGES.noNaturalStart)
  }
  return new EngineWorker({
    findProgram: async () => {
      if (lost) throw new SpeechError(SPEECH_MESSAGES.noNaturalStart)
      const slots = calculateRamSafeVieNeuSlots(speaker)
      return findProgram(slots, calculateRamSafeVieNeuThreads(slots))
    },
    limits: { ...LIMITS, ...(onNaturalLost && { idle }), ...limits },
    idPrefix: 'vn_',
    errorTailChars: ERROR_TAIL_CHARS,
    width: (ready) => clamp(Math.floor(Number(ready?.slots)) || 1, 1, 4),
    isWorthFreshWorker: () => !lost,
    // What one speaker reads must never be stored as the other's.
    checkReady: (ready) => {
      const isNatural = ready.speaker === 'natural'
      if (isNatural !== (speaker === 'natural')) throw new Error(`the wrong voice answers: ${ready.speaker}`)
    },
    errors: {
      stopped: () => new SpeechError(SPEECH_MESSAGES.stopped),
      slowStart: () => new SpeechError(SPEECH_MESSAGES.slowStart),
      ...(onNaturalLost && { failedStart }),
    },
  })
}

/** The longest that the natural voices may need for a text. */
export const naturalAnswerMs = (text: string) => ANSWER_MS + NATURAL_CHAR_MS * text.length

/** Has one text spoken and yields the worker's reply when it tells of success. */
export async function sendInferCommand(
  send: SendCommand,
  command: InferCommand,
  answerMs?: number,
): Promise<WorkerLine> {
  const line = {
    action: 'infer',
    text: command.text,
    output_path: command.outputPath,
    voice: command.voiceId,
    ref_audio: command.refAudio,
    trim_silence: true,
    tail_pad_sec: command.tailPadSec,
    speed: command.speed,
    ...(command.language !== 'vi' && { language: command.language }),
  }
  const reply = await send(line, answerMs)
  if (reply.status === 'ok' || reply.type === 'done') return reply
  throw new Error(String(reply.message ?? 'speech synthesis failed'))
}
