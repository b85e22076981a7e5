import {
  autoHighlightHeadline,
  clamp,
  countWords,
  type DirectorRequest,
  endSentenceEarly,
  firstChars,
  type MediaAsset,
  normalizeTargetLanguage,
  roundToDecimals,
  type Scene,
  showing,
  splitSentences,
  tagsToBlanks,
} from '../shared/index.ts'
import { cannedTextsFor, withSubject } from './canned/index.ts'
import { estimateSpeechSeconds } from './length-plan.ts'
import { resolveSceneMotion } from './media/scene-motion.ts'
import { CTA_INTENT_REGEX } from './texts/closing-call.ts'
import { sanitizeHeadlineOrTitle } from './texts/headline-text.ts'
import { normalizeSpokenForLanguage } from './texts/spoken-text.ts'
import { endWithStop } from './texts/word-cap.ts'

interface HookThenOriginalInput {
  payload: Partial<DirectorRequest>
  /** At least one usable clip. */
  videoAssets: readonly MediaAsset[]
  rawTitle: string
  hookHeadlineRaw?: string
  hookSpokenRaw?: string
  hookStartSec?: unknown
  hookEndSec?: unknown
  imageSearchQuery?: string
  idPrefix: string
}

type Window = Pick<Scene, 'inSec' | 'outSec'>

/** One spoken hook over the best part of the first clip, then every clip whole with its own sound. */
export function buildHookThenOriginalScenes(input: HookThenOriginalInput): Scene[] {
  const { payload, videoAssets, rawTitle, idPrefix } = input
  const language = normalizeTargetLanguage(payload.targetLanguage)
  const firstClip = videoAssets[0]!
  const fallback = buildOfflineHookThenOriginalText(payload.commentaryStyle, rawTitle, undefined, language)
  const spoken = normalizeSpokenForLanguage(coerceSingleHookSentence(input.hookSpokenRaw, fallback), language)
  const estimatedDurationSec = roundToDecimals(clamp(estimateSpeechSeconds(spoken, language), 3.2, 7.5), 2)
  const window: Window =
    firstClip.kind === 'video' && firstClip.duration > 0.5
      ? resolveBestHookSegmentWindow(
          firstClip.duration,
          estimatedDurationSec,
          input.hookStartSec,
          input.hookEndSec,
        )
      : { inSec: 0, outSec: estimatedDurationSec }
  const imageSearchQuery = firstChars(input.imageSearchQuery || rawTitle, 80)

  const hook: Scene = {
    id: `${idPrefix}-0`,
    index: 0,
    phase: 'hook',
    displayHeadline: autoHighlightHeadline(
      sanitizeHeadlineOrTitle(input.hookHeadlineRaw || rawTitle, rawTitle),
      language,
    ),
    ttsSpokenText: spoken,
    imageSearchQuery,
    ...showing(firstClip),
    motionStyle: resolveSceneMotion(firstClip, undefined, payload.templateId ?? '', 'hook'),
    ...window,
    estimatedDurationSec,
    isSoundbite: false,
    bgVideoVolumePercent: 0,
    safetyRedX: false,
  }
  const soundbites = clipsWithTheirSound(videoAssets, { firstIndex: 1, idPrefix, imageSearchQuery })
  return [hook, ...soundbites]
}

/** Scenes that play clips whole, with their own sound and without words. */
export function clipsWithTheirSound(
  clips: readonly MediaAsset[],
  {
    firstIndex,
    idPrefix,
    imageSearchQuery,
  }: { firstIndex: number; idPrefix: string; imageSearchQuery: string },
): Scene[] {
  return clips.map((clip, position): Scene => {
    const clipSec = roundToDecimals(Math.max(1, Number(clip.duration) || 8), 2)
    return {
      id: `${idPrefix}-${firstIndex + position}`,
      index: firstIndex + position,
      phase: 'body',
      displayHeadline: '',
      ttsSpokenText: '',
      imageSearchQuery,
      ...showing(clip),
      // The one motion that shows a clip of any shape whole.
      motionStyle: 'blur_3zone',
      inSec: 0,
      outSec: clipSec,
      estimatedDurationSec: clipSec,
      isSoundbite: true,
      userTrimmed: true,
      bgVideoVolumePercent: 100,
      safetyRedX: false,
    }
  })
}

/** A hook without a model: the source's first sentence when it says enough, else the style's own line. */
export function buildOfflineHookThenOriginalText(
  styleId: string | undefined,
  title: string,
  firstSentence?: string,
  language = 'vi-VN',
): string {
  const told =
    firstSentence && countWords(firstSentence) >= 12 && endSentenceEarly(firstSentence, hasAtMost(26))
  if (told) return endWithStop(told)
  const { hookLines } = cannedTextsFor(language)
  return withSubject(hookLines.get(styleId || 'news') ?? hookLines.get('news')!, title)
}

/** The one sentence of a text that serves as a hook: no call to action, at most 28 words, never broken off. */
function coerceSingleHookSentence(text: unknown, fallback: string): string {
  const plain = sanitizeHeadlineOrTitle(tagsToBlanks(String(text ?? '')), fallback)
  const chosen =
    splitSentences(plain).find((sentence) => sentence.length >= 10 && !CTA_INTENT_REGEX.test(sentence)) ??
    plain
  const sentence = endSentenceEarly(chosen, hasAtMost(28)) ?? fallback
  return endWithStop(sentence)
}

const hasAtMost = (words: number) => (text: string) => countWords(text) <= words

/** The part of a clip that a hook of some length is spoken over: a suggested one, else where clips peak. */
export function resolveBestHookSegmentWindow(
  durationSec: unknown,
  wantSec: unknown,
  startSec?: unknown,
  endSec?: unknown,
): Window {
  const clipSec = Math.max(0.5, Number(durationSec) || 0)
  const hookSec = Math.max(2.5, Math.min(clipSec, Number(wantSec) || 5))
  const window = (inSec: number, outSec: number): Window => ({
    inSec: roundToDecimals(inSec, 2),
    outSec: roundToDecimals(outSec, 2),
  })

  if (isSeconds(startSec) && startSec >= 0 && startSec < clipSec - 0.5) {
    let start = Math.max(0, Math.min(clipSec - 0.8, startSec))
    let end = Math.min(clipSec, isSeconds(endSec) && endSec > start + 0.8 ? endSec : start + hookSec)
    if (end - start < Math.min(0.72 * hookSec, clipSec)) {
      const length = Math.min(clipSec, hookSec)
      start = Math.max(0, Math.min(start, clipSec - length))
      end = Math.min(clipSec, start + length)
    }
    return window(start, Math.max(start + 0.4, end))
  }
  if (clipSec > 14) {
    const start = Math.max(1, Math.min(clipSec - hookSec, 0.38 * clipSec))
    return window(start, Math.min(clipSec, start + hookSec))
  }
  if (clipSec > hookSec + 1.2) return window(Math.max(0.5, clipSec - hookSec), clipSec)
  return window(Math.max(0, Math.min(clipSec - 1.5, 0.3 * clipSec)), clipSec)
}

function isSeconds(value: unknown): value is number {
  return typeof value === 'number' && Number.isFinite(value)
}
