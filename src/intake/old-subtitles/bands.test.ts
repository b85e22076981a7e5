import { expect, test } from 'vitest'
import { findSubtitles, type TextLine } from './bands.ts'

const REGION = { x: 0.1, y: 0.6, w: 0.8, h: 0.4 }
const line = (picture: number, top: number, bottom: number): TextLine => ({
  picture,
  left: 200,
  right: 440,
  top,
  bottom,
})
const strips = { width: 640, height: 400, pictures: [] }
/** A line in each of ten pictures; what comes beside it is there in one or two. */
const LINES = Array.from({ length: 10 }, (_, picture) => line(picture, 300, 330))
const SECOND_LINE = line(4, 260, 292)

test.each<[string, TextLine[], number]>([
  ['a second line', [SECOND_LINE], 260],
  ['a second and a third line', [SECOND_LINE, line(4, 222, 254)], 222],
  ['a sign with large letters', [line(7, 180, 290)], 300],
  ['both at the same height', [line(7, 230, 310), line(8, 230, 310), SECOND_LINE], 260],
])('subtitles of one line and now and then %s', (_, seldom, top) => {
  const [box, ...others] = findSubtitles([...LINES, ...seldom], strips, REGION, 2)
  expect(others).toEqual([])
  expect(box!.y).toBeCloseTo(REGION.y + ((top - 6) / 400) * REGION.h, 2)
  expect(box!.y + box!.h).toBeCloseTo(REGION.y + (336 / 400) * REGION.h, 2)
})

test('the edge of a hill, a fifth of the frame high, is no line', () => {
  const hill = LINES.map(({ picture }) => ({ ...line(picture, 120, 325), left: 100, right: 500 }))
  expect(findSubtitles(hill, strips, REGION, 2)).toEqual([])
})
