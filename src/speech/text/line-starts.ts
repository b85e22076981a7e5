import { type Reading, readAloud, textAfter, textBefore, textPattern } from './reading.ts'

/*
 * A voice hears no line breaks: without a pause, "Sáng: 7h - 11h" over "Chiều: 13h" ends at eleven in the afternoon.
 */

/** "-5 độ", "-3%" and "-7" are less than nothing, also when a line begins with them. */
const BELOW_ZERO = textPattern(
  '^\\d[\\d.,]{0,17}(?![.,]?\\d)(?:\\s{0,2}(?:đến|tới|và|hoặc|[-–])\\s{0,2}[-–]?\\d[\\d.,]{0,9}){0,3}' +
    '\\s{0,2}(?:[%‰°]|o?c(?!\\p{L})|độ(?!\\p{L})|[.,;:!?)]|\\n|$)',
)

/** The mark of a list, "- 1 hộp" or "-1 hộp", or a new beginning; a small letter goes on with the line before it. */
const LINE_START: Reading = {
  find: /(?<![^\n])(?:[-–+•][ \t]{1,3}|[-–](?=\d)|(?=[\p{Lu}\d]))/gu,
  say: (match) => {
    const isMinus = /^[-–]$/.test(match[0]) && BELOW_ZERO.test(textAfter(match, 80))
    const pause = /[^.,:;!?…]\n$/.test(textBefore(match, 2)) ? ', ' : ''
    return pause + (isMinus ? match[0] : '')
  },
}

/** The text with a pause where a line begins, and without the marks of lists. */
export const readLineStarts = (text: string) => readAloud(text, [LINE_START])
