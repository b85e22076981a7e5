import { expect, test } from 'vitest'
import { applyRectBlurFilters, blurBoxes } from './blur-boxes.ts'
import { FilterGraph } from './filter-graph.ts'

const box = (x: number, y: number, w: number, h: number) => ({ id: 'b', x, y, w, h })

test.each([
  [
    'pulled back inside',
    box(0.9, 0.95, 0.3, 0.02),
    1920,
    1080,
    'crop=576:42:1344:1026,',
    'overlay=1344:1026:',
  ],
  ['never too narrow', box(0, 0, 0.005, 0.1), 1920, 1080, 'crop=96:108:0:0,', 'overlay=0:0:'],
  ['at least 16 pixels', box(0, 0, 0.05, 0.5), 100, 100, 'crop=16:50:0:0,', 'overlay=0:0:'],
  [
    'by fractions when the size is unknown',
    box(0.5, 0.25, 0.2, 0.1),
    0,
    1080,
    'crop=trunc(iw*0.2000/2)*2:trunc(ih*0.1000/2)*2:trunc(iw*0.5000):trunc(ih*0.2500),',
    'overlay=trunc(W*0.5000):trunc(H*0.2500):',
  ],
])('a blurred box is %s', (_, rect, width, height, crop, overlay) => {
  const [split, blur, lay] = applyRectBlurFilters('in', [rect], width, height, 'p').lines
  expect(split).toMatch(/^\[in\]split/)
  expect(blur).toContain(crop)
  expect(lay).toContain(overlay)
})

test('five boxes at most, each on the result of the one before', () => {
  const { lines, outLabel } = applyRectBlurFilters('in', Array(7).fill(box(0, 0, 0.2, 0.2)), 640, 360, 'p')
  expect(lines).toHaveLength(15)
  expect(lines.at(-1)).toContain(`[${outLabel}]`)
  expect(applyRectBlurFilters('in', undefined, 640, 360, 'p')).toEqual({ lines: [], outLabel: 'in' })
})

test.each([
  ['by its shorter side', box(0, 0.5, 1, 0.1), 1080, 1920, '76.8'],
  ['strongly when the size is unknown', box(0, 0.5, 1, 0.1), 0, 0, '86.4'],
  ['as strongly as ffmpeg can', box(0, 0, 1, 1), 7680, 4320, '1024.0'],
])('a box is blurred %s', (_, rect, width, height, sigma) => {
  expect(applyRectBlurFilters('in', [rect], width, height, 'p').lines[1]).toContain(`gblur=sigma=${sigma}:`)
})

test('a picture is blurred wherever a box lies, however many they are', () => {
  const graph = new FilterGraph()
  const label = blurBoxes(graph, 'in', Array(7).fill(box(0, 0, 0.2, 0.2)), { width: 640, height: 360 })
  expect(graph.lines.filter((line) => line.includes('gblur'))).toHaveLength(7)
  expect(graph.lines.at(-1)).toContain(`[${label}]`)
})
