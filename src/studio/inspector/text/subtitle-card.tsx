import { Captions } from 'lucide-react'
import { areSubtitlesOn, SharedSubtitleStudio, sectionOf } from '../../look/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Badge, FoldingSection } from '../../ui/index.ts'
import type { InspectorTabProps } from '../inspector-tabs.ts'

/** The subtitles of the whole video. */
export function SubtitleCard({ isOpen, onToggle, marked }: InspectorTabProps) {
  const { t } = useUiLang()
  const isOn = useLumetraStore(areSubtitlesOn)
  return (
    <FoldingSection
      icon={Captions}
      heading={
        <>
          {t('Phụ Đề Tự Động (Karaoke & .SRT)', 'Auto Subtitles (Karaoke & .SRT)')}{' '}
          <Badge tone={isOn ? 'ok' : undefined}>{isOn ? t('BẬT', 'ON') : t('TẮT', 'OFF')}</Badge>
        </>
      }
      open={isOpen('subtitles')}
      onToggle={() => onToggle('subtitles')}
      target={marked === 'subtitle'}
      {...sectionOf('subtitle')}
    >
      <SharedSubtitleStudio />
    </FoldingSection>
  )
}
