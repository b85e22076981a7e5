import { expect, it } from 'vitest'
import type { SceneOverlayRenderResult } from '../../overlay/index.ts'
import { keepPlaces } from './painted-places.ts'

const places = (xPct: number, centerXPct: number): SceneOverlayRenderResult => ({
  logoBounds: { centerXPct, centerYPct: 9, widthPct: 14, heightPct: 8 },
  textBounds: null,
  hitRegions: [{ target: 'brand_date', label: 'Ngày', xPct, yPct: 5, wPct: 20, hPct: 3 }],
})

it.each([
  [10.07, 50, true],
  [10.09, 50, false],
  [10, 50.04, true],
  [10, 50.06, false],
])('a region at %d and a logo at %d count as unmoved: %s', (xPct, centerXPct, isKept) => {
  const former = places(10, 50)
  expect(keepPlaces(former, places(xPct, centerXPct)) === former).toBe(isKept)
})

it('sees what comes, goes or changes its order', () => {
  const former = places(10, 50)
  const [region] = former.hitRegions
  const second = { ...region!, target: 'brand_source' as const }
  const both = { ...former, hitRegions: [region!, second] }
  for (const painted of [{ ...former, logoBounds: null }, both, { ...both, hitRegions: [second, region!] }]) {
    expect(keepPlaces(former, painted)).toBe(painted)
  }
  expect(keepPlaces(both, { ...both, hitRegions: [second, region!] })).not.toBe(both)
})
