import {
  type BundledBgmTrack,
  clamp,
  isVideoPath,
  resolveClipGain,
  type Scene,
} from '../../../shared/index.ts'

/** The narration that is heard with a scene; none where a clip speaks for itself. */
export function findNarrationPath(
  scene: Pick<Scene, 'isSoundbite' | 'audioWavPath' | 'mediaPath'> | undefined,
): string {
  return scene?.isSoundbite && isVideoPath(scene.mediaPath) ? '' : (scene?.audioWavPath ?? '')
}

/** Whether no scene has a sound of its own, so that the music comes forward. */
export const isMusicAlone = (scenes: readonly Scene[]): boolean =>
  scenes.every(
    (scene) => !scene.audioWavPath && !(isVideoPath(scene.mediaPath) && resolveClipGain(scene, false) > 0),
  )

/** The one track that the preview plays; empty for none. */
export function findMusicPath(
  { bgmId, customBgmPath }: { bgmId: string; customBgmPath: string },
  tracks: readonly Pick<BundledBgmTrack, 'id' | 'filePath'>[],
): string {
  if (bgmId === 'none') return ''
  return customBgmPath || (tracks.find((track) => track.id === bgmId)?.filePath ?? '')
}

/** Where a narration starts for an offset into its scene; past its end it just plays out. */
export function resolveNarrationSeek(offsetSec: number, fileSec: number): number {
  const isKnown = Number.isFinite(fileSec) && fileSec > 0.15
  return clamp(offsetSec, 0, isKnown ? fileSec - 0.08 : offsetSec)
}

/** A moment of a file that repeats for the whole video. */
export function resolveLoopSeek(playTimeSec: number, loopSec: number): number {
  return Number.isFinite(loopSec) && loopSec > 0 ? playTimeSec % loopSec : playTimeSec
}
