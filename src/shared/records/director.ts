import type {
  GeminiModelChoice,
  InputSourceMode,
  TargetDurationPreset,
  TemplateMode,
  VideoNarrationMode,
  ViralFormulaId,
} from './ids.ts'
import type { MediaAsset, OfferedMedium, Scene } from './media.ts'

export interface DirectorRequest {
  mode: TemplateMode
  inputSourceMode: InputSourceMode
  commentaryStyle: string
  targetLanguage: string
  /** The language of the source, which a script that nobody translates keeps. */
  sourceLanguage?: string
  viralFormula: ViralFormulaId
  videoNarrationMode: VideoNarrationMode
  smartEditorialAuto: boolean
  targetDurationPreset: TargetDurationPreset
  customDurationSec: number
  autoCtaEnding: boolean
  templateId: string
  modelChoice: GeminiModelChoice
  sourceUrl?: string
  topicOrOffer?: string
  articleTitle?: string
  articleBodyText?: string
  siteName?: string
  publishedDateText?: string
  assets: OfferedMedium[]
  enrichWebImages?: boolean
}

export interface DirectorResult {
  ok: boolean
  usedModel: string
  /** The language of a script that nobody translated. */
  language?: string
  projectTitle: string
  suggestedSourceLabel: string
  suggestedDateBadge: string
  scenes: Scene[]
  /** A Vietnamese note for the user. */
  warningMessage?: string
  enrichedAssets?: MediaAsset[]
  relatedArticlesCount?: number
  errorMessage?: string
  /** Why the built-in writer wrote it in the place of the model that was asked, in Vietnamese. */
  modelFailure?: string
  /** Why the searches for its pictures failed, in Vietnamese. */
  searchFailure?: string
}
