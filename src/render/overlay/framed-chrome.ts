/*
 * Builds lists of ffmpeg drawing steps for five templates, turning the shared context and the
 * stage's measurements for that template into boxes, badges and a headline. ffmpeg runs the steps
 * in list order, so grounds come first and the headline last, on top of them. Two switches work
 * apart: showChrome governs the design, while the headline goes through headlineLines, which gives
 * no lines when headlines are off. Painting a headline also records its lower end in
 * context.placed, for whoever places texts after it.
 */
import { TEMPLATE_LOOKS } from '../../shared/index.ts'
import type { DrawingContext } from './drawing-context.ts'
import { headline, headlineLines } from './headline.ts'
import { lowerPanel } from './news-chrome.ts'
import { box, CENTERED, fromRight, paint, pill, text } from './steps.ts'

/*
 * The templates that frame the footage in a design of their own, in hook and body alike.
 */

const { salesBlueMap, salesSplitShin, headlineTop, broadcastTv, editorialCard } = TEMPLATE_LOOKS

/** The product above, the headline on blue below. */
export function blueMapChrome(context: DrawingContext): string[] {
  const { px, stage, fontFile, showChrome } = context
  const m = stage.salesBlueMap
  const channel = { fontFile, x: px(48), y: px(66), size: px(28), color: paint(salesBlueMap.channel.text) }
  // The panel checks the switches itself, and the headline does not depend on showChrome, so it
  // still appears over bare footage. The 25 letters a line are a base: on a landscape stage the
  // factor 1.35 makes them 34.
  return [
    ...lowerPanel(context, m.headlessBoxY, paint(context.primary, 0.94)),
    ...(showChrome ? pill(context.channelText, channel, paint(salesBlueMap.channel.fill), px(12)) : []),
    ...headline(context, headlineLines(context, 25, m.maxLines), {
      top: m.headlineY,
      lineHeight: m.headlineLineH,
      x: CENTERED,
      size: m.headlineFont,
      color: paint(salesBlueMap.headline.base),
      second: paint(context.highlight),
      shadow: { color: 'black@0.80', x: 2, y: 3 },
    }),
  ]
}

/** Two halves of footage above a banner, and the headline on a cream card. */
export function splitShinChrome(context: DrawingContext): string[] {
  const { px, stage, fontFile, showChrome, showHeadlines } = context
  const m = stage.salesSplitShin
  const look = salesSplitShin
  const steps: string[] = []
  if (showChrome) {
    // The channel stands about a third of the way down the banner. With a picture height of 1000
    // and a banner of 100, its y is 1034.
    const channelY = m.mediaH + Math.round(m.bannerH * 0.34)
    const channel = { fontFile, x: CENTERED, y: channelY, size: px(34), color: paint(look.channel.text) }
    // The divider and the banner stay when the user has a backdrop of her own; only the panel
    // under the banner goes, because lowerPanel looks at that setting.
    steps.push(
      box(m.leftW, 0, m.dividerW, m.mediaH, paint(look.divider)),
      box(0, m.mediaH, stage.width, m.bannerH, paint(look.banner, 0.92)),
      ...text(context.channelText, channel),
      ...lowerPanel(context, m.mediaH + m.bannerH, paint(look.panel.top)),
    )
  }
  // Without headlines the card would stand empty, so both switches must be on. The second box
  // passes a thickness and becomes an outline over the fill, at least 4 pixels wide even on a
  // small stage.
  if (showChrome && showHeadlines) {
    const { x, y, w, h } = m.cardRect
    steps.push(
      box(x, y, w, h, paint(look.card.fill)),
      box(x, y, w, h, paint(look.gold, 1), Math.max(4, px(6))),
    )
  }
  // The colours follow the ground: with chrome the headline lies on the card, without it directly
  // on the footage, where it needs the pair made for that.
  const colors = showChrome
    ? { color: '0xD96B12', second: paint(look.headline.highlight) }
    : { color: paint(look.bareHeadline.base), second: paint(look.channel.text) }
  return [
    ...steps,
    ...headline(context, headlineLines(context, 25, m.maxLines), {
      ...colors,
      top: m.cardRect.y + px(45),
      lineHeight: m.headlineLineH,
      x: CENTERED,
      size: m.headlineFont,
      shadow: { color: 'black@0.75', x: 2, y: 2 },
    }),
  ]
}

/** The headline on a panel above the footage, the source on one below it. */
export function headlineTopChrome(context: DrawingContext): string[] {
  const { px, stage, fontFile, showChrome, primary } = context
  const m = stage.headlineTop
  const look = headlineTop
  const { width, height } = stage
  // The two panels cover what the picture leaves free above and below. A picture at y 500 with
  // height 900 on a stage of 1920 ends at 1400, so the lower panel is 520 high.
  const top = m.mediaRect.y
  const bottom = top + m.mediaRect.h
  const steps: string[] = []
  if (showChrome) {
    const tag = { fontFile, x: px(44), y: m.tagY, size: px(24), color: 'white' }
    const channelX = fromRight(px(48))
    const channel = { fontFile, x: channelX, y: m.channelY, size: px(24), color: paint(look.channel.text) }
    const source = { fontFile, x: px(44), y: m.sourceBarY, size: px(22), color: paint(look.source.text) }
    // The panel has to come before the stripe at its upper edge and the 5 pixel rule at its lower
    // one, since both lie within it and would be painted over.
    steps.push(
      box(0, 0, width, top, paint(look.topPanel.top, 1)),
      box(0, 0, width, m.topStripeH, paint(primary)),
      box(0, top - 5, width, 5, paint(primary, 1)),
      box(0, bottom, width, height - bottom, paint(look.bottomPanel.top)),
      ...pill(context.tagText, tag, paint(primary), px(10)),
      ...pill(context.channelText, channel, '0x1E293B@0.9', px(10)),
      ...(context.showSourceLabel ? text(context.sourceText, source) : []),
    )
  }
  return [
    ...steps,
    ...headline(context, headlineLines(context, 25, m.maxLines), {
      top: m.headlineY,
      lineHeight: m.headlineLineH,
      x: CENTERED,
      size: m.headlineFont,
      color: paint(look.headline.base),
      second: paint(context.highlight),
      shadow: { color: paint(look.headline.shadow), x: 0, y: 3 },
    }),
  ]
}

/** A studio monitor: a header bar, the framed footage, and a strip with the headline. */
export function broadcastChrome(context: DrawingContext): string[] {
  const { px, stage } = context
  const m = stage.broadcastTv
  // The headline is measured from the strip and the screen, not from the painted frame, so it
  // keeps its place when the chrome is off.
  return [
    ...(context.showChrome ? broadcastFrame(context) : []),
    ...headline(context, headlineLines(context, 30, m.maxLines), {
      top: m.stripY + px(42),
      lineHeight: m.headlineLineH,
      x: m.tvRect.x + px(36),
      size: m.headlineFont,
      color: 'white',
      second: paint(context.highlight),
      shadow: { color: 'black@0.75', x: 0, y: 3 },
    }),
  ]
}

/**
 * Paints the monitor without the headline. The box around the screen passes a thickness of 4,
 * which leaves the footage inside visible; a filled box would hide it.
 */
function broadcastFrame(context: DrawingContext): string[] {
  const { px, stage, fontFile } = context
  const m = stage.broadcastTv
  const { x, y, w, h } = m.tvRect
  const look = broadcastTv
  // The badge is 22 pixels lower than the header but at least 34 high, and centred in it. A header
  // of 80 gives a badge of 58 that starts 11 below the header's top; a header of 50 gives 34 and
  // 8.
  const badgeH = Math.max(34, m.headerH - 22)
  const badgeY = m.headerY + Math.round((m.headerH - badgeH) / 2)
  const wordY = badgeY + Math.round(badgeH * 0.25)
  const word = { fontFile, x: x + px(48), y: wordY, size: px(24), color: paint(look.live.text) }
  const channelY = badgeY + Math.round(badgeH * 0.2)
  // Copies font and colour from the live word, so a change of that colour also reaches the
  // channel. The source below borrows from the tag in the same way but sets its own colour.
  const channel = { ...word, x: x + px(210), y: channelY, size: px(28) }
  const tag = { fontFile, x: x + px(26), y: m.stripY - px(26), size: px(22), color: paint(look.tag.text) }
  const source = { ...tag, x: x + px(36), y: m.stripY + m.stripH - px(46), color: '0x94A3B8' }
  return [
    box(x, m.headerY, w, m.headerH, paint(look.header.fill)),
    box(x + px(14), badgeY, px(172), badgeH, paint(look.live.fill)),
    ...text(look.live.word, word),
    ...text(context.channelText, channel),
    box(x, y, w, h, paint(look.screenFrame), 4),
    box(x, m.stripY, w, m.stripH, paint(look.strip.fill)),
    box(x, m.stripY, px(14), m.stripH, paint(context.primary, 1)),
    box(x + px(14), m.stripY, w - px(14), 6, paint(look.stripEdge, 1)),
    ...pill(context.tagText, tag, paint(look.tag.fill), px(10)),
    ...(context.showSourceLabel ? text(context.sourceText, source) : []),
  ]
}

/** A light magazine card that reaches into the photo above it. */
export function editorialChrome(context: DrawingContext): string[] {
  const { px, stage, fontFile, showChrome, primary } = context
  const m = stage.editorialCard
  const c = m.cardRect
  const look = editorialCard
  const steps: string[] = []
  if (showChrome) {
    // The height serves as the lower edge, which holds only while the picture begins at the top of
    // the stage.
    const photoEnd = m.mediaRect.h
    const channel = { fontFile, x: px(42), y: px(58), size: px(24), color: 'white' }
    const tag = { fontFile, x: c.x + px(36), y: c.y + px(40), size: px(23), color: 'white' }
    // fromRight wants the distance from the stage's right edge, so the card's inner edge is
    // converted. On a stage of 1080, a card from 40 with width 1000 and an inset of 36 gives 1080
    // - 1004 = 76.
    const dateX = fromRight(stage.width - (c.x + c.w - px(36)))
    const date = { fontFile, x: dateX, y: c.y + px(46), size: px(24), color: paint(look.date.text) }
    const source = { ...tag, y: c.y + c.h - px(54), color: paint(look.source.text) }
    // The ground under the photo comes before the card, because the card begins higher up and
    // overlaps both.
    steps.push(
      box(0, photoEnd, stage.width, stage.height - photoEnd, paint(salesSplitShin.divider)),
      ...pill(context.channelText, channel, '0x0F172A@0.78', px(10)),
      box(c.x, c.y, c.w, c.h, paint(look.card.fill)),
      box(c.x, c.y, c.w, px(14), paint(primary)),
      ...pill(context.tagText, tag, paint(primary), px(10)),
      ...text(context.dateText, date),
      ...(context.showSourceLabel ? text(context.sourceText, source) : []),
    )
  }
  return [
    ...steps,
    ...headline(context, headlineLines(context, 25, m.maxLines), {
      top: c.y + px(114),
      lineHeight: m.headlineLineH,
      x: c.x + px(38),
      size: m.headlineFont,
      // A brand colour made for dark backdrops would vanish on the light card.
      ...(showChrome
        ? { color: paint(look.headline.base), second: paint(look.headline.highlight) }
        : { color: paint(look.bareHeadline.base), second: paint(context.highlight) }),
    }),
  ]
}
