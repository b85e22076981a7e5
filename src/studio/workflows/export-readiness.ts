import { hasAnyVisualBackgroundSource } from '../../shared/index.ts'
import { isVisual, type ScenePatch, type StudioState, useLumetraStore } from '../store/index.ts'
import { executeFullStudioDirector } from './director-run.ts'
import { computeSourceSignature } from './source-signature.ts'

export interface ExportReadiness {
  ok: boolean
  errorMessage?: string
}

const isBlank = (text: string | undefined): boolean => !text?.trim()

/** Whether the script no longer belongs to its source, or is only the demo. */
function isScriptStale(studio: StudioState): boolean {
  if (studio.isDemoProject) return true
  const address = studio.sourceUrl.trim()
  if (!address) return false
  const { lastAnalyzedUrl, lastAnalyzedSignature } = studio
  return (
    address !== lastAnalyzedUrl ||
    (lastAnalyzedSignature !== '' && lastAnalyzedSignature !== computeSourceSignature(studio))
  )
}

/** Gives each scene without a picture the next picture or clip of the project in turn. */
function fillBareScenes(): void {
  const { assets, scenes, updateScenes } = useLumetraStore.getState()
  const media = assets.filter(isVisual)
  if (!media.length) return
  const patches = scenes
    .filter((scene) => isBlank(scene.mediaPath))
    .flatMap(({ id }, turn): ScenePatch[] => {
      const asset = media[turn % media.length]!
      return asset.path ? [{ id, patch: { mediaAssetId: asset.id, mediaPath: asset.path } }] : []
    })
  if (patches.length) updateScenes(patches)
}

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
  fillBareScenes()
  const { scenes, customOverlay } = useLumetraStore.getState()
  if (scenes.every((scene) => isBlank(scene.mediaPath)) && !hasAnyVisualBackgroundSource(customOverlay)) {
    return refuse(
      'Không có ảnh/video nguồn hợp lệ để dựng MP4 (tất cả cảnh đang trống media). Vui lòng thêm ảnh/video hoặc dán link hợp lệ.',
    )
  }
  return { ok: true }
}
