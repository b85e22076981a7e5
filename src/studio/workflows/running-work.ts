import {
  openProjectId,
  projectsWith,
  runsAnywhere,
  runsWork,
  type StudioState,
  useLumetraStore,
  type Work,
  workKey,
} from '../store/index.ts'

/** Whether a source is read or a script written, in whatever project; one at a time. */
export const isWriting = (studio: StudioState): boolean => runsAnywhere(studio, 'reading', 'writing', 'links')

/** Whether all narrations of a project are voiced, whichever it is. */
export const isVoicing = (studio: StudioState): boolean => runsAnywhere(studio, 'voicing')

/** Whether a script or its voices are made, in whatever project. */
export const isWorking = (studio: StudioState): boolean => isWriting(studio) || isVoicing(studio)

/** The title of another project whose script is written at this moment; empty when there is none. */
export function findOtherWriting(studio: StudioState): string {
  const other = projectsWith(studio, 'reading', 'writing').find((id) => id !== openProjectId(studio))
  if (other === undefined) return ''
  const { article, video } = studio.modeWorkspaces
  const waiting = [article, video].find((workspace) => openProjectId(workspace) === other)
  return studio.queue.find(({ id }) => id === other)?.title ?? waiting?.projectTitle ?? ''
}

/**
 * Marks work for as long as it runs, and answers what it does. Long work may be asked for twice; `markedAsRunning`
 * begins nothing a second time.
 */
export async function whileRunning<Answer>(
  work: Work,
  projectId: string,
  run: () => Promise<Answer>,
): Promise<Answer> {
  const { markWork } = useLumetraStore.getState()
  const key = workKey(work, projectId)
  markWork(key, true)
  try {
    return await run()
  } finally {
    markWork(key, false)
  }
}

/**
 * Marks the work for as long as it runs. It is given the id of the project for which it was asked; work that runs
 * already isn't begun a second time.
 */
export async function markedAsRunning(
  work: Work,
  sceneId: string,
  run: (projectId: string) => Promise<void>,
): Promise<void> {
  const { holdProject, markWork } = useLumetraStore.getState()
  if (runsWork(useLumetraStore.getState(), work, sceneId)) return
  const projectId = holdProject()
  const key = workKey(work, projectId, sceneId)
  markWork(key, true)
  try {
    await run(projectId)
  } finally {
    markWork(key, false)
  }
}

/** Lets one piece of work begin when the former one has ended, however that went. */
export class Turns {
  #last: Promise<unknown> = Promise.resolve()

  take<Answer>(work: () => Promise<Answer>): Promise<Answer> {
    const mine = this.#last.then(work, work)
    this.#last = mine
    return mine
  }
}
