import {
  type BundledBgmTrack,
  clamp,
  finiteOr,
  type InputSourceMode,
  type Scene,
} from '../../../shared/index.ts'

/** Clips whose own sound can silence the music; more kinds than the page can show. */
const SOUND_CLIP = /\.(?:mp4|mov|mkv|avi|webm|flv|wmv|m4v|ts|mpeg|mpg)$/i

/** How loud the scene's own clip is under the narration, 0 to 1. */
export function resolveClipGain(
  scene: Pick<Scene, 'isSoundbite' | 'bgVideoVolumePercent'> | undefined,
): number {
  if (!scene) return 0
  return scene.isSoundbite ? 1 : clamp((finiteOr(scene.bgVideoVolumePercent, 0) / 100) * 0.45, 0, 0.45)
}

/** The narration that is heard with a scene; none where a clip speaks for itself. */
export function findNarrationPath(
  scene: Pick<Scene, 'isSoundbite' | 'audioWavPath'> | undefined,
  mode: InputSourceMode,
): string {
  return mode === 'video' && scene?.isSoundbite ? '' : (scene?.audioWavPath ?? '')
}

/** The one track that the preview plays; empty for none. */
export function findMusicPath(
  { bgmId, customBgmPath }: { bgmId: string; customBgmPath: string },
  tracks: readonly Pick<BundledBgmTrack, 'id' | 'filePath'>[],
): string {
  if (bgmId === 'none') return ''
  return customBgmPath || (tracks.find((track) => track.id === bgmId)?.filePath ?? '')
}

/** Whether the music is silent because the clip of a scene is heard alone. */
export function isMusicSilenced(scene: Scene | undefined, mode: InputSourceMode): boolean {
  if (mode !== 'video' || !scene || !SOUND_CLIP.test(scene.mediaPath ?? '')) return false
  const isNarrated = Boolean(scene.audioWavPath || scene.ttsSpokenText?.trim())
  return scene.isSoundbite || (!isNarrated && finiteOr(scene.bgVideoVolumePercent, 0) >= 50)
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
