/*
 * Paints a body scene in two independent parts, the row of badges at the top and the lower third.
 * The lower third holds the headline's card or, in the scenes that allow it, a date badge in its
 * place. The badges and the date need the chrome, while the card needs just a headline to draw.
 * All sizes come from the stage's layout and its unit function, and all texts and colours from the
 * painting that is passed along.
 */
import { TEMPLATE_LOOKS } from '../../../shared/index.ts'
import { drawBox, fillArea, insideRoundedRect } from '../marks/shapes.ts'
import { drawsHeadline } from '../scene-rules.ts'
import { drawHighlightedParagraph, headlineFont } from '../text/headline-drawing.ts'
import { wrapHighlightedWords } from '../text/headline-wrap.ts'
import { drawDockTab } from './dock-tab.ts'
import { drawBrandLogo, drawPill, drawSlantedBadge, drawSource, type ScenePainting } from './painting.ts'

const MAX_LINES = 3

/** Body scenes: badges along the top, and the headline on a card or a date badge at the bottom. */
export function paintBody(painting: ScenePainting): void {
  const { look, template, newsVisual, showChrome } = painting
  const isCleanPhoto = template.visualSignature.isCleanPhotoBody === true
  const hasCard = drawsHeadline(painting, painting.headline)
  // The tag stands on the headline's card or among the badges, never on both.
  if (showChrome) renderPhase2PersistentHeader(painting, hasCard || isCleanPhoto ? '' : painting.tagText)
  if (hasCard) drawLowerThird(painting)
  else if (
    showChrome &&
    !isCleanPhoto &&
    look === 'body' &&
    newsVisual.bodyDisplayMode === 'clean_subtitles'
  ) {
    drawDate(painting)
  }
}

/** The badges that stay in place from one body scene to the next. */
function renderPhase2PersistentHeader(painting: ScenePainting, tagText: string): void {
  // The template decides the arrangement: with a dock tab, the tab carries the channel's name and
  // there is neither a tag nor a channel pill.
  const { stage, u, template } = painting
  const look = TEMPLATE_LOOKS.bodyHeader
  const size = { fontSize: u(26), padX: u(24), padY: u(12) }
  const hasDockTab = template.visualSignature.hasLeftDockTab === true
  const { channelText, brandColour } = painting
  if (painting.showSourceLabel) {
    // The dock tab already shows the channel, so the source label is given it only when there is
    // no tab.
    const channel = hasDockTab ? undefined : { text: channelText, size }
    drawSource(painting, u(42), u(62), look.source, size, channel)
  }
  if (tagText && !hasDockTab) {
    // The source label takes the row at 62, so the tag moves down to 122 when both are shown.
    const y = painting.showSourceLabel ? u(122) : u(62)
    drawSlantedBadge(painting, 'breaking_tag', tagText, u(44), y, look.tag, u(22))
  }

  if (hasDockTab) {
    const tab = { x: 0, y: u(128), w: u(300), h: u(62) }
    drawDockTab(painting, tab, channelText || look.dockTab.channelText, {
      fill: look.dockTab.fill,
      color: brandColour ?? look.dockTab.ownText,
      textX: u(34),
      fontSize: u(28),
      sinks: 1,
    })
  } else {
    // The brand's colour goes before the template's accent. The pill is right-aligned, so the x
    // passed to it is its right edge.
    const fill = brandColour ?? template.accentBadgeHex
    const rightSize = { ...size, rightAligned: true }
    drawPill(
      painting,
      'brand_channel',
      channelText,
      stage.width - u(42),
      u(62),
      { ...look.channel, fill },
      rightSize,
    )
  }
  drawBrandLogo(painting, stage.width - u(110), u(134), u(68))
}

/**
 * Sits just below the line where a headline's card would end; paintBody draws one or the other, so
 * they cannot collide.
 */
function drawDate(painting: ScenePainting): void {
  const { stage, u, dateText, highlight } = painting
  const y = stage.phase2LowerThird.bottomAnchorY + 5
  const look = { ...TEMPLATE_LOOKS.lowerThird.date, fill: highlight }
  drawSlantedBadge(painting, 'brand_date', dateText, u(44), y, look, u(24))
}

function drawLowerThird(painting: ScenePainting): void {
  const { ctx, stage, u, headline, tagText, template, highlight, drawOffsetElement } = painting
  const { bottomAnchorY, maxWidth, fontSize, lineH } = stage.phase2LowerThird
  const look = TEMPLATE_LOOKS.lowerThird
  // This leaves 44 pixels on each side. The text is centred 4 pixels to the right of the card's
  // middle, which makes up for part of the stripe on the left edge.
  const textWidth = maxWidth - 88
  // The lines are wrapped once ahead of the drawing, because the card lies under the text and
  // needs its height first. Font size, width and line limit must match those passed to
  // drawHighlightedParagraph, or the card would not fit its text.
  ctx.save()
  ctx.font = headlineFont(fontSize)
  const lines = wrapHighlightedWords(ctx, headline, textWidth, MAX_LINES)
  ctx.restore()
  // With u(44) at 44 and lines of 60, two lines give a card of 164. Without any line the card
  // keeps the height of one.
  const h = Math.max(1, lines.length) * lineH + u(44)
  // The card grows upwards: its lower edge is the same in every scene.
  const card = { x: Math.round((stage.width - maxWidth) / 2), y: bottomAnchorY - h, w: maxWidth, h }

  drawOffsetElement('scene_headline', () => {
    drawBox(ctx, card, 22, {
      fill: look.card.fill,
      shadow: { color: look.card.shadow, blur: 20 },
      border: look.card.border,
      borderWidth: 2,
    })
    // Comes after the card's fill, which would cover the stripe, and before the text.
    insideRoundedRect(ctx, card, 22, () => {
      fillArea(ctx, { ...card, w: 10 }, painting.brandColour ?? template.accentBadgeHex)
    })
    drawHighlightedParagraph(ctx, headline, {
      anchorX: stage.width / 2 + 4,
      startY: card.y + u(24),
      maxWidth: textWidth,
      fontSize,
      lineHeight: lineH,
      baseColor: look.headline.base,
      highlightColor: highlight,
      shadowColor: look.headline.shadow,
      maxLines: MAX_LINES,
    })
    return card
  })
  // The counterpart to the empty tag text that paintBody passes to the header: with a card, the
  // tag is drawn here, above its upper left corner.
  if (painting.showChrome && tagText) {
    drawSlantedBadge(painting, 'breaking_tag', tagText, card.x + 12, card.y - u(48), look.tag, u(20))
  }
}
