import { join } from 'node:path'
import { getSharedModelsDir, type WorkerLimits } from '../../host/index.ts'
import { toShortLangCode } from '../../shared/index.ts'
import { ensureTtsCacheDir } from '../audio/speech-files.ts'
import { CpuSpeechEngine } from './cpu-engine.ts'
import { canRunCpuProgram, findCpuProgram, findNaturalVoices, isShippedProgram } from './cpu-program.ts'
import { createCpuWorker } from './cpu-worker.ts'

interface CpuVoicesSetup {
  workerScript(): string
  limits?: Partial<WorkerLimits>
  pauseAfter(text: string): number
}

/** The samples of the natural voices, as the set-up has spoken them. */
export const naturalSamplesFolder = () => join(getSharedModelsDir(), 'vieneu', 'Voice')

/**
 * Who reads with the CPU voices: the natural voices if they are installed when the program starts, else the simple
 * one. When the natural voices can't start, the simple one reads from the next request on, until the program is
 * started again. A request keeps its speaker to the end, so no film has both.
 */
export function openCpuVoices({ workerScript, limits, pauseAfter }: CpuVoicesSetup) {
  const shipped = () => isShippedProgram(workerScript())
  const release = findNaturalVoices(workerScript())
  let isNatural = release !== undefined
  const simple = new CpuSpeechEngine({
    speaker: 'simple',
    worker: createCpuWorker({
      findProgram: (slots, threads) => findCpuProgram(workerScript(), slots, threads),
      limits,
    }),
    // An engine that an installation brings of its own speaks everything anew.
    cacheDir: () => ensureTtsCacheDir(...(shipped() ? ['shipped'] : [])),
    pauseAfter,
    canImitate: () => !shipped(),
  })
  const natural = new CpuSpeechEngine({
    speaker: 'natural',
    worker: createCpuWorker({
      findProgram: (slots, threads) => findCpuProgram(workerScript(), slots, threads, true),
      limits,
      onNaturalLost: () => {
        isNatural = false
      },
    }),
    // After an update everything is spoken anew, so that no film mixes two releases.
    cacheDir: () => ensureTtsCacheDir(`natural-${release}`),
    pauseAfter,
    canImitate: () => true,
  })
  return {
    /** Who reads a language now; the natural voices know Vietnamese only. */
    speaker: (language: string): CpuSpeechEngine =>
      isNatural && toShortLangCode(language) === 'vi' ? natural : simple,
    /** Whether a speech model reads, which can imitate a recording too, and not the simple machine voice. */
    isNatural: () => isNatural || !shipped(),
    isReady: () => isNatural || canRunCpuProgram(workerScript()),
    /** Ends the workers for good; settles when every scene in flight has its answer. */
    stop: () => Promise.all([natural.stop(), simple.stop()]),
  }
}
