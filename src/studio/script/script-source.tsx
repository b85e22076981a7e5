import { Download, FileText, Sparkles } from 'lucide-react'
import type { ReactNode } from 'react'
import { estimateManualSpeechSec, splitManualCommentaryLines } from '../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../store/index.ts'
import { Button, FoldingSection, Icon, TextArea } from '../ui/index.ts'
import { countWords } from './script-counts.ts'
import {
  applyTypedScript,
  fetchArticle,
  findArticleAddress,
  hasOwnScript,
  writeArticleScript,
  writeVideoScript,
} from './write-script.ts'

export interface FoldingProps {
  isOpen: boolean
  onToggle: (isOpen: boolean) => void
}

function WriteButton({ onWrite }: { onWrite: () => void }) {
  const { t } = useUiLang()
  const isAnalyzing = useLumetraStore((studio) => studio.isAnalyzing)
  const isBusy = useLumetraStore((studio) => studio.isAnalyzing || studio.isSynthesizing)
  const hasScript = useLumetraStore(hasOwnScript)
  return (
    <Button kind={hasScript ? undefined : 'primary'} busy={isAnalyzing} disabled={isBusy} onClick={onWrite}>
      {isAnalyzing ? (
        t('Gemini đang tạo kịch bản...', 'Gemini generating...')
      ) : (
        <>
          <Icon icon={Sparkles} /> {t('Tự tạo kịch bản (Gemini)', 'Auto Generate (Gemini)')}
        </>
      )}
    </Button>
  )
}

function Heading({ words, counter }: { words: string; counter: ReactNode }) {
  return (
    <>
      <span className="cut">{words}</span> <span className="hint num">{counter}</span>
    </>
  )
}

/** The article that the script is written from. */
export function ArticleSource({ isOpen, onToggle }: FoldingProps) {
  const { t, isEn } = useUiLang()
  const isBusy = useLumetraStore((studio) => studio.isAnalyzing || studio.isSynthesizing)
  const hasAddress = useLumetraStore((studio) => findArticleAddress(studio) !== '')
  const text = useLumetraStore((studio) => {
    const job = studio.queue.find(({ id }) => id === studio.activeQueueJobId)
    return studio.topicPrompt || job?.harvestedBundle?.cleanBodyText || job?.topicOrOffer || ''
  })
  const { setActiveJobArticleText } = useLumetraStore.getState()
  const words = countWords(text)
  const characters = text.length.toLocaleString(isEn ? 'en-US' : 'vi-VN')
  return (
    <FoldingSection
      icon={FileText}
      open={isOpen}
      onToggle={onToggle}
      heading={
        <Heading
          words={t('Kịch Bản Gốc', 'Source Article')}
          counter={t(`${words} từ gốc (${characters} kt)`, `${words} source words (${characters} chars)`)}
        />
      }
    >
      <TextArea
        rows={8}
        aria-label={t('Kịch Bản Gốc', 'Source Article')}
        value={text}
        placeholder={
          hasAddress
            ? t(
                'Đang chờ nội dung gốc từ link... Bấm “Tải bài gốc” hoặc dán văn bản trực tiếp vào đây.',
                'Waiting for article content... Click "Fetch" or paste source text directly here.',
              )
            : t(
                'Dán toàn bộ nội dung bài báo / kịch bản gốc vào đây, rồi bấm “Tự tạo kịch bản (Gemini)”.',
                'Paste full article text or raw notes here, then click "Auto Generate (Gemini)".',
              )
        }
        onChange={(event) => setActiveJobArticleText(event.target.value)}
      />
      <div className="line script-actions">
        {hasAddress && (
          <Button
            disabled={isBusy}
            title={t(
              'Tải / làm mới nội dung bài báo gốc và ảnh từ link',
              'Fetch or refresh original article text & photos from URL',
            )}
            onClick={fetchArticle}
          >
            <Icon icon={Download} /> {text ? t('Tải lại', 'Reload') : t('Tải bài gốc', 'Fetch')}
          </Button>
        )}
        <WriteButton
          onWrite={async () => {
            if (await writeArticleScript()) onToggle(false)
          }}
        />
      </div>
    </FoldingSection>
  )
}

/** What is to be said over the clips: typed, or written from a few notes. */
export function VideoSource({
  draft,
  onDraft,
  isOpen,
  onToggle,
}: FoldingProps & { draft: string; onDraft: (text: string) => void }) {
  const { t } = useUiLang()
  const isBusy = useLumetraStore((studio) => studio.isAnalyzing || studio.isSynthesizing)
  const isHook = useLumetraStore((studio) => studio.videoNarrationMode === 'hook_then_original')
  const words = countWords(draft)
  const lines = isHook ? 1 : splitManualCommentaryLines(draft).length
  const seconds = estimateManualSpeechSec(draft).toFixed(1)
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
  const counter =
    words > 0 &&
    t(`${words} từ · ${lines} câu · ~${seconds}s`, `${words} words · ${lines} line(s) · ~${seconds}s`)
  return (
    <FoldingSection
      icon={FileText}
      open={isOpen}
      onToggle={onToggle}
      heading={<Heading words={heading} counter={counter} />}
    >
      <TextArea
        rows={7}
        aria-label={heading}
        value={draft}
        placeholder={placeholder}
        onChange={(event) => onDraft(event.target.value)}
      />
      <div className="line script-actions">
        <Button
          disabled={isBusy || !words}
          onClick={async () => {
            if (await applyTypedScript(draft)) onToggle(false)
          }}
        >
          {t('Dùng kịch bản tự nhập', 'Use My Script')}
        </Button>
        <WriteButton
          onWrite={async () => {
            if (await writeVideoScript(draft)) onToggle(false)
          }}
        />
      </div>
    </FoldingSection>
  )
}
