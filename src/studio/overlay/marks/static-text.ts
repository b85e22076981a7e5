/*
 * Lays out the user's text and paints it in layers: background box, then outline, letters and
 * underline line by line. The font is set first because wrapping, line widths and the box all rest
 * on what the canvas measures with it. The finished box fixes where each line goes and returns to
 * the caller in percent of the stage. Settings that are missing or out of range are replaced or
 * clamped on the way.
 */
import {
  clamp,
  finiteOr,
  getOverlayTextFontById,
  STAGE_HEIGHT,
  STAGE_WIDTH,
  type StaticTextConfig,
} from '../../../shared/index.ts'
import { applyTextCase, splitGraphemeClusters } from '../text/letters.ts'
import { getSubtitleScriptProfile } from '../text/script-profiles.ts'
import { hexPercentToRgba } from './colours.ts'
import { drawBox } from './shapes.ts'
import { type OverlayBoxBounds, placeBox, toBounds } from './static-box.ts'

/**
 * Further lines are dropped without a sign, before the box is measured, so they add no height to
 * it.
 */
const MAX_LINES = 12

/** The lines of a text that keeps its own line breaks; a word wider than the box stays whole. */
export function wrapStaticText(
  meter: Pick<CanvasRenderingContext2D, 'measureText'>,
  text: string,
  maxWidth: number,
): string[] {
  // A script written without spaces may break between any two letters, so its units are grapheme
  // clusters, joined without a space; other text breaks between words.
  const { noSpaceJoin } = getSubtitleScriptProfile(undefined, text)
  const lines: string[] = []
  for (const paragraph of text.split(/\r?\n/)) {
    const plain = paragraph.replace(/\s+/g, ' ').trim()
    const units = noSpaceJoin ? splitGraphemeClusters(plain) : plain.split(' ')
    let line = ''
    for (const unit of units) {
      const joined = line && !noSpaceJoin ? `${line} ${unit}` : line + unit
      // The check for a line already begun keeps a first unit that is too wide from pushing an
      // empty line ahead of itself.
      if (line && meter.measureText(joined).width > maxWidth) {
        lines.push(line)
        line = unit
      } else line = joined
    }
    // An empty paragraph ends up here with an empty line, which keeps the user's blank row and its
    // height.
    lines.push(line)
  }
  return lines.slice(0, MAX_LINES)
}

/** Font and direction of the text; both change what it measures. */
function setTextStyle(
  ctx: CanvasRenderingContext2D,
  config: Partial<StaticTextConfig>,
  text: string,
  size: number,
) {
  const font = getOverlayTextFontById(config.fontFamily)
  const { script, cssFallback, isRtl } = getSubtitleScriptProfile(undefined, text)
  // Other scripts get a fallback family behind the chosen one, for letters that the chosen font
  // lacks.
  const families = script === 'latin' ? font.cssFamily : `${font.cssFamily}, ${cssFallback}`
  ctx.font = `${config.italic ? 'italic ' : ''}${config.bold ? font.defaultWeight : 500} ${size}px ${families}`
  if (isRtl) ctx.direction = 'rtl'
  ctx.letterSpacing = `${finiteOr(config.letterSpacing, 0)}px`
  ctx.textBaseline = 'middle'
  // With 'left', x is the left edge of a line in both directions, which the placing of the lines
  // counts on.
  ctx.textAlign = 'left'
}

/** A canvas ignores a colour that it cannot read and would keep the one before. */
function readableColour(ctx: CanvasRenderingContext2D, colour: unknown, fallback: string): string {
  // The fallback goes in first, so it is what remains when the colour is refused. The canvas's
  // fill colour stays changed afterwards, so a caller must set its own fill after the last call.
  ctx.fillStyle = fallback
  ctx.fillStyle = colour as string
  return ctx.fillStyle
}

/** Draws the user's own text; answers its place, null when it is off or blank. */
export function drawStaticTextOnCanvas(
  ctx: CanvasRenderingContext2D,
  config: Partial<StaticTextConfig>,
  stageWidth = STAGE_WIDTH,
  stageHeight = STAGE_HEIGHT,
  uiScale = 1,
): OverlayBoxBounds | null {
  const text = config.enabled ? applyTextCase(config.content, config.textCase).trim() : ''
  if (!text) return null
  const scaled = (value: unknown, fallback: number): number =>
    Math.max(0, Math.round(finiteOr(value, fallback) * uiScale))
  // A size of 0 or none counts as 48; with a uiScale of 0.25 that gives 12, which is raised to 16.
  const size = clamp(Math.round((finiteOr(config.fontSize, 0) || 48) * uiScale), 16, 140)
  const padX = config.bgEnabled ? scaled(config.bgPaddingX, 24) : 12
  const padY = config.bgEnabled ? scaled(config.bgPaddingY, 14) : 8
  const widthPercent = clamp(finiteOr(config.boxWidthPercent, 0) || 72, 15, 95)
  const maxBoxWidth = Math.round((stageWidth * widthPercent) / 100)

  ctx.save()
  setTextStyle(ctx, config, text, size)
  // The padding comes off both sides: a box of 778 pixels with a padding of 24 leaves 730 for the
  // words, and never less than 80.
  const lines = wrapStaticText(ctx, text, Math.max(80, maxBoxWidth - 2 * padX))
  // One width for each line, in the same order, so that the drawing below can look it up by row.
  const widths = lines.map((line) => ctx.measureText(line || ' ').width)
  const lineHeight = Math.round(size * clamp(finiteOr(config.lineSpacing, 0) || 1.25, 0.9, 2.2))
  // The box shrinks to its longest line but stays between 100 pixels and the widest box allowed.
  // Its height counts every line, blank ones too.
  const box = placeBox(
    { xPercent: finiteOr(config.posXPercent, 50), yPercent: finiteOr(config.posYPercent, 80) },
    {
      width: Math.max(100, Math.min(maxBoxWidth, Math.ceil(Math.max(...widths)) + 2 * padX)),
      height: lines.length * lineHeight + 2 * padY,
    },
    { width: stageWidth, height: stageHeight },
    8,
  )

  ctx.globalAlpha = clamp(finiteOr(config.opacity, 100) / 100, 0.05, 1)
  if (config.bgEnabled) {
    drawBox(ctx, box, finiteOr(config.bgRadius, 16), {
      fill: hexPercentToRgba(String(config.bgColor ?? '#000000'), finiteOr(config.bgOpacity, 78)),
      border: readableColour(ctx, config.bgBorderColor, '#F59E0B'),
      borderWidth: Math.max(0, finiteOr(config.bgBorderWidth, 0)),
    })
  }

  const color = readableColour(ctx, config.color, '#FFFFFF')
  const outlineWidth = finiteOr(config.outlineWidth, 0)
  const shadowBlur = Math.max(0, finiteOr(config.shadowBlur, 6))
  ctx.strokeStyle = readableColour(ctx, config.outlineColor, '#000000')
  // Half of a stroke falls inside the letters and is covered by the fill, so an outline of 3 needs
  // a line of 6.
  ctx.lineWidth = Math.max(1, 2 * outlineWidth)
  ctx.lineJoin = 'round'
  ctx.miterLimit = 2
  ctx.fillStyle = color
  if (config.shadowEnabled) {
    ctx.shadowColor = readableColour(ctx, config.shadowColor, 'rgba(0,0,0,0.85)')
    // Reading the shadow colour has overwritten the fill, so the colour of the letters is set
    // again.
    ctx.fillStyle = color
    ctx.shadowOffsetX = 2
    ctx.shadowOffsetY = 3
  }
  lines.forEach((line, row) => {
    if (!line) return
    const width = widths[row]!
    // What the line leaves over inside the padding: a box of 400 with a padding of 24 and a line
    // of 300 leaves 52. Right alignment moves the line by 52, centring by 26.
    const free = box.w - 2 * padX - width
    const x = box.x + padX + (config.align === 'left' ? 0 : config.align === 'right' ? free : free / 2)
    const middleY = box.y + padY + (row + 0.5) * lineHeight
    // Set anew for each row, because an underline in the row before switches the blur off.
    ctx.shadowBlur = shadowBlur
    if (outlineWidth > 0) ctx.strokeText(line, x, middleY)
    ctx.fillText(line, x, middleY)
    if (config.underline) {
      ctx.shadowBlur = 0
      ctx.fillRect(x, middleY + 0.48 * size, width, Math.max(2, Math.round(0.06 * size)))
    }
  })
  ctx.restore()
  return toBounds(box, stageWidth, stageHeight)
}
