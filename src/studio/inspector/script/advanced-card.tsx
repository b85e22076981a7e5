import { SlidersHorizontal } from 'lucide-react'
import { VIRAL_FORMULA_EN, VIRAL_NEWS_FORMULAS, type ViralFormulaId } from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Checkbox, Field, FoldingSection, Select } from '../../ui/index.ts'
import type { InspectorTabProps } from '../inspector-tabs.ts'

function AdvancedOptions() {
  const { t, isEn } = useUiLang()
  const formula = useLumetraStore((studio) => studio.viralFormula)
  const isVideo = useLumetraStore((studio) => studio.inputSourceMode === 'video')
  const coversSubtitles = useLumetraStore((studio) => studio.autoOcrOnHarvest)
  const asksForComments = useLumetraStore((studio) => studio.autoCtaEnding)
  const hasEffects = useLumetraStore((studio) => studio.sfxEnabled)
  const { setViralFormula, setAutoOcrOnHarvest, setAutoCtaEnding, setSfxEnabled } = useLumetraStore.getState()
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
      {isVideo && (
        <Checkbox checked={coversSubtitles} onChange={setAutoOcrOnHarvest}>
          {t(
            'Tự quét & che chữ/phụ đề cũ có sẵn (Auto OCR)',
            'Auto-detect & blur hardcoded text/captions (Auto OCR)',
          )}
        </Checkbox>
      )}
      <Checkbox checked={asksForComments} onChange={setAutoCtaEnding}>
        {t('Chèn câu hỏi mời bình luận ở cảnh kết (CTA)', 'Append engaging comment CTA at closing scene')}
      </Checkbox>
      <Checkbox checked={hasEffects} onChange={setSfxEnabled}>
        {t('Hiệu ứng chuyển cảnh Whoosh & Slide (SFX)', 'Whoosh & Slide transition SFX')}
      </Checkbox>
    </>
  )
}

/** What is chosen once and then left alone. */
export function AdvancedCard({ isOpen, onToggle }: InspectorTabProps) {
  const { t } = useUiLang()
  const isVideo = useLumetraStore((studio) => studio.inputSourceMode === 'video')
  const contents = isVideo ? 'Hook · OCR · CTA · SFX' : 'Hook · CTA · SFX'
  return (
    <FoldingSection
      icon={SlidersHorizontal}
      heading={t(`Tùy chọn nâng cao (${contents})`, `Advanced Options (${contents})`)}
      open={isOpen('advanced')}
      onToggle={() => onToggle('advanced')}
    >
      <AdvancedOptions />
    </FoldingSection>
  )
}
