import { clauseEnds, countWords } from '../../shared/index.ts'

/**
 * A sentence in parts that can each stand alone, as few and as even as its clauses allow; longer than so many words
 * where these are too few. No word is lost.
 */
export function partSentence(sentence: string, mostWords: number): string[] {
  if (countWords(sentence) <= mostWords) return [sentence]
  const words = sentence.split(/\s+/)
  const clauses = clauseEnds(words).filter(({ isFollowedByClause }) => isFollowedByClause)
  const places = [0, ...clauses.map(({ end }) => end), words.length]
  /** For each place the best way there: its cost and the place before it. */
  const ways: { cost: number; from: number }[] = [{ cost: 0, from: 0 }]
  for (let to = 1; to < places.length; to++)
    for (let from = to - 1; from >= 0; from--) {
      const length = places[to]! - places[from]!
      const tooMuch = Math.max(0, length - mostWords)
      const cost = ways[from]!.cost + mostWords ** 2 + length ** 2 + 3 * tooMuch ** 2
      if (!ways[to] || cost < ways[to]!.cost) ways[to] = { cost, from }
    }
  const parts: string[] = []
  for (let to = places.length - 1; to > 0; to = ways[to]!.from) {
    const part = words.slice(places[ways[to]!.from]!, places[to]!).join(' ')
    parts.unshift(parts.length === 0 ? part : `${part.replace(/[\s.,;:–—-]+$/, '')}…`)
  }
  return parts
}
