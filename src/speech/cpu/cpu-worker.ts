import {
  EngineWorker,
  type SendCommand,
  type WorkerLimits,
  type WorkerLine,
  type WorkerProgram,
} from '../../host/index.ts'
import { clamp } from '../../shared/index.ts'
import { SPEECH_MESSAGES, SpeechError } from '../messages.ts'
import { calculateRamSafeVieNeuSlots, calculateRamSafeVieNeuThreads } from './cpu-worker-size.ts'

const LIMITS: WorkerLimits = { start: 120_000, answer: 60_000, idle: 90_000 }
const ERROR_TAIL_CHARS = 800

interface InferCommand {
  text: string
  outputPath: string
  voiceId: string
  refAudio: string
  tailPadSec: number
  speed: number
}

/** Tells what to start; throws a sentence for the user when something is missing. */
type FindCpuProgram = (slots: number, threads: number) => Promise<WorkerProgram>

/** The worker of the CPU voices. */
export function createCpuWorker(findProgram: FindCpuProgram, limits?: Partial<WorkerLimits>): EngineWorker {
  return new EngineWorker({
    findProgram: () => {
      const slots = calculateRamSafeVieNeuSlots()
      return findProgram(slots, calculateRamSafeVieNeuThreads(slots))
    },
    limits: { ...LIMITS, ...limits },
    idPrefix: 'vn_',
    errorTailChars: ERROR_TAIL_CHARS,
    width: (ready) => clamp(Math.floor(Number(ready?.slots)) || 1, 1, 4),
    errors: {
      stopped: () => new SpeechError(SPEECH_MESSAGES.stopped),
      slowStart: () => new SpeechError(SPEECH_MESSAGES.slowStart),
    },
  })
}

/** Has one text spoken and yields the worker's reply when it tells of success. */
export async function sendInferCommand(send: SendCommand, command: InferCommand): Promise<WorkerLine> {
  const reply = await send({
    action: 'infer',
    text: command.text,
    output_path: command.outputPath,
    voice: command.voiceId,
    ref_audio: command.refAudio,
    trim_silence: true,
    tail_pad_sec: command.tailPadSec,
    speed: command.speed,
  })
  if (reply.status === 'ok' || reply.type === 'done') return reply
  throw new Error(String(reply.message ?? 'speech synthesis failed'))
}
