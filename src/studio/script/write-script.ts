import { computeSourceSignature, holdsScript } from '../../shared/index.ts'
import { tell, useLumetraStore } from '../store/index.ts'
import {
  executeFullStudioDirector,
  executeHarvestOnlyPreview,
  synthesizeAllStudioVoices,
} from '../workflows/index.ts'

/** Whether the project has lines of its own; those of the demo belong to nobody. */
export function hasOwnScript(studio = useLumetraStore.getState()): boolean {
  return !studio.isDemoProject && holdsScript(studio.scenes)
}

/** Speaks a typed text over the clips; answers whether it gave any lines. */
export async function applyTypedScript(draft: string): Promise<boolean> {
  const studio = useLumetraStore.getState()
  const { videoNarrationMode } = studio
  const isApplied = studio.applyManualVideoScript({
    scriptText: draft.trim(),
    narrationMode: videoNarrationMode,
    analyzedSignature: computeSourceSignature({ ...studio, smartEditorialAuto: false }),
  })
  if (!isApplied) return false
  tell(
    'info',
    'Đã áp dụng kịch bản tự nhập — đang tạo giọng đọc...',
    'Applied manual script — synthesizing voiceover...',
  )
  void synthesizeAllStudioVoices()
  return true
}

function hasVideoSource(): boolean {
  const { assets, queue, activeQueueJobId, scenes, sourceUrl } = useLumetraStore.getState()
  const job = queue.find(({ id }) => id === activeQueueJobId)
  return [
    sourceUrl,
    job?.sourceInput,
    ...assets.map((asset) => asset.path),
    ...scenes.map((scene) => scene.mediaPath),
  ].some((text) => text?.trim())
}

/** Has the script of a video written; the draft gives the topic as long as there is no script. */
export async function writeVideoScript(draft: string): Promise<boolean> {
  const notes = draft.trim()
  const studio = useLumetraStore.getState()
  if (notes && !hasOwnScript()) studio.setActiveJobArticleText(notes)
  if (!notes && !studio.topicPrompt.trim() && !hasVideoSource()) {
    tell(
      'info',
      'Hãy thêm video ở cột bên trái hoặc nhập ý chính trước khi gửi Gemini tạo kịch bản.',
      'Add a video in the left queue or enter a brief topic before generating with Gemini.',
    )
    return false
  }
  const { ok } = await executeFullStudioDirector({
    autoSynthesizeVoice: true,
    respectManualDuration: true,
    forceEnrichWeb: false,
  })
  return ok
}

/** Has the script of an article written. */
export async function writeArticleScript(): Promise<boolean> {
  const { ok } = await executeFullStudioDirector({ autoSynthesizeVoice: true, respectManualDuration: true })
  return ok
}

/** The web address that the open article comes from. */
export function findArticleAddress(studio = useLumetraStore.getState()): string {
  const job = studio.queue.find(({ id }) => id === studio.activeQueueJobId)
  return studio.sourceUrl.trim() || (job?.sourceType === 'url' ? job.sourceInput : '')
}

/** Reads the open article, also again. */
export async function fetchArticle(): Promise<void> {
  const targetJobId = useLumetraStore.getState().activeQueueJobId ?? undefined
  await executeHarvestOnlyPreview({ targetJobId, urlOverride: findArticleAddress() })
}

/** Whether the open article waits as a mere link, so that there is nothing to read yet. */
export function isArticleUnread(): boolean {
  const studio = useLumetraStore.getState()
  const job = studio.queue.find(({ id }) => id === studio.activeQueueJobId)
  return (
    job?.sourceType === 'url' &&
    !job.harvestedBundle?.ok &&
    !job.topicOrOffer?.trim() &&
    !hasOwnScript(studio) &&
    !studio.isAnalyzing
  )
}
