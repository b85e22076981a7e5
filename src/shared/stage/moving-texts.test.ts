import { expect, it } from 'vitest'
import { driftAt, resolveDrift, resolveMarkOpacity } from './drifting-marks.ts'
import { repeatTickerText, resolveTickerOffset } from './ticker.ts'

it('runs the ticker in from the right and on without a gap', () => {
  const motion = { stageWidth: 540, passWidth: 800, speed: 100 }
  const offsets = [0, 6.4, 13.3, 14.4].map((sec) => resolveTickerOffset(sec, motion))
  expect(offsets).toEqual([540, -100, -790, -100])
})

it.each([
  ['GIÁ VÀNG TĂNG', 6],
  ['MỘT CÂU DÀI HƠN CẢ MÀN HÌNH '.repeat(6), 2],
])('repeats "%s" until the stage is always full', (text, passes) => {
  const repeated = repeatTickerText(`${text}\n`, { stageWidth: 1080, fontSize: 46 })
  expect(repeated).toEqual({ line: `${text}    •   `.repeat(passes), passes })
})

it('lets marks drift between the edges at a bounded speed', () => {
  const standing = (element: 'text' | 'logo', seconds: number, speed: number) => {
    const { across, down } = resolveDrift(element, speed)
    return [driftAt(across, seconds), driftAt(down, seconds)]
  }
  expect(standing('text', 0, 1)).toEqual([0, 0.35])
  expect(standing('logo', 0, 1)).toEqual([0.5, 0.85])
  expect(standing('text', 3, 10)).toEqual(standing('text', 3, 4))
  expect(standing('text', 3, 0)).toEqual(standing('text', 3, 1))
  expect(standing('text', 1 / 0.22, 1)[0]).toBeCloseTo(1)
  expect([0, undefined, 60].map(resolveMarkOpacity)).toEqual([0.1, 0.85, 0.6])
})
