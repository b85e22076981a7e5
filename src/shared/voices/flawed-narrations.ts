import type { Scene, TtsSceneResult } from '../records/index.ts'

type Result = Pick<TtsSceneResult, 'sceneId' | 'usedVoice' | 'incomplete'>

/**
 * Tells, in both languages, which narrations should be made again: those that another voice than the chosen one has
 * read, and those whose end is missing. Nothing when there are none.
 */
export function nameFlawedNarrations(
  scenes: readonly Pick<Scene, 'id'>[],
  results: readonly Result[],
): { vi: string; en: string } | undefined {
  const name = (isFlawed: (result: Result) => unknown) => {
    const flawed = new Set(results.filter(isFlawed).map((result) => result.sceneId))
    const numbers = scenes.flatMap(({ id }, index) => (flawed.has(id) ? index + 1 : []))
    const [noun, them] = numbers.length > 1 ? ['scenes', 'them'] : ['scene', 'it']
    return {
      vi: `cảnh ${numbers.join(', ')}`,
      en: `${noun} ${numbers.join(', ')}`,
      them,
      some: numbers.length > 0,
    }
  }
  const others = name((result) => result.usedVoice)
  const cut = name((result) => result.incomplete)
  const sentences = [
    others.some && {
      vi: `Giọng đã chọn không trả lời nên ${others.vi} được đọc bằng giọng khác. Hãy lồng tiếng lại sau.`,
      en: `The chosen voice did not answer, so another one read ${others.en}. Voice ${others.them} again later.`,
    },
    cut.some && {
      vi: `Đường truyền đứt giữa chừng nên lời đọc ${cut.vi} bị thiếu đoạn cuối. Hãy lồng tiếng lại.`,
      en: `The connection broke off, so the end of ${cut.en} is missing. Voice ${cut.them} again.`,
    },
  ].filter((sentence) => sentence !== false)
  if (!sentences.length) return undefined
  const join = (language: 'vi' | 'en') => sentences.map((sentence) => sentence[language]).join(' ')
  return { vi: join('vi'), en: join('en') }
}
