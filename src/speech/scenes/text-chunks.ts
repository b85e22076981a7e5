/*
 * Cuts the narrations of all engines into pieces that a voice can speak in one go: at the ends of paragraphs and sentences, else
 * at commas, else at spaces, and never into a short first piece. When two pieces are left they become equally
 * long.
 */

const HARD_SEPARATORS = ['\n\n', '\n', '。', '！', '？', '. ', '! ', '? ', '; ', '…', '；']
const SOFT_SEPARATORS = ['，', ', ']
/** What a balanced cut must leave behind it. */
const TAIL_MARGIN = 24
const SPACE_REACH = 18

interface Cut {
  rest: string
  window: string
  /** First position at which a piece may end. */
  earliest: number
  balanced: boolean
}

function positionsAfter(window: string, separator: string): number[] {
  const positions: number[] = []
  for (let at = window.indexOf(separator); at >= 0; at = window.indexOf(separator, at + 1))
    positions.push(at + separator.length)
  return positions
}

function cutNearMiddle({ rest, window, earliest }: Cut, separators: readonly string[]): number | undefined {
  const middle = rest.length / 2
  let best: number | undefined
  for (const position of separators.flatMap((separator) => positionsAfter(window, separator))) {
    if (position < earliest || rest.length - position < TAIL_MARGIN) continue
    if (best === undefined || Math.abs(position - middle) < Math.abs(best - middle)) best = position
  }
  return best
}

/** The order of the separators beats their position: a paragraph ends a piece before a later sentence does. */
function cutAtLast({ window, earliest }: Cut, separators: readonly string[]): number | undefined {
  for (const separator of separators) {
    const at = window.lastIndexOf(separator)
    if (at > earliest) return at + separator.length
  }
  return undefined
}

function cutAtSeparator(cut: Cut, separators: readonly string[]): number | undefined {
  return (cut.balanced ? cutNearMiddle(cut, separators) : undefined) ?? cutAtLast(cut, separators)
}

function cutAtSpace({ rest, window, earliest, balanced }: Cut): number {
  const anchor = balanced ? Math.floor(Math.min(window.length - 1, rest.length / 2 + SPACE_REACH)) : undefined
  const space = window.lastIndexOf(' ', anchor)
  return space > earliest ? space + 1 : window.length
}

/** The pieces of a text, none longer than `maxChars`, in their order. */
export function chunkTextForOmniVoice(text: string, maxChars = 320): string[] {
  const chunks: string[] = []
  let rest = text.replaceAll('\r\n', '\n').trim()
  while (rest.length > maxChars) {
    const cut = {
      rest,
      window: rest.slice(0, maxChars),
      earliest: Math.floor(maxChars * 0.35),
      balanced: rest.length <= maxChars * 1.65,
    }
    const end =
      cutAtSeparator(cut, HARD_SEPARATORS) ?? cutAtSeparator(cut, SOFT_SEPARATORS) ?? cutAtSpace(cut)
    chunks.push(rest.slice(0, end).trim())
    rest = rest.slice(end).trim()
  }
  return [...chunks, rest].filter((chunk) => chunk !== '')
}
