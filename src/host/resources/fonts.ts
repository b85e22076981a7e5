import { existsSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { escapeFfmpegFilterPath } from '../../shared/index.ts'
import { stageAsciiSafeFile } from '../files/ascii-staging.ts'
import { getResourcesRoot } from '../places/install-roots.ts'
import { BUNDLED_FONTS, type FontCandidate, LAST_FONT, LATIN_FONTS, SCRIPT_FONTS } from './script-fonts.ts'

export interface MultilingualFontChoice {
  fontPath: string
  /** The name by which subtitles call the font. */
  familyName: string
  isNonLatin: boolean
}

const getFontsDir = () => join(getResourcesRoot(), 'fonts')

/** The font for a text among those that exist; `pathOf` gives a candidate's path, if it is there. */
export function chooseFont(
  text: string,
  bold: boolean,
  pathOf: (font: FontCandidate) => string | undefined,
): MultilingualFontChoice {
  const first = (fonts: readonly FontCandidate[], isNonLatin: boolean) => {
    for (const font of fonts) {
      const fontPath = pathOf(font)
      if (fontPath) return { fontPath, familyName: font.family, isNonLatin }
    }
    return undefined
  }
  for (const row of SCRIPT_FONTS) {
    const choice = row.letters.test(text) ? first(row.candidates, true) : undefined
    if (choice) return choice
  }
  return (
    first(LATIN_FONTS[bold ? 'bold' : 'regular'], false) ?? {
      fontPath: LAST_FONT.file,
      familyName: LAST_FONT.family,
      isNonLatin: false,
    }
  )
}

function installedPath(font: FontCandidate): string | undefined {
  // On Linux "C:/…" would be a name in the fonts folder, where it doesn't exist either.
  const path = resolve(getFontsDir(), font.file)
  return existsSync(path) ? path : undefined
}

/** A font file on this computer that has the letters of a text. */
export function resolveMultilingualFontForText(text: unknown, bold = true): MultilingualFontChoice {
  return chooseFont(String(text ?? ''), bold, installedPath)
}

/** The path of a font for this text as it stands in an ffmpeg filter, between single quotes. */
export function getEscapedWindowsFontPath(bold = true, text = ''): string {
  return escapeFfmpegFilterPath(stageAsciiSafeFile(resolveMultilingualFontForText(text, bold).fontPath))
}

/** The program's own fonts by family, as far as they are there. */
export function getBundledFontPaths(): Record<string, string> {
  const present = BUNDLED_FONTS.map((font) => [font.family, join(getFontsDir(), font.file)] as const)
  return Object.fromEntries(present.filter(([, path]) => existsSync(path)))
}
