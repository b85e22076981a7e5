import { isDarkColour } from '../marks/colours.ts'
import { HEADLINE_FONTS } from './fonts.ts'
import { joinHeadlineWords, wrapHighlightedWords } from './headline-wrap.ts'
import { orderRightToLeftLine } from './line-order.ts'
import { getSubtitleScriptProfile } from './script-profiles.ts'

export interface HeadlineStyle {
  /** The left edge of the lines when `align` is "left", else their centre. */
  anchorX: number
  startY: number
  maxWidth: number
  fontSize: number
  lineHeight: number
  baseColor: string
  highlightColor: string
  maxLines?: number
  shadowColor?: string
  /** A dark line round the letters; dark ones get a white line, or they would run together with it. */
  outlineColor?: string
  align?: 'left' | 'center'
}

/** The font in which headlines are measured and drawn. */
export const headlineFont = (fontSize: number): string => `900 ${fontSize}px ${HEADLINE_FONTS}`

/** Draws a headline in capitals with its highlighted words and answers the y below its last line. */
export function drawHighlightedParagraph(
  ctx: CanvasRenderingContext2D,
  rawText: string | null | undefined,
  style: HeadlineStyle,
): number {
  const { anchorX, startY, lineHeight, align = 'center' } = style
  ctx.save()
  ctx.font = headlineFont(style.fontSize)
  ctx.textBaseline = 'top'
  ctx.textAlign = 'left'
  ctx.shadowColor = style.shadowColor ?? 'rgba(0,0,0,0.82)'
  ctx.shadowBlur = 12
  ctx.shadowOffsetX = 0
  ctx.shadowOffsetY = 4
  ctx.lineWidth = 0.12 * style.fontSize
  ctx.lineJoin = 'round'
  const { isRtl } = getSubtitleScriptProfile(undefined, rawText)
  if (isRtl) ctx.direction = 'rtl'

  const space = ctx.measureText(' ').width
  const lines = wrapHighlightedWords(ctx, rawText, style.maxWidth, style.maxLines)
  lines.forEach((line, row) => {
    const total = ctx.measureText(joinHeadlineWords(line)).width
    const left = align === 'left' ? anchorX : anchorX - total / 2
    const pieces = isRtl
      ? orderRightToLeftLine(line)
      : line.map(({ word, highlighted, joinsPrevious }) => ({
          text: word,
          highlighted,
          spaceBefore: !joinsPrevious,
        }))
    let x = isRtl ? left + total : left
    pieces.forEach(({ text, highlighted, spaceBefore }, index) => {
      const width = ctx.measureText(text).width
      const gap = index > 0 && spaceBefore ? space : 0
      if (isRtl) x -= gap + width
      else x += gap
      const colour = highlighted ? style.highlightColor : style.baseColor
      if (style.outlineColor) {
        ctx.strokeStyle = isDarkColour(colour) ? '#FFFFFF' : style.outlineColor
        ctx.strokeText(text, x, startY + row * lineHeight)
      }
      ctx.fillStyle = colour
      ctx.fillText(text, x, startY + row * lineHeight)
      if (!isRtl) x += width
    })
  })
  ctx.restore()
  return startY + lines.length * lineHeight
}
