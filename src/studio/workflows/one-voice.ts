import {
  errorText,
  isSpeakable,
  nameFlawedNarrations,
  type Scene,
  type TtsSceneResult,
  voiceRequest,
} from '../../shared/index.ts'
import { stopAuditionPlayback, togglePlaySceneAudio } from '../sound/index.ts'
import {
  getPublicTtsEngineLabel,
  openProjectId,
  runsWork,
  soundsAlike,
  tell,
  useLumetraStore,
} from '../store/index.ts'
import { markedAsRunning } from './running-work.ts'

type Words = readonly [vi: string, en: string]

interface VoiceWords {
  noText: Words
  noAnswer: (vi: string, en: string) => Words
  failed: (vi: string, en: string) => Words
}

/** How a line's voice is spoken of where it was asked for; the engine's names are given. */
const WORDS: Record<'script' | 'timeline', VoiceWords> = {
  script: {
    noText: [
      'Hãy nhập lời đọc cho câu này trước khi tạo giọng.',
      'Enter spoken narration for this line before generating voice.',
    ],
    noAnswer: (vi, en) => [
      `Không thể tạo lại ${vi} cho câu này.`,
      `Unable to regenerate ${en} for this line.`,
    ],
    failed: () => ['Lỗi tạo lại giọng', 'Voice synthesis error'],
  },
  timeline: {
    noText: ['Cảnh này chưa có lời bình để tạo giọng.', 'This scene has no narration text yet.'],
    noAnswer: (vi, en) => [
      `${vi} không tạo được giọng cho cảnh này.`,
      `${en} failed to synthesize this scene.`,
    ],
    failed: (vi, en) => [`Lỗi tạo ${vi}`, `${en} error`],
  },
}

/** Whether a line of the project on screen is being voiced by itself; draws the caller anew when that changes. */
export const useIsVoicing = (sceneId: string): boolean =>
  useLumetraStore((studio) => runsWork(studio, 'voice', sceneId))

function tellVoiced(scenes: readonly Scene[], answer: TtsSceneResult, askedIn: keyof typeof WORDS): void {
  const other = nameFlawedNarrations(scenes, [answer])
  const line = scenes.findIndex(({ id }) => id === answer.sceneId) + 1
  const seconds = (answer.durationSec ?? 0).toFixed(1)
  if (other) tell('info', other.vi, other.en)
  else if (askedIn === 'script') {
    tell(
      'success',
      `Đã tạo lại giọng Câu #${line} (${seconds}s).`,
      `Regenerated voice for Line #${line} (${seconds}s).`,
    )
  }
}

/**
 * Has one line of the project on screen read aloud, and plays it unless she has gone on to another project. An answer
 * that no longer fits is dropped: the line was edited or deleted meanwhile, or another voice was chosen.
 */
export async function voiceOneScene(
  sceneId: string,
  askedIn: keyof typeof WORDS = 'timeline',
): Promise<void> {
  const sent = useLumetraStore.getState()
  const scene = sent.scenes.find(({ id }) => id === sceneId)
  if (!scene || (scene.isSoundbite && (askedIn === 'script' || sent.inputSourceMode === 'video'))) return
  const words = WORDS[askedIn]
  if (!isSpeakable(scene.ttsSpokenText)) return tell('info', ...words.noText)
  const engine = [
    getPublicTtsEngineLabel(sent.ttsEngine, 'vi'),
    getPublicTtsEngineLabel(sent.ttsEngine, 'en'),
  ] as const

  await markedAsRunning('voice', sceneId, async (projectId) => {
    try {
      const text = scene.ttsSpokenText.trim()
      const answer = await window.lumetraApi.synthesizeSceneTts({ sceneId, text, ...voiceRequest(sent) })
      const { wavPath } = answer
      if (!answer.ok || !wavPath) {
        if (answer.errorMessage) tell('error', answer.errorMessage)
        else tell('error', ...words.noAnswer(...engine))
        return
      }
      const now = sent.getProject(projectId)
      const live = now?.scenes.find(({ id }) => id === sceneId)
      const isSame = live?.ttsSpokenText === scene.ttsSpokenText && live.isSoundbite === scene.isSoundbite
      if (!now || !live || !isSame || !soundsAlike(sent, now)) return

      const seconds = answer.durationSec || scene.estimatedDurationSec
      useLumetraStore.runOnProject(projectId, 'updateScene', sceneId, {
        audioWavPath: wavPath,
        measuredAudioSec: seconds,
        estimatedDurationSec: seconds,
        userTrimmed: false,
      })
      if (openProjectId(useLumetraStore.getState()) !== projectId) return
      tellVoiced(now.scenes, { ...answer, sceneId }, askedIn)
      // What is heard of the line by now is its former voice.
      stopAuditionPlayback()
      void togglePlaySceneAudio(sceneId, wavPath)
    } catch (error) {
      const [vi, en] = words.failed(...engine)
      const reason = errorText(error)
      tell('error', `${vi}: ${reason}`, `${en}: ${reason}`)
    }
  })
}
