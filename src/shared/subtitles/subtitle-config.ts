import { DEFAULT_SUBTITLE_CONFIG } from '../look/defaults.ts'
import { finiteOr } from '../numbers.ts'
import { withDefaults } from '../plain-data.ts'
import type { SubtitleConfig } from '../records/index.ts'
import { FONT_FILE_BY_FAMILY } from './subtitle-fonts.ts'

/** A complete subtitle setting from whatever a project file holds: known fonts, real colours and numbers only. */
export function completeSubtitleConfig(stored: Partial<SubtitleConfig> | null | undefined): SubtitleConfig {
  const defaults = DEFAULT_SUBTITLE_CONFIG
  const config = withDefaults(defaults, stored)
  const text = (value: unknown, fallback: string) =>
    typeof value === 'string' && value.trim() ? value : fallback
  return {
    ...config,
    primaryColorHex: text(config.primaryColorHex, defaults.primaryColorHex),
    highlightColorHex: text(config.highlightColorHex, defaults.highlightColorHex),
    outlineColorHex: text(config.outlineColorHex, defaults.outlineColorHex),
    fontFamily: Object.hasOwn(FONT_FILE_BY_FAMILY, config.fontFamily)
      ? config.fontFamily
      : defaults.fontFamily,
    fontSize: finiteOr(config.fontSize, defaults.fontSize),
    outlineWidth: finiteOr(config.outlineWidth, defaults.outlineWidth),
    bgBoxOpacity: finiteOr(config.bgBoxOpacity, defaults.bgBoxOpacity),
  }
}
