import { clamp } from '../numbers.ts'
import { entriesOf } from '../text/list-entries.ts'

/**
 * Which of her photos or clips each line shows when she lists as many things as she has of them, by numbers or as many as
 * the first line promises: "5 quán ăn sáng", each with its own picture. What stands before the first shows that one, what
 * follows an entry goes on with its picture. Nothing for other texts.
 */
export function mediaOfList(lines: readonly string[], count: number): number[] | undefined {
  const names = lines.map((text) => ({ text, isTold: false }))
  const numbered = entriesOf(names, '')
  // Behind what she promised there is room for a call to order.
  const isCounted = numbered.length === 0 && lines.length > count && lines.length <= count + 2
  const entries = isCounted ? entriesOf(names.slice(1, count + 1), lines[0]!) : numbered
  if (count < 2 || entries.length !== count) return undefined
  let begun = 0
  return names.map((name) => {
    if (entries.includes(name)) begun++
    return clamp(begun - 1, 0, count - 1)
  })
}
