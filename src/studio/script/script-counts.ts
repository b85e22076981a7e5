import { computeScenePlaybackDurationSec, isNarrated, type Scene, splitWords } from '../../shared/index.ts'

export const countWords = (text: string): number => splitWords(text).length

/** How many lines a script has, how many of them are voiced, and how long it plays. */
export function countScript(scenes: readonly Scene[]) {
  const spoken = scenes.filter(isNarrated)
  return {
    spoken: spoken.length,
    voiced: spoken.filter((scene) => scene.audioWavPath).length,
    originals: scenes.filter((scene) => scene.isSoundbite).length,
    seconds: scenes.reduce((sum, scene) => sum + computeScenePlaybackDurationSec(scene), 0),
  }
}
