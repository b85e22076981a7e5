import type { StageRect } from '../../../shared/index.ts'
import { drawLabel, measureLabel } from '../marks/badges.ts'
import { lettersOnWhite } from '../marks/colours.ts'
import { drawBox } from '../marks/shapes.ts'
import type { ScenePainting } from './painting.ts'

/** The channel's name on a white tab that comes out of the left edge; a long name has a longer one. */
export function drawDockTab(
  { ctx, drawOffsetElement }: ScenePainting,
  least: StageRect,
  text: string,
  { fill, color, textX, fontSize, sinks = 0 }: DockTabStyle,
): void {
  const tab = { ...least, w: Math.max(least.w, measureLabel(ctx, text, { fontSize }) + 2 * textX) }
  drawOffsetElement('brand_channel', () => {
    drawBox(ctx, tab, tab.h / 2, { fill })
    drawLabel(ctx, text, textX, tab.y + Math.round(tab.h / 2) + sinks, {
      color: lettersOnWhite(color),
      fontSize,
    })
    return tab
  })
}

interface DockTabStyle {
  fill: string
  color: string
  textX: number
  fontSize: number
  /** Pixels by which the text stands below the middle. */
  sinks?: number
}
