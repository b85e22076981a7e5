/*
 * Which waiting texts are spoken together. A batch costs as much as its longest text times their number, so texts of
 * like length travel together, and none waits for ever.
 */

const EMPTY_PLACE_COST = 35
const WAITING_BONUS = 12

/** Something that waits, and how often it was passed over. */
export interface Waiting {
  waitCycles?: number
}

interface Candidate<T> {
  qIdx: number
  item: T
  len: number
  waits: number
}

export interface BucketRules<T> {
  isEligible?: (item: T) => boolean
  /** After so many rounds an item goes first. */
  maxWaitCycles: number
  /** The longest text times their number; 0 sets no limit. */
  maxBatchLen: number
}

const cleanLength = (length: number) => Math.max(0, Number(length) || 0)

/** The longest beginning of a list whose padded size stays within the budget; at least one. */
export function enforceBatchLenBudget<T extends { len: number }>(candidates: T[], budget: number): T[] {
  if (!(budget > 0)) return candidates
  let longest = 0
  const end = candidates.findIndex(({ len }, count) => {
    longest = Math.max(longest, len)
    return count > 0 && longest * (count + 1) > budget
  })
  return end < 0 ? candidates : candidates.slice(0, end)
}

const byLength = (a: { len: number }, b: { len: number }) => a.len - b.len

/** The neighbours in length that waste the least; the shorter ones of equals. */
function cheapestWindow<T>(candidates: Candidate<T>[], size: number, budget: number): Candidate<T>[] {
  const sorted = candidates.toSorted(byLength)
  let best: { window: Candidate<T>[]; score: number } | undefined
  for (let start = 0; start + size <= sorted.length; start += 1) {
    const window = enforceBatchLenBudget(sorted.slice(start, start + size), budget)
    const longest = window.at(-1)!.len
    const padding = window.reduce((sum, { len }) => sum + longest - len, 0)
    const waits = window.reduce((sum, candidate) => sum + candidate.waits, 0)
    const score = padding + EMPTY_PLACE_COST * (size - window.length) - WAITING_BONUS * waits
    if (!best || score < best.score) best = { window, score }
  }
  return best!.window
}

/** Takes the next texts of like length out of the queue, shortest first; those left behind have waited once more. */
export function pickLengthBucket<T extends Waiting>(
  queue: T[],
  size: number,
  lengthOf: (item: T) => number,
  { isEligible = () => true, maxWaitCycles, maxBatchLen }: BucketRules<T>,
): T[] {
  const candidates = queue.flatMap((item, qIdx) =>
    isEligible(item) ? [{ qIdx, item, len: cleanLength(lengthOf(item)), waits: item.waitCycles ?? 0 }] : [],
  )
  const [first, ...others] = candidates
  if (!first) return []
  const count = Math.max(1, Math.floor(size) || 1)
  const isOverdue = first.waits >= maxWaitCycles
  const hasLimit = maxBatchLen > 0
  let chosen: Candidate<T>[]
  if (isOverdue && (hasLimit || candidates.length > count)) {
    const distance = ({ len }: Candidate<T>) => Math.abs(len - first.len)
    const nearest = others.toSorted((a, b) => distance(a) - distance(b)).slice(0, count - 1)
    chosen = enforceBatchLenBudget([first, ...nearest], maxBatchLen).toSorted(byLength)
  } else if (candidates.length <= count)
    chosen = enforceBatchLenBudget(candidates.toSorted(byLength), maxBatchLen)
  else chosen = cheapestWindow(candidates, count, maxBatchLen)

  const taken = new Set<T>(chosen.map(({ item }) => item))
  queue.splice(0, queue.length, ...queue.filter((item) => !taken.has(item)))
  for (const item of queue) if (isEligible(item)) item.waitCycles = (item.waitCycles ?? 0) + 1
  return chosen.map(({ item }) => item)
}

/** The positions of a list, shortest item first. */
export function orderIndicesByLengthBuckets<T>(items: readonly T[], lengthOf: (item: T) => number): number[] {
  return [...items.keys()].toSorted(
    (a, b) => cleanLength(lengthOf(items[a]!)) - cleanLength(lengthOf(items[b]!)),
  )
}
