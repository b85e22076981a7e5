import { copyBrandKitForProject } from '../catalog/brand-kits.ts'
import type { InputSourceMode, Project, ProjectSettings, VideoNarrationMode } from '../records/index.ts'
import { letStudioChoose, withoutStudioChoices } from './studio-choices.ts'

/** What a new project of each tab begins with: the user's last choices, never the studio's own. */
export type LastChoices = Record<InputSourceMode, ProjectSettings>

/** A project's settings, and which of them the studio chose. */
export type ChosenSettings = ProjectSettings & Required<Pick<Project, 'studioChoices'>>

/**
 * A clip with its own sound is shown without subtitles, until the user wants them. A commentary also takes back
 * the look that the studio chose for such a clip.
 */
export function followNarrationMode(
  project: Pick<Project, 'subtitleConfig' | 'newsVisualConfig' | 'studioChoices'>,
  mode: VideoNarrationMode,
): Partial<Project> {
  if (mode === 'hook_then_original')
    return letStudioChoose(project, ['subtitleConfig.enabled'], (hers) => ({
      subtitleConfig: { ...hers.subtitleConfig, enabled: false },
    }))
  return withoutStudioChoices(project, [
    'subtitleConfig.enabled',
    'newsVisualConfig.hookLayout',
    'newsVisualConfig.bodyDisplayMode',
  ])
}

/** The settings with which a new project of a tab comes on the screen. */
export function beginProject(lastChoices: LastChoices, mode: InputSourceMode): ChosenSettings {
  const settings = lastChoices[mode]
  const begun = { ...settings, brandKit: copyBrandKitForProject(settings.brandKit), studioChoices: {} }
  return mode === 'video' ? { ...begun, ...followNarrationMode(begun, settings.videoNarrationMode) } : begun
}
