import { BLANKS, textPattern, WORD_END, WORD_START } from '../reading.ts'
import { WORDS } from '../word-list.ts'
import type { LexiconRow } from './lexicon-row.ts'

/*
 * Numbers that belong to a name, a label or a level. They lose the sign that the rules would take for a decimal
 * point, a minus or a range; their digits stay for the last pass.
 */

const named = (pattern: string, spoken: string): LexiconRow => ({
  find: textPattern(pattern, 'giu'),
  spoken,
  mark: '',
})

const DOTTED = '(\\d{1,3})\\.(\\d{1,3})'
const END = '(?![\\p{L}\\p{N}_]|[.,/:-]\\d)'
const VERSIONED = [
  ...['phiên bản', 'bản', 'version', 'iOS', 'iPadOS', 'macOS', 'watchOS', 'Android', 'Windows', 'GPT'],
  ...['ChatGPT', 'Gemini', 'Claude', 'Llama', 'Grok', 'DeepSeek', 'Qwen', 'Python', 'Bluetooth', 'USB'],
  ...['HDMI', 'PCIe', 'IELTS', 'GPA'],
].join('|')
const SHOPPING_DAYS = 'sale|deal|ngày hội|ngày đôi|siêu hội'
const LABELS = 'phim|nhãn|mác|nội dung|cảnh|truyện|SPF'

/** Sizes of clothes. */
const SIZE = '(?-i:X{0,4}[SML]|[2-9]XL)'
const AFTER_SIZE = `(?<=(?<![\\p{L}\\p{N}_]|\\d\\s)${SIZE})`
const BEFORE_SIZE = `(?=${SIZE}${WORD_END})`

/** "P.12" is a ward; "P.Bến Nghé" is one only in an address, or "P. Foden" would live there. */
const place = (letter: string, spoken: string) => {
  const district = '(?:[QH]\\.(?=\\S)|TP|quận|huyện|thị xã|tỉnh)'
  const inAddress = `(?-i:\\p{Lu})[^,.;!?]{1,24},\\s?${district}|(?<=${district}[^,]{1,16},\\s\\S\\.)`
  return named(`${WORD_START}(?-i:${letter})\\.\\s?(?=\\d|${inAddress})`, `${spoken} `)
}

export const NAMED_NUMBERS: readonly LexiconRow[] = [
  named(`(?<=${WORD_START}(?:${VERSIONED})[ -]v?)${DOTTED}${END}`, `$1 ${WORDS.dot} $2`),
  // "PM2.5" is a name too; "v2.3" is a version, which the last pass reads.
  named(`(?<=${WORD_START}(?-i:\\p{Lu}{1,4}))${DOTTED}${END}`, `$1 ${WORDS.dot} $2`),
  // "Công nghiệp 4.0", "động cơ 2.0L": an amount would not end in a zero.
  named(`(?<![\\p{L}\\p{N}_]|\\d[.,/:-])(\\d{1,2})\\.0(?!\\d|[.,/:-]\\d)`, `$1 ${WORDS.dot} 0`),
  named(`${WORD_START}f/(\\d{1,2})\\.(\\d{1,2})${END}`, `f $1 ${WORDS.dot} $2`),
  // Shopping days are called "eleven eleven".
  named(
    `(?<=${WORD_START}(?:${SHOPPING_DAYS})(?:\\s\\p{L}{1,8}){0,2}\\s)(\\d{1,2})\\.\\1${END}(?!\\s?(?:tr|t[ỷỉ]|k|%))`,
    '$1 $1',
  ),
  named('(?<=(?:vàng|nhẫn)(?:\\s\\p{L}{1,7}){0,2}\\s)9999(?!\\d)', 'bốn số 9'),

  // "Cấp 7 - cấp 8", "thứ 2 - thứ 6".
  named(`(?<=${WORD_START}(\\p{L}{2,6})\\s\\d{1,4})\\s?[-–]\\s?(?=\\1\\s\\d)`, ` ${WORDS.to} `),
  named('(?<=(?:GMT|UTC)\\s?)\\+(?=\\d)', ` ${WORDS.plus} `),
  named('(?<=(?:GMT|UTC)\\s?)[-–−](?=\\d)', ` ${WORDS.minus} `),
  named(`(?<=${WORD_START}(?:${LABELS})\\s?)(\\d{1,3})\\+(?!\\d)`, `$1 ${WORDS.plus}`),
  named(`(?<=${WORD_START}PA)\\+{4}`, ` bốn ${WORDS.plus}`),
  named(`(?<=${WORD_START}PA)\\+{3}`, ` ba ${WORDS.plus}`),
  named('(?<=\\d[kp])@(?=\\d)', ' '),
  named('(?<!\\S)#(?=\\d)', 'số '),
  named(`(?<!\\S)(?-i:x)(?=\\d{1,3}${BLANKS}\\p{L}{2})`, 'gấp '),
  named(`(?<=${WORD_START}U)[.-](?=\\d\\d)`, ''),
  named(`${WORD_START}A/(?=H\\d)`, 'A '),
  named(`${AFTER_SIZE}\\s?/\\s?${BEFORE_SIZE}`, ', '),
  // "Size 39/40/41"
  named(`(?<=${WORD_START}(?:size|cỡ)\\s(?:\\d{2}/){0,9}\\d{2})/(?=\\d{2}(?!\\d))`, ', '),
  // "8/256GB" are two memories.
  named('(?<=(?<![\\p{N}.,/])\\d{1,4})/(?=\\d{1,4}\\s?[GT]B)', ', '),
  // Marks at school: nobody pays in parts of a đồng.
  named(`(?<=(?<![\\p{N}.,])\\d{1,2},\\d{1,2})\\s?(?-i:đ)${WORD_END}`, ' điểm'),
  // "S - M - L" are three sizes, "S-XL" is a range.
  named(
    `(?<=${SIZE}\\s?[-–]\\s?${SIZE})\\s?[-–]\\s?${BEFORE_SIZE}` +
      `|${AFTER_SIZE}\\s?[-–]\\s?(?=${SIZE}\\s?[-–]\\s?${SIZE}${WORD_END})`,
    ', ',
  ),
  named(`${AFTER_SIZE}\\s?[-–]\\s?${BEFORE_SIZE}`, ` ${WORDS.to} `),
  // "Phút 45+2'", "90'+5"
  named(`(?<=\\d)(?:['’]\\+(?=\\d)|\\+(?=\\d{1,2}['’]))`, ` ${WORDS.plus} `),
  // "Khách sạn 5*"
  named('(?<=(?<![\\p{N}.,])[1-7])\\*(?!\\s?[\\p{N}*])', ' sao'),

  named(`${WORD_START}(?-i:V)[. ](?=League${WORD_END})`, 'V-'),
  // "V.League 1-2026/27" names its season.
  named('(?<=League [12])\\s?[-–]\\s?(?=20\\d\\d)', ' '),
  named(`${WORD_START}Đ/C(?=\\s?(?::|(?:số\\s)?\\d))`, 'địa chỉ'),
  named(`${WORD_START}Đ/C${WORD_END}`, 'đồng chí'),
  named('(?<=cơ sở[^.!?\\n]{0,60}\\s)(?-i:CS)(?=\\d)', 'cơ sở '),
  // The halves of a match: "(H1: 0-1)"
  named(`${WORD_START}(?-i:H)(?=[12]:?\\s\\d{1,2}-\\d)`, 'hiệp '),
  // "Nấu 10p"; "4K 60p" are pictures.
  named(
    '(?<=(?<![\\p{L}\\p{N}.,/]|(?:K|HD|quay|video|phim)\\s?@?)\\d{1,2})(?-i:p)(?![\\p{L}\\p{N}])',
    ' phút',
  ),
  // "6-10'"
  named(`(?<=(?<![\\p{N}.,])\\d{1,2})[-–](?=\\d{1,2}['’′](?![\\p{N}'’]))`, ` ${WORDS.to} `),
  // "1m6x2m"
  named('(?<=\\d[cm]?m\\d{0,2})x(?=\\d)', ' x '),
  // "220V-10A"
  named(`(?<=\\dV)\\s?[-–/,]\\s?(\\d{1,3}(?:[.,]\\d)?)(?-i:A)${WORD_END}`, ', $1 am pe'),
  // "P/E 13,5x"
  named('(?<=\\d[.,]\\d{1,2})x(?![\\p{L}\\p{N}]|\\s?\\d)', ' lần'),
  named('(?<=nhóm máu (?-i:AB|[ABO]))-', ' âm'),
  named('(?<=nhóm máu (?-i:AB|[ABO]))\\+', ' dương'),

  place('Q', 'quận'),
  place('P', 'phường'),
  place('H', 'huyện'),
  named(`${WORD_START}(?-i:KP)\\.?\\s?(?=\\d)`, 'khu phố '),
  named(`${WORD_START}(?-i:Q)(?=[1-4]\\s?[/-]\\s?(?:19|20)\\d\\d)`, 'quý '),
  named('(?<=\\d\\s?)(?-i:PN)(?![\\p{L}\\p{N}])', ' phòng ngủ'),
  named('(?<=\\d\\s?)(?-i:sp)(?![\\p{L}\\p{N}])', ' sản phẩm'),
  named(`${WORD_START}(?-i:LH)(?=:?\\s?[\\d(+])`, 'liên hệ'),
  // The scale of a map
  named(`(?<=${WORD_START}t[ỉỷ] lệ 1):(?=\\d{3}|\\d{1,2}\\.\\d{3})`, ` ${WORDS.ratio} `),
  named(`${WORD_START}(\\d{1,2})N(\\d{1,2})Đ${WORD_END}`, '$1 ngày $2 đêm'),
  named(`(?<=(?:\\(|(?:gái|trai|con|em|cháu|bé)\\s(?:\\d{1,2}t và )?)\\d{1,2})t${WORD_END}`, ' tuổi'),
]
