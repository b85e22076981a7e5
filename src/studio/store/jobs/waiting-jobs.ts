import {
  holdsScript,
  holdsSettings,
  type LastChoices,
  type QueueJob,
  resolveJobWorkspaceMode,
  settingsOfJob,
} from '../../../shared/index.ts'
import type { Change, Moment } from '../action-row.ts'
import { changeEach, patched } from '../records.ts'
import { choicesMade, ownSettings, rememberChoices } from '../settings/last-choices.ts'
import { isProgramName, withShopOf } from '../settings/shop.ts'
import type { StudioState } from '../state.ts'
import { freezeSettings, jobSettings } from './job-snapshot.ts'
import { liveWorkspaceMode } from './workspaces.ts'

/*
 * Jobs that nobody has dressed go by what a new project begins with. Who makes films for several shops must find each of
 * them with the name and the number of its own, whichever film she corrects meanwhile.
 */

export const isWaiting = ({ status }: QueueJob): boolean => status === 'idle' || status === 'error'

/** Whether a job waits without settings of its own. */
const isUndressed = (job: QueueJob): boolean =>
  isWaiting(job) && !holdsSettings(job.snapshot) && !holdsScript(job.snapshot?.scenes)

/** Jobs that wait without settings of their own go by what a new project begins with. */
export function followLastChoices(queue: readonly QueueJob[], lastChoices: LastChoices): QueueJob[] {
  return changeEach(queue, (job) => {
    if (!isUndressed(job)) return job
    const mode = resolveJobWorkspaceMode(job)
    return patched(job, jobSettings(lastChoices[mode], mode))
  })
}

/** The queue in which jobs without settings of their own keep those that they would have had so far. */
const keepChoices = (
  queue: readonly QueueJob[],
  lastChoices: LastChoices,
  isConcerned: (job: QueueJob, place: number) => boolean,
): QueueJob[] =>
  changeEach(queue, (job, place) => {
    if (!isUndressed(job) || !isConcerned(job, place)) return job
    const settings = freezeSettings(settingsOfJob(lastChoices, job), resolveJobWorkspaceMode(job))
    return patched(job, { snapshot: { scenes: [], ...job.snapshot, ...settings } })
  })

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
  const isOther = lastChoices[mode].brandKit.channelBadge !== former
  if (!isOther || isProgramName(former)) return queue
  const isElsewhere = (job: QueueJob): boolean => job.id !== activeQueueJobId
  if (showsOtherShop(before)) return keepChoices(queue, before.lastChoices, isElsewhere)
  const hasFilms = queue.some((job) => isElsewhere(job) && job.snapshot?.brandKit?.channelBadge === former)
  const openPlace = queue.findIndex((job) => !isElsewhere(job))
  return hasFilms ? keepChoices(queue, before.lastChoices, (_job, place) => place < openPlace) : queue
}

/** What follows for the jobs that wait and for new projects from a choice that the user made. */
export function rememberChoice(
  before: StudioState,
  after: StudioState,
): Pick<StudioState, 'lastChoices' | 'queue'> {
  const made = choicesMade(before, after)
  const lastChoices = rememberChoices(before.lastChoices, liveWorkspaceMode(after), made)
  return {
    lastChoices,
    queue: followLastChoices(leaveFormerChannel(before, after, lastChoices), lastChoices),
  }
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
