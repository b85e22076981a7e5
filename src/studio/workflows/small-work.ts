import { openProjectId, type StudioState, useLumetraStore } from '../store/index.ts'

/** Work that leaves the rest of the studio free: it concerns a single line, or the pictures of one project. */
export type SmallWork = 'voice' | 'picture' | 'all pictures' | 'bin search'

const keyOf = (work: SmallWork, projectId: string, sceneId: string): string =>
  [work, projectId, sceneId].join(':')

/** The single lines that are being voiced, in whatever project. */
export const linesBeingVoiced = (studio: StudioState): string[] =>
  studio.smallWork.filter((key) => key.startsWith('voice:'))

/** Whether a photo is being searched for any single scene. */
export const isFindingPicture = (studio: StudioState): boolean =>
  studio.smallWork.some((key) => key.startsWith('picture:'))

/** Whether such work runs for the project on screen, or for one of its lines. */
export const runsSmallWork = (studio: StudioState, work: SmallWork, sceneId = ''): boolean =>
  studio.smallWork.includes(keyOf(work, openProjectId(studio), sceneId))

/**
 * Marks the work for as long as it runs. It is given the id of the project for which it was asked; work that runs
 * already isn't begun a second time.
 */
export async function markedAsRunning(
  work: SmallWork,
  sceneId: string,
  run: (projectId: string) => Promise<void>,
): Promise<void> {
  const { holdProject, markSmallWork } = useLumetraStore.getState()
  if (runsSmallWork(useLumetraStore.getState(), work, sceneId)) return
  const projectId = holdProject()
  const key = keyOf(work, projectId, sceneId)
  markSmallWork(key, true)
  try {
    await run(projectId)
  } finally {
    markSmallWork(key, false)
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
