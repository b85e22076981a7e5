/*
 * Paints a news card from back to front: a page over the whole stage, the badges, the window for
 * the footage, and the headline. The order matters, because the window is cut out of what has been
 * painted by then and the headline must come after the page. Without the page there is nothing to
 * cut, so the window is merely outlined. Chrome, backdrop and headline each have a switch of their
 * own.
 */
import { TEMPLATE_LOOKS } from '../../../shared/index.ts'
import { drawLabel } from '../marks/badges.ts'
import {
  clearRoundedCutout,
  drawBox,
  fillArea,
  strokeRoundedRect,
  verticalGradient,
} from '../marks/shapes.ts'
import { drawGlobeWatermark } from '../marks/watermarks.ts'
import { drawDockTab } from './dock-tab.ts'
import { drawBrandLogo, drawCentredHeadline, drawPill, type ScenePainting } from './painting.ts'

const look = TEMPLATE_LOOKS.classicCard
const WINDOW_RADIUS = 24

/** A page in the template's colour with the footage in a rounded window. */
export function paintClassicCard(painting: ScenePainting): void {
  const { ctx, stage, template, primary, showChrome, showBackdrop } = painting
  const { width, height } = stage
  const layout = stage.phase1News
  if (showBackdrop) {
    const page = verticalGradient(ctx, 0, height, [
      [0, primary],
      [1, template.secondaryColorHex],
    ])
    fillArea(ctx, { x: 0, y: 0, w: width, h: height }, page)
    // The globe belongs to the page, so it is left out over the user's own backdrop; the window
    // later erases whatever part of it lies inside.
    if (showChrome && template.visualSignature.hasGlobeWatermark) {
      drawGlobeWatermark(ctx, width / 2, Math.round(0.63 * height), painting.u(290))
    }
  }
  // Badges come before the cutout, so one that reached into the window would lose that part.
  if (showChrome) drawBadges(painting)
  // The page would hide the footage, so its window does not depend on the chrome; the border does.
  if (showBackdrop) {
    // A border width of 0 still clears the window and leaves out just the stroke.
    clearRoundedCutout(ctx, layout.cutoutRect, WINDOW_RADIUS, look.windowBorder, showChrome ? 5 : 0)
  } else if (showChrome) {
    drawOutline(painting)
  }

  if (!painting.showHeadlines) return
  const startY = layout.classicHeadlineY
  // On an upright stage the width is fixed at 956 pixels; a landscape one takes 80 percent of its
  // width, 1536 of 1920, and has room for two lines instead of four.
  const maxWidth = stage.isLandscape ? Math.round(0.8 * width) : 956
  drawCentredHeadline(
    painting,
    look.headline,
    {
      startY,
      maxWidth,
      fontSize: layout.clsHeadlineFont,
      lineHeight: layout.clsHeadlineLineH,
      maxLines: stage.isLandscape ? 2 : 4,
    },
    { above: 8, higher: 14, least: 84 },
  )
}

/** Over a backdrop of the user's own the footage has another window, which may reach both sides. */
function drawOutline({ ctx, stage }: ScenePainting): void {
  const window = stage.phase1News.customCutoutRect
  // A window as wide as the stage gets square corners, as round ones would show gaps at the sides.
  const radius = window.w >= stage.width ? 0 : WINDOW_RADIUS
  strokeRoundedRect(ctx, window, radius, look.windowBorderOverBackdrop, 5)
}

function drawBadges(painting: ScenePainting): void {
  const { stage, u, template, channelText, primary } = painting
  if (template.visualSignature.hasLeftDockTab) {
    const h = u(74)
    // The tab ends 22 pixels above the window but never starts higher than 24. With a height of
    // 74, a window at 300 puts it at 204, and one at 100 would give 4, so 24 is used.
    const tab = { x: 0, y: Math.max(24, stage.phase1News.cutoutRect.y - h - 22), w: u(360), h }
    drawDockTab(painting, tab, channelText || look.dockTab.channelText, {
      fill: look.dockTab.fill,
      color: primary,
      textX: u(42),
      fontSize: u(32),
    })
  } else {
    const size = { fontSize: u(28), padX: u(26), padY: u(14) }
    const text = channelText || look.channelText
    drawPill(painting, 'brand_channel', text, u(54), Math.max(24, u(92)), look.channel, size)
  }
  // The turned date and the logo both belong in the upper right corner, so a template gets one of
  // them.
  if (template.visualSignature.hasSkewedDateBadge) drawTurnedDate(painting)
  else drawBrandLogo(painting, stage.width - u(128), Math.max(24, u(86)), u(74))
}

function drawTurnedDate({ ctx, stage, u, dateText, drawOffsetElement }: ScenePainting): void {
  const w = u(310)
  const h = u(56)
  const cx = stage.width - u(210)
  const cy = Math.max(46, u(124))
  drawOffsetElement('brand_date', () => {
    // With the origin moved to the badge's centre, the box and its text are drawn around 0 and
    // turn about their own middle, by about 2.6 degrees anticlockwise.
    ctx.translate(cx, cy)
    ctx.rotate(-0.045)
    drawBox(ctx, { x: -w / 2, y: -h / 2, w, h }, 12, { fill: look.date.fill })
    drawLabel(ctx, dateText, 0, 2, { color: look.date.text, fontSize: u(26), align: 'center' })
    // Given in the coordinates from before the turn: the upright box, with a margin of 3 pixels at
    // the sides and 6 above and below.
    return { x: cx - w / 2 - 3, y: cy - h / 2 - 6, w: w + 6, h: h + 12 }
  })
}
