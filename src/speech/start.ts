import {
  getVieNeuWorkerScriptPath,
  isEdgeTtsAvailable,
  listLocalVieNeuVoices,
  type WorkerLimits,
} from '../host/index.ts'
import { ensureTtsCacheDir } from './audio/speech-files.ts'
import { CpuSpeechEngine } from './cpu/cpu-engine.ts'
import { canRunCpuProgram, findCpuProgram, isShippedProgram } from './cpu/cpu-program.ts'
import { createCpuWorker } from './cpu/cpu-worker.ts'
import { openEdgeVoices } from './edge/edge-voices.ts'
import type { Engines } from './engines.ts'
import { createSceneBatch } from './scenes/scene-batch.ts'
import { createSceneSpeech } from './scenes/scene-speech.ts'
import { applyPronunciationDictionaryForTts, resolvePunctuationTailPauseSec } from './text/index.ts'
import { buildVoiceCatalog } from './voices/voice-catalog.ts'

interface SpeechParts extends Partial<Engines> {
  workerScript?: () => string
  limits?: Partial<WorkerLimits>
}

/**
 * The speech of this installation, made once when the program starts. Engines of other kinds are plugged in
 * here; `workerScript` names another worker than the installed one.
 */
export function startSpeech(parts: SpeechParts = {}) {
  const { workerScript = getVieNeuWorkerScriptPath, limits, ...plugged } = parts
  const shipped = () => isShippedProgram(workerScript())
  const cpu = new CpuSpeechEngine({
    worker: createCpuWorker((slots, threads) => findCpuProgram(workerScript(), slots, threads), limits),
    // A real engine that is installed later speaks everything anew.
    cacheDir: () => ensureTtsCacheDir(...(shipped() ? ['shipped'] : [])),
    pauseAfter: resolvePunctuationTailPauseSec,
    canImitate: () => !shipped(),
  })
  const edge = openEdgeVoices(resolvePunctuationTailPauseSec)
  const engines: Engines = { cpu, edge: edge.engine, ...plugged }
  const speakScene = createSceneSpeech(engines, { prepare: applyPronunciationDictionaryForTts })
  const speakScenes = createSceneBatch(engines, speakScene)
  return {
    synthesizeSpeech: edge.asNewRequest(speakScene),
    synthesizeScenesBatch: edge.asNewRequest(speakScenes),
    listLiveEdgeVoices: edge.listLiveEdgeVoices,
    getVoiceCatalogBundle: (reload?: boolean) =>
      buildVoiceCatalog(
        listLocalVieNeuVoices(),
        {
          edgeReady: isEdgeTtsAvailable(),
          vieneuReady: canRunCpuProgram(workerScript()),
          omniVoiceReady: engines.gpu !== undefined,
        },
        reload,
      ),
    /** Ends the speech worker for good; settles when every scene in flight has its answer. */
    shutdownVieNeuDaemon: () => cpu.stop(),
    /** The same for the worker of the online voices. */
    shutdownEdgeTtsDaemon: edge.shutdownEdgeTtsDaemon,
  }
}

/** What the rest of the program uses to make scenes speak. */
export type Speech = ReturnType<typeof startSpeech>
