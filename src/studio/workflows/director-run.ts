import {
  buildDirectorRequest,
  computeSourceSignature,
  type DirectorResult,
  ensureBackdrop,
  errorText,
  findUnreadAddress,
  followPlanner,
  gatherScriptMaterial,
  hasAnyVisualBackgroundSource,
  isNarrated,
  OFFLINE_MODEL,
  type ScriptWishes,
  showsNothing,
} from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { describeHarvest, MOVED_ON } from './harvest-preview.ts'
import { rememberPlace } from './place.ts'
import { synthesizeAllStudioVoices } from './voicing.ts'

export interface DirectorRunOptions {
  silent?: boolean
  /** Overrides the studio's setting. */
  autoOcrOnHarvest?: boolean
  /** Voices the scenes as soon as they are written. */
  autoSynthesizeVoice?: boolean
  /** Keeps length and narration as the user set them. */
  respectManualDuration?: boolean
  /** Overrides whether pictures from the web may join. */
  forceEnrichWeb?: boolean
}

export interface DirectorRunOutcome {
  ok: boolean
  message: string
  result?: DirectorResult
  /** False when the voicing that followed did not fully succeed. */
  voiceOk?: boolean
}

interface ScriptMessage {
  kind: 'info' | 'success' | 'error'
  message: string
}

const NO_SOURCE = 'Vui lòng nhập Link Bài Báo / Video, Chủ đề hoặc nạp ảnh/video trước khi AI dựng kịch bản.'
const SCRIPT_CAME_LATE = 'Đã bỏ qua kịch bản cũ vì bạn vừa chuyển sang mục khác.'

function describeScript(result: DirectorResult, hasNewBackdrop: boolean): ScriptMessage {
  const { usedModel, warningMessage, scenes } = result
  const enriched = result.enrichedAssets?.length ?? 0
  const backdrop = hasNewBackdrop ? ' Bài báo không có ảnh — đã tự bật Nền Studio Lumetra.' : ''
  if (warningMessage) {
    const pictures = enriched ? `, tự bổ sung ${enriched} ảnh web` : ''
    const message = `${warningMessage} (Đã dựng ${scenes.length} phân cảnh${pictures}).${backdrop}`
    return { kind: 'info', message }
  }
  const message = enriched
    ? `Đã dựng ${scenes.length} cảnh (${usedModel}, +${enriched} ảnh web).`
    : `Đã dựng xong ${scenes.length} phân cảnh (${usedModel}).`
  return { kind: 'success', message: message + backdrop }
}

/** Voices a script that was just written; null when it has nothing to say. */
async function voiceScript(silent: boolean): Promise<(ScriptMessage & { ok: boolean }) | null> {
  const { scenes, setStatusToast, setAnalyzing } = useLumetraStore.getState()
  const spoken = scenes.filter(isNarrated).length
  if (!spoken) return null
  if (!silent) {
    const message = `Đã viết xong ${scenes.length} cảnh — đang tự động tạo giọng đọc (${spoken} cảnh)...`
    setStatusToast({ kind: 'info', message })
  }
  setAnalyzing(false)
  const voices = await synthesizeAllStudioVoices({ silent: true })
  const counts = `${voices.succeededCount}/${voices.totalCount}`
  if (voices.ok && voices.otherVoices) {
    const message = `Đã tạo xong ${scenes.length} cảnh kịch bản & ${counts} giọng đọc. ${voices.otherVoices.vi}`
    return { ok: true, kind: 'info', message }
  }
  if (voices.ok) {
    const message = `Đã tạo xong ${scenes.length} cảnh kịch bản & ${counts} giọng đọc! Bấm biểu tượng Kịch Bản để xem/sửa.`
    return { ok: true, kind: 'success', message }
  }
  const reason = voices.firstError || 'Kiểm tra kết nối mạng / Voice'
  return {
    ok: false,
    kind: voices.succeededCount > 0 ? 'info' : 'error',
    message: `Đã tạo ${scenes.length} cảnh kịch bản, nhưng lỗi tạo giọng (${counts}): ${reason}`,
  }
}

/** The road from a source to a scene list, and on to its voices. It never overwrites a project opened meanwhile. */
export async function executeFullStudioDirector(
  options: DirectorRunOptions = {},
): Promise<DirectorRunOutcome> {
  const { silent = false } = options
  const start = useLumetraStore.getState()
  const { setStatusToast, setAnalyzing } = start
  const address = start.sourceUrl.trim()
  const topic = start.topicPrompt.trim()
  const fail = (message: string): DirectorRunOutcome => {
    setStatusToast({ kind: 'error', message })
    return { ok: false, message }
  }
  if (!address && !topic && !start.assets.length) {
    return silent ? { ok: false, message: NO_SOURCE } : fail(NO_SOURCE)
  }
  const isSamePlace = rememberPlace()
  setAnalyzing(true)
  try {
    const message = address
      ? 'Đang thu thập nội dung & ảnh từ link để AI biên kịch...'
      : 'Đang gọi AI Director biên tập kịch bản & phân bổ khung hình...'
    setStatusToast({ kind: 'info', message })

    const scansText =
      start.inputSourceMode === 'video' && (options.autoOcrOnHarvest ?? start.autoOcrOnHarvest)
    const job = start.queue.find(({ id }) => id === start.activeQueueJobId)
    const unread = findUnreadAddress(start, job)
    const harvest = unread
      ? await window.lumetraApi.harvestSourceFromUrl({
          url: unread,
          autoScanOcr: scansText,
          enrichRelatedWeb: false,
          preferVideo: start.inputSourceMode === 'video',
        })
      : undefined
    const isRead = harvest?.ok === true
    if (isRead) {
      const now = useLumetraStore.getState()
      // The job keeps what was read for it, also when another one is open by now.
      if (job) now.updateQueueJobHarvestedBundle(job.id, harvest)
      if (isSamePlace()) now.setHarvestedPreview(describeHarvest(harvest, address))
    }
    const material = gatherScriptMaterial(start, job, isRead ? harvest : undefined)
    const trouble = harvest && !isRead ? (harvest.errorMessage ?? '') : undefined
    if (!isSamePlace()) return { ok: false, message: MOVED_ON }
    if (trouble !== undefined && !topic && !material.assets.length) {
      return fail(trouble || 'Không thể thu thập bài viết từ link đã dán.')
    }
    if (trouble) {
      setStatusToast({
        kind: 'info',
        message: `${trouble} — AI đang tiếp tục từ tóm tắt & tư liệu sẵn có.`,
      })
    }

    const live = useLumetraStore.getState()
    const isArticle = live.inputSourceMode === 'article'
    const wishes: ScriptWishes = {
      enrichWebImages: options.forceEnrichWeb ?? (isArticle && live.enrichRelatedMedia),
      isSmart: !options.respectManualDuration && live.smartEditorialAuto,
    }
    useLumetraStore.setState(followPlanner(live, material, wishes))
    // The address that was read counts, also when another one has been typed since.
    const asked = { ...useLumetraStore.getState(), sourceUrl: address }
    const analyzedSignature = computeSourceSignature(asked)
    const result = await window.lumetraApi.generateDirectorScript(
      buildDirectorRequest(asked, material, wishes),
    )
    if (!isSamePlace()) return { ok: false, message: SCRIPT_CAME_LATE }
    if (!result.ok || !result.scenes?.length) {
      return fail(result.errorMessage || 'AI Director không trả về cảnh hợp lệ.')
    }

    // Nobody watched the clip, so its own name tells more than a title that fits every clip.
    const isUnnamed = !address && !topic && !material.title && result.usedModel === OFFLINE_MODEL
    useLumetraStore.getState().applyDirectorResult({
      result: isUnnamed ? { ...result, projectTitle: '' } : result,
      newAssets: material.harvested,
      newDelogoRegions: material.delogoRegions,
      replaceAutoWebAssets: address !== '' || topic !== '',
      analyzedUrl: address,
      analyzedSignature,
    })
    const present = useLumetraStore.getState()
    const hasBackdrop = hasAnyVisualBackgroundSource(present.customOverlay)
    useLumetraStore.setState(ensureBackdrop(present))
    const written = describeScript(result, showsNothing(present) && !hasBackdrop)
    const voiced = options.autoSynthesizeVoice ? await voiceScript(silent) : null
    if (!isSamePlace()) return { ok: false, message: MOVED_ON }
    useLumetraStore.getState().syncActiveStudioToQueueJob()
    const final = voiced ?? written
    if (!silent) setStatusToast({ kind: final.kind, message: final.message })
    return { ok: true, message: final.message, result, voiceOk: voiced?.ok ?? true }
  } catch (error) {
    return fail(errorText(error))
  } finally {
    const { setOcrProgress } = useLumetraStore.getState()
    setAnalyzing(false)
    setOcrProgress(null, 0)
  }
}
