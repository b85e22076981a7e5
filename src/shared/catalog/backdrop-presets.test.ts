import { expect, test } from 'vitest'
import { BACKGROUND_GENRES, BG_CATEGORY_EN } from './backdrop-genres.ts'
import { BACKGROUND_PRESETS, getBackgroundPresetById } from './backdrop-presets.ts'

function luminance(hex: string): number {
  const [red, green, blue] = [1, 3, 5].map((at) => {
    const value = Number.parseInt(hex.slice(at, at + 2), 16) / 255
    return value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red! + 0.7152 * green! + 0.0722 * blue!
}
const contrast = (light: string, dark: string): number => (luminance(light) + 0.05) / (luminance(dark) + 0.05)

test('a hundred backdrops, ten a genre, on which headlines can be read', () => {
  expect(BACKGROUND_PRESETS).toHaveLength(100)
  for (const { id } of BACKGROUND_GENRES) {
    expect(BACKGROUND_PRESETS.filter((preset) => preset.genre === id)).toHaveLength(10)
    expect(BG_CATEGORY_EN.has(id)).toBe(true)
  }
  for (const [index, preset] of BACKGROUND_PRESETS.entries()) {
    const {
      baseBottomHex,
      midToneHex,
      accentMotifHex,
      rimGlowHex,
      suggestedPrimaryHex,
      suggestedHighlightHex,
    } = preset
    expect(preset.code).toBe(`#${String(index + 1).padStart(2, '0')}`)
    const colours = [midToneHex, accentMotifHex, rimGlowHex, suggestedPrimaryHex, suggestedHighlightHex]
    for (const colour of colours) {
      expect(colour, preset.id).toMatch(/^#[\dA-F]{6}$/)
      expect(luminance(colour), preset.id).toBeGreaterThan(luminance(baseBottomHex))
    }
    expect(contrast('#FFFFFF', midToneHex), preset.id).toBeGreaterThan(7)
    expect(contrast(suggestedHighlightHex, midToneHex), preset.id).toBeGreaterThan(5)
  }
})

test('an id that is none gives the first backdrop', () => {
  expect(getBackgroundPresetById('bg_100_sales_megalive_crimson_star').code).toBe('#100')
  const unknown = [
    '',
    undefined,
    null,
    'BG_02_HANOI_RUBY_RADAR',
    ' bg_02_hanoi_ruby_radar',
    '#02',
    'constructor',
  ]
  for (const id of unknown) expect(getBackgroundPresetById(id).code).toBe('#01')
})
