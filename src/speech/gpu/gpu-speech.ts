import type { NvidiaCard } from '../../host/index.ts'
import { SPEECH_MESSAGES, SpeechError } from '../messages.ts'
import type { GpuVoices } from '../voices/gpu-voices.ts'
import { GpuAuditions } from './gpu-auditions.ts'
import { GpuSpeechEngine } from './gpu-engine.ts'
import { findGpuProgram, isGpuEngineInstalled } from './gpu-program.ts'
import { OmniVoiceWorkerPool } from './worker-pool.ts'

const HEARTBEAT_MS = 45_000
const FIRST_PING_MS = 15_000
/** With less free memory the card can't encode a film beside the speech model. */
const LOW_VRAM_MB = 950

interface GpuSpeechSetup {
  card: NvidiaCard
  voices: GpuVoices
  pauseAfter(text: string): number
}

/** The GPU voices of this installation, made once when the program starts; nothing runs until it is needed. */
export function openGpuSpeech({ card, voices, pauseAfter }: GpuSpeechSetup) {
  let isOver = false
  const findProgram = () => {
    // A text that lost its worker is tried again, but not at the end of the program.
    if (isOver) throw new SpeechError(SPEECH_MESSAGES.stopped)
    return findGpuProgram()
  }
  const omniPool = new OmniVoiceWorkerPool({ findProgram, profile: () => card.profile })
  const auditions = new GpuAuditions(voices)
  const heartbeat = setInterval(() => omniPool.runKeepWarmTick(), HEARTBEAT_MS).unref()
  const engine = new GpuSpeechEngine({
    isInstalled: isGpuEngineInstalled,
    pool: omniPool,
    voices,
    auditions,
    vramTotalMb: () => card.figures.vramTotalMb,
    pauseAfter,
  })
  return {
    engine,
    isInstalled: isGpuEngineInstalled,
    forgetSample: (voiceId: string) => auditions.forget(voiceId),
    /** Loads the model before it is asked for; whether it could. */
    async warmOmniVoiceDaemon(): Promise<boolean> {
      if (!isGpuEngineInstalled() || !(await card.whenKnown()).cudaAvailable) return false
      try {
        const primary = await omniPool.getPrimaryDaemon()
        if (!primary.isBusy) await primary.sendCommand({ cmd: 'ping' }, FIRST_PING_MS)
        return true
      } catch {
        return false // Whoever speaks with it is told.
      }
    },
    /** Before the card encodes a film: idle models stay loaded only if there is room for both. */
    async prepareOmniVoiceVramForNvenc(): Promise<void> {
      if (!omniPool.hasLiveWorker) return
      const { cudaAvailable, vramFreeMb } = await card.refreshed()
      const isLow = cudaAvailable && vramFreeMb < LOW_VRAM_MB
      if (card.profile.keepWarmDuringNvenc && !isLow) await omniPool.keepWarmIdleWorkers()
      else omniPool.trimIdleWorkers(0)
    },
    /** Ends all processes for good; what waits fails. */
    shutdownOmniVoiceDaemon(): void {
      isOver = true
      clearInterval(heartbeat)
      omniPool.shutdown()
    },
  }
}
