import {
  changeEach,
  checksumOf,
  isNarrated,
  type ModeWorkspaceSlice,
  patched,
  type Scene,
  settingsOfJob,
} from '../../../shared/index.ts'
import type { Change } from '../action-row.ts'
import type { StudioState } from '../state.ts'
import { openProjectId } from './any-project.ts'
import { READING_MARK } from './finished-film.ts'

/*
 * A film is up to date only while the dictionary reads its lines as they are spoken in it. When it reads them otherwise,
 * a checksum of the spoken reading joins the film's contents: no film is made from those, and a dictionary that brings the
 * reading back is known by it.
 */

/** A film with the lines that its project has now. */
export interface SpokenFilm {
  projectId: string
  filmContents: string
  lines: string
  language: string
}

/** How its lines were read before and are read after a change of the dictionary. */
export interface FilmReading extends Pick<SpokenFilm, 'projectId' | 'filmContents'> {
  former: string
  present: string
}

/** The films of all projects that say a line which the test accepts, each once. */
export function findFilmsThatSay(state: StudioState, matches: (narration: string) => boolean): SpokenFilm[] {
  const films = new Map<string, SpokenFilm>()
  const look = (projectId: string, filmContents = '', scenes: readonly Scene[] = [], language: string) => {
    const lines = scenes.filter(isNarrated).map(({ ttsSpokenText }) => ttsSpokenText)
    if (!filmContents || films.has(projectId) || !lines.some(matches)) return
    films.set(projectId, { projectId, filmContents, lines: lines.join('\n'), language })
  }
  const lookAt = (project: ModeWorkspaceSlice | StudioState, language: string) =>
    look(openProjectId(project), project.filmContents, project.scenes, language)
  lookAt(state, state.targetLanguage)
  for (const job of state.queue)
    look(job.id, job.filmContents, job.snapshot?.scenes, settingsOfJob(state.lastChoices, job).targetLanguage)
  for (const slice of Object.values(state.modeWorkspaces))
    lookAt(slice, slice.settings?.targetLanguage ?? state.targetLanguage)
  return [...films.values()]
}

/** Marks the films that the dictionary reads otherwise now, and no longer those that it reads again as they speak. */
export function judgeFilmReadings(state: StudioState, readings: readonly FilmReading[]): Change {
  const byProject = new Map(readings.map((reading) => [reading.projectId, reading]))
  const judge = <T extends { filmContents?: string }>(holder: T, projectId: string): T => {
    const reading = byProject.get(projectId)
    // One that was made in the meantime is another film.
    if (!reading || holder.filmContents !== reading.filmContents) return holder
    const [contents, spoken = checksumOf(reading.former)] = reading.filmContents.split(READING_MARK)
    const isAsSpoken = checksumOf(reading.present) === spoken
    const filmContents = isAsSpoken ? contents : [contents, spoken].join(READING_MARK)
    return patched(holder, { filmContents } as Partial<T>)
  }
  const { article, video } = state.modeWorkspaces
  return {
    filmContents: judge(state, openProjectId(state)).filmContents,
    modeWorkspaces: {
      article: judge(article, openProjectId(article)),
      video: judge(video, openProjectId(video)),
    },
    queue: changeEach(state.queue, (job) => judge(job, job.id)),
  }
}
