import { cornerTagOf, TEMPLATE_LOOKS } from '../../../shared/index.ts'
import { drawLabel } from '../marks/badges.ts'
import { drawBox, fillArea, insideRoundedRect, verticalGradient } from '../marks/shapes.ts'
import { drawBrandLogo, drawHeadline, drawPill, type ScenePainting } from './painting.ts'

const look = TEMPLATE_LOOKS.editorialCard

/** A light magazine card that reaches into the photo above it. */
export function paintEditorialCard(painting: ScenePainting): void {
  if (painting.showChrome) {
    drawPage(painting)
    drawCard(painting)
  }
  if (!painting.showHeadlines) return
  const { stage, u } = painting
  const { cardRect: card, headlineFont, headlineLineH, maxLines } = stage.editorialCard
  const startY = card.y + u(114)
  const colours = painting.showChrome
    ? {
        baseColor: look.headline.base,
        // A brand colour made for dark backdrops would vanish on the light card.
        highlightColor: look.headline.highlight,
        shadowColor: 'transparent',
      }
    : { baseColor: look.bareHeadline.base, shadowColor: look.bareHeadline.shadow }
  drawHeadline(
    painting,
    {
      anchorX: card.x + u(38),
      startY,
      maxWidth: card.w - u(76),
      fontSize: headlineFont,
      lineHeight: headlineLineH,
      maxLines,
      align: 'left',
      ...colours,
    },
    (end) => ({
      x: card.x + u(32),
      y: startY - 8,
      w: card.w - u(64),
      h: Math.max(u(96), end - card.y - u(100)),
    }),
  )
}

function drawPage(painting: ScenePainting): void {
  const { ctx, stage, u } = painting
  const { width, height } = stage
  const photoEnd = stage.editorialCard.mediaRect.h
  const page = verticalGradient(ctx, photoEnd - 40, height, [
    [0, look.panel.top],
    [1, look.panel.bottom],
  ])
  fillArea(ctx, { x: 0, y: photoEnd, w: width, h: height - photoEnd }, page)
  const channel = painting.channelText || look.channelText
  const channelSize = { fontSize: u(24), padX: u(22), padY: u(10) }
  drawPill(painting, 'brand_channel', channel, u(42), u(58), look.channel, channelSize)
  drawBrandLogo(painting, width - u(114), u(52), u(70))
}

function drawCard(painting: ScenePainting): void {
  const { ctx, stage, u, primary, drawOffsetElement } = painting
  const { cardRect: card } = stage.editorialCard
  const right = card.x + card.w
  const bottom = card.y + card.h
  drawBox(ctx, card, u(28), {
    fill: look.card.fill,
    shadow: { color: look.card.shadow, blur: 28, offsetY: 8 },
  })
  insideRoundedRect(ctx, card, u(28), () => fillArea(ctx, { ...card, h: u(14) }, primary))

  const tagSize = { fontSize: u(23), padX: u(20), padY: u(9) }
  const tag = cornerTagOf(painting.tagText, look.tagText, painting.language)
  drawPill(
    painting,
    'breaking_tag',
    tag,
    card.x + u(36),
    card.y + u(40),
    { ...look.tag, fill: primary },
    tagSize,
  )
  drawOffsetElement('brand_date', () => {
    const style = { color: look.date.text, fontSize: u(24), weight: 800, align: 'right' } as const
    const w = Math.min(360, drawLabel(ctx, painting.dateText, right - u(36), card.y + u(62), style) + 20)
    return { x: right - u(36) - w, y: card.y + u(42), w, h: u(42) }
  })
  if (!painting.showSourceLabel) return
  fillArea(ctx, { x: card.x + u(36), y: bottom - u(76), w: card.w - u(72), h: 2 }, look.separator)
  drawOffsetElement('brand_source', () => {
    const style = { color: look.source.text, fontSize: u(23), weight: 800 } as const
    const width = drawLabel(ctx, painting.sourceText, card.x + u(36), bottom - u(38), style)
    return { x: card.x + u(30), y: bottom - u(60), w: Math.min(card.w - u(72), width + 20), h: u(42) }
  })
}
