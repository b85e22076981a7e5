import { WandSparkles } from 'lucide-react'
import { useState } from 'react'
import { formatMinSec, labelInLanguage } from '../../../shared/index.ts'
import { findOpenJob, getPublicTtsEngineLabel, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Badge, Button, Icon } from '../../ui/index.ts'
import { isWriting } from '../../workflows/index.ts'
import { addLine } from '../edit-script.ts'
import { CaptionStrip, CaptionToggle } from '../parts/caption-strip.tsx'
import { LineList } from '../parts/line-list.tsx'
import { ScriptWindow } from '../parts/script-window.tsx'
import { VoiceBar } from '../parts/voice-bar.tsx'
import { useWritingElsewhere, WindowFoot } from '../parts/window-foot.tsx'
import { countScript, countWords } from '../script-counts.ts'
import { ArticleLine } from './article-line.tsx'
import { hasArticleScript } from './article-script.ts'
import { ArticleSettings, isEnriching } from './article-settings.tsx'
import { readArticleText, SourcePane } from './source-pane.tsx'

function ArticleFacts() {
  const { t, isEn } = useUiLang()
  const hasScript = useLumetraStore(hasArticleScript)
  const site = useLumetraStore(
    (studio) => findOpenJob(studio)?.harvestedBundle?.siteName || studio.harvestedPreview?.siteName || '',
  )
  const date = useLumetraStore(
    (studio) =>
      findOpenJob(studio)?.harvestedBundle?.publishedDateText ||
      studio.harvestedPreview?.publishedDateText ||
      '',
  )
  const [siteLabel, dateLabel] = [site, date].map((label) => labelInLanguage(label, isEn ? 'en-US' : 'vi-VN'))
  const text = useLumetraStore(readArticleText)
  const { total, spoken, voiced, withMedia, seconds } = countScript(
    useLumetraStore((studio) => studio.scenes),
  )
  const words = countWords(text)
  const characters = text.length.toLocaleString(isEn ? 'en-US' : 'vi-VN')
  const length = formatMinSec(seconds)
  return (
    <>
      {site && (
        <span className="cut" title={siteLabel}>
          {siteLabel}
        </span>
      )}
      {date && (
        <span className="cut" title={dateLabel}>
          {dateLabel}
        </span>
      )}
      <span className="num">
        {t(`${words} từ gốc (${characters} kt)`, `${words} source words (${characters} chars)`)}
      </span>
      <span>·</span>
      {hasScript ? (
        <>
          <span className="num">{t(`${total} câu · ${length}`, `${total} lines · ${length}`)}</span>
          <Badge tone={withMedia === total ? 'ok' : 'warn'}>
            {t(`Ảnh ${withMedia}/${total}`, `Photos ${withMedia}/${total}`)}
          </Badge>
          <Badge tone={spoken > 0 && voiced === spoken ? 'ok' : undefined}>
            Voice {voiced}/{spoken}
          </Badge>
        </>
      ) : (
        <span>{t('Chưa viết kịch bản AI', 'No AI script yet')}</span>
      )}
    </>
  )
}

function NoLines({ onAdd }: { onAdd: () => void }) {
  const { t, isEn } = useUiLang()
  return (
    <div className="empty no-lines">
      <Icon icon={WandSparkles} />
      <span className="empty-title">
        {t('Chưa tạo kịch bản phân câu cho mục này', 'No scene-by-scene script generated yet')}
      </span>
      {isEn ? (
        <span>
          Review the source text above, pick a duration <b>30s / 45s / 60s</b>, then click{' '}
          <b>Generate Script</b> — AI will write each line and match visuals automatically.
        </span>
      ) : (
        <span>
          Kiểm tra bài báo gốc ở khung trên, chọn thời lượng <b>30s / 45s / 60s</b> rồi bấm nút{' '}
          <b>Tạo Kịch Bản</b> ở thanh giữa — Gemini sẽ tự viết lại từng câu và đấu nối ảnh tương ứng ngay tại
          đây.
        </span>
      )}
      <Button size="sm" onClick={onAdd}>
        {t('Hoặc tự thêm câu thủ công', 'Or add a line manually')}
      </Button>
    </div>
  )
}

/** Everything of the window that belongs to the open item alone. */
function ArticleBody({ isVoiced, onVoiced }: { isVoiced: boolean; onVoiced: (isVoiced: boolean) => void }) {
  const { t } = useUiLang()
  const hasScript = useLumetraStore(hasArticleScript)
  const isAnalyzing = useLumetraStore((studio) => studio.isAnalyzing)
  const isBusy = useLumetraStore(isWriting)
  const elsewhere = useWritingElsewhere()
  const isSearching = useLumetraStore(isEnriching)
  const isLong = useLumetraStore((studio) => studio.scenes.length > 1)
  const [newId, setNewId] = useState('')
  const add = () => setNewId(addLine())
  const running =
    (isAnalyzing &&
      t('Gemini đang viết lại kịch bản & đấu nối ảnh...', 'AI rewriting script & matching visuals...')) ||
    (isSearching &&
      t('Đang tự tìm ảnh khớp từng câu trên mạng...', 'Fetching unique web photos per sentence...')) ||
    elsewhere
  return (
    <>
      <ArticleSettings isVoiced={isVoiced} onVoiced={onVoiced} />
      <div className="script-body">
        {hasScript ? (
          <LineList
            Line={ArticleLine}
            more={t('Thêm câu mới vào kịch bản', 'Add New Script Line')}
            newId={newId}
            canDelete={isLong}
            onAdd={add}
          />
        ) : (
          <NoLines onAdd={add} />
        )}
      </div>
      <WindowFoot hasScript={hasScript} running={running} isBusy={isBusy || isSearching} isMain={hasScript} />
    </>
  )
}

/** The window in which an article's text, pictures and lines stand together. */
export function ArticleScriptWindow({ project }: { project: string }) {
  const { t } = useUiLang()
  const engine = useLumetraStore((studio) => getPublicTtsEngineLabel(studio.ttsEngine, undefined, 'short'))
  const [showsCaption, setShowsCaption] = useState(false)
  const [showsVoice, setShowsVoice] = useState(false)
  const [hidesSourceOf, setHidesSourceOf] = useState('')
  const [isVoiced, setVoiced] = useState(true)
  const [query, setQuery] = useState('')
  const hidesSource = hidesSourceOf === project
  return (
    <ScriptWindow
      className="is-article"
      name={t('KỊCH BẢN BÀI BÁO', 'ARTICLE SCRIPT')}
      titleLabel={t('Tiêu đề bài báo / video...', 'Article / video title...')}
      facts={<ArticleFacts />}
      buttons={
        <>
          <CaptionToggle isOn={showsCaption} onToggle={setShowsCaption} />
          <Button
            size="sm"
            aria-pressed={showsVoice}
            title={t(
              'Mở nhanh thanh chọn Ngôn ngữ, Giọng đọc & Tốc độ',
              'Quickly configure Language, Voice & Speed',
            )}
            onClick={() => setShowsVoice(!showsVoice)}
          >
            {t(`Giọng (${engine})`, `Voice (${engine})`)}
          </Button>
          <Button
            size="sm"
            title={
              hidesSource
                ? t(
                    'Mở lại vùng Kịch bản gốc & Ảnh quét được ở phía trên',
                    'Expand Source Article & Media Bin above',
                  )
                : t(
                    'Thu gọn vùng Kịch bản gốc phía trên để xem rộng danh sách câu bên dưới',
                    'Collapse Source pane above for more room to edit script lines',
                  )
            }
            onClick={() => setHidesSourceOf(hidesSource ? '' : project)}
          >
            {hidesSource ? t('Hiện bài gốc', 'Show Source') : t('Thu gọn bài gốc', 'Hide Source')}
          </Button>
        </>
      }
    >
      {showsCaption && (
        <CaptionStrip
          rows={4}
          hint={t(
            'Bấm Sao chép để dán nhanh khi đăng TikTok / Reels / Shorts',
            'Click Copy to paste directly into TikTok / Reels / Shorts',
          )}
        />
      )}
      {showsVoice && (
        <section className="script-strip">
          <VoiceBar withCounts />
        </section>
      )}
      {!hidesSource && <SourcePane query={query} onQuery={setQuery} />}
      <ArticleBody key={project} isVoiced={isVoiced} onVoiced={setVoiced} />
    </ScriptWindow>
  )
}
