/*
 * Paints a scene as a television set: header bar, frame around the footage, lower strip, and the
 * headline on that strip. The three parts of the set share the left edge and width of tvRect, so
 * they line up as one column. The strip has to be painted before the headline, which would
 * otherwise lie under its fill. Chrome and headline are switched separately, so either can appear
 * without the other.
 */
import { cornerTagOf, TEMPLATE_LOOKS } from '../../../shared/index.ts'
import { drawLabel, measureLabel, measurePillBadge, sizeToFit } from '../marks/badges.ts'
import { drawBox, fillArea, insideRoundedRect, strokeRoundedRect } from '../marks/shapes.ts'
import { drawBrandLogo, drawHeadline, drawPill, drawSlantedBadge, type ScenePainting } from './painting.ts'

const look = TEMPLATE_LOOKS.broadcastTv

/** A studio monitor: a header bar, the framed footage, and a strip with the headline. */
export function paintBroadcastTv(painting: ScenePainting): void {
  if (painting.showChrome) {
    drawHeader(painting)
    drawScreen(painting)
    drawStrip(painting)
  }
  if (!painting.showHeadlines) return
  const { stage, u } = painting
  const { tvRect, stripY, headlineFont, headlineLineH, maxLines } = stage.broadcastTv
  // The last argument turns the end of the text into the headline's box, from 8 units above the
  // start of the text to 6 below its end. With u leaving numbers as they are, a strip at 1400 and
  // an end at 1560 give a box from 1434 to 1566; a short text still gets a height of 84.
  drawHeadline(
    painting,
    {
      anchorX: tvRect.x + u(36),
      startY: stripY + u(42),
      maxWidth: tvRect.w - u(72),
      fontSize: headlineFont,
      lineHeight: headlineLineH,
      baseColor: look.headline.base,
      shadowColor: look.headline.shadow,
      maxLines,
      align: 'left',
    },
    (end) => ({
      x: tvRect.x + u(30),
      y: stripY + u(34),
      w: tvRect.w - u(60),
      h: Math.max(u(84), end - stripY - u(28)),
    }),
  )
}

function drawHeader(painting: ScenePainting): void {
  const { ctx, stage, u, drawOffsetElement } = painting
  const { tvRect, headerY, headerH } = stage.broadcastTv
  const middleY = headerY + Math.round(headerH / 2)
  const bar = { x: tvRect.x, y: headerY, w: tvRect.w, h: headerH }
  drawBox(ctx, bar, 14, { ...look.header, borderWidth: 2 })

  // The live badge leaves 11 pixels above and below but is at least 36 high: a header of 70 gives
  // 48, one of 50 gives 36 instead of 28.
  const liveH = Math.max(36, headerH - 22)
  const live = { x: tvRect.x + u(14), y: headerY + Math.round((headerH - liveH) / 2), w: u(178), h: liveH }
  drawBox(ctx, live, 10, { fill: look.live.fill })
  // The radius is half the side of the box, so the rounded box comes out as a circle.
  const dot = Math.max(5, u(7))
  const dotBox = { x: tvRect.x + u(36) - dot, y: middleY - dot, w: 2 * dot, h: 2 * dot }
  drawBox(ctx, dotBox, dot, { fill: look.live.text })
  drawLabel(ctx, look.live.word, tvRect.x + u(56), middleY + 1, { color: look.live.text, fontSize: u(22) })

  // The same sizes serve to measure the date for the channel's room and to draw it, so the two
  // must stay one object.
  const dateSize = { fontSize: u(22), padX: u(16), padY: u(11), rightAligned: true }
  drawOffsetElement('brand_channel', () => {
    const text = painting.channelText || look.channelText
    // What is left for the name after its start at 212, the date's margin of 14, a gap of 16 and
    // the date pill itself. A name too long for it gets a smaller font instead of running under
    // the date.
    const room = tvRect.w - u(212 + 14 + 16) - measurePillBadge(ctx, painting.dateText, dateSize)
    const fontSize = sizeToFit(u(28), measureLabel(ctx, text, { fontSize: u(28) }), room)
    const style = { color: look.channel.text, fontSize }
    const width = drawLabel(ctx, text, tvRect.x + u(212), middleY + 1, style)
    return { x: tvRect.x + u(206), y: headerY + 8, w: Math.min(430, width + 20), h: headerH - 16 }
  })
  // Twice 22 is the pill's font size plus its padding above and below, 22 + 11 + 11, so the pill
  // is centred in the bar.
  const dateY = headerY + Math.round((headerH - 2 * u(22)) / 2)
  const dateX = tvRect.x + tvRect.w - u(14)
  drawPill(painting, 'brand_date', painting.dateText, dateX, dateY, look.date, dateSize)
}

function drawScreen(painting: ScenePainting): void {
  const { ctx, stage, u } = painting
  const { tvRect, cornerRadius } = stage.broadcastTv
  // Just an outline: the inside of the frame is left untouched, so the footage stays visible.
  strokeRoundedRect(ctx, tvRect, cornerRadius, look.screenFrame, 4)
  drawBrandLogo(painting, tvRect.x + tvRect.w - u(66) - 20, tvRect.y + 18, u(66))
}

function drawStrip(painting: ScenePainting): void {
  const { ctx, stage, u, primary, sourceText, drawOffsetElement } = painting
  const { tvRect, stripY, stripH } = stage.broadcastTv
  const strip = { x: tvRect.x, y: stripY, w: tvRect.w, h: stripH }
  drawBox(ctx, strip, 18, { ...look.strip, shadow: { color: look.strip.shadow, blur: 18 }, borderWidth: 2 })
  // The clip makes both stripes follow the strip's round corners. The upper stripe begins where
  // the left one ends, so they do not overlap.
  insideRoundedRect(ctx, strip, 18, () => {
    fillArea(ctx, { ...strip, w: u(14) }, primary)
    fillArea(ctx, { x: strip.x + u(14), y: strip.y, w: strip.w - u(14), h: 6 }, look.stripEdge)
  })

  const tag = cornerTagOf(painting.tagText, look.tagText, painting.language)
  drawSlantedBadge(painting, 'breaking_tag', tag, strip.x + u(26), strip.y - u(26), look.tag, u(22))
  // The source is the last part of the strip, so leaving early skips nothing else.
  if (!painting.showSourceLabel) return
  drawOffsetElement('brand_source', () => {
    const bottom = strip.y + strip.h
    const style = { color: look.source.text, fontSize: u(22), weight: 800 } as const
    const width = drawLabel(ctx, sourceText, strip.x + u(36), bottom - u(30), style)
    // Measured from the lower edge, the box runs from 50 to 10 units above it, with the text's row
    // at 30 in its middle.
    return { x: strip.x + u(30), y: bottom - u(50), w: Math.min(strip.w - 80, width + 20), h: u(40) }
  })
}
