import { expect, test, vi } from 'vitest'
import { EdgeFailure } from './edge-failure.ts'
import { EdgeRoad } from './edge-road.ts'
import { AdaptiveEdgeLimiter } from './limiter.ts'

const late = new EdgeFailure('timeout', 'no answer within 48 s')
const refused = new EdgeFailure('refused', 'refused with status 403')

/** How four requests end of which the first one fails. */
test.each<[string, Error, boolean, string[]]>([
  ['a time-out while others are answered', late, true, ['timeout', 'fine', 'fine', 'fine']],
  ['a time-out of the only one', late, false, ['timeout', 'timeout', 'timeout', 'timeout']],
  ['a refusal', refused, true, ['refused', 'fine', 'fine', 'refused']],
])('%s', async (_name, failure, isAnswered, expected) => {
  vi.useFakeTimers()
  const road = new EdgeRoad(new AdaptiveEdgeLimiter({ startLimit: isAnswered ? 2 : 1, maxLimit: 2 }))
  let begun = 0
  const ask = async () => {
    const isFirst = begun++ === 0
    await new Promise((resolve) => setTimeout(resolve, isFirst ? 1000 : 700))
    if (isFirst) throw failure
    return 'fine'
  }
  const answers = Promise.all(
    expected.map(() => road.send(ask).catch((error: EdgeFailure) => String(error.kind))),
  )
  await vi.runAllTimersAsync()
  expect(await answers).toEqual(expected)
  vi.useRealTimers()
})
