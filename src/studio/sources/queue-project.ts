import { useLumetraStore } from '../store/index.ts'
import { tell } from './pick-media.ts'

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
  if (needsReading()) {
    snapshotStudioToQueue()
    tell(
      'info',
      'Đã nạp Link vào danh sách. Bấm “Kịch bản” trên mục đó để thiết lập.',
      'Link queued. Click "Script" on that item to configure.',
    )
    return
  }
  snapshotStudioToQueue()
  tell('success', 'Đã đưa dự án hiện tại vào danh sách.', 'Added current project to the queue.')
}
