import { TEMPLATE_LOOKS } from '../../../shared/index.ts'
import { drawBox, fillArea, verticalGradient } from '../marks/shapes.ts'
import { drawHighlightedParagraph, headlineFont } from '../text/headline-drawing.ts'
import { wrapHighlightedWords } from '../text/headline-wrap.ts'
import { drawBrandLogo, drawPill, type ScenePainting } from './painting.ts'

const look = TEMPLATE_LOOKS.dualStack

/** Two pictures, and the headline on a card that floats over the line between them. */
export function paintDualStack(painting: ScenePainting): void {
  const { ctx, stage, u } = painting
  const { width, height, dualStack } = stage
  if (painting.showChrome) {
    const shade = verticalGradient(ctx, 0, u(190), [
      [0, look.topShade],
      [1, 'rgba(0,0,0,0)'],
    ])
    fillArea(ctx, { x: 0, y: 0, w: width, h: u(190) }, shade)
    if (dualStack.orientation === 'horizontal') {
      fillArea(ctx, { x: dualStack.slotW - 2, y: 0, w: 4, h: height }, look.divider)
    }
    const channel = painting.channelText || look.channelText
    const channelSize = { fontSize: u(26), padX: u(24), padY: u(12) }
    drawPill(painting, 'brand_channel', channel, u(48), u(56), look.channel, channelSize)
    drawBrandLogo(painting, width - u(116), u(56), u(70))
  }
  if (painting.showHeadlines) drawHeadlineCard(painting)
}

function drawHeadlineCard(painting: ScenePainting): void {
  const { ctx, stage, u, headline, highlight, drawOffsetElement } = painting
  const { width, height, isLandscape } = stage
  const fontSize = u(54)
  const lineHeight = u(72)
  const maxLines = isLandscape ? 2 : 4
  const w = isLandscape ? Math.round(0.68 * width) : width - 128
  const maxWidth = w - u(92)

  drawOffsetElement('scene_headline', () => {
    ctx.save()
    ctx.font = headlineFont(fontSize)
    const lines = wrapHighlightedWords(ctx, headline, maxWidth, maxLines).length
    ctx.restore()
    if (lines === 0) return undefined

    const h = Math.max(u(210), u(58) + lines * lineHeight + u(42))
    const y =
      stage.aspectRatio === '9:16'
        ? Math.min(1560 - h, 1084)
        : Math.min(Math.round(0.86 * height) - h, Math.round(0.565 * height))
    const card = { x: Math.round((width - w) / 2), y, w, h }
    if (painting.showChrome) {
      drawBox(ctx, card, u(28), {
        fill: look.card.fill,
        shadow: { color: look.card.shadow, blur: 24, offsetY: 10 },
        border: look.card.border,
        borderWidth: 2.5,
      })
      const accentW = Math.min(192, Math.round(0.24 * w))
      const accent = { x: width / 2 - accentW / 2, y: y + u(24), w: accentW, h: 7 }
      drawBox(ctx, accent, 3.5, { fill: highlight })
    }
    drawHighlightedParagraph(ctx, headline, {
      anchorX: width / 2,
      startY: y + u(58),
      maxWidth,
      fontSize,
      lineHeight,
      baseColor: look.headline.base,
      highlightColor: highlight,
      shadowColor: look.headline.shadow,
      maxLines,
    })
    return card
  })
}
