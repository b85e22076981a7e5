/*
 * Turns a logo's settings into a box in stage pixels, paints the picture or a placeholder in it,
 * and hands that box back in percent. The size is settled first, because the placing needs it to
 * keep the box 12 pixels inside the stage.
 */
import {
  clamp,
  finiteOr,
  resolveLogoPresetCenterPercent,
  STAGE_HEIGHT,
  STAGE_WIDTH,
  type StaticLogoConfig,
} from '../../../shared/index.ts'
import { drawLabel } from './badges.ts'
import { isLoaded, type OptionalPicture } from './pictures.ts'
import { drawBox, insideRoundedRect } from './shapes.ts'
import { type OverlayBoxBounds, placeBox, toBounds } from './static-box.ts'

/** Draws the user's own logo, or a dashed box while it has no picture; answers its place, null when it is off. */
export function drawStaticLogoOnCanvas(
  ctx: CanvasRenderingContext2D,
  config: Partial<StaticLogoConfig>,
  picture: OptionalPicture,
  stageWidth = STAGE_WIDTH,
  stageHeight = STAGE_HEIGHT,
): OverlayBoxBounds | null {
  if (!config.enabled) return null
  // A scale of 0 or none becomes 14 percent: on a stage 1080 pixels wide that is 151.2, rounded to
  // 151.
  const width = Math.round((stageWidth * clamp(finiteOr(config.scalePercent, 0) || 14, 4, 60)) / 100)
  // A square stands in until the picture has loaded, as its natural width of 0 would be a divisor
  // here.
  const height = isLoaded(picture)
    ? Math.max(32, Math.round((width * picture.naturalHeight) / picture.naturalWidth))
    : width
  const center = resolveLogoPresetCenterPercent(
    config.positionPreset ?? 'custom',
    config.posXPercent,
    config.posYPercent,
  )
  const box = placeBox(center, { width, height }, { width: stageWidth, height: stageHeight }, 12)
  const radius = finiteOr(config.roundRadiusPx, 0)
  const alpha = clamp(finiteOr(config.opacity, 95) / 100, 0.08, 1)

  ctx.save()
  if (isLoaded(picture)) {
    ctx.globalAlpha = alpha
    insideRoundedRect(ctx, box, radius, () => ctx.drawImage(picture, box.x, box.y, box.w, box.h))
  } else {
    // The dashes set here carry over into drawBox, whose save keeps the current state, so its
    // border comes out dashed.
    ctx.globalAlpha = 0.8 * alpha
    ctx.setLineDash([8, 6])
    drawBox(ctx, box, radius, {
      fill: 'rgba(15, 23, 42, 0.55)',
      border: 'rgba(255, 255, 255, 0.65)',
      borderWidth: 3,
    })
    const style = { color: '#E2E8F0', fontSize: 22, weight: 800, align: 'center' } as const
    drawLabel(ctx, 'LOGO', box.x + box.w / 2, box.y + box.h / 2, style)
  }
  ctx.restore()
  return toBounds(box, stageWidth, stageHeight)
}
