import { endsShortened, withoutLooseEnd } from '../../shared/index.ts'

/** A text with at most so many words, ended at a clause where that keeps half of it or more. */
export function capWordsPreserveBoundary(text: unknown, maxWords: number): string {
  const words = String(text ?? '')
    .split(/\s+/)
    .filter((word) => word !== '')
  if (words.length <= maxWords) return words.join(' ')
  const head = words.slice(0, maxWords).join(' ')
  const cut = lastClauseEnd(head)
  if (cut >= Math.floor(head.length * 0.5)) return endWithStop(head.slice(0, cut))
  return endWithStop(withoutLooseEnd(head))
}

function lastClauseEnd(head: string): number {
  let last = -1
  for (const { index } of head.matchAll(/[.!?;,] /g))
    if (!endsShortened(head.slice(0, index + 1), head[index + 2] ?? '')) last = index
  return last
}

/** A text with a full stop where it lacks a final mark. */
export function endWithStop(text: string): string {
  const trimmed = text.trim()
  return /[.!?…]$/.test(trimmed) ? trimmed : `${trimmed}.`
}
