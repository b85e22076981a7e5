/** First and last byte, both included. */
export interface ByteRange {
  start: number
  end: number
}

/**
 * The part of a file that a Range header asks for. Nothing when the header has another form, which then plays no
 * part; "unsatisfiable" when the file has no such bytes.
 */
export function readByteRange(header: string | null, size: number): ByteRange | 'unsatisfiable' | undefined {
  const [, first, last] = header?.match(/bytes=(\d*)-(\d*)/) ?? []
  if (first === undefined || last === undefined) return undefined
  const isSuffix = first === '' && last !== ''
  const start = isSuffix ? Math.max(0, size - Number(last)) : Number(first)
  const end = isSuffix || last === '' ? size - 1 : Number(last)
  return start >= size || start > end ? 'unsatisfiable' : { start, end: Math.min(end, size - 1) }
}
