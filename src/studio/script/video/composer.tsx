import { ArrowLeft, Sparkles } from 'lucide-react'
import { useShallow } from 'zustand/react/shallow'
import {
  buildLocalMediaUrl,
  estimateManualSpeechSec,
  isVideoPath,
  splitManualCommentaryLines,
} from '../../../shared/index.ts'
import { FetchButton } from '../../sources/index.ts'
import { useLumetraStore, usePageAddress, useUiLang } from '../../store/index.ts'
import { Badge, Button, Checkbox, Icon, TextArea, Thumbnail } from '../../ui/index.ts'
import { isWorking } from '../../workflows/index.ts'
import { countWords } from '../script-counts.ts'
import { findVideoSource } from './video-script.ts'

/** The clip that the script is for. */
function VideoCard() {
  const { t } = useUiLang()
  const { path, name, seconds, size } = useLumetraStore(useShallow(findVideoSource))
  const address = usePageAddress(buildLocalMediaUrl(path))
  if (!path) return null
  const length = seconds > 0 ? `${seconds.toFixed(1)}s` : t('Video nguồn đã sẵn sàng', 'Source video ready')
  return (
    <div className="line video-card">
      <Thumbnail address={address} isVideo={isVideoPath(path)} />
      <div className="grow">
        <p className="cut" title={path}>
          {name}
        </p>
        <p className="hint num">{size ? `${length} · ${size}` : length}</p>
      </div>
      <Badge>{t('Đã nạp video', 'Video loaded')}</Badge>
    </div>
  )
}

export interface ComposerProps {
  draft: string
  onDraft: (text: string) => void
  isVoiced: boolean
  onVoiced: (isVoiced: boolean) => void
  onApply: () => void
  onWrite: () => void
  /** Leads back to the lines, when there are any. */
  onBack?: () => void
}

/** What is to be said over the clips: typed, or written from a few notes. */
export function Composer({ draft, onDraft, isVoiced, onVoiced, onApply, onWrite, onBack }: ComposerProps) {
  const { t } = useUiLang()
  const isAnalyzing = useLumetraStore((studio) => studio.isAnalyzing)
  const isBusy = useLumetraStore(isWorking)
  const isHook = useLumetraStore((studio) => studio.videoNarrationMode === 'hook_then_original')
  const words = countWords(draft)
  const lines = isHook ? 1 : splitManualCommentaryLines(draft.trim()).length
  const seconds = estimateManualSpeechSec(draft.trim()).toFixed(1)
  const heading = isHook
    ? t(
        'Tự nhập đoạn dẫn mở đầu — hoặc để Gemini tự viết từ video',
        'Type your opening hook — or let Gemini write it from the video',
      )
    : t(
        'Tự nhập kịch bản bình luận — hoặc để Gemini tự viết từ video',
        'Type your commentary script — or let Gemini write it from the video',
      )
  const placeholder = isHook
    ? t(
        'Ví dụ: Khoảnh khắc khiến hàng triệu người xem thót tim chỉ trong tích tắc — hãy xem trọn vẹn đoạn video ngay sau đây!\n\n(Hoặc để trống / ghi vài ý chính rồi bấm “Tự tạo kịch bản (Gemini)” ở bên dưới.)',
        'Example: This split-second moment left millions stunned — watch the full original clip right now!\n\n(Or leave blank / add a brief note and click "Auto Generate (Gemini)" below.)',
      )
    : t(
        'Nhập hoặc dán kịch bản bình luận vào đây (mỗi dòng Enter = 1 câu lời bình khớp theo mạch video)...\n\nHoặc để trống / ghi vài ý chính rồi bấm “Tự tạo kịch bản (Gemini)” để AI xem video và tự viết toàn bộ kịch bản.',
        'Type or paste your commentary script here (each Enter line = 1 timed commentary line)...\n\nOr leave blank / enter a brief hint and click "Auto Generate (Gemini)" to analyze the video and write the full script.',
      )
  return (
    <section className="stack composer">
      <VideoCard />
      <div className="line">
        <h4 className="cut">{heading}</h4>
        {words > 0 && (
          <span className="hint num push">
            {t(
              `${words} từ · ${lines} câu · ~${seconds}s`,
              `${words} words · ${lines} line(s) · ~${seconds}s`,
            )}
          </span>
        )}
      </div>
      <TextArea
        rows={7}
        className="narration"
        data-autofocus
        aria-label={heading}
        value={draft}
        placeholder={placeholder}
        onChange={(event) => onDraft(event.target.value)}
      />
      <div className="line">
        <Checkbox checked={isVoiced} onChange={onVoiced}>
          {t('Tự động tạo giọng đọc (Voice)', 'Auto-generate voiceover')}
        </Checkbox>
        {onBack && (
          <Button size="sm" kind="ghost" onClick={onBack}>
            <Icon icon={ArrowLeft} /> {t('Quay lại danh sách câu', 'Back to script lines')}
          </Button>
        )}
        <Button
          className="push"
          kind={words ? 'primary' : undefined}
          disabled={isBusy || !words}
          onClick={onApply}
        >
          {t('Dùng kịch bản tự nhập', 'Use My Script')}
        </Button>
        <FetchButton
          kind={words ? undefined : 'primary'}
          busy={isAnalyzing}
          disabled={isBusy}
          onClick={onWrite}
        >
          {isAnalyzing ? (
            t('Gemini đang tạo kịch bản...', 'Gemini generating...')
          ) : (
            <>
              <Icon icon={Sparkles} /> {t('Tự tạo kịch bản (Gemini)', 'Auto Generate (Gemini)')}
            </>
          )}
        </FetchButton>
      </div>
    </section>
  )
}
