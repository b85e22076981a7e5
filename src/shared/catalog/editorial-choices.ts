import { clampOutputDurationSec } from '../pacing/output-length.ts'
import type {
  GeminiModelChoice,
  InputSourceMode,
  QueueJob,
  TargetDurationPreset,
  ThemeMode,
  VideoNarrationMode,
  ViralFormulaId,
} from '../records/index.ts'
import { PRIMARY_MODEL, STABLE_MODEL } from './gemini-models.ts'

// Every stored choice, old or damaged, reads as one that the program knows.

const oneOf =
  <T extends string>(fallback: T, ...others: T[]) =>
  (raw: unknown): T =>
    others.find((value) => value === raw) ?? fallback

/** The model that writes scripts, or the built-in director. */
export const normalizeGeminiModelChoice = oneOf<GeminiModelChoice>(
  PRIMARY_MODEL,
  STABLE_MODEL,
  'offline_local',
)

/** What a script names as its model when none wrote it; users read it. */
export const OFFLINE_MODEL = 'Offline Director'

/** How a video source is narrated. */
export const normalizeVideoNarrationMode = oneOf<VideoNarrationMode>('full_commentary', 'hook_then_original')

/** The wished length of a script. */
export const normalizeTargetDurationPreset = oneOf<TargetDurationPreset>(
  'standard',
  'short',
  'deep',
  'full_video',
  'custom',
)

/** The studio's colour theme. */
export const normalizeThemeMode = oneOf<ThemeMode>('dark', 'light', 'cream')

/** How hook and arc of a script are built. */
export const normalizeViralFormula = oneOf<ViralFormulaId>(
  'breaking_urgent',
  'curiosity_mystery',
  'debate_reaction',
  'fast_digest',
  'story_emotional',
)

/** A typed length in whole seconds from 15 to 240; 45 for anything that is no positive number. */
export function normalizeCustomDurationSec(raw: unknown): number {
  return clampOutputDurationSec(raw)
}

/** Whether a value names one of the studio's two workspaces. */
export function isStudioWorkspaceMode(mode: unknown): mode is InputSourceMode {
  return mode === 'video' || mode === 'article'
}

/** The workspace that a queue job belongs to. */
export function resolveJobWorkspaceMode(
  job: Partial<Pick<QueueJob, 'inputSourceMode' | 'sourceType'>>,
): InputSourceMode {
  if (isStudioWorkspaceMode(job.inputSourceMode)) return job.inputSourceMode
  return job.sourceType === 'files' ? 'video' : 'article'
}
