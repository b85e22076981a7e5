import { type DirectorAnswer, textIn } from '../host/index.ts'
import type { DirectorResult, Scene } from '../shared/index.ts'
import { cannedLabelsFor, cannedTextsFor } from './canned/index.ts'
import { type DirectorReply, scenesIn } from './gemini/director-answer.ts'
import { buildHookThenOriginalScenes } from './hook-scenes.ts'
import { estimateSpeechSeconds, resolveEffectiveTargetDuration } from './length-plan.ts'
import { normalizeVideoSceneTimestamps } from './media/clip-times.ts'
import { usableClips } from './media/scene-media.ts'
import { assignSingleAssetMotionVariety } from './media/scene-motion.ts'
import type { PreparedRun } from './preparation.ts'
import { uniqueTime } from './scene-ids.ts'
import {
  type extractHookCandidates,
  type MappedScript,
  type MappingContext,
  resolveDirectorProjectTitle,
  resolveDirectorSourceLabel,
} from './scene-mapping.ts'
import { appendAutoCtaSentence } from './texts/closing-call.ts'
import { speechSeconds } from './texts/speech-seconds.ts'
import { normalizeSpokenForLanguage } from './texts/spoken-text.ts'
import { filmLasts, joinWarnings, WARNINGS } from './warnings.ts'

/** A film that lasts this many times the wished length is worth a word. */
const MOST_EXCESS = 1.3

/** The script of a clip that follows one spoken hook. */
export function finishHookScript(
  { answer, usedModel }: DirectorReply,
  hook: ReturnType<typeof extractHookCandidates>,
  context: MappingContext,
): DirectorResult {
  const { request, language } = context
  const [firstScene] = scenesIn(answer)
  const projectTitle = resolveDirectorProjectTitle(
    textIn(answer, 'projectTitle') || hook.hookHeadCandidate || request.articleTitle,
    cannedTextsFor(language).newsTitle,
    context,
  )
  return {
    ok: true,
    usedModel,
    projectTitle,
    suggestedSourceLabel: resolveDirectorSourceLabel(answer, context),
    suggestedDateBadge: dateBadgeOf(answer, context),
    scenes: buildHookThenOriginalScenes({
      payload: request,
      videoAssets: usableClips(request.assets),
      rawTitle: projectTitle,
      hookHeadlineRaw: hook.hookHeadCandidate,
      hookSpokenRaw: hook.hookTextCandidate,
      // 0 is the beginning of the clip, not a missing time.
      hookStartSec: answer.hookStartSec ?? firstScene?.inSec,
      hookEndSec: answer.hookEndSec ?? firstScene?.outSec,
      imageSearchQuery: textIn(answer, 'imageSearchQuery') || projectTitle,
      idPrefix: `scene-hook-${uniqueTime()}`,
    }),
  }
}

/** The script of an article, an offer or a commented clip. */
export function finishSceneScript(
  { answer, usedModel, isCutOff }: DirectorReply,
  { projectTitleClean, normalizedSourceLabel, rawMappedScenes }: MappedScript,
  context: MappingContext,
  { shouldEnrichWeb }: PreparedRun,
): DirectorResult {
  const { request } = context
  const isVideo = request.inputSourceMode === 'video'
  const timed = normalizeVideoSceneTimestamps(rawMappedScenes, request.assets, scenesIn(answer))
  const moving =
    shouldEnrichWeb || isVideo
      ? timed
      : assignSingleAssetMotionVariety(timed, request.assets, request.templateId)
  const scenes = request.autoCtaEnding === true ? withClosingCall(moving, context) : moving
  // With a usable clip this request would have become a hook script.
  const missesClip = isVideo && request.videoNarrationMode === 'hook_then_original'
  const warningMessage = joinWarnings(
    missesClip && WARNINGS.noClip,
    isCutOff && WARNINGS.cutOff,
    !isVideo && describeExcess(scenes, context),
  )
  return {
    ok: true,
    usedModel,
    projectTitle: projectTitleClean,
    suggestedSourceLabel: normalizedSourceLabel,
    suggestedDateBadge: dateBadgeOf(answer, context),
    scenes,
    ...(warningMessage ? { warningMessage } : {}),
  }
}

/** What the user reads of a script that takes much longer than was wished. */
function describeExcess(scenes: readonly Scene[], { request, language }: MappingContext): string | undefined {
  const { targetSec } = resolveEffectiveTargetDuration(request)
  const seconds = scenes.reduce((sum, { ttsSpokenText }) => sum + speechSeconds(ttsSpokenText, language), 0)
  return seconds >= MOST_EXCESS * targetSec ? filmLasts(seconds, targetSec) : undefined
}

function withClosingCall(scenes: readonly Scene[], { request, language }: MappingContext): Scene[] {
  const last = scenes.at(-1)
  if (!last || last.isSoundbite) return [...scenes]
  const ttsSpokenText = normalizeSpokenForLanguage(
    appendAutoCtaSentence(last.ttsSpokenText, request.mode, language),
    language,
  )
  const estimatedDurationSec = estimateSpeechSeconds(ttsSpokenText, language)
  const showsClip = request.assets.some(({ path, kind }) => path === last.mediaPath && kind === 'video')
  const outSec = showsClip ? last.outSec : estimatedDurationSec
  return [...scenes.slice(0, -1), { ...last, ttsSpokenText, estimatedDurationSec, outSec }]
}

function dateBadgeOf(answer: DirectorAnswer, { request, language }: MappingContext): string {
  return (
    textIn(answer, 'suggestedDateBadge') ||
    request.publishedDateText?.trim() ||
    cannedLabelsFor(language).dateBadge
  )
}
