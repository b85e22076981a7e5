import { TEMPLATE_LOOKS } from '../../shared/index.ts'
import type { DrawingContext } from './drawing-context.ts'
import { headline, headlineLines } from './headline.ts'
import { estimateTextWidth, shortenToWidth } from './overlay-text.ts'
import { box, CENTERED, fromRight, paint, pill } from './steps.ts'

const header = TEMPLATE_LOOKS.bodyHeader
const lowerThird = TEMPLATE_LOOKS.lowerThird

/** The thickness of the bar that marks a headline in the channel's colour. */
export const ACCENT_BAR_WIDTH = 10

/** Body scenes: badges at the top, and the headline on a card at the bottom. */
export function bodyChrome(context: DrawingContext): string[] {
  const { px, stage, fontFile, showChrome, isCleanSoundbiteBody, bodyDisplayMode, tagText } = context
  const steps: string[] = []
  if (showChrome && context.showSourceLabel) {
    const style = { fontFile, x: px(42), y: px(66), size: px(26), color: paint(header.source.text) }
    // The channel ends at the right edge of the same row; both have a border around them.
    const channelStart = stage.width - px(56) - estimateTextWidth(context.channelText, px(26))
    const source = shortenToWidth(context.sourceText, style.size, channelStart - style.x - px(12 * 2 + 16))
    steps.push(...pill(source, style, paint(header.source.fill), px(12)))
  }
  if (showChrome) {
    const style = {
      fontFile,
      x: fromRight(px(56)),
      y: px(66),
      size: px(26),
      color: paint(header.channel.text),
    }
    steps.push(...pill(context.channelText, style, paint(context.primary, 0.95), px(12)))
  }
  if (isCleanSoundbiteBody || context.tpl.visualSignature.isCleanPhotoBody) return steps
  if (bodyDisplayMode !== 'clean_subtitles') return [...steps, ...lowerThirdCard(context)]
  if (!showChrome) return steps

  const tag = { fontFile, x: px(42), y: px(118), size: px(22), color: 'white' }
  const dateY = stage.phase2LowerThird.bottomAnchorY + 5
  const date = { fontFile, x: px(44), y: dateY, size: px(24), color: paint(lowerThird.date.text) }
  return [
    ...steps,
    ...pill(tagText, tag, paint(header.tag.fill), px(10)),
    ...pill(context.dateText, date, paint(context.highlight, 0.96), px(12)),
  ]
}

/** The card grows upwards: its lower edge is the same in every scene. */
function lowerThirdCard(context: DrawingContext): string[] {
  const { px, stage, fontFile, tagText, showChrome } = context
  const { bottomAnchorY, maxWidth: w, fontSize, lineH } = stage.phase2LowerThird
  const lines = headlineLines(context, 34, 3)
  if (lines.length === 0) return []
  const h = lines.length * lineH + px(44)
  const x = Math.round((stage.width - w) / 2)
  const y = bottomAnchorY - h
  const tag = { fontFile, x: x + 10, y: y - px(46), size: px(22), color: paint(lowerThird.tag.text) }
  return [
    box(x, y, w, h, paint(lowerThird.card.fill)),
    box(x, y, ACCENT_BAR_WIDTH, h, paint(context.primary)),
    ...(showChrome ? pill(tagText, tag, paint('#DC2626'), px(10)) : []),
    ...headline(context, lines, {
      top: y + px(24),
      lineHeight: lineH,
      x: CENTERED,
      size: fontSize,
      color: paint(lowerThird.headline.base),
      second: paint(context.highlight),
      shadow: { color: paint(lowerThird.headline.shadow), x: 0, y: 3 },
    }),
  ]
}
