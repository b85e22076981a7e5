import { buildLocalMediaUrl } from '../../shared/index.ts'
import { toPageAddress } from '../platform/index.ts'

/** Makes the fonts of the video known to the page, one after another; one that fails to load is left out. */
export async function registerVideoFonts(pathByFamily: Record<string, string>): Promise<void> {
  for (const [family, path] of Object.entries(pathByFamily)) {
    const source = `url("${toPageAddress(buildLocalMediaUrl(path))}")`
    try {
      // One file serves every weight.
      document.fonts.add(await new FontFace(family, source, { weight: '100 900', style: 'normal' }).load())
    } catch (error) {
      console.warn(`The video font ${family} could not be loaded:`, error)
    }
  }
}
