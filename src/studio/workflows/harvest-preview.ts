import { errorText, type HarvestedPreview, type SourceBundle } from '../../shared/index.ts'
import { readArticleTexts, useLumetraStore } from '../store/index.ts'
import { inArticles } from './in-articles.ts'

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

const PROJECT_GONE = 'Đã bỏ qua dữ liệu vừa tải vì mục của nó không còn.'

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

/** Puts a harvest into the video project for which it was made; answers false when that is gone. */
function addToVideoProject(projectId: string, bundle: SourceBundle, askedAddress: string): boolean {
  const { runOnProject } = useLumetraStore
  const project = useLumetraStore.getState().getProject(projectId)
  if (!project) return false
  if (project.isDemoProject && bundle.title) {
    runOnProject(projectId, 'setProjectTitle', [...bundle.title].slice(0, 72).join(''))
  }
  if (bundle.assets.length) runOnProject(projectId, 'addAssets', bundle.assets)
  runOnProject(projectId, 'creditProject', bundle)
  return runOnProject(projectId, 'setHarvestedPreview', describeHarvest(bundle, askedAddress))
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
    holdProject,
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
  const projectId = isVideo ? holdProject() : ''
  const before = targetJobId ? readArticleTexts(useLumetraStore.getState(), targetJobId) : undefined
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
    if (targetJobId) studio.updateQueueJobHarvestedBundle(targetJobId, bundle, before)
    else if (!isVideo) inArticles(() => studio.upsertHarvestedArticleInQueue(bundle))
    else if (!addToVideoProject(projectId, bundle, url)) return fail(PROJECT_GONE)
    const message = summarize(bundle)
    if (!silent) setStatusToast({ kind: 'success', message })
    return { ok: true, message }
  } catch (error) {
    return fail(errorText(error))
  } finally {
    useLumetraStore.getState().setAnalyzing(false)
  }
}
