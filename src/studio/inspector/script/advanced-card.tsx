/*
 * Gathers the options that seldom change in one folding section. AdvancedCard draws the heading
 * and takes its open state from the inspector under the key 'advanced'; AdvancedOptions draws the
 * controls inside. Both ask the store whether the source is a video, so the word OCR in the
 * heading and the checkbox for it come and go together.
 */
import { SlidersHorizontal } from 'lucide-react'
import { HookChoice } from '../../script/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Checkbox, Field, FoldingSection } from '../../ui/index.ts'
import type { InspectorTabProps } from '../inspector-tabs.ts'
import { CloneSample } from './clone-sample.tsx'

/**
 * The checkboxes keep no state of their own: each shows a value from the store and hands its
 * setter straight to onChange, so a tick counts at once.
 */
function AdvancedOptions() {
  const { t } = useUiLang()
  const isVideo = useLumetraStore((studio) => studio.inputSourceMode === 'video')
  // The choice stays in the store while another source hides its checkbox.
  // handleGenerateScriptAndVoice therefore checks for a video again before using it.
  const coversSubtitles = useLumetraStore((studio) => studio.autoOcrOnHarvest)
  const asksForComments = useLumetraStore((studio) => studio.autoCtaEnding)
  const hasEffects = useLumetraStore((studio) => studio.sfxEnabled)
  const { setAutoOcrOnHarvest, setAutoCtaEnding, setSfxEnabled } = useLumetraStore.getState()
  return (
    <>
      <Field label={t('Công thức mở đầu Viral (3 giây đầu)', 'Viral Hook Formula (First 3s)')}>
        <HookChoice />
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
      <CloneSample />
    </>
  )
}

/** What is chosen once and then left alone. */
export function AdvancedCard({ isOpen, onToggle }: InspectorTabProps) {
  const { t } = useUiLang()
  const isVideo = useLumetraStore((studio) => studio.inputSourceMode === 'video')
  // Written by hand, so an option added to AdvancedOptions has to be named here too.
  const contents = isVideo ? 'Hook · OCR · CTA · Clone · SFX' : 'Hook · CTA · Clone · SFX'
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
