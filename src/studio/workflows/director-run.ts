import {
  analyzeEditorialStrategy,
  type DirectorRequest,
  type DirectorResult,
  errorText,
  hasAnyVisualBackgroundSource,
  isNarrated,
  OFFLINE_MODEL,
} from '../../shared/index.ts'
import { type StudioState, useLumetraStore } from '../store/index.ts'
import { MOVED_ON } from './harvest-preview.ts'
import { rememberPlace } from './place.ts'
import { gatherScriptMaterial, type ScriptMaterial } from './script-material.ts'
import { computeSourceSignature } from './source-signature.ts'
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

interface Wishes {
  enrichWebImages: boolean
  isSmart: boolean
}

const narrationModeOf = (studio: StudioState) =>
  studio.inputSourceMode === 'video' ? studio.videoNarrationMode : 'full_commentary'

/** Lets the planner set length and narration by what there is to show. */
function followPlanner(studio: StudioState, material: ScriptMaterial, wishes: Wishes): void {
  if (!wishes.isSmart || !material.assets.length) return
  const isVideo = studio.inputSourceMode === 'video'
  const plan = analyzeEditorialStrategy({
    inputSourceMode: studio.inputSourceMode,
    assets: material.assets,
    articleCharCount: material.body.length || studio.topicPrompt.trim().length,
    currentNarrationMode: narrationModeOf(studio),
    currentDurationPreset: studio.targetDurationPreset,
    currentCustomDurationSec: studio.customDurationSec,
    enrichWebImages: wishes.enrichWebImages,
  })
  if (plan.tier === 'empty') return
  const playsOriginal = isVideo && plan.recommendedNarrationMode === 'hook_then_original'
  // The studio's own choice is no step that the user could take back.
  useLumetraStore.setState({
    ...(isVideo && { videoNarrationMode: plan.recommendedNarrationMode }),
    targetDurationPreset: plan.recommendedDurationPreset,
    customDurationSec: plan.recommendedDurationSec,
    subtitleConfig: { ...studio.subtitleConfig, enabled: plan.recommendedSubtitlesEnabled },
    ...(playsOriginal && {
      newsVisualConfig: {
        ...studio.newsVisualConfig,
        hookLayout: 'full_bleed_fade',
        bodyDisplayMode: 'clean_subtitles',
      },
    }),
  })
}

function buildDirectorRequest(
  studio: StudioState,
  material: ScriptMaterial,
  { enrichWebImages, isSmart }: Wishes,
): DirectorRequest {
  const sourceUrl = studio.sourceUrl.trim()
  const topicOrOffer = studio.topicPrompt.trim()
  return {
    mode: studio.mode,
    inputSourceMode: studio.inputSourceMode,
    commentaryStyle: studio.commentaryStyle,
    targetLanguage: studio.targetLanguage,
    viralFormula: studio.viralFormula,
    videoNarrationMode: narrationModeOf(studio),
    smartEditorialAuto: isSmart,
    targetDurationPreset: studio.targetDurationPreset,
    customDurationSec: studio.customDurationSec,
    autoCtaEnding: studio.autoCtaEnding,
    templateId: studio.selectedTemplateId,
    modelChoice: studio.geminiModel,
    ...(sourceUrl && { sourceUrl }),
    ...(topicOrOffer && { topicOrOffer }),
    ...(material.title && { articleTitle: material.title }),
    ...(material.body && { articleBodyText: material.body }),
    ...(material.siteName && { siteName: material.siteName }),
    ...(material.publishedDateText && { publishedDateText: material.publishedDateText }),
    assets: material.assets,
    enrichWebImages,
  }
}

/** Gives a project that shows nothing, or clips in their own shape, a backdrop; answers whether it showed nothing. */
function ensureBackdrop(): boolean {
  const studio = useLumetraStore.getState()
  const { scenes, customOverlay, inputSourceMode } = studio
  const showsNothing = inputSourceMode === 'article' && !scenes.some((scene) => scene.mediaPath)
  const playsClips =
    studio.smartEditorialAuto &&
    inputSourceMode === 'video' &&
    studio.videoNarrationMode === 'hook_then_original' &&
    scenes.some((scene) => scene.isSoundbite)
  if (!(showsNothing || playsClips) || hasAnyVisualBackgroundSource(customOverlay)) return false
  studio.updateCustomBackground({
    mode: 'preset_deck',
    presetId: customOverlay.background.presetId || 'bg_01_breaking_crimson_globe',
    fadeEnabled: true,
    solidBottomPercent: 18,
    fadeReachPercent: 46,
  })
  return showsNothing
}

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
    const { material, trouble } = await gatherScriptMaterial(start, isSamePlace, scansText)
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
    if (isArticle) material.assets = material.assets.filter((asset) => asset.kind === 'image')
    const wishes: Wishes = {
      enrichWebImages: options.forceEnrichWeb ?? (isArticle && live.enrichRelatedMedia),
      isSmart: !options.respectManualDuration && live.smartEditorialAuto,
    }
    followPlanner(live, material, wishes)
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
    const written = describeScript(result, ensureBackdrop())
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
