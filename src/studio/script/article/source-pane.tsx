import { Download, ExternalLink } from 'lucide-react'
import { FetchButton } from '../../sources/index.ts'
import {
  findArticleAddress,
  findOpenJob,
  type StudioState,
  useLumetraStore,
  useUiLang,
} from '../../store/index.ts'
import { Button, Icon, TextArea } from '../../ui/index.ts'
import { isWriting } from '../../workflows/index.ts'
import { fetchArticle, openArticle } from './article-script.ts'
import { MediaBin } from './media-bin.tsx'

/** The article as it was read or typed. */
export const readArticleText = (studio: StudioState): string => {
  const job = findOpenJob(studio)
  return studio.topicPrompt || job?.harvestedBundle?.cleanBodyText || job?.topicOrOffer || ''
}

function ArticleText() {
  const { t } = useUiLang()
  const isAnalyzing = useLumetraStore((studio) => studio.isAnalyzing)
  const isBusy = useLumetraStore(isWriting)
  const address = useLumetraStore(findArticleAddress)
  const text = useLumetraStore(readArticleText)
  const { setActiveJobArticleText } = useLumetraStore.getState()
  const heading = t('Kịch Bản Gốc', 'Source Article')
  return (
    <section className="source-half">
      <div className="line">
        <h4>{heading}</h4>
        {address && (
          <>
            <Button
              size="sm"
              kind="ghost"
              className="article-link"
              title={`${t('Mở trực tiếp bài báo trên trình duyệt:', 'Open source article in browser:')}\n${address}`}
              onClick={openArticle}
            >
              <span className="cut">{address}</span> <Icon icon={ExternalLink} />
            </Button>
            <FetchButton
              size="sm"
              className="push"
              busy={isAnalyzing}
              disabled={isBusy}
              title={t(
                'Tải / làm mới nội dung bài báo gốc và ảnh từ link',
                'Fetch or refresh original article text & photos from URL',
              )}
              onClick={fetchArticle}
            >
              {!isAnalyzing && <Icon icon={Download} />}{' '}
              {text ? t('Tải lại', 'Reload') : t('Tải bài gốc', 'Fetch')}
            </FetchButton>
          </>
        )}
      </div>
      <TextArea
        className="article-text"
        aria-label={heading}
        value={text}
        placeholder={
          address
            ? t(
                'Đang chờ nội dung gốc từ link... Bấm “Tải bài gốc” hoặc dán văn bản trực tiếp vào đây.',
                'Waiting for article content... Click "Fetch" or paste source text directly here.',
              )
            : t(
                'Dán toàn bộ nội dung bài báo / kịch bản gốc vào đây, sau đó chọn thời lượng và bấm “Tạo Kịch Bản” ở thanh bên dưới...',
                'Paste full article text or raw notes here, pick a duration, then click "Generate Script" below...',
              )
        }
        onChange={(event) => setActiveJobArticleText(event.target.value)}
      />
    </section>
  )
}

/** What the script is written from: the article's text and its pictures, side by side. */
export function SourcePane(search: { query: string; onQuery: (query: string) => void }) {
  return (
    <div className="source-pane">
      <ArticleText />
      <MediaBin {...search} />
    </div>
  )
}
