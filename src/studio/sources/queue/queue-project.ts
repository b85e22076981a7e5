import { isQueued, needsReading, tell, useLumetraStore } from '../../store/index.ts'
import { drawProjectOverlays } from '../../workflows/index.ts'

/** What the overlay pictures show. */
const drawnFrom = [
  'scenes',
  'selectedTemplateId',
  'aspectRatio',
  'brandKit',
  'customOverlay',
  'newsVisualConfig',
  'targetLanguage',
] as const

/** Puts the project on screen into the queue as an item of its own. */
export async function queueStudioProject(): Promise<void> {
  const drawn = useLumetraStore.getState()
  const { snapshotStudioToQueue } = drawn
  if (isQueued(drawn)) {
    tell('info', 'Dự án này đã có trong danh sách.', 'This project is in the list already.')
    return
  }
  if (needsReading(drawn)) {
    snapshotStudioToQueue()
    tell(
      'info',
      'Đã nạp Link vào danh sách. Bấm “Kịch bản” trên mục đó để thiết lập hoặc bấm “Xuất tất cả”.',
      'Link queued. Click "Script" on that item to configure or "Export All".',
    )
    return
  }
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
  // A second click may have come while the first one's pictures were drawn.
  if (isQueued(now)) return
  snapshotStudioToQueue(drawnFrom.every((field) => now[field] === drawn[field]) ? overlays : undefined)
  tell('success', 'Đã đưa dự án hiện tại vào danh sách.', 'Added current project to the queue.')
}
