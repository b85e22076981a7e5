import { expect, test } from 'vitest'
import { boxBetween, finishBox, getNormalizedCoords } from './drawn-box.ts'

const point = (x: number, y: number) => ({ x, y })

test.each([
  ['from corner to corner', point(0.12345, 0.5), point(0.3, 0.6), { x: 0.123, y: 0.5, w: 0.177, h: 0.1 }],
  ['backwards', point(0.9, 0.85), point(0.1, 0.75), { x: 0.1, y: 0.75, w: 0.8, h: 0.1 }],
  ['just large enough', point(0, 0), point(0.031, 0.021), { x: 0, y: 0, w: 0.031, h: 0.021 }],
  ['too narrow', point(0, 0), point(0.03, 1), undefined],
  ['too low', point(0, 0), point(1, 0.02), undefined],
])('a box drawn %s', (_, from, to, stored) => {
  expect(finishBox(boxBetween(from, to))).toEqual(stored)
})

test('points keep inside the stage, and a stage without size has only one', () => {
  const stage = { left: 100, top: 50, width: 200, height: 400 }
  expect(getNormalizedCoords({ clientX: 150, clientY: 250 }, stage)).toEqual(point(0.25, 0.5))
  expect(getNormalizedCoords({ clientX: 90, clientY: 999 }, stage)).toEqual(point(0, 1))
  expect(getNormalizedCoords({ clientX: 150, clientY: 250 }, { ...stage, width: 0 })).toEqual(point(0, 0))
})
