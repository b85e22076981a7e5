import { errorText } from '../../../shared/index.ts'
import { fileName, tell, useLumetraStore } from '../../store/index.ts'
import { holdsSound, stopBgmPreview, tellNoSound } from './music-audition.ts'

/** Lets her choose a music file of her own; one without sound isn't taken. */
export async function pickCustomBgmFile(): Promise<void> {
  let path: string | null
  try {
    path = await window.lumetraApi.selectAudioFile()
    if (!path) return
    if (!(await holdsSound(path))) return tellNoSound()
  } catch (error) {
    return tell('error', errorText(error))
  }
  stopBgmPreview()
  useLumetraStore.getState().setCustomBgmPath(path)
  const name = fileName(path)
  tell('success', `Đã chọn nhạc nền từ máy: ${name}`, `Selected custom music: ${name}`)
}
