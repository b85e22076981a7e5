import { errorText, type HarvestedPreview, type SourceBundle } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'

export interface HarvestPreviewOptions {
  /** Read instead of the studio's own address. */
  urlOverride?: string
  /** Shows failures only. */
  silent?: boolean
  /** The queue job that gets what is found. */
  targetJobId?: string
}

export interface HarvestPreviewOutcome {
  ok: boolean
  message: string
}

/** The end of a run whose user has gone elsewhere. */
export const MOVED_ON = 'Đã hủy cập nhật vì bạn vừa chuyển sang mục khác.'

const countOf = (bundle: SourceBundle, kind: 'image' | 'video') =>
  bundle.assets.filter((asset) => asset.kind === kind).length

/** What the studio remembers and shows of a harvest. */
export function describeHarvest(bundle: SourceBundle, askedAddress: string): HarvestedPreview {
  return {
    url: bundle.sourceUrl,
    title: bundle.title || askedAddress,
    siteName: bundle.siteName || 'BÁO ĐIỆN TỬ',
    publishedDateText: bundle.publishedDateText || '',
    charCount: bundle.cleanBodyText?.length ?? 0,
    imageCount: countOf(bundle, 'image'),
    videoCount: countOf(bundle, 'video'),
    relatedCount: bundle.relatedArticlesCount || 0,
  }
}

/** Puts a harvest into the video project on screen. */
function addToVideoProject(bundle: SourceBundle, askedAddress: string): void {
  const studio = useLumetraStore.getState()
  if (studio.isDemoProject && bundle.title) studio.setProjectTitle([...bundle.title].slice(0, 72).join(''))
  if (bundle.assets.length) studio.addAssets(bundle.assets)
  if (bundle.siteName) studio.updateBrandKit({ sourceLabel: bundle.siteName })
  if (bundle.publishedDateText) studio.updateBrandKit({ dateBadgeText: bundle.publishedDateText })
  studio.setHarvestedPreview(describeHarvest(bundle, askedAddress))
}

function summarize(bundle: SourceBundle): string {
  const videos = countOf(bundle, 'video')
  const counts = `${bundle.cleanBodyText.length} ký tự · ${countOf(bundle, 'image')} ảnh${videos ? ` · ${videos} video` : ''}`
  // The name comes as the video shows it, "NGUỒN: BÁO VÙNG CAO".
  const site = bundle.siteName?.replace(/^NGUỒN:\s*/i, '') || 'báo điện tử'
  return `Đã tải bài gốc (${counts}) từ ${site}.`
}

/** Reads one address and puts what it holds into the studio or into a queue job, without writing a script. */
export async function executeHarvestOnlyPreview({
  urlOverride,
  silent = false,
  targetJobId,
}: HarvestPreviewOptions = {}): Promise<HarvestPreviewOutcome> {
  const {
    sourceUrl,
    inputSourceMode: mode,
    autoOcrOnHarvest,
    setAnalyzing,
    setStatusToast,
  } = useLumetraStore.getState()
  const fail = (message: string): HarvestPreviewOutcome => {
    setStatusToast({ kind: 'error', message })
    return { ok: false, message }
  }
  const url = (urlOverride ?? sourceUrl).trim()
  if (!url) {
    const message = 'Vui lòng dán link bài báo hoặc video trước khi tải dữ liệu.'
    if (!silent) setStatusToast({ kind: 'info', message })
    return { ok: false, message }
  }
  const isVideo = mode === 'video'
  setAnalyzing(true)
  try {
    if (!silent) {
      const message = isVideo
        ? 'Đang tải và tách khung hình từ video nguồn...'
        : 'Đang thu thập nội dung bài báo gốc, ngày đăng và ảnh/video...'
      setStatusToast({ kind: 'info', message })
    }
    const bundle = await window.lumetraApi.harvestSourceFromUrl({
      url,
      autoScanOcr: isVideo && autoOcrOnHarvest,
      enrichRelatedWeb: false,
      preferVideo: isVideo,
    })
    if (!bundle.ok) return fail(bundle.errorMessage || 'Không thể tải nội dung từ đường dẫn đã nhập.')

    const studio = useLumetraStore.getState()
    if (targetJobId) studio.updateQueueJobHarvestedBundle(targetJobId, bundle)
    else if (studio.inputSourceMode !== mode) return { ok: false, message: MOVED_ON }
    else if (isVideo) addToVideoProject(bundle, url)
    else studio.upsertHarvestedArticleInQueue(bundle)
    const message = summarize(bundle)
    if (!silent) setStatusToast({ kind: 'success', message })
    return { ok: true, message }
  } catch (error) {
    return fail(errorText(error))
  } finally {
    useLumetraStore.getState().setAnalyzing(false)
  }
}
