import {
  type CommentaryStyle,
  type DirectorRequest,
  getCommentaryStyleById,
  getLanguageSpec,
  getTemplateById,
  getViralFormulaSpec,
  type LanguageSpec,
  type MediaAsset,
  type VideoTemplate,
  type ViralFormula,
} from '../../shared/index.ts'
import type { DirectorDurationPlan } from '../length-plan.ts'
import type { VideoAnalysisBundle } from '../media/media-digest.ts'

/** What kind of script is asked for; each has its own instructions. */
export type PromptForm = 'hook' | 'video' | 'news' | 'sales'

/** The media that the model sees. */
export interface ShownMedia {
  media: readonly MediaAsset[]
  /** Small JPEG pictures in Base64, one for each medium that has one. */
  thumbnails: readonly (string | undefined)[]
  /** The clip that frames and sound were taken from. */
  primaryVideo?: MediaAsset
  digest?: VideoAnalysisBundle
  /** How many clips are long enough for a scene. */
  clipCount: number
}

export interface PromptInput {
  request: DirectorRequest
  form: PromptForm
  plan: DirectorDurationPlan
  shown: ShownMedia
  sourceText: string
  needsTranslation: boolean
  /** The whole article is told, whatever its length. */
  isFullLength: boolean
}

/** The catalogue rows that a request names. */
export interface PromptChoices {
  style: CommentaryStyle
  formula: ViralFormula
  template: VideoTemplate
  language: LanguageSpec
  isForeign: boolean
}

export function choicesOf({ request }: PromptInput): PromptChoices {
  const language = getLanguageSpec(request.targetLanguage)
  return {
    style: getCommentaryStyleById(request.commentaryStyle),
    formula: getViralFormulaSpec(request.viralFormula),
    template: getTemplateById(request.templateId),
    language,
    isForeign: language.code !== 'vi-VN',
  }
}

/** Seconds of the clip that the model watches. */
export function videoLengthOf({ shown }: PromptInput): number {
  return Number(shown.primaryVideo?.duration) || shown.digest?.durationSec || 15
}

/** What narration is counted in: Chinese and Japanese put no blanks between words. */
export function lengthUnit({ language }: PromptChoices): string {
  return language.scriptType === 'cjk' ? 'ký tự' : 'từ'
}
