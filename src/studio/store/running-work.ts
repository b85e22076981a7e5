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

/** In the place of a line: a flag that was set and not the work of a run. */
const AS_FLAG = 'flag'

/** The list with a flag that is set for the project on screen, or taken away wherever it was set; runs keep their marks. */
export function markAsFlag(studio: StudioState, work: Work, isSet: boolean): readonly string[] {
  if (isSet) return [...studio.runningWork, workKey(work, openProjectId(studio), AS_FLAG)]
  return studio.runningWork.filter((key) => !(key.startsWith(`${work}:`) && key.endsWith(`:${AS_FLAG}`)))
}

/** What holds for the project on the screen, whichever that is by now. */
export function flagsOfWork(studio: StudioState): Pick<StudioState, 'isAnalyzing' | 'isSynthesizing'> {
  const runs = (work: Work): boolean => runsWork(studio, work) || runsWork(studio, work, AS_FLAG)
  return { isAnalyzing: runs('reading') || runs('writing'), isSynthesizing: runs('voicing') }
}
