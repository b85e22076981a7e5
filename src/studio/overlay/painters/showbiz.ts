import { TEMPLATE_LOOKS } from '../../../shared/index.ts'
import { drawLabel } from '../marks/badges.ts'
import { hexToRgba, lettersOn } from '../marks/colours.ts'
import { fillArea, verticalGradient } from '../marks/shapes.ts'
import { drawBrandLogo, drawCentredHeadline, drawPill, type ScenePainting } from './painting.ts'

const look = TEMPLATE_LOOKS.showbiz

/** Full footage that sinks into a night-blue deck with three reactions and a centred headline. */
export function paintShowbiz(painting: ScenePainting): void {
  const { ctx, stage, u, primary, template } = painting
  const { width, height } = stage
  const layout = stage.phase1News
  if (painting.showChrome) {
    if (painting.showBackdrop) {
      const top = layout.showbizGradTopY
      const deck = verticalGradient(ctx, top, height, [
        [0, hexToRgba(primary, 0)],
        [0.24, hexToRgba(primary, 0.92)],
        [1, template.secondaryColorHex],
      ])
      fillArea(ctx, { x: 0, y: top, w: width, h: height - top }, deck)
    }
    const channel = painting.channelText || look.channelText
    const text = lettersOn(primary, look.channel.text)
    const channelLook = { ...look.channel, text, fill: hexToRgba(primary, 0.85) }
    const channelSize = { fontSize: u(26), padX: u(24), padY: u(12) }
    drawPill(painting, 'brand_channel', channel, u(42), u(62), channelLook, channelSize)
    drawBrandLogo(painting, width - u(116), u(56), u(72))
    drawReactions(painting)
  }

  if (!painting.showHeadlines) return
  const isPortrait = stage.aspectRatio === '9:16'
  const startY = layout.showbizHeadlineY
  const maxWidth = stage.isLandscape ? Math.round(0.78 * width) : width - 120
  drawCentredHeadline(painting, look.headline, {
    startY,
    maxWidth,
    fontSize: isPortrait ? 62 : Math.round(layout.headlineFont * 1.04),
    lineHeight: isPortrait ? 80 : Math.round(layout.headlineLineH * 1.05),
    maxLines: layout.maxLines,
  })
}

function drawReactions({ ctx, stage, u }: ScenePainting): void {
  const y = stage.phase1News.showbizIconsY
  look.reactions.forEach(({ fill, glyph }, index) => {
    const x = stage.width / 2 + (index - 1) * u(115)
    ctx.save()
    ctx.shadowColor = look.reaction.shadow
    ctx.shadowBlur = 12
    ctx.beginPath()
    ctx.arc(x, y, u(34), 0, 2 * Math.PI)
    ctx.fillStyle = fill
    ctx.fill()
    ctx.strokeStyle = look.reaction.text
    ctx.lineWidth = 3
    ctx.stroke()
    const style = {
      color: look.reaction.text,
      fontSize: u(32),
      align: 'center',
      fonts: 'Arial, sans-serif',
    } as const
    drawLabel(ctx, glyph, x, y + 2, style)
    ctx.restore()
  })
}
