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
