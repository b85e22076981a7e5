import { type DirectorRequest, finiteOr, getTemplateById, type OfferedMedium } from '../shared/index.ts'

/**
 * A request as every later step may trust it: texts are texts with precomposed letters, the template is one
 * of the catalogue, media are whole records. Paths keep their letters, or the files would not be found.
 */
export function cleanRequest(request: DirectorRequest): DirectorRequest {
  if (request === null || typeof request !== 'object')
    throw new Error('Chưa có nội dung để viết kịch bản. Hãy chọn một bài báo, video hoặc nhập chủ đề.')
  const text = (value: unknown) => (typeof value === 'string' ? value.normalize('NFC') : undefined)
  return {
    ...request,
    sourceUrl: typeof request.sourceUrl === 'string' ? request.sourceUrl.trim() : undefined,
    topicOrOffer: text(request.topicOrOffer),
    articleTitle: text(request.articleTitle),
    articleBodyText: text(request.articleBodyText),
    siteName: text(request.siteName),
    publishedDateText: text(request.publishedDateText),
    // A shop doesn't speak as the news do.
    commentaryStyle:
      request.mode === 'sales' && request.commentaryStyle === 'news' ? 'sales' : request.commentaryStyle,
    templateId: getTemplateById(request.templateId).id,
    assets: Array.isArray(request.assets) ? request.assets.flatMap(cleanMedium) : [],
  }
}

function cleanMedium(asset: OfferedMedium | null): OfferedMedium[] {
  if (typeof asset?.path !== 'string') return []
  return [
    {
      ...asset,
      name: String(asset.name ?? ''),
      duration: finiteOr(Number(asset.duration), 0),
      width: finiteOr(Number(asset.width), 0),
      height: finiteOr(Number(asset.height), 0),
    },
  ]
}
