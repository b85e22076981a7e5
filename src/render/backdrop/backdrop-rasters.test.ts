import { mkdtempSync, readdirSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import { drawBackdropDeck, drawFullBackdropDeck, parseHexRgb } from './backdrop-drawing.ts'
import { writeBottomToTopGrayMaskRaw, writeHeadlessBottomFadeDeckRgbaRaw } from './backdrop-rasters.ts'

const folder = mkdtempSync(join(tmpdir(), 'rasters-'))
afterAll(() => rmSync(folder, { recursive: true }))

/** Checks every pixel of a row by its first one. */
function rowOf(pixels: Uint8Array, y: number, width: number, pixelBytes: number): number[] {
  const row = Buffer.from(pixels.subarray(y * width * pixelBytes, (y + 1) * width * pixelBytes))
  const first = row.subarray(0, pixelBytes)
  expect(row.equals(Buffer.alloc(row.length, first)), `row ${y} is even`).toBe(true)
  return [...first]
}

test('the files of the usual fade', () => {
  const mask = readFileSync(writeBottomToTopGrayMaskRaw(join(folder, 'new', 'a.gray'), 1080, 1920, {}))
  expect(mask).toHaveLength(2_073_600)
  const greys = { 1919: 255, 1572: 255, 1300: 124, 1200: 57, 1100: 10, 1038: 0, 0: 0 }
  for (const [y, grey] of Object.entries(greys)) expect(rowOf(mask, Number(y), 1080, 1)).toEqual([grey])

  const solid = { mode: 'solid_color', solidColorHex: '#102030' } as const
  const deck = readFileSync(writeHeadlessBottomFadeDeckRgbaRaw(join(folder, 'a.rgba'), 1080, 1920, solid))
  expect(deck).toHaveLength(8_294_400)
  expect(rowOf(deck, 1919, 1080, 4)).toEqual([16, 32, 48, 255])
  expect(rowOf(deck, 1300, 1080, 4)).toEqual([16, 32, 48, 124])
  expect(rowOf(deck, 500, 1080, 4)).toEqual([0, 0, 0, 0])
})

test('a deck has gradient, glow, scanlines and its motif', () => {
  const redOf = (presetId: string) => {
    const pixels = drawFullBackdropDeck(1080, 1920, { presetId })
    return (x: number, y: number) => pixels[(y * 1080 + x) * 4]
  }
  // A ring of radius 324 around (540, 1536), on the glow.
  const ringed = redOf('bg_26_deeplove_velvet_ruby')
  expect([ringed(540, 1212), ringed(540, 1216)]).toEqual([161, 126])
  // Above the glow the body colour is plain, five rows in twelve darker.
  const scanned = redOf('bg_01_breaking_crimson_globe')
  expect([scanned(0, 5), scanned(0, 4)]).toEqual([0x6e, 90])
  // Bars are 17 pixels wide in slots of 28; the foot of every bar is filled.
  const bars = drawFullBackdropDeck(1080, 1920, { presetId: 'bg_51_breaking_crimson_soundwave' })
  const green = (x: number) => bars[(1800 * 1080 + x) * 4 + 1]!
  expect(green(17)).toBeGreaterThan(green(18) + 10)
  expect(green(28)).toBeGreaterThan(green(27) + 10)
})

test('other kinds of backdrop are a plain gradient; odd sizes and colours still give a picture', () => {
  const plain = drawBackdropDeck(100, 50, {
    mode: 'custom_media',
    fadeEnabled: false,
    bottomOpacityPercent: 50,
  })
  for (const y of [0, 30, 49]) expect(rowOf(plain, y, 100, 4)[3]).toBe(128)
  expect(rowOf(plain, 0, 100, 4).slice(0, 3)).toEqual([0x6e, 0x08, 0x12])
  for (const size of [0, 1, Number.NaN]) expect(drawBackdropDeck(size, size, {})).toHaveLength(16)
  const colours: [string, number[]][] = [
    ['abc', [170, 187, 204]],
    ['#12', [18, 0, 0]],
    ['#GG0000', [0, 0, 0]],
    ['#1x2030', [0, 32, 48]],
    [' #102030ff ', [16, 32, 48]],
  ]
  for (const [text, rgb] of colours) expect(parseHexRgb(text), text).toEqual(rgb)
})

test('a picture that cannot be written gives a sentence that says what to do', () => {
  writeFileSync(join(folder, 'file'), '')
  expect(() => writeBottomToTopGrayMaskRaw(join(folder, 'file', 'a.gray'), 8, 8, {})).toThrow(
    /Không ghi được hình nền\. Hãy kiểm tra quyền ghi/,
  )
  if (process.platform !== 'linux') return
  const path = join(folder, 'full.gray')
  symlinkSync('/dev/full', path)
  expect(() => writeBottomToTopGrayMaskRaw(path, 8, 8, {})).toThrow(/Ổ đĩa đã đầy/)
  expect(readdirSync(folder)).not.toContain('full.gray')
})
