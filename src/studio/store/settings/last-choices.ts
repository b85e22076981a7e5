import {
  DEFAULT_CUSTOM_OVERLAY_CONFIG,
  type InputSourceMode,
  type LastChoices,
  type ProjectSettings,
  withoutStudioChoices,
} from '../../../shared/index.ts'
import { liveWorkspaceMode } from '../jobs/workspaces.ts'
import { holdsSame, patched } from '../records.ts'
import { PROJECT_SETTINGS, settingsOf, TAB_SETTINGS } from '../settings-table.ts'
import type { StudioState } from '../state.ts'
import { recordOf } from '../stored-values.ts'
import { showSameShop, withShopOf } from './shop.ts'

/** The settings as the user left them, without what the studio chose since. */
export const ownSettings = (state: StudioState): ProjectSettings =>
  settingsOf({ ...state, ...withoutStudioChoices(state) })

/**
 * Settings with which other projects may begin: a text over the film, its switch and those of frame and headlines
 * belong to the film for which they were set.
 */
export function withoutWords<T extends Partial<ProjectSettings>>(settings: T): T {
  const { customOverlay } = settings
  if (!customOverlay) return settings
  const { staticText, showTemplateChrome, showSceneHeadlines } = DEFAULT_CUSTOM_OVERLAY_CONFIG
  const { enabled, content } = staticText
  const overlay = patched(customOverlay, {
    showTemplateChrome,
    showSceneHeadlines,
    staticText: patched(customOverlay.staticText, { enabled, content }),
  })
  return patched(settings, { customOverlay: overlay } as Partial<T>)
}

/** The last choices with newer ones; those that every tab shares count in both. */
export function rememberChoices(
  lastChoices: LastChoices,
  mode: InputSourceMode,
  choices: Partial<ProjectSettings>,
): LastChoices {
  const chosen = withoutWords(choices)
  const shared = Object.fromEntries(Object.entries(chosen).filter(([name]) => !TAB_SETTINGS.includes(name)))
  const other = mode === 'video' ? 'article' : 'video'
  return {
    ...lastChoices,
    [mode]: patched(lastChoices[mode], chosen),
    [other]: patched(lastChoices[other], shared),
  }
}

/** The last choice of one setting after a change. Of a record, such as the subtitles, only the changed parts count. */
function chooseAnew(last: unknown, former: unknown, present: unknown): unknown {
  if (typeof present !== 'object' || present === null || Array.isArray(present)) return present
  const [before, after] = [recordOf(former), recordOf(present)]
  const changed = Object.keys({ ...before, ...after }).filter((part) => !holdsSame(before[part], after[part]))
  return patched(recordOf(last), Object.fromEntries(changed.map((part) => [part, after[part]])))
}

/** The choices that the user made with a change, for projects of the tab on screen. */
export function choicesMade(before: StudioState, after: StudioState): Partial<ProjectSettings> {
  const [former, present] = [ownSettings(before), ownSettings(after)]
  const last = before.lastChoices[liveWorkspaceMode(after)]
  const names = PROJECT_SETTINGS.filter((name) => !holdsSame(former[name], present[name]))
  const made: Partial<ProjectSettings> = Object.fromEntries(
    names.map((name) => [name, chooseAnew(last[name], former[name], present[name])]),
  )
  const chosen = { ...last, ...made }
  if (made.selectedTemplateId !== undefined) {
    // A template brings family, colours and opening along, also where the project had the same before.
    const { primaryColorHex, highlightColorHex } = present.brandKit
    const { hookLayout } = present.newsVisualConfig
    chosen.mode = present.mode
    chosen.brandKit = patched(chosen.brandKit, { primaryColorHex, highlightColorHex })
    chosen.newsVisualConfig = patched(chosen.newsVisualConfig, { hookLayout })
  }
  // The name of a news channel is none for a shop.
  const isOtherShop = chosen.mode !== last.mode || !showSameShop(present, former)
  const whole = withShopOf(chosen, isOtherShop && chosen.mode === present.mode ? present : last)
  return Object.fromEntries(
    PROJECT_SETTINGS.filter((name) => !holdsSame(whole[name], last[name])).map((name) => [name, whole[name]]),
  )
}
