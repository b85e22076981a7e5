import type { MediaAsset } from '../../shared/index.ts'
import { openProjectId, tell, useLumetraStore } from '../store/index.ts'

export interface ChosenMedia {
  media: MediaAsset[]
  /** Chosen files that could not be read. */
  unreadableCount: number
  /** Whether the project for which they were chosen has left the screen; says so. */
  isTooLate: () => boolean
}

/** Asks for files or a folder and reads what they are; null when the user chose nothing. */
export async function chooseMedia(select: () => Promise<string[]>): Promise<ChosenMedia | null> {
  const projectId = useLumetraStore.getState().holdProject()
  const paths = await select()
  if (!paths.length) return null
  const media = await window.lumetraApi.probeMediaFiles(paths)
  return {
    media,
    unreadableCount: Math.max(0, paths.length - media.length),
    isTooLate() {
      if (openProjectId(useLumetraStore.getState()) === projectId) return false
      tell(
        'info',
        `Đã bỏ qua ${paths.length} file vừa chọn vì bạn đã chuyển sang mục khác.`,
        `Skipped the ${paths.length} files you chose: you moved to another item.`,
      )
      return true
    },
  }
}
