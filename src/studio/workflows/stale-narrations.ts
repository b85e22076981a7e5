import type { PronunciationDictConfig, QueueJob } from '../../shared/index.ts'
import {
  findFilmsThatSay,
  openProjectId,
  projectsWith,
  type SpokenFilm,
  type StudioState,
  tell,
  useLumetraStore,
} from '../store/index.ts'

/** Whether a run has begun to read an item aloud; it reports the narrations with each step from then on. */
const isBegun = ({ status, isAwaitingVoice }: QueueJob): boolean =>
  status === 'rendering' || (status === 'synthesizing' && !isAwaitingVoice)

/** The items whose narrations a run has begun, and the project that is exported. */
const itemsBeingMade = ({ queue, isRendering, renderedProjectId }: StudioState): string[] => [
  ...queue.filter(isBegun).map(({ id }) => id),
  ...(isRendering ? [renderedProjectId] : []),
]

/** The projects of which narrations are being read at this moment, or will still arrive. */
const projectsUnderWay = (studio: StudioState): string[] => [
  ...projectsWith(studio, 'voicing', 'voice'),
  ...itemsBeingMade(studio),
]

/** The lines of a project that have a voice, by their places from 1. */
const voicedLines = (projectId: string): number[] =>
  (useLumetraStore.getState().getProject(projectId)?.scenes ?? []).flatMap(({ audioWavPath }, place) =>
    audioWavPath ? [place + 1] : [],
  )

/** Drops the narrations of some projects that a change of pronunciation touches, and names their lines. */
function judgeArrived(projectIds: string[], matches: (narration: string) => boolean): void {
  const { getState } = useLumetraStore
  const before = projectIds.map((id) => [id, voicedLines(id)] as const)
  getState().markScenesAudioStaleByMatcher(matches, projectIds)
  for (const [id, lines] of before) {
    const left = new Set(voicedLines(id))
    const lost = lines.filter((line) => !left.has(line)).join(', ')
    if (!lost) continue
    const { projectTitle = '' } = getState().getProject(id) ?? {}
    tell(
      'info',
      `“${projectTitle}”: câu ${lost} sẽ được đọc lại theo từ điển mới.`,
      `“${projectTitle}”: line ${lost} will be read again with the new dictionary.`,
    )
  }
}

type JudgeFilms = (projectIds: readonly string[]) => Promise<unknown>

/**
 * Has the narrations read again that a change of pronunciation touches, and answers how many of the open project
 * there are. Those that are being read at this moment still arrive in the old pronunciation, some of them more than
 * once; they are judged each time, and so are their films. What is begun later is read right.
 */
export function markStaleNarrations(
  matches: (narration: string) => boolean,
  judgeFilms: JudgeFilms = async () => {},
): number {
  const { getState, subscribe } = useLumetraStore
  let waiting = [...new Set(projectsUnderWay(getState()))]
  let isJudging = false
  if (waiting.length) {
    const end = subscribe((studio, former) => {
      if (isJudging) return
      const scenesOf = (state: StudioState, id: string) =>
        openProjectId(state) === id
          ? state.scenes
          : state.queue.find((job) => job.id === id)?.snapshot?.scenes
      const underWay = projectsUnderWay(studio)
      const reported = waiting.filter(
        (id) => !underWay.includes(id) || scenesOf(studio, id) !== scenesOf(former, id),
      )
      if (!reported.length) return
      waiting = waiting.filter((id) => underWay.includes(id))
      if (!waiting.length) end()
      isJudging = true
      judgeArrived(reported, matches)
      isJudging = false
      judgeFilms(reported).catch((error) => reportError(error))
    })
  }
  return getState().markScenesAudioStaleByMatcher(matches)
}

const countFinished = (): number =>
  useLumetraStore.getState().queue.filter(({ status }) => status === 'done').length

/**
 * Has everything made again that sounds different after a change of the dictionary, of which the test knows what it can
 * touch. Answers how many narrations of the open project and how many finished films there are.
 */
export async function takeNewPronunciation(
  before: PronunciationDictConfig,
  after: PronunciationDictConfig,
  matches: (narration: string) => boolean,
): Promise<{ narrations: number; films: number }> {
  const read = async ({ lines, language }: SpokenFilm, config: PronunciationDictConfig): Promise<string> =>
    (await window.lumetraApi.previewPronunciationDict({ text: lines, lang: language, config })).output
  const judgeFilms = async (projectIds?: readonly string[]) => {
    const films = findFilmsThatSay(useLumetraStore.getState(), matches).filter(
      ({ projectId }) => !projectIds || projectIds.includes(projectId),
    )
    const readings = await Promise.all(
      films.map(async (film) => ({
        ...film,
        former: await read(film, before),
        present: await read(film, after),
      })),
    )
    const finished = countFinished()
    useLumetraStore.getState().judgeFilmReadings(readings)
    return Math.max(0, finished - countFinished())
  }
  const narrations = markStaleNarrations(matches, judgeFilms)
  return { narrations, films: await judgeFilms() }
}
