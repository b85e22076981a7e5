import {
  type ChosenSettings,
  DEFAULT_CUSTOM_OVERLAY_CONFIG,
  holdsScript,
  holdsSettings,
  type InputSourceMode,
  type LastChoices,
  type ProjectSettings,
  type QueueJob,
  resolveJobWorkspaceMode,
  settingsOfJob,
  withoutCredit,
  withoutStudioChoices,
} from '../../../shared/index.ts'
import type { Change, Moment } from '../action-row.ts'
import { freezeSettings, jobSettings } from '../jobs/job-snapshot.ts'
import { liveWorkspaceMode } from '../jobs/workspaces.ts'
import { changeEach, holdsSame, patched } from '../records.ts'
import { PROJECT_SETTINGS, settingsOf, TAB_SETTINGS } from '../settings-table.ts'
import type { StudioState } from '../state.ts'
import { recordOf } from '../stored-values.ts'
import { isProgramName, showSameShop, withShopOf } from './shop.ts'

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
function choicesMade(before: StudioState, after: StudioState): Partial<ProjectSettings> {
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

/** Whether a job waits without a script. */
const isUnwritten = ({ status, snapshot }: QueueJob): boolean =>
  (status === 'idle' || status === 'error') && !holdsScript(snapshot?.scenes)

/** Whether a job waits without settings of its own. */
const isUndressed = (job: QueueJob): boolean => isUnwritten(job) && !holdsSettings(job.snapshot)

/** Jobs that wait without settings of their own go by what a new project begins with. */
export function followLastChoices(queue: readonly QueueJob[], lastChoices: LastChoices): QueueJob[] {
  return changeEach(queue, (job) => {
    if (!isUndressed(job)) return job
    const mode = resolveJobWorkspaceMode(job)
    return patched(job, jobSettings(lastChoices[mode], mode))
  })
}

function withSettings(job: QueueJob, settings: ChosenSettings): QueueJob {
  const frozen = freezeSettings(settings, resolveJobWorkspaceMode(job))
  return patched(job, { snapshot: { scenes: [], ...job.snapshot, ...frozen } })
}

/** The queue in which jobs without settings of their own keep those that they would have had so far. */
const keepChoices = (
  queue: readonly QueueJob[],
  lastChoices: LastChoices,
  isConcerned: (job: QueueJob, place: number) => boolean,
): QueueJob[] =>
  changeEach(queue, (job, place) =>
    isUndressed(job) && isConcerned(job, place) ? withSettings(job, settingsOfJob(lastChoices, job)) : job,
  )

/** Whether the film on the screen is made for another shop than the next one would be; news never name a shop. */
function showsOtherShop(state: StudioState): boolean {
  const last = state.lastChoices[liveWorkspaceMode(state)]
  const { channelBadge } = state.brandKit
  return (
    !state.isDemoProject &&
    state.mode === last.mode &&
    channelBadge !== last.brandKit.channelBadge &&
    !isProgramName(channelBadge)
  )
}

/**
 * The queue when new projects begin to bear another name. Who makes films for two shops works through her list from
 * above: when the open job is renamed, the jobs there that nobody has dressed belong to the shop of the ones before, and
 * keep its name and number. When a film of another shop is corrected, all do.
 */
function leaveFormerChannel(before: StudioState, after: StudioState, lastChoices: LastChoices): QueueJob[] {
  const { queue, activeQueueJobId } = after
  const mode = liveWorkspaceMode(before)
  const former = before.lastChoices[mode].brandKit.channelBadge
  const isOther = after.brandKit.channelBadge !== former && after.mode === lastChoices[mode].mode
  if (!isOther || isProgramName(former)) return queue
  const isElsewhere = (job: QueueJob): boolean => job.id !== activeQueueJobId
  if (showsOtherShop(before)) return keepChoices(queue, before.lastChoices, isElsewhere)
  const hasFilms = queue.some((job) => isElsewhere(job) && job.snapshot?.brandKit?.channelBadge === former)
  const openPlace = queue.findIndex((job) => !isElsewhere(job))
  return hasFilms ? keepChoices(queue, before.lastChoices, (_job, place) => place < openPlace) : queue
}

/** A new number of a shop reaches all jobs without a script that had its former one. */
function correctShop(queue: readonly QueueJob[], before: StudioState, after: StudioState): QueueJob[] {
  const [former, present] = [ownSettings(before), ownSettings(after)]
  const isCorrection = former.brandKit.channelBadge === present.brandKit.channelBadge
  if (!isCorrection || showSameShop(present, former)) return queue as QueueJob[]
  return changeEach(queue, (job) => {
    if (job.id === after.activeQueueJobId || !isUnwritten(job) || isUndressed(job)) return job
    const settings = settingsOfJob(before.lastChoices, job)
    const own = { ...settings, ...withoutCredit(settings) }
    return showSameShop(own, former) ? withSettings(job, withShopOf(own, present)) : job
  })
}

/** What follows for the jobs that wait and for new projects from a choice that the user made. */
export function rememberChoice(
  before: StudioState,
  after: StudioState,
): Pick<StudioState, 'lastChoices' | 'queue'> {
  const made = choicesMade(before, after)
  const lastChoices = rememberChoices(before.lastChoices, liveWorkspaceMode(after), made)
  const queue = correctShop(leaveFormerChannel(before, after, lastChoices), before, after)
  return { lastChoices, queue: followLastChoices(queue, lastChoices) }
}

/** What new items begin with: they are made for the shop of the film on the screen. */
export function choicesForNewItems(state: StudioState): LastChoices {
  if (!showsOtherShop(state)) return state.lastChoices
  const mode = liveWorkspaceMode(state)
  const { brandKit, customOverlay, newsVisualConfig } = withShopOf(
    state.lastChoices[mode],
    ownSettings(state),
  )
  return rememberChoices(state.lastChoices, mode, { brandKit, customOverlay, newsVisualConfig })
}

/** The queue when new items begin to bear another name: those that wait stay with their shop. */
function keepShop(
  queue: QueueJob[],
  former: LastChoices,
  present: LastChoices,
  isConcerned: (job: QueueJob) => boolean = () => true,
): QueueJob[] {
  const [was, is] = [former, present].map(({ article }) => article.brandKit.channelBadge) as [string, string]
  return was === is || isProgramName(was) ? queue : keepChoices(queue, former, isConcerned)
}

/** What comes before new items, with what else has to come before them. */
export const forShopOnScreen =
  <Args extends unknown[]>(makeRoom: (state: StudioState, moment: Moment, ...args: Args) => Change) =>
  (state: StudioState, moment: Moment, ...args: Args): Change => {
    const lastChoices = choicesForNewItems(state)
    const queue = keepShop(state.queue, state.lastChoices, lastChoices)
    return { lastChoices, queue, ...makeRoom({ ...state, lastChoices, queue }, moment, ...args) }
  }

/** Items that arrived late are made for the shop of the film that was on the screen when she asked for them. */
export const keepAskedShop = (state: StudioState, ids: ReadonlySet<string>, asked: LastChoices): Change => ({
  queue: keepShop(state.queue, asked, state.lastChoices, ({ id }) => ids.has(id)),
})
