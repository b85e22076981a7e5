import { describeMissingPhotos, errorText, type SourceBundle } from '../../shared/index.ts'
import { describeHarvest, readArticleTexts, useLumetraStore } from '../store/index.ts'
import { harvestAddress } from './harvest-address.ts'
import { inAskedArticles, rememberAskedPlace } from './late-articles.ts'
import { whileRunning } from './running-work.ts'
import { Stopped } from './stopping.ts'

export interface HarvestPreviewOptions {
  /** Read instead of the studio's own address. */
  urlOverride?: string
  /** Shows failures only. */
  silent?: boolean
  /** The queue job that gets what is found. */
  targetJobId?: string
  /** What is found is an article of its own, also when the videos are on the screen. */
  isNewArticle?: boolean
}

export interface HarvestPreviewOutcome {
  ok: boolean
  message: string
  /** The project that has what was found. */
  projectId?: string
}

const PROJECT_GONE = 'Đã bỏ qua dữ liệu vừa tải vì mục của nó không còn.'

const countOf = (bundle: SourceBundle, kind: 'image' | 'video') =>
  bundle.assets.filter((asset) => asset.kind === kind).length

function summarize(bundle: SourceBundle): string {
  const videos = countOf(bundle, 'video')
  const counts = `${bundle.cleanBodyText.length} ký tự · ${countOf(bundle, 'image')} ảnh${videos ? ` · ${videos} video` : ''}`
  // The name comes as the video shows it, "NGUỒN: BÁO VÙNG CAO".
  const site = bundle.siteName?.replace(/^NGUỒN:\s*/i, '') || 'báo điện tử'
  const missing = describeMissingPhotos(bundle)
  return `Đã tải bài gốc (${counts}) từ ${site}.${missing ? ` ${missing.vi}` : ''}`
}

/** Reads one address and puts what it holds into the studio or into a queue job, without writing a script. */
export async function executeHarvestOnlyPreview({
  urlOverride,
  silent = false,
  targetJobId,
  isNewArticle = false,
}: HarvestPreviewOptions = {}): Promise<HarvestPreviewOutcome> {
  const studio = useLumetraStore.getState()
  const { sourceUrl, autoOcrOnHarvest, setStatusToast, holdProject } = studio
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
  const isVideo = studio.inputSourceMode === 'video' && !isNewArticle
  const asked = rememberAskedPlace()
  const target = targetJobId ?? (isVideo ? holdProject() : '')
  const before = targetJobId ? readArticleTexts(studio, targetJobId) : undefined

  /** Puts the harvest where it belongs; answers its project, or nothing when that is gone. */
  function file(bundle: SourceBundle): string | undefined {
    const { runOnProject } = useLumetraStore
    if (targetJobId)
      return runOnProject(targetJobId, 'updateQueueJobHarvestedBundle', targetJobId, bundle, before)
        ? targetJobId
        : undefined
    if (isVideo)
      return runOnProject(target, 'takeVideoSource', bundle, describeHarvest(bundle, url))
        ? target
        : undefined
    return inAskedArticles(asked, (run, opens) => run('upsertHarvestedArticleInQueue', bundle, { opens }))
  }

  return whileRunning(target ? 'reading' : 'links', target, async () => {
    try {
      if (!silent) {
        const message = isVideo
          ? 'Đang tải và tách khung hình từ video nguồn...'
          : 'Đang thu thập nội dung bài báo gốc, ngày đăng và ảnh/video...'
        setStatusToast({ kind: 'info', message })
      }
      const bundle = await harvestAddress({
        url,
        autoScanOcr: isVideo && autoOcrOnHarvest,
        enrichRelatedWeb: false,
        preferVideo: isVideo,
      })
      if (!bundle.ok) return fail(bundle.errorMessage || 'Không thể tải nội dung từ đường dẫn đã nhập.')
      const projectId = file(bundle)
      if (projectId === undefined) return fail(PROJECT_GONE)
      const message = summarize(bundle)
      if (!silent) setStatusToast({ kind: bundle.missingPhotoCount ? 'info' : 'success', message })
      return { ok: true, message, projectId }
    } catch (error) {
      if (!(error instanceof Stopped)) return fail(errorText(error))
      return { ok: false, message: useLumetraStore.getState().statusToast?.message ?? '' }
    }
  })
}
