import { isAmountBefore, UNIT_AFTER } from '../context-words.ts'
import { readAloud, reading, textAfter, textBefore, textPattern } from '../reading.ts'

/*
 * Numbers as people type them, in the one form that all rules know: "10 000" is "10.000", and word processors write
 * the minus of "-5" as a dash.
 */

const LONGEST_NAME = 24

/** These have a number of their own: "Quận 1 250 người". */
export const LABEL_BEFORE = textPattern(
  '(?<!\\p{L})(?:quận|phường|khu|tổ|lớp|khối|tầng|phòng|lô|nhà|đường|quốc lộ|tỉnh lộ|km|khóa|tập|vòng|bảng|ngày|' +
    'mùng|tháng|năm|thứ|lần|kỳ|hạng|cấp|loại|top|giải|(?<!(?:con|tổng|trong|một)\\s)số)\\s$',
)
/** Names of products: "Galaxy 12 256 GB". */
const PRODUCT_BEFORE = /(?:^|\s)(?:[A-Z][a-zA-Z]{3,}|[a-z]+[A-Z]\w*)\s$/

/** Three groups and more are never a label and an amount. */
const LONGEST_PAIR = '999 999'.length

const BLANK = '[ \\u00a0\\u202f]'
const DIGIT_GROUPS = reading(
  `(?<![\\p{L}\\p{N}_.,/:+\\-–]|\\d${BLANK})[1-9]\\d{0,2}(?:${BLANK}\\d{3}){1,5}(?!${BLANK}?\\d|[.,/:-]\\d)`,
  (match) => {
    const [written] = match
    const after = textAfter(match, LONGEST_NAME)
    const before = textBefore(match, LONGEST_NAME)
    const isOne =
      /\D000$/.test(written) ||
      (isAmountBefore(after) &&
        (written.length > LONGEST_PAIR ||
          !(LABEL_BEFORE.test(before) || (UNIT_AFTER.test(after) && PRODUCT_BEFORE.test(before)))))
    return isOne ? written.replace(/\D/g, '.') : undefined
  },
)

const AMOUNT_END = /(?:[\d%‰°]|°[CF])\s*$/i
/** Behind another number it is the dash of a range. */
const DASH_AS_MINUS = reading('(?<![^\\s(\\["“])–(\\d[\\d.,]*)', (match) =>
  AMOUNT_END.test(textBefore(match, 6)) ? undefined : `-${match[1]}`,
)

export interface TypedNumbers {
  text: string
  /** A part of the settled text as it was typed, for rules that are switched off. */
  asTyped(span: string): string
}

/** The text with its numbers in the form that the rules know. */
export function settleNumbers(written: string): TypedNumbers {
  const typed = new Map<string, string>()
  const noting = ({ find, say }: typeof DIGIT_GROUPS) => ({
    find,
    say: (match: RegExpExecArray) => {
      const settled = say(match)
      if (settled !== undefined) typed.set(settled, match[0])
      return settled
    },
  })
  const text = readAloud(written, [noting(DIGIT_GROUPS), noting(DASH_AS_MINUS)])
  if (typed.size === 0) return { text, asTyped: (span) => span }
  return {
    text,
    asTyped: (span) => span.replace(/-?\d[\d.,]*/g, (number) => typed.get(number) ?? number),
  }
}
