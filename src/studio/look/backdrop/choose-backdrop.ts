import {
  BACKGROUND_PRESETS,
  type BackdropMode,
  errorText,
  isVideoPath,
  type OverlayBackgroundConfig,
} from '../../../shared/index.ts'
import { fileName, tell, useLumetraStore } from '../../store/index.ts'

/** The fade that every backdrop begins with. */
export const STANDARD_FADE = {
  fadeEnabled: true,
  bottomOpacityPercent: 100,
  topOpacityPercent: 0,
  solidBottomPercent: 18,
  fadeReachPercent: 46,
} as const satisfies Partial<OverlayBackgroundConfig>

const studio = () => useLumetraStore.getState()
const presentFade = () => studio().customOverlay.background.fadeEnabled ?? true

/** Puts a ready-made backdrop behind the scenes. */
export function handleSelectPreset(presetId: string): void {
  studio().updateCustomBackground({ mode: 'preset_deck', presetId, fadeEnabled: presentFade() })
}

/** Puts a picture or clip of the user's own behind the scenes. A name that says video wins over the given kind. */
export function activateCustomBg(filePath: string, kind?: 'image' | 'video'): void {
  const customMediaPath = filePath.trim()
  if (!customMediaPath) return
  const customMediaKind = kind === 'video' || isVideoPath(customMediaPath) ? 'video' : 'image'
  studio().updateCustomBackground({
    mode: 'custom_media',
    customMediaPath,
    customMediaKind,
    fadeEnabled: presentFade(),
  })
}

/** Changes what kind of backdrop the project has; the last choice of each kind comes back. */
export function handleSelectMode(mode: BackdropMode): void {
  const { customOverlay, customBackgroundLibrary, updateCustomBackground } = studio()
  const { presetId, customMediaPath, customMediaKind } = customOverlay.background
  const [newest] = customBackgroundLibrary
  if (mode === 'preset_deck') handleSelectPreset(presetId || BACKGROUND_PRESETS[0]!.id)
  else if (mode !== 'custom_media') updateCustomBackground({ mode })
  else if (customMediaPath.trim()) activateCustomBg(customMediaPath, customMediaKind)
  else if (newest) activateCustomBg(newest.path, newest.kind)
  else updateCustomBackground({ mode, fadeEnabled: presentFade() })
}

/** Lets the user choose a picture or clip, keeps it among her backdrops and shows it. */
export async function handlePickCustomBackground(): Promise<void> {
  try {
    const path = await window.lumetraApi.selectCustomBackgroundFile()
    if (!path) return
    const [probed] = await window.lumetraApi.probeMediaFiles([path])
    // The back end has told why it can't be read.
    if (!probed) return
    const kind = probed.kind === 'video' || isVideoPath(path) ? 'video' : 'image'
    const name = fileName(path) || 'Background'
    studio().addCustomBackgroundItem({ name, path, kind })
    activateCustomBg(path, kind)
    if (kind === 'video')
      tell('success', `Đã thêm & bật nền video: ${name}`, `Added & enabled video backdrop: ${name}`)
    else tell('success', `Đã thêm & bật nền ảnh: ${name}`, `Added & enabled image backdrop: ${name}`)
  } catch (error) {
    const reason = errorText(error)
    tell('error', `Lỗi chọn nền ngoài: ${reason}`, `Custom backdrop error: ${reason}`)
  }
}
