import { isQueued, tell, useLumetraStore } from '../../store/index.ts'
import { drawProjectOverlays } from '../../workflows/index.ts'

/** What the overlay pictures show. */
const drawnFrom = [
  'scenes',
  'selectedTemplateId',
  'aspectRatio',
  'brandKit',
  'customOverlay',
  'newsVisualConfig',
] as const

/** Whether the project's source has never been read, so that its job must begin there. */
function needsReading(): boolean {
  const { sourceUrl, isDemoProject, lastAnalyzedUrl, scenes } = useLumetraStore.getState()
  const address = sourceUrl.trim()
  const hasMedia = scenes.some((scene) => scene.mediaPath?.trim())
  return (address !== '' && (isDemoProject || address !== lastAnalyzedUrl)) || (isDemoProject && !hasMedia)
}

/** Puts the project on screen into the queue as an item of its own. */
export async function queueStudioProject(): Promise<void> {
  const { snapshotStudioToQueue } = useLumetraStore.getState()
  if (isQueued(useLumetraStore.getState())) {
    tell('info', 'Dự án này đã có trong danh sách.', 'This project is in the list already.')
    return
  }
  if (needsReading()) {
    snapshotStudioToQueue()
    tell(
      'info',
      'Đã nạp Link vào danh sách. Bấm “Kịch bản” trên mục đó để thiết lập hoặc bấm “Xuất tất cả”.',
      'Link queued. Click "Script" on that item to configure or "Export All".',
    )
    return
  }
  const drawn = useLumetraStore.getState()
  // The project counts more than its pictures, which can be drawn again when it is exported.
  const overlays = await drawProjectOverlays({ ...drawn, templateId: drawn.selectedTemplateId }).catch(
    () => undefined,
  )
  const now = useLumetraStore.getState()
  if (now.inputSourceMode !== drawn.inputSourceMode || now.activeQueueJobId !== drawn.activeQueueJobId) {
    tell(
      'info',
      'Chưa thêm dự án vì bạn vừa chuyển sang mục khác.',
      'The project was not added because you opened another item.',
    )
    return
  }
  snapshotStudioToQueue(drawnFrom.every((field) => now[field] === drawn[field]) ? overlays : undefined)
  tell('success', 'Đã đưa dự án hiện tại vào danh sách.', 'Added current project to the queue.')
}
