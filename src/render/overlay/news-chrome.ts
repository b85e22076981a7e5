/*
 * Paints six news designs as lists of ffmpeg steps and lends lowerPanel to the framed templates.
 * Grounds come first, then badges, then the headline, because later steps cover earlier ones. The
 * switches reach different layers: suppressTemplateBackdrop removes the coloured grounds but
 * leaves the badges, showChrome removes both, and headlineLines decides about the headline alone.
 * Where the source and the channel share a row, the source is shortened to the room that the
 * estimated width of the channel leaves.
 */
import { existsSync } from 'node:fs'
import { escapeFfmpegFilterPath, TEMPLATE_LOOKS } from '../../shared/index.ts'
import { ACCENT_BAR_WIDTH } from './body-chrome.ts'
import type { DrawingContext } from './drawing-context.ts'
import { headline, headlineLines } from './headline.ts'
import { estimateTextWidth, shortenToWidth } from './overlay-text.ts'
import { box, CENTERED, fromRight, paint, pill, text } from './steps.ts'

const { showbiz, fadeHook, dualStack, classicCard } = TEMPLATE_LOOKS

/** A panel in the template's colour from here to the lower edge, unless the user has a backdrop of her own. */
export function lowerPanel(context: DrawingContext, y: number, color: string): string[] {
  // Both switches are checked here, so callers can spread the result without asking first. The
  // list must be a new one on each call: vireoChrome and dantriChrome push their own steps onto
  // it, and a shared empty list would carry them into the next overlay.
  const { stage, showChrome, suppressTemplateBackdrop } = context
  if (!showChrome || suppressTemplateBackdrop) return []
  return [box(0, y, stage.width, stage.height - y, color)]
}

/**
 * Plain pixels, not scaled by px. Whatever is lined up with the left edge of a headline has to
 * start from the same value.
 */
const leftInset = ({ stage }: DrawingContext) => (stage.isLandscape ? 88 : 56)

/** Fonts that have the three reaction signs. */
const SYMBOL_FONTS = ['C:/Windows/Fonts/seguisym.ttf', '/usr/share/fonts/truetype/dejavu/DejaVuSans-Bold.ttf']
/**
 * Matched to the reactions by index, so the list needs a sign for each of them, in the same order;
 * the lookup below does not check this.
 */
const PLAIN_GLYPHS = ['+', '•', '×']

/**
 * Looks on disk for a font with the signs and takes the first one found. Without one, simpler
 * signs are drawn in the overlay's own font, so the row of tiles never depends on an installed
 * symbol font.
 */
function reactionSigns({ px, stage, fontFile }: DrawingContext): string[] {
  const symbolFont = SYMBOL_FONTS.find((path) => existsSync(path))
  const side = px(60)
  const y = stage.phase1News.showbizIconsY
  const tiles = showbiz.reactions.map(({ fill, glyph }, index) => {
    // The middle tile, index 1, sits on the centre and its neighbours one step to either side. At
    // scale 1 on a stage of 1080 the centres are 458, 540 and 622, and tiles of 60 leave gaps of
    // 22.
    const cx = Math.round(stage.width / 2) + (index - 1) * px(82)
    return { cx, fill, glyph: symbolFont ? glyph : PLAIN_GLYPHS[index]! }
  })
  // The size belongs to the font that was found: 34 for seguisym, 20 for the other one and for the
  // plain signs.
  const size = symbolFont?.includes('seguisym') ? px(34) : px(20)
  // The paths in the list above are raw and need escaping for the filter text. The context's font
  // path is already escaped and must not go through it twice.
  const font = symbolFont ? escapeFfmpegFilterPath(symbolFont) : fontFile
  const color = paint(showbiz.reaction.text)
  return [
    ...tiles.map(({ cx, fill }) =>
      box(cx - Math.round(side / 2), Math.round(y - side / 2), side, side, paint(fill)),
    ),
    ...tiles.flatMap(({ cx, glyph }) =>
      text(glyph, { fontFile: font, x: `${cx}-text_w/2`, y: `${y}-text_h/2`, size, color }),
    ),
  ]
}

/** Footage that sinks into a deck with three reactions and a centred headline. */
export function showbizChrome(context: DrawingContext): string[] {
  const { px, stage, fontFile, showChrome, primary } = context
  const p = stage.phase1News
  const channel = { fontFile, x: px(42), y: px(62), size: px(28), color: paint(showbiz.channel.text) }
  return [
    ...lowerPanel(context, p.showbizHeadlessBoxY, paint(primary, 0.94)),
    ...(showChrome
      ? [...pill(context.channelText, channel, paint(primary, 0.85), px(12)), ...reactionSigns(context)]
      : []),
    ...headline(context, headlineLines(context, 24, p.maxLines), {
      top: p.showbizHeadlineY,
      lineHeight: p.headlineLineH,
      x: CENTERED,
      size: p.headlineFont,
      color: paint(showbiz.headline.base),
      second: paint(context.highlight),
      shadow: { color: 'black@0.85', x: 0, y: 3 },
    }),
  ]
}

/** A deck with a centred channel badge and a bright rule over the headline. */
export function vireoChrome(context: DrawingContext): string[] {
  const { px, stage, fontFile, showChrome } = context
  const p = stage.phase1News
  const steps = lowerPanel(context, p.vireo28HeadlessBoxY, paint(context.primary, 0.95))
  if (showChrome) {
    const source = { fontFile, x: px(42), y: px(56), size: px(24), color: paint(fadeHook.source.text) }
    const { fill, text: color } = fadeHook.starChannel
    const channel = { fontFile, x: CENTERED, y: p.vireo28ChannelY, size: px(28), color: paint(color) }
    // The rule takes 42 percent of the width, at most 440. A stage of 1080 would give 454 and is
    // held at 440, starting at 320; a stage of 1000 gives 420, starting at 290.
    const ruleW = Math.min(440, Math.round(stage.width * 0.42))
    const ruleX = Math.round((stage.width - ruleW) / 2)
    steps.push(
      ...(context.showSourceLabel ? pill(context.sourceText, source, 'black@0.68', px(10)) : []),
      ...pill(context.channelText, channel, paint(fill), px(12)),
      box(ruleX, p.vireo28HeadlineY - px(32), ruleW, 6, paint(context.highlight, 1)),
    )
  }
  return [
    ...steps,
    ...headline(context, headlineLines(context, 24, p.maxLines), {
      top: p.vireo28HeadlineY,
      lineHeight: p.headlineLineH,
      x: CENTERED,
      size: p.headlineFont,
      color: paint(fadeHook.headline.base),
      second: paint(context.highlight),
      shadow: { color: 'black@0.90', x: 0, y: 4 },
    }),
  ]
}

/** A deck with a channel tab at the left edge and a bar beside the headline. */
export function dantriChrome(context: DrawingContext): string[] {
  const { px, stage, fontFile, showChrome, primary } = context
  const p = stage.phase1News
  const inset = leftInset(context)
  const steps = lowerPanel(context, p.dantriHeadlessBoxY, paint(primary, 0.94))
  if (showChrome) {
    const channel = { fontFile, x: px(32), y: px(74), size: px(28), color: paint(primary) }
    const sourceX = fromRight(px(42))
    const source = { fontFile, x: sourceX, y: px(66), size: px(24), color: paint(fadeHook.source.text) }
    // The channel's tab lies at the left of the same row.
    const tabEnd = Math.max(px(368), px(32) + estimateTextWidth(context.channelText, channel.size))
    // What is left between the tab and the right edge, less the margin of 42, the badge's padding
    // of 10 and a gap of 16. At scale 1 on a stage of 1080 with the tab ending at 368, that is
    // 644.
    const room = stage.width - tabEnd - px(42 + 10 + 16)
    const sourceText = shortenToWidth(context.sourceText, source.size, room)
    // The date and the headline start to the right of the accent bar, which stands at the inset
    // itself. Moving the bar means moving both.
    const date = { fontFile, x: inset + 28, y: p.fadeTagY, size: px(25), color: paint(fadeHook.date.text) }
    steps.push(
      box(0, px(56), px(368), px(66), paint(fadeHook.dockTab.fill)),
      box(0, px(56), px(14), px(66), paint(primary)),
      ...text(context.channelText, channel),
      ...(context.showSourceLabel ? pill(sourceText, source, paint(fadeHook.source.fill), px(10)) : []),
      box(inset, p.dantriHeadlineY, ACCENT_BAR_WIDTH, px(240), paint(context.highlight)),
      ...pill(context.dateText, date, paint(fadeHook.date.fill), px(10)),
    )
  }
  return [
    ...steps,
    ...headline(context, headlineLines(context, 23, p.maxLines), {
      top: p.dantriHeadlineY,
      lineHeight: p.headlineLineH,
      x: inset + 30,
      size: p.headlineFont,
      color: paint(fadeHook.headline.base),
      second: paint(context.highlight),
      shadow: { color: paint(fadeHook.headline.shadow), x: 2, y: 3 },
    }),
  ]
}

/** Two pictures, and the headline on a card between them. */
export function dualStackChrome(context: DrawingContext): string[] {
  const { px, stage, fontFile, showChrome } = context
  const { width, height, isLandscape, uiScale } = stage
  const isTall = stage.aspectRatio === '9:16'
  // Wrapped before anything is painted, because the card's height, and on stages that are not tall
  // its position too, follow from the number of lines.
  const lines = headlineLines(context, 24, isLandscape ? 2 : 4)
  const lineHeight = Math.round(74 * uiScale)
  const w = isLandscape ? Math.round(width * 0.68) : width - 128
  // Two lines at scale 1 need 2 * 74 + 110 = 258. A single line would need 184 and gets the
  // minimum of 210.
  const h = Math.max(px(210), lines.length * lineHeight + px(110))
  const x = Math.round((width - w) / 2)
  // A tall stage has a fixed top edge, and the card grows downwards. Elsewhere it starts at 56.5
  // percent of the height, or higher if its lower edge would pass 86 percent: at a height of 1080
  // a card of 332 starts at min(597, 610) = 597.
  const y = isTall ? 1076 : Math.min(Math.round(height * 0.86) - h, Math.round(height * 0.565))

  const steps: string[] = []
  if (showChrome) {
    const channel = { fontFile, x: px(48), y: px(62), size: px(28), color: paint(dualStack.channel.text) }
    steps.push(...pill(context.channelText, channel, 'black@0.72', px(12)))
  }
  // A scene without headline lines gets no card, which would otherwise lie empty over the
  // pictures.
  if (showChrome && lines.length > 0) {
    const ruleW = Math.min(240, Math.round(w * 0.25))
    steps.push(
      box(x, y, w, h, paint(dualStack.card.fill)),
      box(x, y, w, h, paint(dualStack.card.border, 0.22), 3),
      box(Math.round((width - ruleW) / 2), y + px(26), ruleW, 7, paint(context.highlight)),
    )
  }
  return [
    ...steps,
    ...headline(context, lines, {
      top: y + px(62),
      lineHeight,
      x: CENTERED,
      size: Math.round(54 * uiScale),
      color: paint(dualStack.headline.base),
      second: paint(context.highlight),
      shadow: { color: 'black@0.92', x: 0, y: 3 },
    }),
  ]
}

/** A deck in two tones with the date over a headline at the left. */
export function fadeChrome(context: DrawingContext): string[] {
  const { px, stage, fontFile, showChrome, suppressTemplateBackdrop, primary } = context
  const p = stage.phase1News
  const inset = leftInset(context)
  const steps: string[] = []
  if (showChrome && !suppressTemplateBackdrop) {
    // The pale band is centred on the deck's top edge and the stronger panel begins where it ends.
    // With the edge at 1100 the band runs from 1040 to 1160. If they overlapped, the two
    // translucent colours would add up to a darker stripe.
    steps.push(
      box(0, 0, stage.width, px(130), paint(fadeHook.topShade)),
      box(0, p.fadeDeckTopY - 60, stage.width, 120, paint(primary, 0.55)),
      ...lowerPanel(context, p.fadeDeckTopY + 60, paint(primary, 0.94)),
    )
  }
  // A check of its own, so that the badges stay when the user's backdrop replaces the deck.
  if (showChrome) {
    const source = { fontFile, x: px(42), y: px(56), size: px(25), color: paint(fadeHook.source.text) }
    const channelX = fromRight(px(48))
    const channel = { fontFile, x: channelX, y: px(56), size: px(26), color: paint(fadeHook.channel.text) }
    const date = { fontFile, x: inset, y: p.fadeTagY, size: px(26), color: paint(fadeHook.date.text) }
    const channelStart = stage.width - px(48) - estimateTextWidth(context.channelText, channel.size)
    // The source starts at the left and may run up to the channel, less the padding of both badges
    // and a gap of 16. At scale 1 on a stage of 1080, a channel estimated at 300 starts at 732,
    // which leaves 732 - 42 - 36 = 654.
    const room = channelStart - source.x - px(10 * 2 + 16)
    const sourceText = shortenToWidth(context.sourceText, source.size, room)
    steps.push(
      ...(context.showSourceLabel ? pill(sourceText, source, paint(fadeHook.source.fill), px(10)) : []),
      ...pill(context.channelText, channel, paint(primary, 0.92), px(10)),
      ...pill(context.dateText, date, paint(context.highlight), px(12)),
    )
  }
  return [
    ...steps,
    ...headline(context, headlineLines(context, 24, p.maxLines), {
      top: p.fadeHeadlineY,
      lineHeight: p.headlineLineH,
      x: inset,
      size: p.headlineFont,
      color: paint(fadeHook.headline.base),
      second: paint(context.highlight),
      shadow: { color: paint(fadeHook.headline.shadow), x: 2, y: 3 },
    }),
  ]
}

/** A page in the template's colour with the footage in a window. */
export function classicChrome(context: DrawingContext): string[] {
  const { px, stage, fontFile, showChrome, suppressTemplateBackdrop } = context
  const { width, height, isLandscape, phase1News: p } = stage
  const { x, y, w, h } = p.cutoutRect
  const page = paint(context.primary, 1)
  // Four boxes leave the window open, since a single filled page would hide the footage. The upper
  // and lower ones span the full width and own the corners; the side ones are only as high as the
  // window.
  const frame = [
    box(0, 0, width, y, page),
    box(0, y + h, width, height - (y + h), page),
    box(0, y, x, h, page),
    box(x + w, y, width - (x + w), h, page),
  ]
  const channel = { fontFile, x: px(54), y: px(92), size: px(30), color: 'white' }
  return [
    ...(showChrome && !suppressTemplateBackdrop ? frame : []),
    ...(showChrome ? pill(context.channelText, channel, paint(classicCard.channel.fill), px(14)) : []),
    ...headline(context, headlineLines(context, 24, isLandscape ? 2 : p.maxLines), {
      top: p.classicHeadlineY,
      lineHeight: p.clsHeadlineLineH,
      x: CENTERED,
      size: p.clsHeadlineFont,
      color: paint(classicCard.headline.base),
      second: paint(context.highlight),
      shadow: { color: paint(classicCard.headline.shadow), x: 2, y: 3 },
    }),
  ]
}
