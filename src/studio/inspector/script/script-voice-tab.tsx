import { SlidersHorizontal } from 'lucide-react'
import { VIRAL_FORMULA_EN, VIRAL_NEWS_FORMULAS, type ViralFormulaId } from '../../../shared/index.ts'
import { SharedBgmCard, VoiceStudioCard } from '../../sound/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Checkbox, Field, FoldingSection, Select } from '../../ui/index.ts'
import type { InspectorTabProps } from '../template-inspector-panel.tsx'
import { StyleSection } from './style-section.tsx'

function AdvancedOptions() {
  const { t, isEn } = useUiLang()
  const formula = useLumetraStore((studio) => studio.viralFormula)
  const asksForComments = useLumetraStore((studio) => studio.autoCtaEnding)
  const hasEffects = useLumetraStore((studio) => studio.sfxEnabled)
  const { setViralFormula, setAutoCtaEnding, setSfxEnabled } = useLumetraStore.getState()
  return (
    <>
      <Field label={t('Công thức mở đầu Viral (3 giây đầu)', 'Viral Hook Formula (First 3s)')}>
        <Select value={formula} onChange={(event) => setViralFormula(event.target.value as ViralFormulaId)}>
          {VIRAL_NEWS_FORMULAS.map(({ id, label }) => (
            <option key={id} value={id}>
              {(isEn && VIRAL_FORMULA_EN.get(id)?.label) || label}
            </option>
          ))}
        </Select>
      </Field>
      <Checkbox checked={asksForComments} onChange={setAutoCtaEnding}>
        {t('Chèn câu hỏi mời bình luận ở cảnh kết (CTA)', 'Append engaging comment CTA at closing scene')}
      </Checkbox>
      <Checkbox checked={hasEffects} onChange={setSfxEnabled}>
        {t('Hiệu ứng chuyển cảnh Whoosh & Slide (SFX)', 'Whoosh & Slide transition SFX')}
      </Checkbox>
    </>
  )
}

/** How the next script is written, and how the video sounds. */
export function ScriptVoiceTab({ isOpen, onToggle }: InspectorTabProps) {
  const { t } = useUiLang()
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
      <FoldingSection
        icon={SlidersHorizontal}
        heading={t('Tùy chọn nâng cao (Hook · CTA · SFX)', 'Advanced Options (Hook · CTA · SFX)')}
        open={isOpen('advanced')}
        onToggle={() => onToggle('advanced')}
      >
        <AdvancedOptions />
      </FoldingSection>
    </>
  )
}
