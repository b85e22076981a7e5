/*
 * Puts together the cards for writing style, voice, music and advanced options. It holds no state
 * of its own; it only works out from the store whether the music card needs a hint about original
 * sound.
 */
import { useVoiceSamplesAhead } from '../../script/index.ts'
import { SharedBgmCard, VoiceStudioCard } from '../../sound/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import type { InspectorTabProps } from '../inspector-tabs.ts'
import { AdvancedCard } from './advanced-card.tsx'
import { StyleSection } from './style-section.tsx'

/** How the next script is written, and how the video sounds. */
export function ScriptVoiceTab(props: InspectorTabProps) {
  const { t } = useUiLang()
  useVoiceSamplesAhead()
  // One soundbite among the scenes is enough, even with full commentary chosen. For other sources
  // the answer is false, whatever narration mode is stored.
  const playsOriginal = useLumetraStore(
    (studio) =>
      studio.inputSourceMode === 'video' &&
      (studio.videoNarrationMode === 'hook_then_original' ||
        studio.scenes.some((scene) => scene.isSoundbite)),
  )
  const ruleHint = t(
    'Dẫn 1 câu + Video gốc: Chỉ chèn nhạc ở phần thoại, tự tắt khi phát video gốc',
    '1-Line Hook + Original: Music plays under hook only, mutes during original video',
  )
  return (
    <>
      <StyleSection />
      <VoiceStudioCard />
      <SharedBgmCard ruleHint={playsOriginal ? ruleHint : undefined} />
      <AdvancedCard {...props} />
    </>
  )
}
