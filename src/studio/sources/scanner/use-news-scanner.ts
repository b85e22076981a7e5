import { useCallback, useRef, useState } from 'react'
import {
  type BatchHarvestResult,
  createUiLang,
  type DiscoveredArticle,
  errorText,
  getNewsTopicOption,
  type InternationalNewsSource,
  NEWS_TOPIC_EN,
  type NewsCrawlProgress,
  type NewsDiscoveryResult,
  type NewsSortOrder,
  type SourceBundle,
} from '../../../shared/index.ts'
import { tell, useLumetraStore } from '../../store/index.ts'
import {
  isSameSource,
  loadRightsConfirmed,
  loadSavedSourcesFromStorage,
  MAX_SAVED_SOURCES,
  normalizeSavedSource,
  type SavedNewsSource,
  storeRightsConfirmed,
  storeSources,
  withoutSource,
} from './saved-sources.ts'

/** How the download of one article went. */
export interface ArticleDownloadStatus {
  state: 'ok' | 'error'
  mediaCount: number
  localThumbnailPath?: string
}

/** Everything that the window shows; it stays while the window is closed. */
export interface ScannerState {
  siteUrl: string
  topic: string
  sortBy: NewsSortOrder
  timeframe: string
  limit: number
  keywordFilter: string
  savedSources: SavedNewsSource[]
  rightsConfirmed: boolean
  work?: 'discovering' | 'downloading'
  progress?: NewsCrawlProgress
  result?: NewsDiscoveryResult
  selectedIds: ReadonlySet<string>
  resultSearch: string
  downloadStatusByUrl: ReadonlyMap<string, ArticleDownloadStatus>
}

const firstState = (): ScannerState => ({
  siteUrl: '',
  topic: 'cong-nghe',
  sortBy: 'latest',
  timeframe: '7d',
  limit: 20,
  keywordFilter: '',
  savedSources: loadSavedSourcesFromStorage(),
  rightsConfirmed: loadRightsConfirmed(),
  selectedIds: new Set(),
  resultSearch: '',
  downloadStatusByUrl: new Map(),
})

const STEPS_OF_A_SCAN = 5
/** Pictures of the first article that are read ahead. */
const PICTURES_AHEAD = 6
const ARTICLES_AT_ONCE = 5

const say = (vi: string, en: string) => createUiLang(useLumetraStore.getState().language).t(vi, en)
/** The short name of a topic in the studio's language. */
export const topicName = (id: string) =>
  say(
    getNewsTopicOption(id).shortLabel,
    NEWS_TOPIC_EN.get(id)?.shortLabel ?? getNewsTopicOption(id).shortLabel,
  )

function withProgress(state: ScannerState, progress: NewsCrawlProgress): ScannerState {
  const { itemResult } = progress
  const statuses = new Map(state.downloadStatusByUrl)
  if (itemResult?.url)
    statuses.set(itemResult.url, {
      state: itemResult.ok ? 'ok' : 'error',
      mediaCount: itemResult.mediaCount,
      localThumbnailPath: itemResult.localThumbnailPath ?? statuses.get(itemResult.url)?.localThumbnailPath,
    })
  return { ...state, downloadStatusByUrl: statuses, progress }
}

function statusesOf({ items }: BatchHarvestResult): Map<string, ArticleDownloadStatus> {
  const statuses = new Map<string, ArticleDownloadStatus>()
  for (const { url, ok, bundle } of items) {
    const assets = bundle?.assets ?? []
    const localThumbnailPath = assets.find(({ kind }) => kind === 'image')?.path
    statuses.set(url, { state: ok && bundle ? 'ok' : 'error', mediaCount: assets.length, localThumbnailPath })
  }
  return statuses
}

/** The stage shows the first article at once when its pictures are there already. */
function readPicturesAhead(bundle: SourceBundle | undefined): void {
  const pictures = bundle?.assets.filter(({ kind }) => kind === 'image').slice(0, PICTURES_AHEAD) ?? []
  for (const { path } of pictures) {
    window.lumetraApi.readImageDataUrl(path).then(
      (address) => address && useLumetraStore.getState().setImageDataUrl(path, address),
      // Whoever shows the picture asks for it again.
      () => {},
    )
  }
}

/** After a stop the progress goes on saying so; only its count moves. */
const inStoppingWords = (progress: NewsCrawlProgress): NewsCrawlProgress => ({
  ...progress,
  message: say('Đang dừng, chờ các bài đang tải xong...', 'Stopping, waiting for the articles under way...'),
  currentTitle: undefined,
})

/** The scanner's state and all that it can do; `onClose` closes its window. */
export function useNewsScanner(onClose: () => void) {
  const [state, setState] = useState(firstState)
  /** The user has stopped the work, which still finishes what is under way. */
  const isStopped = useRef(false)
  const change = (next: Partial<ScannerState>) => setState((now) => ({ ...now, ...next }))
  const toggleArticle = useCallback((id: string) => {
    setState((now) => {
      const selectedIds = new Set(now.selectedIds)
      if (!selectedIds.delete(id)) selectedIds.add(id)
      return { ...now, selectedIds }
    })
  }, [])
  const selectedArticles = (state.result?.articles ?? []).filter(({ id }) => state.selectedIds.has(id))

  /** Shows a request's own events while it runs: all runs of the back end share one channel. */
  const follow = async <Answer>(
    start: Pick<ScannerState, 'work' | 'progress'>,
    isOwn: (progress: NewsCrawlProgress) => boolean,
    request: () => Promise<Answer>,
    use: (answer: Answer) => void,
    explain: (reason: string) => void,
  ) => {
    isStopped.current = false
    change({ ...start, downloadStatusByUrl: new Map() })
    const endEvents = window.lumetraApi.onNewsCrawlProgress((progress) => {
      if (!isOwn(progress)) return
      const shown = isStopped.current ? inStoppingWords(progress) : progress
      setState((now) => withProgress(now, shown))
    })
    try {
      use(await request())
    } catch (error) {
      explain(errorText(error))
    } finally {
      endEvents()
      change({ work: undefined, progress: undefined })
    }
  }

  const setSources = (savedSources: SavedNewsSource[]) => {
    change({ savedSources })
    storeSources(savedSources)
  }

  const showResult = (result: NewsDiscoveryResult) => {
    const { ok, articles, siteName, note, errorMessage } = result
    change({ result, selectedIds: new Set(ok ? articles.map(({ id }) => id) : []) })
    if (!ok)
      tell(
        isStopped.current ? 'info' : 'error',
        errorMessage ?? 'Không quét được danh sách tin tức từ trang web này.',
        errorMessage ?? 'Unable to scan news articles from this website.',
      )
    else if (articles.length === 0)
      tell(
        'info',
        note ?? 'Không tìm thấy bài viết nào khớp bộ lọc.',
        note ?? 'No articles matched your filter.',
      )
    else {
      const topic = topicName(result.topic)
      tell(
        'success',
        `Đã quét được ${articles.length} bài từ ${siteName} (${topic}).`,
        `Discovered ${articles.length} articles from ${siteName} (${topic}).`,
      )
    }
  }

  const discover = async () => {
    const site = state.siteUrl.trim()
    if (state.work) return
    if (!site)
      return tell(
        'info',
        'Hãy nhập tên miền, đường dẫn chuyên mục hoặc RSS Feed hợp lệ bạn được phép sử dụng.',
        'Please enter a valid domain, section URL, or RSS feed you are authorized to use.',
      )
    if (!state.rightsConfirmed)
      return tell(
        'info',
        'Vui lòng tích xác nhận quyền sử dụng hợp pháp nguồn nội dung trước khi quét.',
        'Please confirm you have lawful rights to use content from this source before scanning.',
      )
    const { topic, sortBy, timeframe, limit } = state
    const keywordFilter = state.keywordFilter.trim()
    const message = say(`Đang bắt đầu quét ${site}...`, `Scanning ${site}...`)
    await follow(
      {
        work: 'discovering',
        progress: { phase: 'discovering', completed: 0, total: STEPS_OF_A_SCAN, message },
      },
      ({ phase }) => phase === 'discovering',
      () =>
        window.lumetraApi.discoverWebsiteArticles({
          siteUrl: site,
          topic,
          sortBy,
          timeframe,
          limit,
          ...(keywordFilter && { keywordFilter }),
        }),
      showResult,
      (reason) => tell('error', `Lỗi quét tin web: ${reason}`, `Web scan error: ${reason}`),
    )
  }

  const queue = (articles: readonly DiscoveredArticle[], bundles = new Map<string, SourceBundle>()) =>
    useLumetraStore.getState().addBatchHarvestedArticles(
      articles.map(({ url, title, summary, thumbnailUrl }) => ({
        article: { url, title, summary, thumbnailUrl },
        bundle: bundles.get(url),
      })),
    ).addedCount

  const queueLinksOnly = () => {
    if (selectedArticles.length === 0) return
    const added = queue(selectedArticles)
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
    onClose()
  }

  const queueDownloads = (answer: BatchHarvestResult) => {
    change({ downloadStatusByUrl: statusesOf(answer) })
    const bundles = new Map(
      answer.items.flatMap(({ url, ok, bundle }) => (ok && bundle ? [[url, bundle] as const] : [])),
    )
    // What a stop has left out stays ticked in the window; a failed article is fetched again when its video is made.
    const articles = selectedArticles.filter(({ url }) => !answer.cancelled || bundles.has(url))
    const [first] = articles
    if (!first) return tell('info', 'Đã hủy tải danh sách bài báo.', 'Article batch download cancelled.')
    const added = queue(articles, bundles)
    readPicturesAhead(bundles.get(first.url))
    const { successCount, totalRequested } = answer
    const media = [...bundles.values()].reduce((sum, { assets }) => sum + assets.length, 0)
    tell(
      successCount > 0 ? 'success' : 'info',
      `Đã tải xong ${successCount}/${totalRequested} bài (${media} ảnh/video) và nạp ${added} bài vào Hàng Loạt sẵn sàng làm video!`,
      `Downloaded ${successCount}/${totalRequested} articles (${media} media) and queued ${added} items!`,
    )
    onClose()
  }

  const downloadAndQueue = async () => {
    const total = selectedArticles.length
    if (total === 0 || state.work) return
    const addresses = new Set(selectedArticles.map(({ url }) => url))
    const message = say(
      `Đang tải toàn bộ nội dung & hình ảnh của ${total} bài báo...`,
      `Downloading full text & media for ${total} articles...`,
    )
    await follow(
      { work: 'downloading', progress: { phase: 'downloading', completed: 0, total, message } },
      ({ phase, currentUrl }) => phase !== 'discovering' && addresses.has(currentUrl ?? ''),
      () =>
        window.lumetraApi.batchHarvestArticles({
          articles: selectedArticles.map(({ url, title, summary, thumbnailUrl }) => ({
            url,
            title,
            summary,
            thumbnailUrl,
          })),
          autoScanOcr: useLumetraStore.getState().autoOcrOnHarvest,
          enrichRelatedWeb: false,
          concurrency: ARTICLES_AT_ONCE,
        }),
      queueDownloads,
      (reason) => tell('error', `Lỗi tải hàng loạt bài báo: ${reason}`, `Batch download error: ${reason}`),
    )
  }

  return {
    state,
    change,
    selectedArticles,
    discover,
    queueLinksOnly,
    downloadAndQueue,

    /** Asks the work to end; what it has by then is still taken. */
    stop() {
      isStopped.current = true
      setState((now) => ({ ...now, progress: now.progress && inStoppingWords(now.progress) }))
      window.lumetraApi.cancelNewsCrawl().catch((error) => tell('error', errorText(error)))
    },

    confirmRights(rightsConfirmed: boolean) {
      change({ rightsConfirmed })
      storeRightsConfirmed(rightsConfirmed)
    },

    /** Saves the typed source, or forgets it when it is saved already. */
    toggleSaved() {
      const source = normalizeSavedSource(state.siteUrl)
      if (!source)
        return tell(
          'info',
          'Hãy nhập tên miền hoặc link RSS hợp lệ (VD: baocuaban.example/rss) trước khi lưu.',
          'Please enter a valid website domain or RSS URL before saving.',
        )
      const { domain, label } = source
      const others = withoutSource(state.savedSources, domain)
      if (state.savedSources.some((saved) => isSameSource(saved, domain))) {
        setSources(others)
        tell('info', `Đã bỏ lưu nguồn "${label}".`, `Removed "${label}" from saved sources.`)
      } else {
        setSources([source, ...others].slice(0, MAX_SAVED_SOURCES))
        tell('success', `Đã lưu "${label}" vào Nguồn của tôi.`, `Saved "${label}" to My Sources.`)
      }
    },

    removeSource: (domain: string) => setSources(withoutSource(state.savedSources, domain)),

    chooseOutlet({ domain, supportedTopics, defaultTopic }: InternationalNewsSource) {
      change({ siteUrl: domain, topic: supportedTopics.includes(state.topic) ? state.topic : defaultTopic })
    },

    toggleArticle,
  }
}

export type NewsScanner = ReturnType<typeof useNewsScanner>
