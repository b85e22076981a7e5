import { cornerTagOf, TEMPLATE_LOOKS } from '../../../shared/index.ts'
import { isLoaded } from '../marks/pictures.ts'
import { fillArea, verticalGradient } from '../marks/shapes.ts'
import {
  drawBrandLogo,
  drawCentredHeadline,
  drawPill,
  drawSlantedBadge,
  drawSource,
  type ScenePainting,
} from './painting.ts'

const look = TEMPLATE_LOOKS.headlineTop

/** The headline on a panel above the footage, source and date on one below it. */
export function paintHeadlineTop(painting: ScenePainting): void {
  const { stage, u } = painting
  const { width } = stage
  const layout = stage.headlineTop
  if (painting.showChrome) drawPanels(painting)
  if (!painting.showHeadlines) return
  const startY = layout.headlineY
  const usualWidth = width - (stage.isLandscape ? 240 : 96)
  // The logo stands at the height of the first line, so the lines end before it.
  const hasLogo = painting.showChrome && isLoaded(painting.images.logoImg)
  const maxWidth = hasLogo ? Math.min(usualWidth, width - 2 * (u(110) + 12)) : usualWidth
  drawCentredHeadline(painting, look.headline, {
    startY,
    maxWidth,
    fontSize: layout.headlineFont,
    lineHeight: layout.headlineLineH,
    maxLines: layout.maxLines,
  })
}

/** The panels belong to the chrome, not to the backdrop, and stay over one of the user's own. */
function drawPanels(painting: ScenePainting): void {
  const { ctx, stage, u, primary } = painting
  const { width, height } = stage
  const { mediaRect, topStripeH, tagY, channelY, sourceBarY, logoY, logoSize } = stage.headlineTop
  const mediaEnd = mediaRect.y + mediaRect.h
  const panel = (fromY: number, toY: number, { top, bottom }: { top: string; bottom: string }): void => {
    const fill = verticalGradient(ctx, fromY, toY, [
      [0, top],
      [1, bottom],
    ])
    fillArea(ctx, { x: 0, y: fromY, w: width, h: toY - fromY }, fill)
  }
  panel(0, mediaRect.y, look.topPanel)
  fillArea(ctx, { x: 0, y: 0, w: width, h: topStripeH }, primary)
  fillArea(ctx, { x: 0, y: mediaRect.y - 5, w: width, h: 5 }, primary)
  panel(mediaEnd, height, look.bottomPanel)
  fillArea(ctx, { x: 0, y: mediaEnd, w: width, h: 2 }, look.bottomLine)

  const tag = cornerTagOf(painting.tagText, look.tagText, painting.language)
  drawSlantedBadge(painting, 'breaking_tag', tag, u(44), tagY, { ...look.tag, fill: primary }, u(24))
  const channel = painting.channelText || look.channelText
  const channelSize = { fontSize: u(24), padX: u(20), padY: u(10), rightAligned: true }
  drawPill(painting, 'brand_channel', channel, width - u(44), channelY, look.channel, channelSize)
  const noteSize = { fontSize: u(22), padX: u(18), padY: u(8) }
  if (painting.showSourceLabel) {
    const date = { text: painting.dateText, size: noteSize }
    drawSource(painting, u(44), sourceBarY, look.source, noteSize, date)
  }
  const dateSize = { ...noteSize, rightAligned: true }
  drawPill(painting, 'brand_date', painting.dateText, width - u(44), sourceBarY, look.date, dateSize)
  drawBrandLogo(painting, width - u(110), logoY, logoSize)
}
