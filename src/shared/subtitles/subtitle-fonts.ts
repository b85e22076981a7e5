import { deepFreeze } from '../plain-data.ts'

/** The subtitle fonts that come with the program: file name and the family that the file declares. */
export const SUBTITLE_FONT_FAMILIES: ReadonlyMap<string, string> = new Map([
  ['Montserrat-Bold.ttf', 'Montserrat'],
  ['BeVietnamPro-Bold.ttf', 'Be Vietnam Pro'],
  ['Inter-Bold.ttf', 'Inter'],
  ['Lexend-Bold.ttf', 'Lexend'],
  ['Nunito-Bold.ttf', 'Nunito'],
  ['Roboto-Bold.ttf', 'Roboto'],
])

/**
 * How far the lines of these families reach above and below the ground line of their letters, in letter sizes. The
 * subtitles of the film take both from the font files; a page would take others.
 */
export const SUBTITLE_FONT_LINES: Readonly<Record<string, { above: number; below: number }>> = deepFreeze({
  Montserrat: { above: 1.109, below: 0.453 },
  'Be Vietnam Pro': { above: 1.261, below: 0.265 },
  Inter: { above: 1.108, below: 0.322 },
  Lexend: { above: 1.2, below: 0.39 },
  Nunito: { above: 1.077, below: 0.3 },
  Roboto: { above: 0.95, below: 0.25 },
})

/** The name by which the page knows a family with these lines. */
export const subtitleFamilyOf = (family: string): string => `${family} Subtitles`

/** Font files to try for a subtitle family, best first. */
export const FONT_FILE_BY_FAMILY: Readonly<Record<string, readonly string[]>> = deepFreeze({
  Montserrat: ['Montserrat-Bold.ttf', 'BeVietnamPro-Bold.ttf', 'Inter-Bold.ttf'],
  'Be Vietnam Pro': ['BeVietnamPro-Bold.ttf', 'Montserrat-Bold.ttf', 'Inter-Bold.ttf'],
  Inter: ['Inter-Bold.ttf', 'BeVietnamPro-Bold.ttf', 'Roboto-Bold.ttf'],
  Lexend: ['Lexend-Bold.ttf', 'BeVietnamPro-Bold.ttf', 'Montserrat-Bold.ttf'],
  Nunito: ['Nunito-Bold.ttf', 'BeVietnamPro-Bold.ttf', 'Montserrat-Bold.ttf'],
  Roboto: ['Roboto-Bold.ttf', 'BeVietnamPro-Bold.ttf', 'Inter-Bold.ttf'],
  Arial: ['Roboto-Bold.ttf', 'Inter-Bold.ttf', 'BeVietnamPro-Bold.ttf'],
})
