/*
 * Shows one of three things for the sound of a scene: a plain label when the clip is heard with
 * its own sound, a play button when the scene has a narration file, else a button that has one
 * made. The original sound is asked about first, so a narration that the scene still holds is not
 * offered while its own sound is used. The play button takes its label and hint from
 * `lostVoiceWords` when the narration outlasts the scene, and its usual words otherwise.
 */
import { Mic, Square, Volume2 } from 'lucide-react'
import type { Scene } from '../../shared/index.ts'
import { sceneAudioKey, togglePlaySceneAudio, useAuditionPlayerState } from '../sound/index.ts'
import { useLumetraStore, useUiLang } from '../store/index.ts'
import { Button, classes, Icon } from '../ui/index.ts'
import { useIsVoicing, voiceOneScene } from '../workflows/index.ts'
import { resolveLostVoiceSec } from './cutting.ts'
import { speaksForItself } from './scene-facts.ts'

/** What is said of a scene that ends before its narration; nothing of any other. */
export function lostVoiceWords(scene: Scene, durationSec: number, t: (vi: string, en: string) => string) {
  // Only an exact zero counts as nothing lost. Any other result is shown with one decimal, so 1.26
  // reads "1.3s cut off".
  const lostSec = resolveLostVoiceSec(scene, durationSec)
  if (lostSec === 0) return undefined
  return {
    label: t(`Mất ${lostSec.toFixed(1)}s lời`, `${lostSec.toFixed(1)}s cut off`),
    hint: t(
      'Cảnh ngắn hơn lời đọc nên phần cuối không được nghe. Hãy kéo dài cảnh hoặc rút ngắn lời.',
      "The scene is shorter than its narration, so the end isn't heard. Make the scene longer or the text shorter.",
    ),
  }
}

/** Plays a scene's narration, and says when the scene is too short for it. */
function PlayVoice({ scene, durationSec }: { scene: Scene; durationSec: number }) {
  const { t } = useUiLang()
  // The player state is shared, so its active key is compared with the key of this scene to tell
  // whether this one is heard.
  const isHeard = useAuditionPlayerState().activeKey === sceneAudioKey(scene.id)
  const lost = lostVoiceWords(scene, durationSec, t)
  // A measured length of zero, or none, falls back to the length of the scene: 0 and 4 give "4.0".
  const seconds = (scene.measuredAudioSec || durationSec).toFixed(1)
  return (
    <Button
      kind="ghost"
      size="sm"
      className={classes('scene-voice', lost && 'is-warn')}
      title={
        lost?.hint ??
        t('Bấm để nghe thử giọng đọc AI của cảnh này', 'Click to play synthesized AI voice for this scene')
      }
      aria-pressed={isHeard}
      onClick={() => void togglePlaySceneAudio(scene.id, scene.audioWavPath)}
    >
      <Icon icon={isHeard ? Square : Volume2} />
      {lost?.label ?? t(`Giọng AI · ${seconds}s`, `AI Voice · ${seconds}s`)}
    </Button>
  )
}

/** What is heard with a scene; a click plays its narration or has it read aloud. */
export function SceneVoice({ scene, durationSec }: { scene: Scene; durationSec: number }) {
  const { t } = useUiLang()
  // The selector gives a plain boolean, so a store change draws this anew only when the answer
  // flips.
  const isOriginal = useLumetraStore((studio) => speaksForItself(scene, studio.inputSourceMode))
  const isVoicing = useIsVoicing(scene.id)
  if (isOriginal)
    return (
      <span className="scene-voice line">
        <Icon icon={Volume2} /> {t('Tiếng gốc video', 'Original audio')}
      </span>
    )
  if (scene.audioWavPath) return <PlayVoice scene={scene} durationSec={durationSec} />
  return (
    <Button
      kind="ghost"
      size="sm"
      className="scene-voice"
      busy={isVoicing}
      title={t('Bấm để tạo giọng đọc AI cho cảnh này', 'Click to generate AI voiceover for this scene')}
      onClick={() => void voiceOneScene(scene.id)}
    >
      {!isVoicing && <Icon icon={Mic} />}{' '}
      {isVoicing ? t('Đang tạo...', 'Creating...') : t('Tạo giọng', 'Voice')}
    </Button>
  )
}
