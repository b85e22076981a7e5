import type { NewsVisualConfig } from '../records/index.ts'
import { stripHighlightMarkers } from '../text/markup.ts'

/** What the ticker can be made of; each may be missing. */
export interface BottomTickerTextParams {
  newsVisualConfig?: Partial<NewsVisualConfig> | null
  projectTitle?: string | null
  sourceLabel?: string | null
  firstSceneHeadline?: string | null
  /** Whose capitals it has. */
  targetLanguage?: string
}

/** The text that the bottom news ticker scrolls; never empty. */
export function resolveBottomTickerText(params: BottomTickerTextParams): string {
  const { newsVisualConfig } = params
  const ownText = stripHighlightMarkers(newsVisualConfig?.bottomTickerText)
  const title = stripHighlightMarkers(params.projectTitle)
  const source = newsVisualConfig?.showSourceLabel === false ? '' : stripHighlightMarkers(params.sourceLabel)
  const titleAndSource = [title, source].filter((part) => part !== '').join(' • ')
  const text = ownText || titleAndSource || stripHighlightMarkers(params.firstSceneHeadline)
  return text
    ? text.toLocaleUpperCase(params.targetLanguage || 'vi-VN')
    : 'BẢN TIN LUMETRA 24H · CẬP NHẬT LIÊN TỤC'
}
