import { endsShortened } from '../../shared/index.ts'

/** A sentence that breaks off behind one of these sounds torn. */
const LINKING_WORDS: ReadonlySet<string> = new Set([
  ...['và', 'của', 'với', 'tại', 'trong', 'để', 'cho', 'từ', 'sẽ', 'đã', 'đang', 'là', 'bị', 'được'],
  ...['những', 'các', 'khi', 'mà'],
])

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

/** Drops closing commas and linking words, but always keeps the first word. */
function withoutLooseEnd(head: string): string {
  const words = head.split(' ')
  while (words.length > 1) {
    const last = words.at(-1)!.replace(/[,;:\-–—]+$/, '')
    if (last !== '' && !LINKING_WORDS.has(last.toLocaleLowerCase('vi-VN'))) break
    words.pop()
  }
  return words.join(' ').replace(/[,;:\-–—]+$/, '')
}

function endWithStop(text: string): string {
  const trimmed = text.trim()
  return /[.!?…]$/.test(trimmed) ? trimmed : `${trimmed}.`
}
