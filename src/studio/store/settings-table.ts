import type { StudioState } from './state.ts'

interface SettingRow {
  /** Whose it is: one value for the whole program, or one for each workspace. */
  owner: 'program' | 'workspace'
  /** It outlives a restart in the page's storage. */
  isRemembered?: true
  /** An undo takes it back. */
  isUndone?: true
}

/** A field of the state; the backdrop is remembered apart from the rest of the overlay. */
type SettingName = keyof StudioState | 'customBackground'

/**
 * What the studio keeps, one row for each: whose it is, whether it is remembered and whether an undo takes it
 * back. The remembered ones are stored in the order of their rows.
 */
const SETTINGS = {
  theme: { owner: 'program', isRemembered: true },
  language: { owner: 'program', isRemembered: true },
  aspectRatio: { owner: 'workspace', isRemembered: true, isUndone: true },
  exportQuality: { owner: 'program', isRemembered: true },
  selectedTemplateId: { owner: 'program', isRemembered: true, isUndone: true },
  voiceId: { owner: 'program', isRemembered: true, isUndone: true },
  ttsEngine: { owner: 'program', isRemembered: true, isUndone: true },
  targetLanguage: { owner: 'program', isRemembered: true, isUndone: true },
  viralFormula: { owner: 'program', isRemembered: true, isUndone: true },
  voiceSpeed: { owner: 'program', isRemembered: true, isUndone: true },
  bgmId: { owner: 'program', isRemembered: true, isUndone: true },
  bgmIds: { owner: 'program', isRemembered: true },
  bgmPlayMode: { owner: 'program', isRemembered: true },
  customBgmPath: { owner: 'program', isRemembered: true },
  bgmVolumeDb: { owner: 'program', isRemembered: true, isUndone: true },
  sourcePanelCollapsed: { owner: 'program', isRemembered: true },
  inspectorCollapsed: { owner: 'program', isRemembered: true },
  commentaryStyle: { owner: 'program', isRemembered: true, isUndone: true },
  videoNarrationMode: { owner: 'program', isRemembered: true, isUndone: true },
  smartEditorialAuto: { owner: 'program', isRemembered: true, isUndone: true },
  targetDurationPreset: { owner: 'program', isRemembered: true, isUndone: true },
  customDurationSec: { owner: 'program', isRemembered: true, isUndone: true },
  autoCtaEnding: { owner: 'program', isRemembered: true, isUndone: true },
  autoOcrOnHarvest: { owner: 'program', isRemembered: true, isUndone: true },
  recreateVideoParams: { owner: 'program', isRemembered: true, isUndone: true },
  enrichRelatedMedia: { owner: 'program', isRemembered: true, isUndone: true },
  subtitleConfig: { owner: 'program', isRemembered: true, isUndone: true },
  newsVisualConfig: { owner: 'program', isRemembered: true, isUndone: true },
  customBackground: { owner: 'program', isRemembered: true },
  customBackgroundLibrary: { owner: 'program', isRemembered: true },
  voiceCustomizedByUser: { owner: 'program', isRemembered: true, isUndone: true },
  bgmCustomizedByUser: { owner: 'program', isRemembered: true, isUndone: true },
  geminiModel: { owner: 'program', isRemembered: true, isUndone: true },
  uiComplexityMode: { owner: 'program', isRemembered: true },

  mode: { owner: 'program', isUndone: true },
  brandKit: { owner: 'program', isUndone: true },
  customVoiceWavPath: { owner: 'program', isUndone: true },
  sfxEnabled: { owner: 'program', isUndone: true },
  activeConfigPresetId: { owner: 'program', isUndone: true },
  customOverlay: { owner: 'program', isUndone: true },

  isDemoProject: { owner: 'workspace', isUndone: true },
  projectTitle: { owner: 'workspace', isUndone: true },
  sourceUrl: { owner: 'workspace', isUndone: true },
  topicPrompt: { owner: 'workspace', isUndone: true },
  assets: { owner: 'workspace', isUndone: true },
  scenes: { owner: 'workspace', isUndone: true },
  selectedSceneId: { owner: 'workspace', isUndone: true },
  projectDelogoRegions: { owner: 'workspace', isUndone: true },
  queue: { owner: 'workspace', isUndone: true },
  activeQueueJobId: { owner: 'workspace', isUndone: true },
} as const satisfies Partial<Record<SettingName, SettingRow>>

type Settings = typeof SETTINGS

/** The names of those rows that have all of these values. */
type NamesWith<Wanted> = {
  [Name in keyof Settings]: Settings[Name] extends Wanted ? Name : never
}[keyof Settings]

function namesWith<const Wanted extends Partial<SettingRow>>(wanted: Wanted): NamesWith<Wanted>[] {
  const conditions = Object.entries(wanted)
  const fits = (row: object): boolean =>
    conditions.every(([column, value]) => (row as Record<string, unknown>)[column] === value)
  return Object.entries(SETTINGS).flatMap(([name, row]) => (fits(row) ? [name as NamesWith<Wanted>] : []))
}

/** The working settings that are stored by the page. */
export const REMEMBERED_FIELDS = namesWith({ isRemembered: true })

/** The fields whose change makes an undo step. */
export const HISTORY_TRACKED_KEYS = namesWith({ isUndone: true })

/** Those of them that belong to one workspace. The others are settings, which both workspaces share. */
export const WORKSPACE_KEYS: readonly string[] = namesWith({ owner: 'workspace', isUndone: true })
