import {
  createUiLang,
  errorText,
  isNarrated,
  nameFlawedNarrations,
  type TtsBatchResult,
  voiceRequest,
} from '../../shared/index.ts'
import {
  getPublicTtsEngineLabel,
  openProjectId,
  type StudioState,
  soundsAlike,
  tell,
  useLumetraStore,
  workKey,
} from '../store/index.ts'
import { tellDroppedScript, tellLateScript } from './late-script.ts'
import { Stopped, unlessStopped } from './stopping.ts'

export interface VoicingOptions {
  /** Leaves the scenes alone that have their narration already. */
  onlyMissing?: boolean
  silent?: boolean
  /** The project to voice; that on the screen when it is missing. */
  projectId?: string
  signal?: AbortSignal
  /** Their script has just come, and an undo takes them away with it alone. */
  isOfNewScript?: boolean
}

export interface VoicingOutcome {
  /** No scene failed. */
  ok: boolean
  totalCount: number
  succeededCount: number
  failedCount: number
  firstError?: string
  /** Names the scenes that another voice than the chosen one has read, and those that lack their end. */
  flaws?: { vi: string; en: string }
}

function report(
  project: StudioState,
  total: number,
  { results }: TtsBatchResult,
  silent: boolean,
): VoicingOutcome {
  const { scenes, ttsEngine: engine } = project
  const failed = results.filter((result) => !result.ok || !result.wavPath)
  const firstError = failed[0]?.errorMessage
  const done = results.length - failed.length
  const flaws = nameFlawedNarrations(scenes, results)
  if (!silent) {
    const [vi, en] = [getPublicTtsEngineLabel(engine, 'vi'), getPublicTtsEngineLabel(engine, 'en')]
    if (flaws) {
      const reason = firstError ? `${firstError} ` : ''
      tell('info', reason + flaws.vi, reason + flaws.en)
    } else if (!failed.length && openProjectId(useLumetraStore.getState()) !== openProjectId(project)) {
      tellLateScript(project.projectTitle)
    } else if (!failed.length) {
      tell(
        'success',
        `Đã tạo xong giọng đọc ${done}/${total} cảnh (${vi}).`,
        `Synthesized voiceover for ${done}/${total} scenes (${en}).`,
      )
    } else if (firstError) tell(done > 0 ? 'info' : 'error', firstError)
    else {
      tell(
        done > 0 ? 'info' : 'error',
        `Đã tạo ${done}/${total} cảnh giọng đọc (${failed.length} cảnh lỗi).`,
        `Synthesized ${done}/${total} scenes (${failed.length} failed).`,
      )
    }
  }
  return {
    ok: !failed.length,
    totalCount: total,
    succeededCount: done,
    failedCount: failed.length,
    ...(firstError && { firstError }),
    ...(flaws && { flaws }),
  }
}

/** Has the narrations of the project read aloud and attaches those that still fit. */
export async function synthesizeAllStudioVoices({
  onlyMissing = false,
  silent = false,
  projectId = useLumetraStore.getState().holdProject(),
  signal,
  isOfNewScript = false,
}: VoicingOptions = {}): Promise<VoicingOutcome> {
  const { getProject, markWork, setTtsProgress } = useLumetraStore.getState()
  const sent = getProject(projectId)
  if (!sent) return { ok: true, totalCount: 0, succeededCount: 0, failedCount: 0 }
  const scenes = sent.scenes.filter((scene) => isNarrated(scene) && !(onlyMissing && scene.audioWavPath))
  const totalCount = scenes.length
  if (!totalCount) return { ok: true, totalCount, succeededCount: 0, failedCount: 0 }

  const allFailed = (firstError: string): VoicingOutcome => ({
    ok: false,
    totalCount,
    succeededCount: 0,
    failedCount: totalCount,
    firstError,
  })
  const { t } = createUiLang(sent.language)
  const engine = getPublicTtsEngineLabel(sent.ttsEngine, sent.language)
  const work = workKey('voicing', projectId)
  markWork(work, true)
  setTtsProgress({
    completed: 0,
    total: totalCount,
    sceneId: scenes[0]!.id,
    message: t(`Đang tạo ${engine} (0/${totalCount})...`, `Synthesizing ${engine} (0/${totalCount})...`),
  })
  try {
    const voiced = await unlessStopped(
      window.lumetraApi.synthesizeScenesBatchTts({ scenes, ...voiceRequest(sent) }),
      signal,
    )
    const now = getProject(projectId)
    if (!now) {
      if (!silent) tellDroppedScript()
      return { ok: true, totalCount, succeededCount: 0, failedCount: 0 }
    }
    if (!soundsAlike(sent, now)) {
      const words = [
        'Giọng đã đổi trong lúc tạo. Bấm “Lồng Tiếng Tất Cả” để đọc lại bằng giọng mới.',
        'The voice was changed meanwhile. Click "Synthesize All" to voice the scenes again.',
      ] as const
      if (!silent) tell('info', ...words)
      return allFailed(createUiLang(now.language).t(...words))
    }
    const { finishScript, runOnProject } = useLumetraStore
    const bring = isOfNewScript ? finishScript : runOnProject
    bring(projectId, 'takeNarrations', sent, voiced.updatedScenes)
    return report(sent, totalCount, voiced, silent)
  } catch (error) {
    if (error instanceof Stopped) throw error
    const message = errorText(error)
    if (!silent) tell('error', `Lỗi tạo giọng đọc: ${message}`)
    return allFailed(message)
  } finally {
    markWork(work, false)
    setTtsProgress(null)
  }
}
