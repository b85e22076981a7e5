import {
  type DirectorRequest,
  detectSourceNeedsTranslation,
  languageOfText,
  splitWords,
} from '../../shared/index.ts'
import type { ContentPart, DirectorPrompt } from '../gemini/gemini-calls.ts'
import { DIRECTOR_HOOK_ONLY_SCHEMA, DIRECTOR_RESPONSE_SCHEMA } from '../gemini/response-schema.ts'
import { type DirectorDurationPlan, resolveEffectiveTargetDuration } from '../length-plan.ts'
import { countSpokenWords, isUnspaced } from '../texts/speech-seconds.ts'
import { buildAudioParts, buildContentParts } from './content-parts.ts'
import type { PromptForm, PromptInput, ShownMedia } from './input.ts'
import { buildSystemInstruction } from './system-instruction.ts'

export type { ShownMedia } from './input.ts'

/** Follows an answer that was written without Vietnamese marks. */
export const RETRY_NOTE = `LƯU Ý: câu trả lời trước bị bỏ dấu (như "gia vang tang", "cong an bat"), còn tiếng Anh hoặc chưa dịch. Hãy viết lại mọi trường chữ, từ projectTitle đến ttsSpokenText, bằng tiếng Việt UTF-8 có đầy đủ dấu. Mỗi câu ttsSpokenText có dấu phẩy ở chỗ cần ngắt hơi. Giữ nguyên các ký hiệu quốc tế như %, km, USD, AI.`

/** Not even a page of figures is told in fewer words. */
const LEAST_WRITTEN_SHARE = 0.7

/** Everything that asks a model for a script; the sound stands apart, because the service may refuse it. */
export function buildDirectorPrompt(
  request: DirectorRequest,
  shown: ShownMedia,
  sourceText: string,
): DirectorPrompt & { audioParts: ContentPart[] } {
  const form = promptFormOf(request, shown)
  const input: PromptInput = {
    request,
    form,
    plan: inWrittenWords(resolveEffectiveTargetDuration(request), sourceText, request.targetLanguage),
    shown,
    sourceText,
    needsTranslation: detectSourceNeedsTranslation(sourceText, request.targetLanguage).needsTranslation,
    isFullLength:
      request.inputSourceMode !== 'video' &&
      !request.smartEditorialAuto &&
      request.targetDurationPreset === 'full_video',
  }
  return {
    systemInstruction: buildSystemInstruction(input),
    parts: buildContentParts(input),
    audioParts: buildAudioParts(input),
    schema: form === 'hook' ? DIRECTOR_HOOK_ONLY_SCHEMA : DIRECTOR_RESPONSE_SCHEMA,
  }
}

/** A plan counts spoken words; the model counts those that it writes, and "5.310.000" is one for six. */
function inWrittenWords(
  plan: DirectorDurationPlan,
  sourceText: string,
  language: unknown,
): DirectorDurationPlan {
  if ([language, languageOfText(sourceText)].some(isUnspaced)) return plan
  const written = splitWords(sourceText).length
  const spoken = countSpokenWords(sourceText, language)
  // Around a short offer the model puts words of its own, which are no figures.
  const added = Math.max(0, plan.totalWordsTarget - spoken)
  const share = Math.max(LEAST_WRITTEN_SHARE, (written + added) / (spoken + added))
  return {
    ...plan,
    wordsPerSceneMin: Math.round(plan.wordsPerSceneMin * share),
    wordsPerSceneMax: Math.round(plan.wordsPerSceneMax * share),
    totalWordsTarget: Math.round(plan.totalWordsTarget * share),
  }
}

function promptFormOf(request: DirectorRequest, { clipCount }: ShownMedia): PromptForm {
  if (request.inputSourceMode !== 'video') return request.mode === 'news' ? 'news' : 'sales'
  return request.videoNarrationMode === 'hook_then_original' && clipCount > 0 ? 'hook' : 'video'
}
