import {
  type BatchHarvestResult,
  createUiLang,
  describeMissingPhotos,
  getNewsTopicOption,
  NEWS_TOPIC_EN,
  type NewsCrawlProgress,
  type NewsDiscoveryResult,
} from '../../../shared/index.ts'
import { tell, useLumetraStore } from '../../store/index.ts'

const say = (vi: string, en: string) => createUiLang(useLumetraStore.getState().language).t(vi, en)

/** The short name of a topic in the studio's language. */
export const topicName = (id: string) =>
  say(
    getNewsTopicOption(id).shortLabel,
    NEWS_TOPIC_EN.get(id)?.shortLabel ?? getNewsTopicOption(id).shortLabel,
  )

/* What stands beside the bar while the window works. */

export const scanBegins = (site: string) => say(`Đang bắt đầu quét ${site}...`, `Scanning ${site}...`)

export const downloadBegins = (count: number) =>
  say(
    `Đang tải toàn bộ nội dung & hình ảnh của ${count} bài báo...`,
    `Downloading full text & media for ${count} articles...`,
  )

/** After a stop the progress goes on saying so; only its count moves. */
export const inStoppingWords = (progress: NewsCrawlProgress): NewsCrawlProgress => ({
  ...progress,
  message: say('Đang dừng, chờ các bài đang tải xong...', 'Stopping, waiting for the articles under way...'),
  currentTitle: undefined,
})

/* What a message tells of the end, or why nothing began. */

export const tellSiteMissing = () =>
  tell(
    'info',
    'Hãy nhập tên miền, đường dẫn chuyên mục hoặc RSS Feed hợp lệ bạn được phép sử dụng.',
    'Please enter a valid domain, section URL, or RSS feed you are authorized to use.',
  )

export const tellRightsMissing = () =>
  tell(
    'info',
    'Vui lòng tích xác nhận quyền sử dụng hợp pháp nguồn nội dung trước khi quét.',
    'Please confirm you have lawful rights to use content from this source before scanning.',
  )

export const tellScanFailed = (reason: string) =>
  tell('error', `Lỗi quét tin web: ${reason}`, `Web scan error: ${reason}`)

export const tellDownloadFailed = (reason: string) =>
  tell('error', `Lỗi tải hàng loạt bài báo: ${reason}`, `Batch download error: ${reason}`)

/** Why a scan found nothing. */
export const scanTrouble = ({
  note,
  errorMessage,
}: Pick<NewsDiscoveryResult, 'note' | 'errorMessage'>): string =>
  errorMessage ??
  note ??
  say(
    'Không quét được danh sách tin tức từ trang web này.',
    'Unable to scan news articles from this website.',
  )

export function tellOfScan(
  { ok, articles, siteName, topic, note, errorMessage }: NewsDiscoveryResult,
  isStopped: boolean,
): void {
  const count = articles.length
  if (!ok) tell(isStopped ? 'info' : 'error', scanTrouble({ errorMessage }))
  else if (count === 0)
    tell(
      'info',
      note ?? 'Không tìm thấy bài viết nào khớp bộ lọc.',
      note ?? 'No articles matched your filter.',
    )
  else
    tell(
      'success',
      `Đã quét được ${count} bài từ ${siteName} (${topicName(topic)}).`,
      `Discovered ${count} articles from ${siteName} (${topicName(topic)}).`,
    )
}

export function tellOfLinks(added: number): void {
  if (added > 0)
    tell(
      'success',
      `Đã nạp ${added} link bài báo vào Hàng Loạt (tự tải nội dung & ảnh khi chạy Batch).`,
      `Queued ${added} article URLs (content & photos will download automatically during Batch Export).`,
    )
  else
    tell(
      'success',
      'Các bài báo đã chọn hiện đã có trong Hàng Loạt.',
      'Selected articles are already in the queue.',
    )
}

export const tellNothingDownloaded = () =>
  tell('info', 'Đã hủy tải danh sách bài báo.', 'Article batch download cancelled.')

export function tellOfDownload(
  { successCount, totalRequested, items }: BatchHarvestResult,
  added: number,
): void {
  const media = items.reduce((sum, { ok, bundle }) => sum + (ok && bundle ? bundle.assets.length : 0), 0)
  const missing = describeMissingPhotos(...items.map(({ bundle }) => bundle))
  tell(
    successCount > 0 && !missing ? 'success' : 'info',
    `Đã tải xong ${successCount}/${totalRequested} bài (${media} ảnh/video) và nạp ${added} bài vào Hàng Loạt sẵn sàng làm video! ${missing?.vi ?? ''}`.trim(),
    `Downloaded ${successCount}/${totalRequested} articles (${media} media) and queued ${added} items! ${missing?.en ?? ''}`.trim(),
  )
}

export const tellNoSource = () =>
  tell(
    'info',
    'Hãy nhập tên miền hoặc link RSS hợp lệ (VD: baocuaban.example/rss) trước khi lưu.',
    'Please enter a valid website domain or RSS URL before saving.',
  )

export const tellSourceRemoved = (label: string) =>
  tell('info', `Đã bỏ lưu nguồn "${label}".`, `Removed "${label}" from saved sources.`)

export const tellSourceSaved = (label: string) =>
  tell('success', `Đã lưu "${label}" vào Nguồn của tôi.`, `Saved "${label}" to My Sources.`)
