import { Plus, X } from 'lucide-react'
import { useEffect, useId, useMemo, useState } from 'react'
import type { NewsCrawlProgress } from '../../../shared/index.ts'
import { tell, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Badge, Button, Icon, IconButton, Note, Progress, Section, TextArea } from '../../ui/index.ts'
import { SOURCE_WANTED, type SourceWanted } from '../../workflows/index.ts'
import { OutputDuration } from '../output-duration.tsx'
import { PhotoMatching } from '../photo-matching.tsx'
import { fetchSources } from './fetch-articles.ts'
import { parseCustomSourceUrls } from './source-addresses.ts'

/** What the user has pasted and not added yet; it outlives the folding of the panel. */
export interface LinkDraft {
  text: string
  error: string
  isFetching: boolean
}

export const emptyLinkDraft: LinkDraft = { text: '', error: '', isFetching: false }

type LinkCardProps = {
  draft: LinkDraft
  onChange: (change: Partial<LinkDraft>) => void
}

/** How far the back end is with these articles; others may be fetched at the same time. */
function FetchProgress({ urls }: { urls: readonly string[] }) {
  const [progress, setProgress] = useState<NewsCrawlProgress | null>(null)
  useEffect(
    () =>
      window.lumetraApi.onNewsCrawlProgress((event) => {
        if (urls.includes(event.currentUrl ?? '')) setProgress(event)
      }),
    [urls],
  )
  if (!progress?.message) return null
  return (
    <div className="stack" role="status">
      <Progress label={progress.message} value={(100 * progress.completed) / Math.max(1, progress.total)} />
      <span className="hint cut">{progress.message}</span>
    </div>
  )
}

function LinkCard({ draft, onChange }: LinkCardProps) {
  const { t } = useUiLang()
  const id = useId()
  const isStudioBusy = useLumetraStore((studio) => studio.isAnalyzing || studio.isSynthesizing)
  const isAnalyzing = useLumetraStore((studio) => studio.isAnalyzing)
  const { validUrls, invalidLines } = useMemo(() => parseCustomSourceUrls(draft.text), [draft.text])
  const count = validUrls.length
  const isBusy = draft.isFetching || isStudioBusy

  const queueOnly = () => {
    const added = useLumetraStore.getState().addBatchUrlsFromMultiline(validUrls.join('\n'))
    onChange(emptyLinkDraft)
    tell(
      'success',
      `Đã nạp ${added} link vào danh sách (tự tải bài khi chạy Xuất hoặc bấm Kịch bản).`,
      `Queued ${added} links (content & photos will fetch automatically during export or Script).`,
    )
  }
  const fetchAndAdd = async () => {
    if (!count || isBusy) return false
    onChange({ isFetching: true, error: '' })
    const error = await fetchSources(validUrls)
    onChange(error ? { isFetching: false, error } : emptyLinkDraft)
    return !error
  }
  useEffect(() => {
    // A script was asked for while its article is still only a link in the box.
    const fetchFirst = (event: Event) => {
      if (count) (event as CustomEvent<SourceWanted>).detail.fetching = fetchAndAdd()
    }
    window.addEventListener(SOURCE_WANTED, fetchFirst)
    return () => window.removeEventListener(SOURCE_WANTED, fetchFirst)
  })

  return (
    <Section className="stack">
      <div className="line">
        <label className="field-label" htmlFor={id}>
          {t('Thêm từ nguồn khác', 'Add from Custom Sources')}
        </label>
        {count > 0 ? (
          <Badge tone="ok" className="push">
            {t(`${count} link`, `${count} link(s)`)}
          </Badge>
        ) : (
          <span className="hint push">{t('1 link / dòng', '1 link / line')}</span>
        )}
        {draft.text.trim() && !draft.isFetching && (
          <IconButton
            size="sm"
            label={t('Xóa danh sách link đang dán', 'Clear pasted links')}
            onClick={() => onChange(emptyLinkDraft)}
          >
            <Icon icon={X} />
          </IconButton>
        )}
      </div>
      <TextArea
        id={id}
        mono
        rows={3}
        className="link-box"
        data-local-input="true"
        value={draft.text}
        disabled={isBusy}
        placeholder={`${t('Dán 1 hoặc nhiều link bài viết (mỗi dòng 1 link)...', 'Paste 1 or more article URLs (1 URL per line)...')}\n${t('VD', 'Ex')}: https://baovungcao.example/tin-moi`}
        onChange={(event) => onChange({ text: event.target.value, error: '' })}
        onKeyDown={(event) => {
          if (event.key === 'Enter' && (event.ctrlKey || event.metaKey)) void fetchAndAdd()
        }}
      />
      {invalidLines.length > 0 && (
        <Note tone="warn">
          {t(
            `Bỏ qua ${invalidLines.length} dòng chưa đúng định dạng link.`,
            `Ignored ${invalidLines.length} invalid line(s).`,
          )}
        </Note>
      )}
      {draft.error && <Note tone="error">{draft.error}</Note>}
      <div className={count > 1 ? 'halves' : 'stack'}>
        {count > 1 && (
          <Button
            disabled={draft.isFetching}
            title={t(
              'Đưa nhanh vào hàng đợi (tự tải bài khi chạy Xuất)',
              'Queue URLs immediately without pre-downloading',
            )}
            onClick={queueOnly}
          >
            {t('Chỉ Nạp Link', 'Queue Only')}
          </Button>
        )}
        <Button
          kind="primary"
          busy={draft.isFetching || isAnalyzing}
          disabled={isBusy || count === 0}
          title={t(
            'Tải chữ & ảnh gốc từ các link đã dán rồi thêm vào danh sách',
            'Fetch full article text & photos from pasted URLs and add to queue',
          )}
          onClick={fetchAndAdd}
        >
          {draft.isFetching || isAnalyzing ? (
            t('Đang tải bài...', 'Fetching...')
          ) : (
            <>
              <Icon icon={Plus} />{' '}
              {count > 1
                ? t(`Tải & Thêm (${count} bài)`, `Fetch & Add (${count} articles)`)
                : t('Tải & Thêm Bài', 'Fetch & Add Article')}
            </>
          )}
        </Button>
      </div>
      {draft.isFetching && count > 1 && <FetchProgress urls={validUrls} />}
    </Section>
  )
}

/** How articles come into the queue, which pictures their videos get, and how long they become. */
export function ArticleIntake(props: LinkCardProps) {
  return (
    <>
      <LinkCard {...props} />
      <Section>
        <PhotoMatching />
      </Section>
      <OutputDuration />
    </>
  )
}
