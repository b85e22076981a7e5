const CLOSERS_RE = /["'”’»)\]]+\s*$/

const PAUSES: readonly (readonly [RegExp, number])[] = [
  [/^$/, 0.35],
  [/[.!?…。！？]$/, 0.42],
  [/[;:—–；：]$/, 0.3],
  [/[,，、]$/, 0.24],
]

/** Seconds of silence after a spoken text: a full stop rests longer than a comma. */
export function resolvePunctuationTailPauseSec(text: unknown): number {
  const closed = String(text ?? '').trim()
  const ending = closed.replace(CLOSERS_RE, '').trim()
  return PAUSES.find(([mark]) => mark.test(ending))?.[1] ?? 0.38
}
