import {
  DEFAULT_BRAND_KITS,
  DEFAULT_CUSTOM_OVERLAY_CONFIG,
  holdsScript,
  holdsSettings,
  type InputSourceMode,
  type LastChoices,
  type ProjectSettings,
  type QueueJob,
  resolveJobWorkspaceMode,
  settingsOfJob,
  withoutStudioChoices,
} from '../../../shared/index.ts'
import { freezeSettings, jobSettings } from '../jobs/job-snapshot.ts'
import { liveWorkspaceMode } from '../jobs/workspaces.ts'
import { changeEach, holdsSame, patched } from '../records.ts'
import { PROJECT_SETTINGS, settingsOf, TAB_SETTINGS } from '../settings-table.ts'
import type { StudioState } from '../state.ts'
import { recordOf } from '../stored-values.ts'

/** The settings as the user left them, without what the studio chose since. */
const ownSettings = (state: StudioState): ProjectSettings =>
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
  if (made.selectedTemplateId === undefined) return made
  // A template brings colours and opening along, also where the project had the same before.
  const { primaryColorHex, highlightColorHex } = present.brandKit
  const { hookLayout } = present.newsVisualConfig
  return {
    ...made,
    brandKit: { ...(made.brandKit ?? last.brandKit), primaryColorHex, highlightColorHex },
    newsVisualConfig: { ...(made.newsVisualConfig ?? last.newsVisualConfig), hookLayout },
  }
}

/** Whether a job waits without settings of its own. */
function isUndressed({ status, snapshot }: QueueJob): boolean {
  const isWaiting = status === 'idle' || status === 'error'
  return isWaiting && !holdsSettings(snapshot) && !holdsScript(snapshot?.scenes)
}

/** Jobs that wait without settings of their own go by what a new project begins with. */
export function followLastChoices(queue: readonly QueueJob[], lastChoices: LastChoices): QueueJob[] {
  return changeEach(queue, (job) => {
    if (!isUndressed(job)) return job
    const mode = resolveJobWorkspaceMode(job)
    return patched(job, jobSettings(lastChoices[mode], mode))
  })
}

/**
 * The queue when the open job gets the name of another channel. Who makes films for two shops works through her list from
 * above: the jobs there that nobody has dressed belong to the shop of the ones before, and keep its name and number.
 */
export function leaveFormerChannel(before: StudioState, after: StudioState): QueueJob[] {
  const { queue, activeQueueJobId } = after
  const former = before.lastChoices[liveWorkspaceMode(before)].brandKit.channelBadge
  const isOwnName = !DEFAULT_BRAND_KITS.some(({ channelBadge }) => channelBadge === former)
  const isOther = after.brandKit.channelBadge !== former
  const hasFilms = queue.some(
    ({ id, snapshot }) => id !== activeQueueJobId && snapshot?.brandKit?.channelBadge === former,
  )
  if (!isOther || !isOwnName || !hasFilms) return queue
  const place = queue.findIndex(({ id }) => id === activeQueueJobId)
  return changeEach(queue, (job, index) => {
    if (index >= place || !isUndressed(job)) return job
    const settings = freezeSettings(settingsOfJob(before.lastChoices, job), resolveJobWorkspaceMode(job))
    return patched(job, { snapshot: { scenes: [], ...job.snapshot, ...settings } })
  })
}
