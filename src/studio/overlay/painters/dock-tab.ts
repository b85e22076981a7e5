import type { StageRect } from '../../../shared/index.ts'
import { drawLabel } from '../marks/badges.ts'
import { drawBox } from '../marks/shapes.ts'
import type { ScenePainting } from './painting.ts'

/** The channel's name on a white tab that comes out of the left edge. */
export function drawDockTab(
  { ctx, drawOffsetElement }: ScenePainting,
  tab: StageRect,
  text: string,
  { fill, color, textX, fontSize, sinks = 0 }: DockTabStyle,
): void {
  drawOffsetElement('brand_channel', () => {
    drawBox(ctx, tab, tab.h / 2, { fill })
    drawLabel(ctx, text, textX, tab.y + Math.round(tab.h / 2) + sinks, { color, fontSize })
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
