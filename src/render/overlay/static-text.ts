import { clamp, type StaticTextConfig } from '../../shared/index.ts'
import { fixed, normalizeDrawtextColor, numberOr } from '../filter-text.ts'
import type { DrawingContext } from './drawing-context.ts'
import { CASE_LOCALE, wrapParagraphs } from './overlay-text.ts'
import { type TextStyle, text, textGround } from './steps.ts'

const MAX_LINES = 6

function inItsCase({ textCase, ...config }: StaticTextConfig): string {
  const content = String(config.content ?? '')
  if (textCase === 'upper') return content.toLocaleUpperCase(CASE_LOCALE)
  return textCase === 'lower' ? content.toLocaleLowerCase(CASE_LOCALE) : content
}

/** The user's own text, which stands in every scene. */
export function staticTextSteps({ customOverlay, stage, px, fontFile }: DrawingContext): string[] {
  const config = customOverlay?.staticText
  if (!config?.enabled) return []
  const setting = (value: unknown, fallback: number) => numberOr(value, 0) || fallback
  const percent = (value: unknown, fallback: number) => numberOr(value, fallback) / 100

  const size = clamp(Math.round(setting(config.fontSize, 48) * stage.uiScale), 16, 120)
  const boxW = (stage.width * setting(config.boxWidthPercent, 72)) / 100
  const lines = wrapParagraphs(inItsCase(config), Math.max(10, Math.round(boxW / (size * 0.56))), MAX_LINES)
  const lineHeight = Math.round(size * Math.max(1, setting(config.lineSpacing, 1.25)))
  const cx = Math.round(percent(config.posXPercent, 50) * stage.width)
  const cy = Math.round(percent(config.posYPercent, 80) * stage.height)
  const top = Math.max(20, Math.round(cy - (lines.length * lineHeight) / 2))
  const places: Record<string, string> = {
    left: `${Math.max(24, Math.round(cx - boxW / 2))}`,
    right: `${Math.min(stage.width - 24, Math.round(cx + boxW / 2))}-text_w`,
  }
  const outlineWidth = clamp(Math.round(numberOr(config.outlineWidth, 0)), 0, 12)
  const alpha = fixed(clamp(percent(config.opacity, 100), 0.1, 1), 2)
  const boxAlpha = fixed(clamp(percent(config.bgOpacity, 78), 0.05, 1), 2)
  const fill = `${normalizeDrawtextColor(config.bgColor || '#000000')}@${boxAlpha}`
  const padding = Math.max(8, Math.round(setting(config.bgPaddingY, 14) * stage.uiScale))

  const outlineColor = `${normalizeDrawtextColor(config.outlineColor || '#000000')}@1.0`
  const styleOf = (index: number): TextStyle => ({
    fontFile,
    x: places[config.align] ?? `${cx}-text_w/2`,
    y: top + index * lineHeight,
    size,
    color: `${normalizeDrawtextColor(config.color || '#FFFFFF')}@${alpha}`,
    ...(outlineWidth > 0 && { outline: { width: outlineWidth, color: outlineColor } }),
    ...(config.shadowEnabled && { shadow: { color: 'black@0.75', x: px(2), y: px(3) } }),
  })
  const grounds = lines.flatMap((line, index) => textGround(line, styleOf(index), fill, padding))
  // The box of a line reaches into the next ones, so all texts come after all boxes.
  return [...(config.bgEnabled ? grounds : []), ...lines.flatMap((line, index) => text(line, styleOf(index)))]
}
