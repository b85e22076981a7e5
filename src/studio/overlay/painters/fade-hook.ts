import { type StageRect, TEMPLATE_LOOKS } from '../../../shared/index.ts'
import { hexToRgba, lettersOn } from '../marks/colours.ts'
import { fillArea, verticalGradient } from '../marks/shapes.ts'
import { drawGlobeWatermark } from '../marks/watermarks.ts'
import { drawHighlightedParagraph } from '../text/headline-drawing.ts'
import { drawDockTab } from './dock-tab.ts'
import { drawBrandLogo, drawPill, drawSlantedBadge, drawSource, type ScenePainting } from './painting.ts'

const look = TEMPLATE_LOOKS.fadeHook

/** Footage that melts into a deck of the template's colour, with the headline on it. */
export function paintFadeHook(painting: ScenePainting): void {
  const { stage, u, showChrome } = painting
  const margin = stage.isLandscape ? 88 : 56
  if (painting.showBackdrop) drawDeck(painting)
  if (showChrome) {
    if (painting.showSourceLabel) {
      const size = { fontSize: u(24), padX: u(22), padY: u(10) }
      drawSource(painting, u(42), u(58), look.source, size, channelPill(painting))
    }
    drawChannel(painting, margin)
    drawBrandLogo(painting, stage.width - u(114), u(126), u(70))
    drawTagRow(painting, margin)
  }
  if (painting.showHeadlines) drawHeadlineWithBars(painting, margin)
}

function drawDeck({ ctx, stage, u, primary, template, showChrome }: ScenePainting): void {
  const { width, height } = stage
  const { fadeDeckTopY: top, fadeTopMediaH: mediaEnd, fadeTopImgH: photoEnd } = stage.phase1News
  const shade = verticalGradient(ctx, 0, u(260), [
    [0, look.topShade],
    [1, 'rgba(0,0,0,0)'],
  ])
  fillArea(ctx, { x: 0, y: 0, w: width, h: u(260) }, shade)
  // The footage ends in the middle of the deck, which is still half clear there: without this its edge would show.
  const edge = verticalGradient(ctx, top, mediaEnd, [
    [0, hexToRgba(template.secondaryColorHex, 0)],
    [0.5, hexToRgba(template.secondaryColorHex, 0.3)],
    [1, template.secondaryColorHex],
  ])
  // Photos reach a little further down. Two rows more: a scaled-down stage rounds the height of its footage up.
  fillArea(ctx, { x: 0, y: top, w: width, h: photoEnd + 2 - top }, edge)
  const deck = verticalGradient(ctx, top, height, [
    [0, hexToRgba(primary, 0)],
    [0.24, hexToRgba(primary, 0.45)],
    [0.46, hexToRgba(primary, 0.92)],
    [0.68, primary],
    [1, template.secondaryColorHex],
  ])
  fillArea(ctx, { x: 0, y: top, w: width, h: height - top }, deck)
  if (showChrome && template.visualSignature.hasGlobeWatermark) {
    drawGlobeWatermark(ctx, u(210), height - u(180), u(250))
  }
}

/** The channel as a pill at the right edge; other templates have a tab or a badge elsewhere. */
function channelPill({ u, template, channelText }: ScenePainting) {
  if (template.visualSignature.hasLeftDockTab || template.id === 'news_vireo28') return undefined
  const size = { fontSize: u(25), padX: u(22), padY: u(10), rightAligned: true }
  return { text: channelText || look.channelText, size }
}

function drawChannel(painting: ScenePainting, margin: number): void {
  const { stage, u, template, channelText, primary } = painting
  const pill = channelPill(painting)
  if (pill) {
    const text = lettersOn(primary, look.channel.text)
    const channelLook = { ...look.channel, text, fill: hexToRgba(primary, 0.92) }
    drawPill(painting, 'brand_channel', pill.text, stage.width - u(42), u(58), channelLook, pill.size)
  } else if (template.visualSignature.hasLeftDockTab) {
    const tab = { x: 0, y: u(118), w: u(340), h: u(68) }
    drawDockTab(painting, tab, channelText || look.dockTab.channelText, {
      fill: look.dockTab.fill,
      color: primary,
      textX: u(38),
      fontSize: u(30),
    })
  } else {
    const text = `★ ${channelText || look.channelText}`
    const { vireo28ChannelY, fadeTagY } = stage.phase1News
    // Outside 9:16 the badge would lie under the row of tags; this keeps the distance that it has there.
    const y = Math.min(vireo28ChannelY, fadeTagY - (u(26) + 20) - u(26))
    drawSlantedBadge(painting, 'brand_channel', text, margin, y, look.starChannel, u(26))
  }
}

/** The date follows the tag's home place, not the place to which the user moved it. */
function drawTagRow(painting: ScenePainting, margin: number): void {
  const { stage, u, tagText, dateText } = painting
  const y = stage.phase1News.fadeTagY
  const tag: StageRect | undefined = tagText
    ? drawSlantedBadge(painting, 'breaking_tag', tagText, margin, y, look.tag, u(24))
    : undefined
  const dateX = tag ? Math.max(margin, Math.round(tag.x + tag.w + 18)) : margin
  drawSlantedBadge(painting, 'brand_date', dateText, dateX, y, look.date, u(24))
}

function drawHeadlineWithBars(painting: ScenePainting, margin: number): void {
  const { ctx, stage, u, headline, highlight, headlineOutline, drawOffsetElement } = painting
  const { fadeHeadlineY: startY, headlineFont, headlineLineH, maxLines } = stage.phase1News
  const maxWidth = stage.width - 2 * margin - 8
  drawOffsetElement('scene_headline', () => {
    const end = drawHighlightedParagraph(ctx, headline, {
      anchorX: margin,
      startY,
      maxWidth,
      fontSize: headlineFont,
      lineHeight: headlineLineH,
      baseColor: look.headline.base,
      highlightColor: highlight,
      shadowColor: look.headline.shadow,
      outlineColor: headlineOutline,
      maxLines,
      align: 'left',
    })
    const barY = Math.min(stage.height - u(120), end + u(14))
    fillArea(ctx, { x: margin, y: barY, w: u(160), h: 8 }, highlight)
    fillArea(ctx, { x: margin + u(172), y: barY + 2, w: u(240), h: 4 }, look.secondBar)
    if (end <= startY) return undefined
    const top = startY - 8
    return { x: margin - 8, y: top, w: maxWidth + 16, h: Math.max(u(96), barY + 12 - top) }
  })
}
