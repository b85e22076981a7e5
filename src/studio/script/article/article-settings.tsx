import { ImagePlus, Images, Sparkles } from 'lucide-react'
import { DURATION_PRESET_OPTIONS } from '../../../shared/index.ts'
import { FetchButton, PhotoMatching } from '../../sources/index.ts'
import { runsWork, type StudioState, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Checkbox, Icon } from '../../ui/index.ts'
import { isVoicing, isWriting } from '../../workflows/index.ts'
import { LengthChoice } from '../parts/length-choice.tsx'
import { countScript } from '../script-counts.ts'
import { HookChoice, StyleChoice } from '../style-choices.tsx'
import { hasArticleScript, lengthOfArticleScript, writeArticleScript } from './article-script.ts'
import { enrichAllPictures } from './scene-pictures.ts'

/** Whether photos are being searched for all lines. */
export const isEnriching = (studio: StudioState): boolean => runsWork(studio, 'all pictures')

function PhotoButtons() {
  const { t } = useUiLang()
  const isRunning = useLumetraStore(isEnriching)
  const isBusy = useLumetraStore(isWriting)
  const { total, withMedia } = countScript(useLumetraStore((studio) => studio.scenes))
  const missing = total - withMedia
  return (
    <span className="line push">
      {missing > 0 && (
        <Button
          size="sm"
          busy={isRunning}
          disabled={isBusy}
          title={t(
            'Tự tìm ảnh trên mạng điền đủ cho các câu còn thiếu ảnh',
            'Auto-fetch web photos for lines currently missing visuals',
          )}
          onClick={() => enrichAllPictures(false)}
        >
          {!isRunning && <Icon icon={ImagePlus} />}{' '}
          {t(`Lấy ảnh câu thiếu (${missing})`, `Fill Missing Photos (${missing})`)}
        </Button>
      )}
      <Button
        size="sm"
        kind="ghost"
        busy={isRunning}
        disabled={isBusy}
        title={t(
          'Tự tìm toàn bộ ảnh trên mạng khớp nội dung từng câu (1 câu = 1 ảnh riêng biệt)',
          'Refresh web photos for every line in the script (1 unique photo per line)',
        )}
        onClick={() => enrichAllPictures(true)}
      >
        {!isRunning && <Icon icon={Images} />}{' '}
        {t(`Lấy toàn bộ ảnh mạng (${total} câu)`, `Fetch All Web Photos (${total})`)}
      </Button>
    </span>
  )
}

/** How the script is written, and the button that has it written. */
export function ArticleSettings({
  isVoiced,
  onVoiced,
}: {
  isVoiced: boolean
  onVoiced: (isVoiced: boolean) => void
}) {
  const { t } = useUiLang()
  const hasScript = useLumetraStore(hasArticleScript)
  const isAnalyzing = useLumetraStore((studio) => studio.isAnalyzing)
  const isBusy = useLumetraStore((studio) => isWriting(studio) || isVoicing(studio) || isEnriching(studio))
  const styleLabel = t('Văn phong biên tập kịch bản', 'Commentary writing style')
  const hookLabel = t('Công thức Hook mở đầu', 'Viral opening hook formula')
  return (
    <section className="script-strip line script-settings">
      <LengthChoice
        label={t('Thời lượng:', 'Duration:')}
        lengths={DURATION_PRESET_OPTIONS}
        lengthOf={lengthOfArticleScript}
      />
      <StyleChoice size="sm" aria-label={styleLabel} title={styleLabel} />
      <HookChoice size="sm" aria-label={hookLabel} title={hookLabel} />
      <PhotoMatching
        title={t(
          'Tự tìm ảnh trên mạng ghép 1 câu = 1 ảnh khi Gemini viết kịch bản',
          'Automatically match 1 unique web photo per script line during AI generation',
        )}
      >
        {t('Tự gán đủ ảnh', 'Auto-match photos')}
      </PhotoMatching>
      <Checkbox checked={isVoiced} onChange={onVoiced}>
        {t('Tạo Voice', 'Auto Voice')}
      </Checkbox>
      <FetchButton
        kind={hasScript ? undefined : 'primary'}
        busy={isAnalyzing}
        disabled={isBusy}
        title={t(
          'Gemini viết lại bài gốc theo thời lượng đã chọn và tự đấu nối từng câu với từng ảnh phù hợp',
          'Rewrite the source article with AI for your chosen duration and pair every line with matching visuals',
        )}
        onClick={() => writeArticleScript(isVoiced)}
      >
        {isAnalyzing ? (
          t('Gemini đang tạo kịch bản...', 'AI generating script...')
        ) : (
          <>
            <Icon icon={Sparkles} />{' '}
            {hasScript ? t('Tạo Lại Kịch Bản', 'Regenerate Script') : t('Tạo Kịch Bản', 'Generate Script')}
          </>
        )}
      </FetchButton>
      {hasScript && <PhotoButtons />}
    </section>
  )
}
