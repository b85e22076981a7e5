import {
  createUiLang,
  describeCorrectedFigures,
  describeMissingPhotos,
  findWordsOfFilm,
  getLanguageSpec,
  hasAnyVisualBackgroundSource,
  hasNewScriptSettings,
  isInOtherLanguage,
} from '../../shared/index.ts'
import { findOpenJob, tell, useLumetraStore } from '../store/index.ts'
import { untilCorrectionsAreTaken } from './corrected-files.ts'
import { executeFullStudioDirector, readSource } from './director-run.ts'
import { unlessStopped } from './stopping.ts'
import { coverOldSubtitles, speakTypedText, untilSubtitlesAreCovered } from './typed-text.ts'
import { synthesizeAllStudioVoices } from './voicing.ts'

export interface ExportReadiness {
  ok: boolean
  errorMessage?: string
  /** Settings were changed that the present script does not follow. */
  hasNewSettings?: boolean
  /** What the user is to know of the script that was written for the export. */
  scriptWarning?: string
}

export const SETTINGS_CHANGED = [
  'Video dùng kịch bản đang có. Muốn theo cài đặt mới, hãy bấm “Tạo Kịch Bản & Voice”.',
  'The video uses the present script. For the new settings, click “Build Script & Voice”.',
] as const

const isBlank = (text: string | undefined): boolean => !text?.trim()

function refuse(vi: string, en?: string): ExportReadiness {
  tell('error', vi, en)
  return { ok: false, errorMessage: useLumetraStore.getState().statusToast?.message ?? vi }
}

/**
 * Makes a project fit to become an MP4: it gets a script where it has none, and something to see. What the user
 * wrote or corrected stays as it is.
 */
export async function ensureStudioReadyBeforeExport(
  projectId = useLumetraStore.getState().holdProject(),
  signal?: AbortSignal,
): Promise<ExportReadiness> {
  const { getProject } = useLumetraStore.getState()
  await untilCorrectionsAreTaken(signal)
  const warnings = await untilSubtitlesAreCovered([projectId], signal)
  const project = getProject(projectId)
  if (!project) return { ok: false }
  let hasNewSettings = false
  /** What makes a new script fit for the film belongs to its undo step. */
  let step: number | undefined
  const words = findWordsOfFilm(project)
  if (words === 'draft') {
    const spoken = await speakTypedText(projectId, { signal })
    if (!spoken.ok) return { ok: false, errorMessage: spoken.message }
    step = useLumetraStore.getState().undoCount
    // Stopped, the search goes on: the text is the film's script by now, and the next export only waits for it.
    const trouble = await unlessStopped(coverOldSubtitles(projectId), signal)
    warnings.push(...(spoken.warnings ?? []), trouble)
  } else if (words === 'new') {
    if (isBlank(project.sourceUrl) && isBlank(project.topicPrompt) && !project.assets.length) {
      return refuse(
        'Dự án đang ở chế độ Demo trống. Vui lòng dán Link Bài Báo / Video hoặc thêm ảnh/video từ máy trước khi xuất MP4.',
      )
    }
    const run = await executeFullStudioDirector({
      projectId,
      signal,
      silent: true,
      autoSynthesizeVoice: false,
    })
    if (!run.ok) return { ok: false, errorMessage: run.message }
    step = useLumetraStore.getState().undoCount
    warnings.push(...(run.warnings ?? []))
  } else if (isInOtherLanguage(project)) {
    const { nameVi, englishName } = getLanguageSpec(project.targetLanguage)
    return refuse(
      `Kịch bản chưa viết bằng ${nameVi}. Hãy bấm “Tạo Kịch Bản & Voice” rồi xuất lại.`,
      `The script is not in ${englishName} yet. Click “Build Script & Voice”, then export again.`,
    )
  } else if (hasNewScriptSettings(project)) {
    hasNewSettings = true
    tell('info', ...SETTINGS_CHANGED)
  }
  const { t } = createUiLang(project.language)
  const corrected = words === 'script' ? describeCorrectedFigures(project) : undefined
  if (corrected) warnings.push(t(corrected.vi, corrected.en))
  const harvest = findOpenJob(project)?.harvestedBundle
  if (words !== 'new' && harvest?.missingPhotoCount) {
    // Where every scene shows something, the film needn't wait for the photos that did not arrive.
    const isBare = project.scenes.some((scene) => isBlank(scene.mediaPath))
    const page = isBare ? await readSource(project, projectId, false, signal) : harvest
    warnings.push(describeMissingPhotos(page)?.vi)
  }
  useLumetraStore.continueStep(step, () => useLumetraStore.runOnProject(projectId, 'fillBareScenes'))
  const ready = getProject(projectId)
  if (!ready) return { ok: false }
  const showsNothing = ready.scenes.every((scene) => isBlank(scene.mediaPath))
  if (showsNothing && !hasAnyVisualBackgroundSource(ready.customOverlay)) {
    return refuse(
      'Không có ảnh/video nguồn hợp lệ để dựng MP4 (tất cả cảnh đang trống media). Vui lòng thêm ảnh/video hoặc dán link hợp lệ.',
    )
  }
  // So the stage speaks, and has the lengths that the MP4 will have. What fails here is told by the export.
  const isOfNewScript = step !== undefined
  await synthesizeAllStudioVoices({ projectId, onlyMissing: true, silent: true, signal, isOfNewScript })
  const scriptWarning = warnings.flatMap((warning) => warning?.trim().replace(/\.$/, '') || []).join('. ')
  return { ok: true, hasNewSettings, scriptWarning }
}
