import { holdsScript, isVisual } from '../../../shared/index.ts'
import { findOpenJob, type StudioState, tell, useLumetraStore } from '../../store/index.ts'
import {
  executeFullStudioDirector,
  executeHarvestOnlyPreview,
  synthesizeAllStudioVoices,
} from '../../workflows/index.ts'

/** Whether the video has lines of its own; those of the demo belong to nobody. */
export const hasVideoScript = (studio: StudioState): boolean =>
  !studio.isDemoProject && holdsScript(studio.scenes)

/** The clip that the script is written for, as far as it is known. */
export function findVideoSource(studio: StudioState) {
  const { assets, scenes } = studio
  const job = findOpenJob(studio)
  const jobPath = job?.sourceType === 'files' ? job.sourceInput : ''
  const withPath = assets.filter((asset) => asset.path.trim())
  const asset =
    withPath.find(({ path }) => path.toLowerCase() === jobPath.toLowerCase()) ??
    withPath.find(({ kind }) => kind === 'video') ??
    withPath[0]
  const path = asset?.path || jobPath || scenes.find((scene) => scene.mediaPath?.trim())?.mediaPath || ''
  return {
    path,
    name: path.split(/[\\/]/).at(-1) || path,
    seconds: asset?.duration || job?.mediaDurationSec || 0,
    size: asset?.width && asset.height ? `${asset.width}×${asset.height}` : '',
  }
}

/**
 * Reads the address of an item that has nothing to show yet. Answers whether the item can be spoken over now; if not, she
 * was told why.
 */
async function hasReadSource(projectId: string): Promise<boolean> {
  const { activeQueueJobId, assets, sourceUrl } = useLumetraStore.getState()
  if (!sourceUrl.trim() || assets.some(isVisual)) return true
  const { ok } = await executeHarvestOnlyPreview({ targetJobId: activeQueueJobId ?? undefined })
  return ok && useLumetraStore.getState().getProject(projectId) !== null
}

/** Speaks the typed text over the clips; answers whether it gave any lines. */
export async function applyTypedScript(isVoiced: boolean): Promise<boolean> {
  const { scriptDraft: draft, holdProject } = useLumetraStore.getState()
  if (!draft.trim()) {
    tell(
      'info',
      'Hãy nhập nội dung kịch bản trước khi áp dụng, hoặc bấm “Tự tạo kịch bản (Gemini)”.',
      'Type your script first, or click "Auto Generate (Gemini)".',
    )
    return false
  }
  const projectId = holdProject()
  if (!(await hasReadSource(projectId))) return false
  const { runOnProject } = useLumetraStore
  const project = () => useLumetraStore.getState().getProject(projectId)!
  const { videoNarrationMode, scriptDraft, scenes } = project()
  const script = { scriptText: draft.trim(), narrationMode: videoNarrationMode }
  runOnProject(projectId, 'applyManualVideoScript', script)
  if (project().scenes === scenes) return false
  // What she typed while the address was read is still to be used.
  if (scriptDraft === draft) runOnProject(projectId, 'setScriptDraft', '')
  if (isVoiced) {
    tell(
      'info',
      'Đã áp dụng kịch bản tự nhập — đang tạo giọng đọc...',
      'Applied manual script — synthesizing voiceover...',
    )
    void synthesizeAllStudioVoices({ projectId })
  } else if (videoNarrationMode === 'hook_then_original') {
    tell(
      'success',
      'Đã áp dụng đoạn mở đầu + phát trọn vẹn video gốc.',
      'Applied opening hook + full original video playback.',
    )
  } else {
    tell(
      'success',
      'Đã áp dụng kịch bản bình luận tự nhập vào video.',
      'Applied manual commentary script to video.',
    )
  }
  return true
}

/** Has the script of a video written; as long as there is none, the typed text gives the topic. */
export async function writeVideoScript(isVoiced: boolean): Promise<boolean> {
  const studio = useLumetraStore.getState()
  const { scriptDraft: sent } = studio
  const notes = sent.trim()
  const isSent = !hasVideoScript(studio)
  if (notes && isSent) studio.setActiveJobArticleText(notes)
  const hasSource = [findVideoSource(studio).path, studio.sourceUrl, findOpenJob(studio)?.sourceInput].some(
    (text) => text?.trim(),
  )
  if (!notes && !studio.topicPrompt.trim() && !hasSource) {
    tell(
      'info',
      'Hãy thêm video ở cột bên trái hoặc nhập ý chính trước khi gửi Gemini tạo kịch bản.',
      'Add a video in the left queue or enter a brief topic before generating with Gemini.',
    )
    return false
  }
  const projectId = studio.holdProject()
  const { ok } = await executeFullStudioDirector({
    projectId,
    autoSynthesizeVoice: isVoiced,
    respectManualDuration: true,
    forceEnrichWeb: false,
  })
  // What she typed while it was written is still to be used.
  const isSame = useLumetraStore.getState().getProject(projectId)?.scriptDraft === sent
  if (ok && isSent && isSame) useLumetraStore.runOnProject(projectId, 'setScriptDraft', '')
  return ok
}
