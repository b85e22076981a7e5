import { type StageLayoutMetrics, type StageRect, shortenToFit } from '../../../shared/index.ts'
import {
  drawPillBadge,
  drawSkewedDateBadge,
  measurePillBadge,
  type PillLook,
  type PillSize,
} from '../marks/badges.ts'
import { drawOptionalLogoBadge, isLoaded } from '../marks/pictures.ts'
import type { OverlayElementKey, OverlayImages } from '../records.ts'
import type { SceneRules } from '../scene-rules.ts'
import { drawHighlightedParagraph, type HeadlineStyle } from '../text/headline-drawing.ts'

/** What every painter receives: the canvas, the stage and what the settings decided. */
export interface ScenePainting extends SceneRules {
  ctx: CanvasRenderingContext2D
  stage: StageLayoutMetrics
  /** A length of the 9:16 design in pixels of this stage. */
  u(length: number): number
  headline: string
  images: OverlayImages
  /**
   * Draws an element moved by its offset and records where it can be grabbed. `draw` works at the home place and
   * answers its rectangle there, nothing when it drew nothing; the answer is the rectangle after the move.
   */
  drawOffsetElement(key: OverlayElementKey, draw: () => StageRect | undefined): StageRect | undefined
  pushHit(key: OverlayElementKey, rect: StageRect): void
}

export type Painter = (painting: ScenePainting) => void

/** Pixels of the 9:16 design between two badges in a row. */
const BADGE_GAP = 16

/** A pill that can be moved under its key. */
export function drawPill(
  { ctx, drawOffsetElement }: ScenePainting,
  key: OverlayElementKey,
  text: string,
  x: number,
  y: number,
  look: PillLook,
  size: PillSize,
): void {
  drawOffsetElement(key, () => drawPillBadge(ctx, text, x, y, look, size))
}

/**
 * The source at the left edge of a row, shortened where it would leave the stage or reach the home place of a badge
 * at the right edge.
 */
export function drawSource(
  painting: ScenePainting,
  x: number,
  y: number,
  look: PillLook,
  size: PillSize,
  right?: { text: string; size: PillSize },
): void {
  const { ctx, stage, u, sourceText } = painting
  const taken = right ? measurePillBadge(ctx, right.text, right.size) + u(BADGE_GAP) : 0
  const fits = (text: string) => measurePillBadge(ctx, text, size) <= stage.width - 2 * x - taken
  const text = shortenToFit(sourceText, fits)
  if (text) drawPill(painting, 'brand_source', text, x, y, look, size)
}

/** Answers the badge's home place: what stands beside it does not follow it when it is moved. */
export function drawSlantedBadge(
  { ctx, drawOffsetElement }: ScenePainting,
  key: OverlayElementKey,
  text: string,
  x: number,
  y: number,
  look: PillLook,
  fontSize: number,
): StageRect {
  let home: StageRect = { x, y, w: 0, h: 0 }
  drawOffsetElement(key, () => {
    home = drawSkewedDateBadge(ctx, text, x, y, look, fontSize)
    return home
  })
  return home
}

/** The channel's logo; it can be selected but not moved. */
export function drawBrandLogo(
  { ctx, images, pushHit }: ScenePainting,
  x: number,
  y: number,
  size: number,
): void {
  if (!isLoaded(images.logoImg)) return
  drawOptionalLogoBadge(ctx, images.logoImg, x, y, size)
  pushHit('static_logo', { x, y, w: size, h: size })
}

/** The scene's headline; `toRect` answers its area from the y below the last line. */
export function drawHeadline(
  { ctx, headline, highlight, headlineOutline, drawOffsetElement }: ScenePainting,
  style: Omit<HeadlineStyle, 'highlightColor'> & { highlightColor?: string },
  toRect: (end: number) => StageRect,
): void {
  drawOffsetElement('scene_headline', () => {
    const colours = { highlightColor: highlight, outlineColor: headlineOutline }
    const end = drawHighlightedParagraph(ctx, headline, { ...colours, ...style })
    return end > style.startY ? toRect(end) : undefined
  })
}

/** A headline in the middle of the stage. `grip` is the area by which it can be taken hold of, in pixels: how far it
 * begins above the text, how much higher it is, and how high at least, in the 9:16 design. */
export function drawCentredHeadline(
  painting: ScenePainting,
  { base, shadow }: { base: string; shadow: string },
  style: Pick<HeadlineStyle, 'startY' | 'maxWidth' | 'fontSize' | 'lineHeight' | 'maxLines'>,
  grip = { above: 8, higher: 16, least: 84 },
): void {
  const { startY, maxWidth } = style
  const { width } = painting.stage
  drawHeadline(painting, { ...style, anchorX: width / 2, baseColor: base, shadowColor: shadow }, (end) => ({
    x: Math.round((width - maxWidth) / 2),
    y: startY - grip.above,
    w: maxWidth,
    h: Math.max(painting.u(grip.least), end - startY + grip.higher),
  }))
}
