import { openProjectId } from './jobs/any-project.ts'
import type { StudioState } from './state.ts'

/**
 * What runs for a project: its source is read, its script written, or all of its narrations are voiced. Or for less: a
 * single line is voiced, photos are searched for one line, for all, or for the bin. Links from the article box are
 * fetched for no project.
 */
export type Work =
  'reading' | 'writing' | 'voicing' | 'links' | 'voice' | 'picture' | 'all pictures' | 'bin search'

type Running = Pick<StudioState, 'runningWork'>

export const workKey = (work: Work, projectId: string, sceneId = ''): string =>
  [work, projectId, sceneId].join(':')

/** Whether one of these runs, in whatever project. */
export const runsAnywhere = ({ runningWork }: Running, ...works: readonly Work[]): boolean =>
  runningWork.some((key) => works.some((work) => key.startsWith(`${work}:`)))

/** Whether such work runs for the project on screen, or for one of its lines. */
export const runsWork = (studio: StudioState, work: Work, sceneId = ''): boolean =>
  studio.runningWork.includes(workKey(work, openProjectId(studio), sceneId))

/** The projects for which one of these runs. */
export const projectsWith = ({ runningWork }: Running, ...works: readonly Work[]): string[] =>
  runningWork.flatMap((key) => {
    const [work, projectId = ''] = key.split(':')
    return works.some((one) => one === work) ? [projectId] : []
  })

/** The list with a piece of work that begins or ends. What began twice has to end twice. */
export function markWork({ runningWork }: Running, key: string, running: boolean): readonly string[] {
  if (running) return [...runningWork, key]
  const place = runningWork.indexOf(key)
  return place < 0 ? runningWork : runningWork.toSpliced(place, 1)
}

/** What holds for the project on the screen, whichever that is by now. */
export const flagsOfWork = (studio: StudioState): Pick<StudioState, 'isAnalyzing' | 'isSynthesizing'> => ({
  isAnalyzing: runsWork(studio, 'reading') || runsWork(studio, 'writing'),
  isSynthesizing: runsWork(studio, 'voicing'),
})
