import { expect, test } from 'vitest'
import {
  buildBottomToTopCssMaskGradient,
  computeBottomToTopAlphaAtY,
  resolveBottomToTopFadeProfile,
} from './bottom-fade.ts'

test('stored fade fields become a bounded profile', () => {
  const usual = {
    fadeEnabled: true,
    bottomAlpha: 1,
    topAlpha: 0,
    solidBottomRatio: 0.18,
    fadeReachRatio: 0.46,
  }
  const cases: [Record<string, unknown> | null, Record<string, unknown>][] = [
    [null, {}],
    [{ fadeEnabled: null, bottomOpacityPercent: null, fadeReachPercent: 'x', solidBottomPercent: NaN }, {}],
    [{ solidBottomPercent: 95 }, { solidBottomRatio: 0.8, fadeReachRatio: 0.86 }],
    [{ fadeReachPercent: 10 }, { fadeReachRatio: 0.24 }],
    [{ fadeReachPercent: -5 }, { fadeReachRatio: 0.24 }],
    [
      { bottomOpacityPercent: -1, topOpacityPercent: 300 },
      { bottomAlpha: 0, topAlpha: 1 },
    ],
    [
      { solidBottomPercent: '26', fadeEnabled: false },
      { solidBottomRatio: 0.26, fadeEnabled: false },
    ],
  ]
  for (const [background, expected] of cases)
    expect(resolveBottomToTopFadeProfile(background as never), JSON.stringify(background)).toEqual({
      ...usual,
      ...expected,
    })
})

test('opacity of single rows', () => {
  const cases: [y: number, alpha: number][] = [
    [1919, 1],
    [1572, 1],
    [1500, 0.9489],
    [1300, 0.4863],
    [1100, 0.0389],
    [1038, 0],
    [0, 0],
    [-7, 0],
    [5000, 1],
  ]
  for (const [y, alpha] of cases) expect(computeBottomToTopAlphaAtY(y, 1920, {}), `row ${y}`).toBe(alpha)
  expect(computeBottomToTopAlphaAtY(0, 1, { topOpacityPercent: 30 })).toBe(0.3)
  expect(computeBottomToTopAlphaAtY(0, 1920, { fadeEnabled: false, bottomOpacityPercent: 50 })).toBe(0.5)
})

test('the CSS mask follows the same curve', () => {
  const stops = (background: Record<string, unknown>) =>
    [...buildBottomToTopCssMaskGradient(background).matchAll(/rgba\(0,0,0,([\d.]+)\) (\d+)%/g)].map(
      ([, alpha, at]) => `${at}:${alpha}`,
    )
  expect(buildBottomToTopCssMaskGradient({ fadeEnabled: false })).toBe(
    'linear-gradient(to top, rgba(0,0,0,1) 0%, rgba(0,0,0,1) 100%)',
  )
  expect(stops({})).toEqual(['0:1', '18:1', '28:0.718', '37:0.242', '46:0', '100:0'])
  expect(
    stops({ bottomOpacityPercent: 80, topOpacityPercent: 20, solidBottomPercent: 30, fadeReachPercent: 20 }),
  ).toEqual(['0:0.8', '30:0.8', '32:0.631', '34:0.345', '36:0.2', '100:0.2'])
  expect(stops({ solidBottomPercent: 0, fadeReachPercent: 100 })).toHaveLength(4)
})
