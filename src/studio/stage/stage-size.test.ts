import { expect, it } from 'vitest'
import { fitStage } from './stage-size.ts'

it.each([
  [680, 560, 9 / 16, 100, '304×540'],
  [680, 560, 16 / 9, 100, '660×371'],
  [680, 560, 4 / 3, 100, '660×495'],
  [680, 560, 1, 100, '540×540'],
  [680, 560, 9 / 16, 300, '911×1620'],
  [680, 560, 9 / 16, 35, '120×189'],
  [200, 150, 1, 100, '180×180'],
])('%d × %d px of room, aspect %f at %d %%: %s', (width, height, aspect, zoom, expected) => {
  const size = fitStage({ width, height }, aspect, zoom)
  expect(`${size.width}×${size.height}`).toBe(expected)
})
