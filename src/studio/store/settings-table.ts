import type { StudioState } from './state.ts'

interface SettingRow {
  /**
   * Whose it is. "program": one value for everything. "project": each project has its own, and a new one begins
   * with the user's last choice. "tab": the same, but with her last choice in the same tab. "contents": what the
   * project itself is made of.
   */
  owner: 'program' | 'project' | 'tab' | 'contents'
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
  aspectRatio: { owner: 'tab', isRemembered: true, isUndone: true },
  exportQuality: { owner: 'program', isRemembered: true },
  selectedTemplateId: { owner: 'project', isRemembered: true, isUndone: true },
  voiceId: { owner: 'project', isRemembered: true, isUndone: true },
  ttsEngine: { owner: 'project', isRemembered: true, isUndone: true },
  targetLanguage: { owner: 'project', isRemembered: true, isUndone: true },
  viralFormula: { owner: 'project', isRemembered: true, isUndone: true },
  voiceSpeed: { owner: 'project', isRemembered: true, isUndone: true },
  bgmId: { owner: 'project', isRemembered: true, isUndone: true },
  bgmIds: { owner: 'project', isRemembered: true, isUndone: true },
  bgmPlayMode: { owner: 'project', isRemembered: true, isUndone: true },
  customBgmPath: { owner: 'project', isRemembered: true, isUndone: true },
  bgmVolumeDb: { owner: 'project', isRemembered: true, isUndone: true },
  sourcePanelCollapsed: { owner: 'program', isRemembered: true },
  inspectorCollapsed: { owner: 'program', isRemembered: true },
  commentaryStyle: { owner: 'project', isRemembered: true, isUndone: true },
  videoNarrationMode: { owner: 'tab', isRemembered: true, isUndone: true },
  smartEditorialAuto: { owner: 'tab', isRemembered: true, isUndone: true },
  targetDurationPreset: { owner: 'tab', isRemembered: true, isUndone: true },
  customDurationSec: { owner: 'tab', isRemembered: true, isUndone: true },
  autoCtaEnding: { owner: 'project', isRemembered: true, isUndone: true },
  autoOcrOnHarvest: { owner: 'program', isRemembered: true, isUndone: true },
  recreateVideoParams: { owner: 'tab', isRemembered: true, isUndone: true },
  enrichRelatedMedia: { owner: 'tab', isRemembered: true, isUndone: true },
  subtitleConfig: { owner: 'project', isRemembered: true, isUndone: true },
  newsVisualConfig: { owner: 'project', isRemembered: true, isUndone: true },
  customBackground: { owner: 'project', isRemembered: true },
  customBackgroundLibrary: { owner: 'program', isRemembered: true },
  voiceCustomizedByUser: { owner: 'project', isRemembered: true, isUndone: true },
  bgmCustomizedByUser: { owner: 'project', isRemembered: true, isUndone: true },
  geminiModel: { owner: 'program', isRemembered: true, isUndone: true },
  uiComplexityMode: { owner: 'program', isRemembered: true },
  brandKits: { owner: 'program', isUndone: true },

  mode: { owner: 'project', isUndone: true },
  brandKit: { owner: 'project', isUndone: true },
  customVoiceWavPath: { owner: 'project', isUndone: true },
  sfxEnabled: { owner: 'project', isUndone: true },
  activeConfigPresetId: { owner: 'project', isUndone: true },
  customOverlay: { owner: 'project', isUndone: true },

  isDemoProject: { owner: 'contents', isUndone: true },
  projectTitle: { owner: 'contents', isUndone: true },
  sourceUrl: { owner: 'contents', isUndone: true },
  topicPrompt: { owner: 'contents', isUndone: true },
  assets: { owner: 'contents', isUndone: true },
  scenes: { owner: 'contents', isUndone: true },
  selectedSceneId: { owner: 'contents', isUndone: true },
  projectDelogoRegions: { owner: 'contents', isUndone: true },
  queue: { owner: 'contents', isUndone: true },
  activeQueueJobId: { owner: 'contents', isUndone: true },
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

/** Those of them that belong to what a project is made of. The others are settings. */
export const CONTENTS_KEYS: readonly string[] = namesWith({ owner: 'contents', isUndone: true })

/** The settings of which a new project takes the user's last choice in its own tab. */
export const TAB_SETTINGS: readonly string[] = namesWith({ owner: 'tab' })

/** The settings that each project has for itself. The backdrop is part of the overlay. */
export const PROJECT_SETTINGS = [...namesWith({ owner: 'project' }), ...namesWith({ owner: 'tab' })].filter(
  (name) => name !== 'customBackground',
)
