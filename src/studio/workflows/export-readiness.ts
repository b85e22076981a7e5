import { fillBareScenes, hasAnyVisualBackgroundSource, isScriptStale } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { executeFullStudioDirector } from './director-run.ts'

export interface ExportReadiness {
  ok: boolean
  errorMessage?: string
}

const isBlank = (text: string | undefined): boolean => !text?.trim()

/** Makes the project fit to become an MP4: a script that belongs to its source, and something to see. */
export async function ensureStudioReadyBeforeExport(): Promise<ExportReadiness> {
  const studio = useLumetraStore.getState()
  const refuse = (errorMessage: string): ExportReadiness => {
    studio.setStatusToast({ kind: 'error', message: errorMessage })
    return { ok: false, errorMessage }
  }
  if (isScriptStale(studio)) {
    if (isBlank(studio.sourceUrl) && isBlank(studio.topicPrompt) && !studio.assets.length) {
      return refuse(
        'Dự án đang ở chế độ Demo trống. Vui lòng dán Link Bài Báo / Video hoặc thêm ảnh/video từ máy trước khi xuất MP4.',
      )
    }
    const run = await executeFullStudioDirector({ silent: true, autoSynthesizeVoice: false })
    if (!run.ok) return { ok: false, errorMessage: run.message }
  }
  const bare = useLumetraStore.getState()
  const filled = fillBareScenes(bare).filter((scene, place) => scene !== bare.scenes[place])
  const patches = filled.map(({ id, mediaAssetId, mediaPath }) => ({
    id,
    patch: { mediaAssetId, mediaPath },
  }))
  if (patches.length) bare.updateScenes(patches)
  const { scenes, customOverlay } = useLumetraStore.getState()
  if (scenes.every((scene) => isBlank(scene.mediaPath)) && !hasAnyVisualBackgroundSource(customOverlay)) {
    return refuse(
      'Không có ảnh/video nguồn hợp lệ để dựng MP4 (tất cả cảnh đang trống media). Vui lòng thêm ảnh/video hoặc dán link hợp lệ.',
    )
  }
  return { ok: true }
}
