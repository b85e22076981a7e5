import type { GeminiModelChoice, InputSourceMode } from './ids.ts'
import type { ConfigPreset, ModeWorkspaceSlice } from './workspace.ts'

/** The settings that belong to one project: every one of a preset, but for those of the program. */
export interface ProjectSettings
  extends Omit<
    ConfigPreset,
    | 'id'
    | 'name'
    | 'updatedAt'
    | 'exportQuality'
    | 'geminiModel'
    | 'autoOcrOnHarvest'
    | 'outputDir'
    | 'customVoiceWavPath'
    | 'customBgmPath'
  > {
  customVoiceWavPath: string
  customBgmPath: string
  /** Pictures from the web may join those of an article. */
  enrichRelatedMedia: boolean
  voiceCustomizedByUser: boolean
  bgmCustomizedByUser: boolean
  activeConfigPresetId: string
}

/** A setting that the studio chose for a project by itself, and what stood there before. */
export interface StudioChoice {
  before: unknown
  chosen: unknown
  /** The text of a source that the user corrected. */
  corrects?: string
}

interface CreditText {
  text: string
  /** What the source itself said, where the user corrected it. */
  corrects?: string
}

/** How a film names its source. */
export type Credit = Partial<Record<'sourceLabel' | 'dateBadgeText', CreditText>>

/** Everything that a film is made from, whether its project is on the screen or not. */
export interface Project
  extends ProjectSettings,
    Pick<
      ModeWorkspaceSlice,
      | 'isDemoProject'
      | 'projectTitle'
      | 'sourceUrl'
      | 'topicPrompt'
      | 'lastAnalyzedUrl'
      | 'lastAnalyzedSignature'
      | 'assets'
      | 'scenes'
      | 'isScriptEdited'
      | 'studioChoices'
      | 'projectDelogoRegions'
    > {
  inputSourceMode: InputSourceMode
  geminiModel: GeminiModelChoice
}
