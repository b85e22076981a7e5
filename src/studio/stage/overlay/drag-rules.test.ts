import { describe, expect, it } from 'vitest'
import type { OverlayHitRegion } from '../../overlay/index.ts'
import { dragCentre, dragElement, dragLogoCorner, dragTextSide } from './drag-rules.ts'

const region = (xPct: number, wPct = 20): OverlayHitRegion => ({
  target: 'brand_channel',
  label: '',
  xPct,
  yPct: 30,
  wPct,
  hPct: 4,
})

describe('a template element', () => {
  it.each([
    ['follows the pointer in tenths', region(10), { x: 3.26, y: -3.24 }, [3.3, -3.2], false],
    ['jumps into the middle', region(10), { x: 31.1, y: 0 }, [30, 0], true],
    ['stays off the middle a little further on', region(10), { x: 31.3, y: 0 }, [31.3, 0], false],
    ['stops at the edges', region(10), { x: 95, y: 95 }, [70, 66], false],
    ['cannot leave the middle when it is as wide as the stage', region(0, 100), { x: 9, y: 1 }, [0, 1], true],
  ] as const)('%s', (_, at, travel, [dxPct, dyPct], isCentred) => {
    expect(dragElement(at, { dxPct: 0, dyPct: 0 }, travel)).toEqual({ offset: { dxPct, dyPct }, isCentred })
  })

  it('goes on from where an earlier drag left it', () => {
    const { offset } = dragElement(region(15), { dxPct: 5, dyPct: -2 }, { x: 1, y: 1 })
    expect(offset).toEqual({ dxPct: 6, dyPct: -1 })
  })
})

it('moves and sizes the logo and the text within their limits', () => {
  const bounds = { centerXPct: 86, centerYPct: 9 }
  expect(dragCentre(bounds, { x: -35.2, y: 2.04 })).toEqual({ posXPercent: 50, posYPercent: 11 })
  expect(dragCentre(bounds, { x: 50, y: -50 })).toEqual({ posXPercent: 95, posYPercent: 5 })
  expect([10, 100, -100].map((x) => dragLogoCorner(14, { x, y: 0 }))).toEqual([28, 60, 4])
  expect([dragTextSide(72, 'right', { x: 5, y: 0 }), dragTextSide(72, 'left', { x: -5, y: 0 })]).toEqual([
    82, 82,
  ])
})
