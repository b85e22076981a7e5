import { sanitizeLocalMediaPath } from '../../host/index.ts'
import { AUDITION_PRIORITY, type Speech } from '../../speech/index.ts'
import type { BridgeHandlers } from './contract.ts'

/** A copy of a request whose recording is a clean local path, or none. */
function withCleanRecording<T extends { customRefWavPath?: string }>(request: T): T {
  return { ...request, customRefWavPath: sanitizeLocalMediaPath(request.customRefWavPath) }
}

/** Answers the page's requests for speech and voices. */
export function speechHandlers(speech: Speech) {
  return {
    listLiveEdgeVoices: async () => [...(await speech.listLiveEdgeVoices())],
    listLocalVieNeuVoices: () => speech.listLocalVieNeuVoices(),
    getVoiceCatalogBundle: () => speech.getVoiceCatalogBundle(),
    processCloneAudio: (_origin, path) => speech.processCloneAudioFile(path),
    saveCloneVoice: (_origin, draft) => speech.saveUserClonedVoice(draft),
    deleteCloneVoice: (_origin, voiceId) => speech.deleteUserClonedVoice(voiceId),
    auditionVoice: (_origin, request) => speech.auditionVoiceInstant(withCleanRecording(request)),
    prefetchVoiceAudition: (_origin, request) =>
      speech.auditionVoiceInstant({
        ...withCleanRecording(request),
        priority: AUDITION_PRIORITY.prefetched,
      }),
    synthesizeSceneTts: (_origin, request) => speech.synthesizeSpeech(withCleanRecording(request)),
    synthesizeScenesBatchTts: (origin, request) => {
      const { scenes, ...options } = withCleanRecording(request)
      return speech.synthesizeScenesBatch(scenes, options, (event) => origin.push('onTtsProgress', event))
    },
  } satisfies Partial<BridgeHandlers>
}
