import {
  getVieNeuWorkerScriptPath,
  isEdgeTtsAvailable,
  listLocalVieNeuVoices,
  NvidiaCard,
  resolveSharedOmniVoiceRoot,
  type WorkerLimits,
} from '../host/index.ts'
import type { CloneSampleResult, SceneTtsRequest, VoiceCatalogBundle } from '../shared/index.ts'
import { naturalSamplesFolder, openCpuVoices } from './cpu/cpu-voices.ts'
import { openEdgeVoices } from './edge/edge-voices.ts'
import type { Engines } from './engines.ts'
import { openGpuSpeech } from './gpu/gpu-speech.ts'
import { SPEECH_MESSAGES } from './messages.ts'
import { speechLanguage, type VoiceSetting } from './scenes/engine-choice.ts'
import { createSceneBatch, type SpeakScenes } from './scenes/scene-batch.ts'
import { createSceneSpeech } from './scenes/scene-speech.ts'
import { applyPronunciationDictionaryForTts, resolvePunctuationTailPauseSec } from './text/index.ts'
import { createVoiceAudition } from './voice-audition.ts'
import { processCloneAudioFile } from './voices/clone-sample.ts'
import { deleteUserClonedVoice, saveUserClonedVoice } from './voices/clones.ts'
import { GpuVoices } from './voices/gpu-voices.ts'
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
  const cpu = openCpuVoices({ workerScript, limits, pauseAfter: resolvePunctuationTailPauseSec })
  const edge = openEdgeVoices(resolvePunctuationTailPauseSec)
  const card = new NvidiaCard()
  void card.whenKnown()
  const gpuVoices = new GpuVoices()
  const gpu = openGpuSpeech({ card, voices: gpuVoices, pauseAfter: resolvePunctuationTailPauseSec })
  const others = { edge: edge.engine, gpu: gpu.engine, ...plugged }
  /** What reads a request: only engines that are installed at that moment. */
  const speakersFor = (request: VoiceSetting) => {
    const engines: Engines = {
      cpu: cpu.speaker(speechLanguage(request)),
      ...(isEdgeTtsAvailable() && { edge: edge.engine }),
      ...(gpu.isInstalled() && { gpu: gpu.engine }),
      ...plugged,
    }
    const speakScene = createSceneSpeech(engines, { prepare: applyPronunciationDictionaryForTts })
    return { speakScene, speakScenes: createSceneBatch(engines, speakScene) }
  }
  const listCpuVoices = () => listLocalVieNeuVoices(cpu.isNatural() ? naturalSamplesFolder() : undefined)
  const synthesizeSpeech = edge.asNewRequest((request: SceneTtsRequest) =>
    speakersFor(request).speakScene(request),
  )
  return {
    synthesizeSpeech,
    /** A sample of any voice, from the cheapest source that there is. */
    auditionVoiceInstant: createVoiceAudition({
      engines: others,
      hasOnlineVoices: isEdgeTtsAvailable,
      speak: synthesizeSpeech,
      listCpuVoices,
    }),
    synthesizeScenesBatch: edge.asNewRequest((...batch: Parameters<SpeakScenes>) =>
      speakersFor(batch[1]).speakScenes(...batch),
    ),
    countGpuVoices: async () => (await gpuVoices.listOmniVoices()).length,
    /** The built-in CPU voices, with their samples. */
    listLocalVieNeuVoices: listCpuVoices,
    listLiveEdgeVoices: edge.listLiveEdgeVoices,
    getVoiceCatalogBundle: async (reload?: boolean): Promise<VoiceCatalogBundle> => {
      const { cudaAvailable } = await card.whenKnown()
      return buildVoiceCatalog(
        listCpuVoices(),
        await gpuVoices.listOmniVoices(reload),
        {
          cudaAvailable,
          omniRuntimeRoot: resolveSharedOmniVoiceRoot(),
          edgeReady: isEdgeTtsAvailable(),
          vieneuReady: cpu.isReady(),
          vieneuNatural: cpu.isNatural(),
          omniVoiceReady: gpu.isInstalled(),
        },
        reload,
      )
    },
    /** Makes a clean sample of a recording, if any voice could imitate it. */
    processCloneAudioFile: async (path: string): Promise<CloneSampleResult> =>
      cpu.isNatural() || gpu.isInstalled()
        ? processCloneAudioFile(path)
        : { ok: false, errorMessage: SPEECH_MESSAGES.noCloning },
    saveUserClonedVoice,
    deleteUserClonedVoice: (voiceId: string) => {
      gpu.forgetSample(voiceId)
      return deleteUserClonedVoice(voiceId)
    },
    warmOmniVoiceDaemon: gpu.warmOmniVoiceDaemon,
    prepareOmniVoiceVramForNvenc: gpu.prepareOmniVoiceVramForNvenc,
    shutdownOmniVoiceDaemon: gpu.shutdownOmniVoiceDaemon,
    /** Ends the speech worker for good; settles when every scene in flight has its answer. */
    shutdownVieNeuDaemon: () => cpu.stop(),
    /** The same for the worker of the online voices. */
    shutdownEdgeTtsDaemon: edge.shutdownEdgeTtsDaemon,
  }
}

/** What the rest of the program uses to make scenes speak. */
export type Speech = ReturnType<typeof startSpeech>
