import { useSyncExternalStore } from 'react'
import { buildLocalMediaUrl } from '../../../shared/index.ts'
import { isFileGone, toPageAddress } from '../../platform/index.ts'
import { tell, useLumetraStore } from '../../store/index.ts'
import { SinglePlayer } from '../playing/single-player.ts'

/** Stands for the user's own file among the ids of tracks. */
export const OWN_FILE = '__custom__'
/** Of full scale, whatever level the music has in the film. */
const VOLUME = 0.72

const player = new SinglePlayer('music-audition', VOLUME)

export const stopBgmPreview = player.stop

/** The track that is heard now, or null. */
export const usePlayingTrack = () => useSyncExternalStore(player.subscribe, player.snapshot).activeKey

export const tellFileGone = () =>
  tell(
    'error',
    'Không tìm thấy file này. Video sẽ không có nhạc nền.',
    'File not found. The video will have no music.',
  )

/** Whether a file holds sound that a film can have. */
export async function holdsSound(path: string): Promise<boolean> {
  const [file] = await window.lumetraApi.probeMediaFiles([path])
  return file?.hasAudio ?? false
}

export const tellNoSound = () =>
  tell(
    'error',
    'File này không có âm thanh dùng được. Hãy chọn file khác.',
    'This file has no usable sound. Choose another one.',
  )

/** Plays a track or the user's own file from its start, or stops it while it plays. */
export async function auditionBgm(key: string): Promise<void> {
  if (player.snapshot().activeKey === key) return player.stop()
  const { bgms, customBgmPath } = useLumetraStore.getState()
  const path = key === OWN_FILE ? customBgmPath : bgms.find(({ id }) => id === key)?.filePath
  if (!path) return
  try {
    await player.play(key, toPageAddress(buildLocalMediaUrl(path)), 1, player.takeTurn())
  } catch {
    if (await isFileGone(path)) return tellFileGone()
    if (key === OWN_FILE && !(await holdsSound(path))) return tellNoSound()
    tell(
      'error',
      'Không nghe thử được bài này ở đây, nhưng video vẫn có nhạc.',
      "This track can't be played here, but the video will have it.",
    )
  }
}
