import { useSyncExternalStore } from 'react'
import { createUiLang, errorText } from '../../shared/index.ts'
import { stopAuditionPlayback, togglePlaySceneAudio } from '../sound/index.ts'
import { getPublicTtsEngineLabel, openProjectId, soundsAlike, tell, useLumetraStore } from '../store/index.ts'
import { voiceRequest } from './voicing.ts'

/** The scenes that are being voiced one by one, each with a mark of its own. */
class VoicingMarks {
  readonly #listeners = new Set<() => void>()
  #sceneIds: ReadonlySet<string> = new Set()

  readonly snapshot = (): ReadonlySet<string> => this.#sceneIds

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }

  set(sceneId: string, isVoicing: boolean): void {
    const others = [...this.#sceneIds].filter((id) => id !== sceneId)
    this.#sceneIds = new Set(isVoicing ? [...others, sceneId] : others)
    for (const listener of this.#listeners) listener()
  }
}

const marks = new VoicingMarks()

/** Whether this scene is being voiced on its own. */
export const useIsVoicing = (sceneId: string): boolean =>
  useSyncExternalStore(marks.subscribe, () => marks.snapshot().has(sceneId))

/**
 * Has the narration of one scene of the open project read aloud, gives it to the scene and plays it. An answer that
 * no longer fits the text, the voice or the project is dropped.
 */
export async function voiceOneScene(sceneId: string): Promise<void> {
  const sent = useLumetraStore.getState()
  const scene = sent.scenes.find(({ id }) => id === sceneId)
  const speaksForItself = scene?.isSoundbite && sent.inputSourceMode === 'video'
  if (!scene || speaksForItself || marks.snapshot().has(sceneId)) return
  if (!scene.ttsSpokenText.trim()) {
    tell('info', 'Cảnh này chưa có lời bình để tạo giọng.', 'This scene has no narration text yet.')
    return
  }
  const { t } = createUiLang(sent.language)
  const engine = getPublicTtsEngineLabel(sent.ttsEngine, sent.language)
  const projectId = sent.holdProject()
  marks.set(sceneId, true)
  try {
    const { ok, wavPath, durationSec, errorMessage } = await window.lumetraApi.synthesizeSceneTts({
      sceneId,
      text: scene.ttsSpokenText,
      ...voiceRequest(sent),
    })
    if (!ok || !wavPath) {
      const failure = t(
        `${engine} không tạo được giọng cho cảnh này.`,
        `${engine} failed to synthesize this scene.`,
      )
      tell('error', errorMessage || failure)
      return
    }
    const now = useLumetraStore.getState()
    const live = now.scenes.find(({ id }) => id === sceneId)
    const fits = openProjectId(now) === projectId && live?.ttsSpokenText === scene.ttsSpokenText
    if (!fits || !soundsAlike(sent, now)) return
    const measuredAudioSec = durationSec || scene.estimatedDurationSec
    now.updateScene(sceneId, {
      audioWavPath: wavPath,
      measuredAudioSec,
      estimatedDurationSec: measuredAudioSec,
      userTrimmed: false,
    })
    now.syncActiveStudioToQueueJob()
    // What is heard of the scene now is its former narration.
    stopAuditionPlayback()
    await togglePlaySceneAudio(sceneId, wavPath)
  } catch (error) {
    const message = errorText(error)
    tell('error', t(`Lỗi tạo ${engine}: ${message}`, `${engine} error: ${message}`))
  } finally {
    marks.set(sceneId, false)
  }
}
