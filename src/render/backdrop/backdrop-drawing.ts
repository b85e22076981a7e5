import {
  type BackgroundPreset,
  clampByte,
  computeBottomToTopAlphaAtY,
  getBackgroundPresetById,
  type OverlayBackgroundConfig,
} from '../../shared/index.ts'
import { motifWeights } from './backdrop-motifs.ts'

/*
 * Backdrops as raw pixels, for renders in which no page paints them. The deck is a plainer form of the one
 * that the page draws from the same preset; the fade is exactly the same. Drawing blocks the program, so the
 * loop over the pixels holds plain numbers only.
 */

type Background = Partial<OverlayBackgroundConfig>
type Rgb = readonly [red: number, green: number, blue: number]

/** Red, green and blue of a colour text; a part that does not read is 0, a missing text is black. */
export function parseHexRgb(colour: string | null | undefined): Rgb {
  const digits = (colour ?? '').replace('#', '').trim()
  const six = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits.padEnd(6, '0')
  const channel = (at: number): number => {
    const pair = six.slice(at, at + 2)
    return /^[\da-f]{2}$/i.test(pair) ? Number.parseInt(pair, 16) : 0
  }
  return [channel(0), channel(2), channel(4)]
}

/** One byte a pixel: the opacity of a backdrop that fades out from the bottom up. */
export function drawFadeMask(width: number, height: number, background: Background): Uint8Array {
  const w = pixelCount(width)
  const h = pixelCount(height)
  const mask = new Uint8Array(w * h)
  for (let y = 0; y < h; y += 1) mask.fill(alphaByte(y, h, background), y * w, (y + 1) * w)
  return mask
}

/** Four bytes a pixel, opaque everywhere: the backdrop that fills the whole picture. */
export function drawFullBackdropDeck(width: number, height: number, background: Background): Uint8Array {
  return drawBackdropDeck(width, height, {
    ...background,
    mode: background.mode === 'solid_color' ? 'solid_color' : 'preset_deck',
    fadeEnabled: false,
    bottomOpacityPercent: 100,
  })
}

/** Four bytes a pixel, red, green, blue and alpha: the backdrop with its fade. */
export function drawBackdropDeck(width: number, height: number, background: Background): Uint8Array {
  const w = pixelCount(width)
  const h = pixelCount(height)
  const mode = background.mode || 'preset_deck'
  const preset = getBackgroundPresetById(background.presetId)
  const [base, mid] = gradientColours(mode, preset, background.solidColorHex)
  const paintRow = mode === 'preset_deck' ? deckRowPainter(w, h, preset) : plainRowPainter()

  const pixels = new Uint32Array(w * h)
  for (let y = 0; y < h; y += 1) {
    const alpha = alphaByte(y, h, background)
    if (alpha === 0) continue
    const mix = Math.min(1, (h - 1 - y) / (h - 1) / 0.48)
    const dim = mode === 'preset_deck' && preset.texture === 'scanlines' && y % 12 < 5 ? 0.82 : 1
    const colour: Rgb = [
      (base[0] + (mid[0] - base[0]) * mix) * dim,
      (base[1] + (mid[1] - base[1]) * mix) * dim,
      (base[2] + (mid[2] - base[2]) * mix) * dim,
    ]
    paintRow(pixels.subarray(y * w, (y + 1) * w), y, colour, alpha)
  }
  return new Uint8Array(pixels.buffer)
}

const pixelCount = (size: number): number => Math.max(2, Math.round(size) || 0)

const alphaByte = (y: number, height: number, background: Background): number =>
  clampByte(computeBottomToTopAlphaAtY(y, height, background) * 255)

function gradientColours(mode: string, preset: BackgroundPreset, solidColorHex?: string): [Rgb, Rgb] {
  if (mode !== 'solid_color') return [parseHexRgb(preset.baseBottomHex), parseHexRgb(preset.midToneHex)]
  const solid = parseHexRgb(solidColorHex || '#0F172A')
  return [solid, solid]
}

type RowPainter = (row: Uint32Array, y: number, colour: Rgb, alpha: number) => void

/**
 * Four bytes as the whole number that the picture's memory holds, red first. Mixed colours lie between 0 and
 * 255, so rounding needs no bounds.
 */
const pack = (red: number, green: number, blue: number, alpha: number): number =>
  (alpha << 24) | ((blue + 0.5) << 16) | ((green + 0.5) << 8) | (red + 0.5)

const plainRowPainter = (): RowPainter => (row, _y, colour, alpha) => {
  row.fill(pack(...colour, alpha))
}

/** Adds the glow pool and the motif, which lie on opposite sides. */
function deckRowPainter(width: number, height: number, preset: BackgroundPreset): RowPainter {
  const [rimR, rimG, rimB] = parseHexRgb(preset.rimGlowHex)
  const [accentR, accentG, accentB] = parseHexRgb(preset.accentMotifHex)
  const glowX = width * (preset.motifAlign === 'left' ? 0.72 : preset.motifAlign === 'right' ? 0.28 : 0.5)
  const glowRadius = 0.68 * width
  const weightsOfRow = motifWeights(width, height, preset)

  return (row, y, colour, alpha) => {
    const glowDy = y - 0.84 * height
    const weights = weightsOfRow(y)
    if (!weights && Math.abs(glowDy) >= glowRadius) {
      row.fill(pack(...colour, alpha))
      return
    }
    const [rowR, rowG, rowB] = colour
    for (let x = 0; x < row.length; x += 1) {
      const dx = x - glowX
      const distance = Math.sqrt(dx * dx + glowDy * glowDy)
      const glow = distance < glowRadius ? (1 - distance / glowRadius) * 0.34 : 0
      let red = rowR + (rimR - rowR) * glow
      let green = rowG + (rimG - rowG) * glow
      let blue = rowB + (rimB - rowB) * glow
      const weight = weights ? weights[x]! : 0
      if (weight > 0) {
        red += (accentR - red) * weight
        green += (accentG - green) * weight
        blue += (accentB - blue) * weight
      }
      row[x] = pack(red, green, blue, alpha)
    }
  }
}
