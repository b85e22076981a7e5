import type { DrawingContext } from './drawing-context.ts'
import { box, pill, text } from './steps.ts'

const USUAL_PLACE = { x: 0.34, y: 0.36, w: 0.34, h: 0.22 }
const CAPTION = 'NỘI DUNG NHẠY CẢM'

/** Covers what must not be seen. */
export function sensitiveShield({ scene, stage, px, fontFile }: DrawingContext): string[] {
  if (!scene.safetyRedX) return []
  const place = scene.redXRect ?? USUAL_PLACE
  const along = (fraction: number, whole: number) => Math.max(0, Math.round(fraction * whole) || 0)
  const x = along(place.x, stage.width)
  const y = along(place.y, stage.height)
  const w = Math.max(px(180), Math.min(stage.width - x, along(place.w, stage.width)))
  const h = Math.max(px(140), Math.min(stage.height - y, along(place.h, stage.height)))
  const centerX = `${x}+(${w}-text_w)/2`
  return [
    box(x, y, w, h, '0x7F1D1D@1.00'),
    ...text('×', {
      ...{ fontFile, x: centerX, y: `${y}+(${h}-text_h)/2`, size: px(140), color: '0xEF4444' },
      outline: { color: 'white', width: 4 },
    }),
    ...pill(
      CAPTION,
      { fontFile, x: centerX, y: y + h - 42, size: px(22), color: 'white' },
      '0x090B10@0.90',
      px(10),
    ),
  ]
}
