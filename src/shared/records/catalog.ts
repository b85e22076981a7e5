import type { AspectRatioId, Gender, MotionStyle, TemplateMode, ViralFormulaId } from './ids.ts'

/** A rectangle in whole stage pixels, origin at the top-left corner. */
export interface StageRect {
  x: number
  y: number
  w: number
  h: number
}

/** A rectangle as CSS percentages of its stage. */
export interface CssPercentBox {
  left: string
  top: string
  width: string
  height: string
}

export interface AspectRatioSpec {
  id: AspectRatioId
  width: number
  height: number
  shortLabel: string
  labelVi: string
  labelEn: string
  platformHintVi: string
  platformHintEn: string
  isLandscape: boolean
  uiScale: number
  subFontScale: number
}

export interface TemplateVisualSignature {
  hasGlobeWatermark?: boolean
  hasSkewedDateBadge?: boolean
  hasLeftDockTab?: boolean
  isCleanPhotoBody?: boolean
  isPersistentLowerDeck?: boolean
  hasTopHeadlineBanner?: boolean
  hasBroadcastTvFrame?: boolean
  hasFloating3DReactions?: boolean
  hasLightEditorialCard?: boolean
  hasWorldMapWatermark?: boolean
  hasCreamBoxAndStickers?: boolean
  hasTopAsyncSplit?: boolean
  topBottomSplitMode?: 'equal' | 'top_zoom' | 'bottom_zoom'
}

export interface VideoTemplate {
  id: string
  mode: TemplateMode
  name: string
  nameEn: string
  tagline: string
  taglineEn: string
  phases: 1 | 2
  primaryColorHex: string
  secondaryColorHex: string
  highlightColorHex: string
  textColorHex: string
  accentBadgeHex: string
  maxTextBottomPct: number
  defaultMotionStyle: MotionStyle
  supportsSoundbite: boolean
  supportsRedXSafety: boolean
  defaultVoiceId: string
  defaultVoiceSpeed: number
  defaultBgmId: string
  bgmDuckDb: number
  cutPacingLabel: string
  visualSignature: TemplateVisualSignature
}

export interface BrandKit {
  id: string
  name: string
  channelBadge: string
  sourceLabel: string
  dateBadgeText: string
  primaryColorHex: string
  highlightColorHex: string
  logoPath?: string
  stickerLeftPath?: string
  stickerRightPath?: string
}

/** One procedural backdrop: six colours and three drawing choices. */
export interface BackgroundPreset {
  id: string
  code: string
  name: string
  genre: string
  baseBottomHex: string
  midToneHex: string
  accentMotifHex: string
  rimGlowHex: string
  suggestedPrimaryHex: string
  suggestedHighlightHex: string
  motif: string
  motifAlign: 'left' | 'center' | 'right' | 'dual'
  texture: 'clean' | 'scanlines' | 'dots' | 'grid' | 'diagonal'
}

export interface EdgeVoiceEntry {
  id: string
  name: string
  gender: Gender
  languageCode: string
  locale: string
}

export type ScriptType = 'latin' | 'cjk' | 'hangul' | 'thai' | 'cyrillic' | 'arabic' | 'devanagari'

export interface LanguageSpec {
  code: string
  flagCode: string
  nameVi: string
  nativeName: string
  englishName: string
  scriptType: ScriptType
  rtl?: true
  charsPerSec: number
  wordsPerSec: number
  defaultBreakingTag: string
  defaultSourcePrefix: string
  defaultDatePrefix: string
  defaultCtaText: string
  sampleAuditionText: string
  voices: readonly EdgeVoiceEntry[]
}

export interface CommentaryStyle {
  id: string
  label: string
  shortBadge: string
  description: string
  personaPrompt: string
  headlineStyleHint: string
  /** What describes the style further; the built-in writer's sentences stand in `director/canned`. */
  offlineHookLead: string
  offlineBodyTemplates: readonly string[]
  recommendedVoiceId: string
  recommendedSpeed: number
}

export interface ViralFormula {
  id: ViralFormulaId
  label: string
  shortBadge: string
  promptGuidance: string
}
