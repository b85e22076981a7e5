import type {
  BrandKit,
  BundledBgmTrack,
  ConfigPreset,
  CredentialPoolStatus,
  CustomBackgroundItem,
  DemoVideoPaths,
  EdgeVoiceEntry,
  ExportQuality,
  GeminiModelChoice,
  HardwareInfo,
  InputSourceMode,
  ModeWorkspaceSlice,
  ProjectContents,
  ProjectSettings,
  QueueJob,
  RenderProgressEvent,
  ResourceHealthReport,
  SoundEffectPaths,
  ThemeMode,
  TtsBatchProgressEvent,
  UiLanguage,
  UpdateCheckResult,
  VieNeuPresetVoice,
  VoiceCatalogBundle,
} from '../../shared/index.ts'

/** The one message that the studio frame shows. */
export interface StatusToast {
  kind: 'info' | 'success' | 'error'
  message: string
}

/** A video that comes in by its link; the total is 0 when its server doesn't tell it. */
export interface ClipDownload {
  runId: string
  loadedMb: number
  totalMb: number
  isStopped: boolean
}

/** What the user can click on the stage. */
export type StageTarget =
  | 'static_logo'
  | 'static_text'
  | 'brand_channel'
  | 'brand_source'
  | 'brand_date'
  | 'breaking_tag'
  | 'ticker'
  | 'scene_headline'
  | 'subtitle'
  | 'background'
  | 'scene_media'

export type InspectorTab = 'audio' | 'template' | 'graphics'

/** The columns beside the stage: the list on the left, the inspector on the right. */
export type SideColumn = 'sources' | 'inspector'

/** What the window has no room for. */
export interface WindowFit {
  /** Two open side columns. */
  isNarrow: boolean
  /** The export's settings under every tab. */
  isLow: boolean
}
/** What a press on the stage does: choose elements, or draw a blur box. */
export type StageToolMode = 'preview' | 'delogo'
export type DelogoScope = 'scene' | 'project'

/** The settings that decide how a narration sounds. */
export type VoiceSettings = Pick<
  ProjectSettings,
  'voiceId' | 'ttsEngine' | 'targetLanguage' | 'voiceSpeed' | 'customVoiceWavPath'
>

/** An item when a run began: what was changed since is the user's. */
export interface JobAtStart {
  voice: VoiceSettings
  texts: ArticleTexts
  brandKit: BrandKit
  /** The run has sent what it made of the item; a script that she undoes doesn't come again. */
  isPrepared?: boolean
  /** The corrections that were known when its film began to be made. */
  correctedFiles?: StudioState['correctedFiles']
}

/** How an article is called and what it says, as the user sees them. */
export interface ArticleTexts {
  title: string
  text: string
}

/** Everything that the page shows and edits while its window lives. Records in it are never changed in place. */
export interface StudioState extends ProjectSettings, ProjectContents {
  // Dialogs, language and updates
  theme: ThemeMode
  language: UiLanguage
  uiComplexityMode: 'pro' | 'simple'
  apiKeyBannerDismissed: boolean
  isApiModalOpen: boolean
  isScriptModalOpen: boolean
  isStoreModalOpen: boolean
  isGuideModalOpen: boolean
  isLegalModalOpen: boolean
  isPronunciationDictOpen: boolean
  legalTermsAccepted: boolean
  /** Empty until the back end has told it. */
  appVersion: string
  isUpdateModalOpen: boolean
  updateInfo: UpdateCheckResult | null

  // Project
  exportQuality: ExportQuality
  brandKits: BrandKit[]
  inputSourceMode: InputSourceMode
  autoOcrOnHarvest: boolean
  configPresets: ConfigPreset[]
  /** Newest first. */
  customBackgroundLibrary: CustomBackgroundItem[]
  /** What a new project of each tab begins with. */
  lastChoices: Record<InputSourceMode, ProjectSettings>
  /** The address in the video panel's field, which belongs to no project yet. */
  videoLinkDraft: string
  /** The links in the article panel's box, which are no articles yet, and why they could not be fetched. */
  articleLinkDraft: string
  articleLinkError: string
  /** The jobs of both input modes, in the order in which they were added. */
  queue: QueueJob[]
  /** The slice of the mode on screen is refreshed only when that mode is left. */
  modeWorkspaces: Record<InputSourceMode, ModeWorkspaceSlice>

  geminiModel: GeminiModelChoice

  // Output
  outputDir: string
  /** Parallel renders; 0 lets the machine decide. */
  batchConcurrency: number
  /** What each job was when the running batch began, by job id. */
  batchStart: Record<string, JobAtStart>

  // Blur boxes and stage tools
  delogoScope: DelogoScope
  stageToolMode: StageToolMode
  demoVideoPaths: DemoVideoPaths

  // View
  activeInspectorTab: InspectorTab
  /** The two side columns as she left them in a window that has room for both. */
  sourcePanelCollapsed: boolean
  inspectorCollapsed: boolean
  windowFit: WindowFit
  /** The side column that was opened last, unless it was folded since: a narrow window shows no other. */
  loneColumn: SideColumn | null
  selectedStageTarget: StageTarget | null
  /** Grows with every click on the stage, so that a second click on the same thing counts too. */
  stageSelectionTick: number
  isPlaying: boolean
  stageZoomPercent: number
  timelineZoomPxPerSec: number

  // Host facts
  hardware: HardwareInfo | null
  resourceHealth: ResourceHealthReport | null
  credentialStatus: CredentialPoolStatus
  voices: VieNeuPresetVoice[]
  liveEdgeVoices: EdgeVoiceEntry[]
  voiceCatalogBundle: VoiceCatalogBundle | null
  bgms: BundledBgmTrack[]
  soundEffectPaths: SoundEffectPaths

  // Running work
  ocrScanningAssetId: string | null
  ocrProgressPct: number
  /** The video that comes in by its link. */
  clipDownload: ClipDownload | null
  /** The source of the project on screen is read, or its script written. */
  isAnalyzing: boolean
  /** All narrations of the project on screen are voiced. */
  isSynthesizing: boolean
  ttsProgress: TtsBatchProgressEvent | null
  /** What runs for any project or for one of its lines, each by a key of its own. */
  runningWork: readonly string[]
  isRendering: boolean
  /** Of which project the running single export makes a film, or the last one did. */
  renderedProjectId: string
  isBatchRunning: boolean
  renderProgress: RenderProgressEvent | null
  statusToast: StatusToast | null
  /** Data address by file path. */
  imageDataUrlCache: Record<string, string>
  /** How many times a file was corrected under its old name, by its address. */
  correctedFiles: Record<string, number>

  // Session
  rememberWorkspace: boolean
  /** The saved session was restored or found absent; nothing is saved before. */
  workspaceHydrated: boolean
  lastWorkspaceSavedAt: string

  // History of the mode on screen
  canUndo: boolean
  canRedo: boolean
  undoCount: number
  redoCount: number
}
