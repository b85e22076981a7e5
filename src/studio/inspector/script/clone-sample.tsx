/*
 * Lets the user attach or remove a voice recording for the 'vieneu' engine. The path in the store
 * is the only state: picking a file sets it, the cross empties it, and the button's words follow.
 * With another engine nothing is drawn, but the path is kept.
 */
import { Sparkles, X } from 'lucide-react'
import { errorText } from '../../../shared/index.ts'
import { VOICES_COMMAND } from '../../platform/index.ts'
import { useCanClone } from '../../sound/index.ts'
import { fileName, tell, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Icon, IconButton } from '../../ui/index.ts'

/** Lets the user choose a recording that the CPU engine imitates. */
async function pickCustomVoiceWav(): Promise<void> {
  try {
    const path = await window.lumetraApi.selectWavVoiceFile()
    // Closing the dialog without a file keeps the former sample.
    if (!path) return
    useLumetraStore.getState().setCustomVoiceWavPath(path)
    tell('success', 'Đã gắn file giọng mẫu Clone (.wav).', 'Attached custom clone voice (.wav).')
  } catch (error) {
    tell('error', errorText(error))
  }
}

/** The recording that the CPU engine speaks like. */
export function CloneSample() {
  const { t } = useUiLang()
  const path = useLumetraStore((studio) => studio.customVoiceWavPath)
  const isCpu = useLumetraStore((studio) => studio.ttsEngine === 'vieneu')
  // When cloning is not possible, the button is disabled and its title names the command to run
  // first. A sample already attached can still be removed.
  const canClone = useCanClone('vieneu')
  // Has to stay below the hooks, as React needs the same hooks to run in each render.
  if (!isCpu) return null
  const words = t('Giọng Clone (.wav)', 'Clone Voice (.wav)')
  return (
    <div className="line">
      <Button
        size="sm"
        className="grow clone-sample"
        disabled={!canClone}
        title={
          canClone
            ? path || words
            : t(
                `Muốn nhân bản giọng, hãy chạy ${VOICES_COMMAND} trước.`,
                `Run ${VOICES_COMMAND} first to clone a voice.`,
              )
        }
        onClick={() => void pickCustomVoiceWav()}
      >
        <Icon icon={Sparkles} /> {words}
        <span className="hint cut push">{path ? fileName(path) : t('Dùng Preset', 'Use Preset')}</span>
      </Button>
      {path && (
        <IconButton
          size="sm"
          label={t('Bỏ giọng mẫu', 'Remove the sample')}
          onClick={() => useLumetraStore.getState().setCustomVoiceWavPath('')}
        >
          <Icon icon={X} />
        </IconButton>
      )}
    </div>
  )
}
