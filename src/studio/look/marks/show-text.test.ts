import { expect, it } from 'vitest'
import { findFreeHeight } from './show-text.ts'

const headline = { from: 62, to: 80 }
const subtitles = { from: 81, to: 86 }

it.each([
  ['stays where nothing else stands', 30, [headline], 30],
  ['goes below a headline and the subtitles', 80, [headline, subtitles], 88.8],
  [
    'goes above them where a ticker leaves no room below',
    70,
    [headline, subtitles, { from: 90, to: 100 }],
    59.2,
  ],
  ['keeps its wish at the edge, where it is drawn inside', 1, [headline], 1],
  ['keeps its wish on a full stage', 50, [{ from: 0, to: 100 }], 50],
])('a text on the video %s', (_what, wished, taken, expected) => {
  expect(findFreeHeight(wished, 4, taken)).toBeCloseTo(expected, 9)
})
