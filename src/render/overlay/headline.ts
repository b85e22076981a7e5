import type { DrawingContext } from './drawing-context.ts'
import { wrapLines } from './overlay-text.ts'
import { CAPITALS_WITH_ACCENTS, type TextStyle, text } from './steps.ts'

export interface HeadlineStyle extends Omit<TextStyle, 'fontFile' | 'y'> {
  /** The colour of the second line; headlines have their main words there. */
  second: string
  top: number
  lineHeight: number
}

/** The lines of the scene's headline; a flat stage has room for longer ones. */
export function headlineLines(context: DrawingContext, maxChars: number, maxLines: number): string[] {
  if (!context.showHeadlines) return []
  const { scene, headlineWrapFactor } = context
  return wrapLines(scene.displayHeadline, Math.round(maxChars * headlineWrapFactor), maxLines)
}

/** Paints the lines of a headline. */
export function headline(
  { fontFile, placed }: DrawingContext,
  lines: string[],
  style: HeadlineStyle,
): string[] {
  const { second, top, lineHeight, ...rest } = style
  if (lines.length > 0) placed.headlineEnd = top + lines.length * lineHeight
  return lines.flatMap((line, index) =>
    text(line, {
      ...rest,
      fontFile,
      y: top + index * lineHeight,
      ascent: CAPITALS_WITH_ACCENTS,
      color: index === 1 ? second : style.color,
    }),
  )
}
