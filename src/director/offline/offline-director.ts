import {
  autoHighlightHeadline,
  clamp,
  type DirectorRequest,
  type DirectorResult,
  detectSourceNeedsTranslation,
  getCommentaryStyleById,
  getLanguageSpec,
  getTemplateById,
  headlineFromLine,
  type MediaAsset,
  OFFLINE_MODEL,
  OFFLINE_RED_X_TRIGGER_RE,
  type Scene,
  showing,
  splitSentences,
} from '../../shared/index.ts'
import { cannedTextsFor, commentaryLabel, isCanned } from '../canned/index.ts'
import { buildHookThenOriginalScenes, buildOfflineHookThenOriginalText } from '../hook-scenes.ts'
import { estimateSpeechSeconds, resolveEffectiveTargetDuration } from '../length-plan.ts'
import { normalizeVideoSceneTimestamps } from '../media/clip-times.ts'
import { buildPictureQuery } from '../media/picture-query.ts'
import { sceneMediaOf, secondMediumShown, usableClips } from '../media/scene-media.ts'
import { assignSingleAssetMotionVariety, resolveSceneMotion } from '../media/scene-motion.ts'
import { uniqueTime } from '../scene-ids.ts'
import { appendAutoCtaSentence } from '../texts/closing-call.ts'
import { cleanBodyLines, shortenTitle } from '../texts/headline-text.ts'
import { requestTitleOf } from '../texts/request-title.ts'
import { normalizeSpokenForLanguage } from '../texts/spoken-text.ts'
import { joinWarnings, WARNINGS } from '../warnings.ts'
import { buildOfflineChunks } from './offline-chunks.ts'

const SCENE_ID_PREFIX = 'scene-off-'
const SHORTEST_SENTENCE_CHARS = 16
const MOST_SCENES_FOR_MEDIA = 18

interface OfflineScript {
  request: Partial<DirectorRequest>
  language: string
  /** What the request is about; empty when it doesn't say. */
  subject: string
  title: string
  media: readonly MediaAsset[]
  idPrefix: string
}

/** A whole script without a model, whatever the request holds; it never fails and waits for nothing. */
export function buildOfflineDirectorScript(
  request: Partial<DirectorRequest>,
  warning?: string,
): DirectorResult {
  const spec = getLanguageSpec(request.targetLanguage)
  const language = spec.code
  const isVideo = request.inputSourceMode === 'video'
  const subject = requestTitleOf(request)
  const title = subject || fallbackTitle(request, language)
  const media = sceneMediaOf(request)
  const clips = usableClips(media)
  const lines = cleanBodyLines(
    request.articleBodyText?.trim() ? request.articleBodyText : request.topicOrOffer,
  )
  // A line that ends in a colon is a heading or announces a list; alone it says nothing.
  const sentences = lines
    .flatMap(splitSentences)
    .filter((text) => text.length >= SHORTEST_SENTENCE_CHARS && !text.endsWith(':'))
  const script: OfflineScript = {
    request,
    language,
    subject,
    title,
    media,
    idPrefix: SCENE_ID_PREFIX + uniqueTime(),
  }

  const wantsHook = isVideo && request.videoNarrationMode === 'hook_then_original'
  const playsOriginal = wantsHook && clips.length > 0
  const sourceText = [request.articleTitle, ...lines].join(' ')
  const warningMessage = joinWarnings(
    warning,
    wantsHook && !playsOriginal && WARNINGS.noClipOffline,
    detectSourceNeedsTranslation(sourceText, language).needsTranslation && WARNINGS.notTranslated,
  )
  return {
    ok: true,
    usedModel: OFFLINE_MODEL,
    projectTitle: shortenTitle(title),
    suggestedSourceLabel: request.siteName?.trim() || fallbackSourceLabel(request, language),
    suggestedDateBadge: request.publishedDateText?.trim() || `${spec.defaultDatePrefix} ${today()}`,
    scenes: playsOriginal ? hookScenes(script, clips, sentences[0]) : narratedScenes(script, sentences),
    ...(warningMessage ? { warningMessage } : {}),
  }
}

function hookScenes(script: OfflineScript, clips: readonly MediaAsset[], firstSentence?: string): Scene[] {
  const { request, subject, title, language, idPrefix } = script
  return buildHookThenOriginalScenes({
    payload: request,
    videoAssets: clips,
    rawTitle: title,
    hookHeadlineRaw: title,
    hookSpokenRaw: buildOfflineHookThenOriginalText(
      request.commentaryStyle,
      subject,
      firstSentence,
      language,
    ),
    imageSearchQuery: title,
    idPrefix,
  })
}

function narratedScenes(script: OfflineScript, sentences: readonly string[]): Scene[] {
  const { request, subject, title, language, media } = script
  const isVideo = request.inputSourceMode === 'video'
  const { sceneCount, wordsPerSceneMax } = resolveEffectiveTargetDuration(request)
  const chunks = buildOfflineChunks({
    title,
    // The title of a pasted text is only the beginning of its first sentence.
    speaksTitle: !isVideo && !(sentences[0]?.startsWith(title) && !request.articleTitle?.trim()),
    subject,
    sentences,
    isVideo,
    mode: request.mode,
    styleId: request.commentaryStyle,
    language,
    sceneTarget:
      isVideo && media.length > 1
        ? Math.min(MOST_SCENES_FOR_MEDIA, Math.max(sceneCount, media.length))
        : sceneCount,
    wordCap: clamp(wordsPerSceneMax + 4, 18, 36),
    leavesRoomForCall: request.autoCtaEnding === true,
    clipCount: isVideo ? Math.min(MOST_SCENES_FOR_MEDIA, media.length) : 0,
  })
  if (request.autoCtaEnding === true) chunks.push(appendAutoCtaSentence(chunks.pop(), request.mode, language))

  const scenes = chunks.map((chunk, index) => buildOfflineScene(script, chunk, index))
  const timed = normalizeVideoSceneTimestamps(scenes, media)
  return request.enrichWebImages === false
    ? assignSingleAssetMotionVariety(timed, media, request.templateId ?? '')
    : timed
}

function buildOfflineScene(script: OfflineScript, chunk: string, index: number): Scene {
  const { request, title, language, media, idPrefix } = script
  const templateId = request.templateId ?? ''
  const phase = index === 0 ? 'hook' : 'body'
  const primary = media[index % media.length]
  const secondary = secondMediumShown(templateId, media, index + 1)
  const ttsSpokenText = normalizeSpokenForLanguage(chunk, language)
  const estimatedDurationSec = estimateSpeechSeconds(ttsSpokenText, language)
  return {
    id: `${idPrefix}-${index}`,
    index,
    phase,
    displayHeadline: index === 0 ? autoHighlightHeadline(title, language) : headlineFromLine(chunk, language),
    ttsSpokenText,
    imageSearchQuery: buildPictureQuery(title, index === 0 || isCanned(chunk, language) ? undefined : chunk),
    ...showing(primary),
    secondaryMediaAssetId: secondary?.id,
    secondaryMediaPath: secondary?.path,
    motionStyle: resolveSceneMotion(primary, secondary, templateId, phase),
    inSec: 0,
    outSec: primary?.kind === 'video' && primary.duration > 0 ? primary.duration : estimatedDurationSec,
    estimatedDurationSec,
    isSoundbite: false,
    bgVideoVolumePercent: 0,
    safetyRedX:
      index === 1 &&
      getTemplateById(templateId).supportsRedXSafety &&
      OFFLINE_RED_X_TRIGGER_RE.test(`${title} ${chunk}`),
  }
}

function fallbackTitle(request: Partial<DirectorRequest>, language: string): string {
  const texts = cannedTextsFor(language)
  const { defaultBreakingTag } = getLanguageSpec(language)
  if (request.inputSourceMode === 'video') {
    if (language !== 'vi-VN') return `${defaultBreakingTag} VIDEO UPDATE`
    return `Video ${getCommentaryStyleById(request.commentaryStyle).label.toLocaleUpperCase('vi-VN')}`
  }
  if (request.mode === 'sales') return texts.salesTitle
  return language === 'vi-VN' ? texts.newsTitle : `${defaultBreakingTag} UPDATE`
}

function fallbackSourceLabel(request: Partial<DirectorRequest>, language: string): string {
  const texts = cannedTextsFor(language)
  const { defaultSourcePrefix } = getLanguageSpec(language)
  if (request.inputSourceMode === 'video')
    return language === 'vi-VN'
      ? commentaryLabel(getCommentaryStyleById(request.commentaryStyle), language)
      : `${defaultSourcePrefix} VIDEO`
  if (request.mode === 'sales') return texts.buyNowLabel
  return language === 'vi-VN' ? texts.sourceLabel : `${defaultSourcePrefix} VARIOUS`
}

function today(): string {
  const now = new Date()
  const two = (part: number) => String(part).padStart(2, '0')
  return `${two(now.getDate())}/${two(now.getMonth() + 1)}/${now.getFullYear()}`
}
