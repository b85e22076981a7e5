import { computeScenePlaybackDurationSec, isNarrated, type Scene, splitWords } from '../../shared/index.ts'

export const countWords = (text: string): number => splitWords(text).length

/** How many lines a script has, how many of them are voiced or show something, and how long it plays. */
export function countScript(scenes: readonly Scene[]) {
  const spoken = scenes.filter(isNarrated)
  return {
    total: scenes.length,
    spoken: spoken.length,
    voiced: spoken.filter((scene) => scene.audioWavPath).length,
    originals: scenes.filter((scene) => scene.isSoundbite).length,
    withMedia: scenes.filter((scene) => scene.mediaPath?.trim()).length,
    seconds: scenes.reduce((sum, scene) => sum + computeScenePlaybackDurationSec(scene), 0),
  }
}
