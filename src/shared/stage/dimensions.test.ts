import { expect, it } from 'vitest'
import { ASPECT_RATIO_SPECS, HEADLINE_TOP_MEDIA_RECT, VIDEO_ASPECT_RATIO_ORDER } from './aspect-ratios.ts'
import {
  ensureEvenInt,
  normalizeVideoAspectRatio,
  rectToRatioCssStyle,
  resolveExportQualityDimensions,
  resolveSubtitleScaledFontSize,
  VIDEO_EXPORT_QUALITY_ORDER,
} from './dimensions.ts'

it('exports every shape in every quality', () => {
  const sizes = VIDEO_ASPECT_RATIO_ORDER.map((shape) =>
    VIDEO_EXPORT_QUALITY_ORDER.map((quality) => {
      const { width, height } = resolveExportQualityDimensions(shape, quality)
      return `${width}x${height}`
    }).join(' '),
  )
  expect(sizes).toEqual([
    '720x1280 1080x1920 1440x2560',
    '720x960 1080x1440 1440x1920',
    '720x720 1080x1080 1440x1440',
    '960x720 1440x1080 1920x1440',
    '1280x720 1920x1080 2560x1440',
  ])
  expect(Object.keys(ASPECT_RATIO_SPECS).sort()).toEqual([...VIDEO_ASPECT_RATIO_ORDER].sort())
})

it('reads damaged choices as the defaults', () => {
  for (const raw of ['16:9 ', '16/9', 1.78, undefined, '__proto__']) {
    expect(normalizeVideoAspectRatio(raw)).toBe('9:16')
  }
  expect(resolveExportQualityDimensions('5:4', '2K')).toEqual({ quality: '1080p', width: 1080, height: 1920 })
})

it('rounds sizes to even pixels', () => {
  expect([271, 269, 0, -7].map((value) => ensureEvenInt(value))).toEqual([272, 270, 2, 2])
  expect(ensureEvenInt(7, 10)).toBe(10)
})

it.each([
  [undefined, '9:16', 44],
  [44, '3:4', 39],
  [0, '1:1', 34],
  [44, '4:3', 36],
  [44, '16:9', 38],
  [200, '16:9', 72],
  [10, '9:16', 24],
  [72, '3:4', 63],
])('draws subtitles of size %s on %s with %d pixels', (size, shape, pixels) => {
  expect(resolveSubtitleScaledFontSize(size, shape)).toBe(pixels)
})

it('places a rectangle in percent of its stage', () => {
  expect(rectToRatioCssStyle(HEADLINE_TOP_MEDIA_RECT, 1080, 1920)).toEqual({
    left: '0.0000%',
    top: '24.4792%',
    width: '100.0000%',
    height: '49.4792%',
  })
  expect(rectToRatioCssStyle({ x: 0.5, y: 0, w: 1, h: 1 }, 1080, 1920).left).toBe('0.0463%')
})
