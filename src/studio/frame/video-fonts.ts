import { buildLocalMediaUrl, SUBTITLE_FONT_LINES, subtitleFamilyOf } from '../../shared/index.ts'
import { toPageAddress } from '../platform/index.ts'

/** One file serves every weight. */
const FACE = { weight: '100 900', style: 'normal' }
const percent = (share: number) => `${share * 100}%`

/** Makes the fonts of the video known to the page, one after another; one that fails to load is left out. */
export async function registerVideoFonts(pathByFamily: Record<string, string>): Promise<void> {
  for (const [family, path] of Object.entries(pathByFamily)) {
    const source = `url("${toPageAddress(buildLocalMediaUrl(path))}")`
    try {
      document.fonts.add(await new FontFace(family, source, FACE).load())
      const lines = SUBTITLE_FONT_LINES[family]
      if (!lines) continue
      const metrics = { ascentOverride: percent(lines.above), descentOverride: percent(lines.below) }
      document.fonts.add(
        new FontFace(subtitleFamilyOf(family), source, { ...FACE, ...metrics, lineGapOverride: '0%' }),
      )
    } catch (error) {
      console.warn(`The video font ${family} could not be loaded:`, error)
    }
  }
}
