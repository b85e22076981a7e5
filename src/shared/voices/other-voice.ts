import type { Scene, TtsSceneResult } from '../records/index.ts'

/** Tells, in both languages, which scenes were read by another voice than the chosen one; nothing when none was. */
export function nameOtherVoices(
  scenes: readonly Pick<Scene, 'id'>[],
  results: readonly Pick<TtsSceneResult, 'sceneId' | 'usedVoice'>[],
): { vi: string; en: string } | undefined {
  const others = new Set(results.filter((result) => result.usedVoice).map((result) => result.sceneId))
  const numbers = scenes.flatMap(({ id }, index) => (others.has(id) ? index + 1 : []))
  if (!numbers.length) return undefined
  const [named, noun, them] = [
    numbers.join(', '),
    ...(numbers.length > 1 ? ['scenes', 'them'] : ['scene', 'it']),
  ]
  return {
    vi: `Giọng đã chọn không trả lời nên cảnh ${named} được đọc bằng giọng khác. Hãy lồng tiếng lại sau.`,
    en: `The chosen voice did not answer, so another one read ${noun} ${named}. Voice ${them} again later.`,
  }
}
