import { getLanguageSpec, normalizeTtsEngine } from '../../shared/index.ts'
import { areSubtitlesOn, handleToggleMaster } from '../look/index.ts'
import { type InspectorTab, type StudioState, useLumetraStore, useUiLang } from '../store/index.ts'
import { Dot, Pill } from '../ui/index.ts'

/** Whether the video has a backdrop of its own behind its scenes. */
export const isBackdropOn = (studio: StudioState): boolean =>
  studio.customOverlay.background.mode !== 'template'

function VoiceFact() {
  const engine = useLumetraStore((studio) => normalizeTtsEngine(studio.ttsEngine))
  const { flagCode } = getLanguageSpec(useLumetraStore((studio) => studio.targetLanguage))
  const facts = { edge: `EDGE · ${flagCode}`, omnivoice: `GPU · ${flagCode}`, vieneu: `CPU ${flagCode}` }
  return (
    <span className="pill">
      <Dot on /> {facts[engine]}
    </span>
  )
}

function BackdropSwitch() {
  const { t } = useUiLang()
  const isOn = useLumetraStore(isBackdropOn)
  const toggle = () => {
    const { customOverlay, updateCustomBackground } = useLumetraStore.getState()
    const { customMediaPath, fadeEnabled, modeBeforeOff } = customOverlay.background
    const former = modeBeforeOff ?? (customMediaPath ? 'custom_media' : 'preset_deck')
    updateCustomBackground({ mode: isOn ? 'template' : former, fadeEnabled: fadeEnabled ?? true })
  }
  return (
    <Pill aria-pressed={isOn} onClick={toggle}>
      <Dot on={isOn} /> {isOn ? t('NỀN: BẬT', 'BG: ON') : t('NỀN: MẪU', 'BG: TEMPLATE')}
    </Pill>
  )
}

function SubtitleSwitch() {
  const { t } = useUiLang()
  const isOn = useLumetraStore(areSubtitlesOn)
  return (
    <Pill aria-pressed={isOn} onClick={handleToggleMaster}>
      <Dot on={isOn} /> {isOn ? t('SUB: BẬT', 'SUB: ON') : t('SUB: TẮT', 'SUB: OFF')}
    </Pill>
  )
}

/** What the head of the panel says and switches for the tab that is shown. */
export function TabSwitch({ tab }: { tab: InspectorTab }) {
  if (tab === 'audio') return <VoiceFact />
  return tab === 'template' ? <BackdropSwitch /> : <SubtitleSwitch />
}
