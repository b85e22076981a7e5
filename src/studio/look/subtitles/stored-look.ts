import { DEFAULT_SUBTITLE_CONFIG } from '../../../shared/index.ts'
import { lastingStorage, tell, useLumetraStore } from '../../store/index.ts'

const STORAGE_KEY_PRESET = 'lumetra_video_subtitle_preset_v1'
const STORAGE_KEY_VIDEO = 'lumetra_video_subtitle_config_v1'

/** Keeps the present style and the id of its look; answers whether that worked, and says so when it didn't. */
export function handleSaveConfig(presetId: string): boolean {
  try {
    const storage = lastingStorage()
    if (!storage) throw new Error('The page has no storage')
    storage.setItem(STORAGE_KEY_PRESET, presetId)
    storage.setItem(STORAGE_KEY_VIDEO, JSON.stringify(useLumetraStore.getState().subtitleConfig))
    return true
  } catch {
    tell('error', 'Chưa lưu được mẫu phụ đề. Hãy thử lại.', "Couldn't save the subtitle style. Try again.")
    return false
  }
}

/** Subtitles as they are at first; the saved look is forgotten. */
export function handleResetDefault(): void {
  useLumetraStore.getState().updateSubtitleConfig({ ...DEFAULT_SUBTITLE_CONFIG })
  try {
    for (const key of [STORAGE_KEY_PRESET, STORAGE_KEY_VIDEO]) lastingStorage()?.removeItem(key)
  } catch {
    // What a refused storage still holds changes no film.
  }
}
