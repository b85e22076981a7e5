import { type StageRect, TEMPLATE_LOOKS } from '../../../shared/index.ts'
import { drawLabel, measureLabel, sizeToFit } from '../marks/badges.ts'
import { isDarkColour } from '../marks/colours.ts'
import { drawFitted, isLoaded, type OptionalPicture } from '../marks/pictures.ts'
import { drawBox, fillArea, verticalGradient } from '../marks/shapes.ts'
import { drawHeadline, type ScenePainting } from './painting.ts'

const look = TEMPLATE_LOOKS.salesSplitShin

/** Two halves of footage above a brown banner; below it a cream card with stickers on its corners. */
export function paintSalesSplit(painting: ScenePainting): void {
  const { showChrome, showHeadlines } = painting
  if (showChrome) drawBanner(painting)
  if (showChrome && showHeadlines) drawCard(painting)
  if (showHeadlines) drawCardHeadline(painting)
  if (showChrome && showHeadlines && painting.showSourceLabel) drawSource(painting)
  if (showChrome) drawStickers(painting)
}

function drawBanner(painting: ScenePainting): void {
  const { ctx, stage, u, drawOffsetElement } = painting
  const { width, height } = stage
  const { leftW, dividerW, mediaH, bannerH } = stage.salesSplitShin
  const bannerEnd = mediaH + bannerH + 1
  fillArea(ctx, { x: leftW, y: 0, w: dividerW, h: mediaH }, look.divider)
  const banner = painting.hasCustomBackdrop ? look.bannerOverBackdrop : look.banner
  fillArea(ctx, { x: 0, y: mediaH, w: width, h: bannerH + 1 }, banner)
  for (const y of [mediaH, bannerEnd - 4]) fillArea(ctx, { x: 0, y, w: width, h: 4 }, look.gold)

  drawOffsetElement('brand_channel', () => {
    const text = (painting.channelText || look.channelText).toLocaleUpperCase('vi-VN')
    const style = { color: look.channel.text, fontSize: u(34), align: 'center' } as const
    drawLabel(ctx, text, width / 2, mediaH + Math.round(bannerH / 2), style)
    return { x: Math.round(0.16 * width), y: mediaH + 10, w: Math.round(0.68 * width), h: bannerH - 20 }
  })

  if (painting.showBackdrop) {
    const floor = verticalGradient(ctx, bannerEnd, height, [
      [0, look.panel.top],
      [1, look.panel.bottom],
    ])
    fillArea(ctx, { x: 0, y: bannerEnd, w: width, h: height - bannerEnd }, floor)
  }
}

/** The dark red of the news kit is no colour for this card. */
const cardFill = ({ primary }: ScenePainting): string =>
  primary.toUpperCase() === '#700000' ? look.card.fill : primary

function drawCard(painting: ScenePainting): void {
  const { ctx, stage, u } = painting
  drawBox(ctx, stage.salesSplitShin.cardRect, u(34), {
    fill: cardFill(painting),
    shadow: { color: look.card.shadow, blur: 26 },
    border: look.gold,
    borderWidth: Math.max(4, u(6)),
  })
}

function drawCardHeadline(painting: ScenePainting): void {
  const { stage, u, highlight, showChrome } = painting
  const { cardRect: card, headlineFont, headlineLineH, maxLines } = stage.salesSplitShin
  const top = card.y + u(34)
  const colours = showChrome
    ? {
        baseColor: isDarkColour(cardFill(painting)) ? look.bareHeadline.base : look.headline.base,
        highlightColor: highlight === '#D96B12' ? look.headline.highlight : highlight,
        shadowColor: 'transparent',
      }
    : { baseColor: look.bareHeadline.base, shadowColor: look.bareHeadline.shadow }
  drawHeadline(
    painting,
    {
      anchorX: stage.width / 2,
      startY: card.y + u(42),
      maxWidth: card.w - u(88),
      fontSize: headlineFont,
      lineHeight: headlineLineH,
      maxLines,
      ...colours,
    },
    (end) => ({ x: card.x + u(36), y: top, w: card.w - u(72), h: Math.max(u(70), end - top) }),
  )
}

function drawSource(painting: ScenePainting): void {
  const { ctx, stage, u, sourceText, drawOffsetElement } = painting
  const { cardRect: card } = stage.salesSplitShin
  drawOffsetElement('brand_source', () => {
    const color = isDarkColour(cardFill(painting)) ? look.bareHeadline.base : look.source.text
    const style = { color, fontSize: u(24), weight: 800, align: 'center' } as const
    // Many shops write their address before their number.
    const fontSize = sizeToFit(style.fontSize, measureLabel(ctx, sourceText, style), card.w - u(80))
    drawLabel(ctx, sourceText, stage.width / 2, card.y + card.h - u(42), { ...style, fontSize })
    return { x: card.x + u(80), y: card.y + card.h - u(68), w: card.w - u(160), h: u(52) }
  })
}

function drawStickers({ ctx, stage, u, images }: ScenePainting): void {
  const { cardRect: card } = stage.salesSplitShin
  const right = card.x + card.w
  const bottom = card.y + card.h
  const size = u(96)
  const sticker = (
    picture: OptionalPicture,
    place: StageRect,
    disc: { x: number; y: number; textY: number; fontSize: number },
    { fill, text, word }: { fill: string; text: string; word: string },
  ): void => {
    if (isLoaded(picture)) {
      drawFitted(ctx, picture, place)
      return
    }
    const radius = u(38)
    drawBox(ctx, { x: disc.x - radius, y: disc.y - radius, w: 2 * radius, h: 2 * radius }, radius, {
      fill,
      border: '#FFFFFF',
      borderWidth: Math.max(2, u(4)),
    })
    drawLabel(ctx, word, disc.x, disc.textY, { color: text, fontSize: disc.fontSize, align: 'center' })
  }
  sticker(
    images.stickerLeftImg,
    { x: card.x - u(24), y: card.y - u(34), w: size, h: size },
    { x: card.x + u(14), y: card.y + u(6), textY: card.y + u(7), fontSize: u(24) },
    look.stickers.left,
  )
  sticker(
    images.stickerRightImg,
    { x: right - u(72), y: bottom - u(64), w: size, h: size },
    { x: right - u(14), y: bottom - u(6), textY: bottom - u(5), fontSize: u(22) },
    look.stickers.right,
  )
}
