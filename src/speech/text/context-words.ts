import { DONG, FOREIGN, MAGNITUDES } from './numbers/money.ts'
import { UNITS } from './numbers/unit-table.ts'
import { unitPattern } from './numbers/units.ts'
import { BLANKS, GAP, textAfter, textBefore, textPattern, WORD_END } from './reading.ts'

/*
 * Words that tell what a pair of numbers is: "5/6" may be a date, a fraction, a ratio or a score. Patterns are
 * tried on the text just before or just after the numbers; `tellSlashed` at the end puts them together.
 */

const anyOf = (words: readonly string[]) => `(?:${words.join('|').replaceAll(' ', BLANKS)})`
const endsWith = (words: readonly string[], gap = '[\\s,(]{1,6}') =>
  textPattern(`(?:^|[\\s,(;"'“‘])${anyOf(words)}${gap}$`)
const startsWith = (words: readonly string[]) => textPattern(`^${GAP}${anyOf(words)}(?![\\p{L}\\p{N}])`)

const DAY_PARTS = ['sáng', 'trưa', 'chiều', 'tối', 'đêm', 'khuya']
const WEEKDAYS = ['thứ (?:hai|ba|tư|năm|sáu|bảy|[2-7])', 'chủ nhật']
const NAMED_DAYS = [
  ...['ngày', 'mùng', 'mồng', 'hôm'],
  `(?:${[...DAY_PARTS, 'hôm', 'ngày'].join('|')})(?: (?:nay|qua|mai|kia|kìa))?`,
  `(?:${WEEKDAYS.join('|')})(?: (?:này|tới|tuần này|tuần tới|tuần sau))?`,
]
const CLOCK_TIME = '\\d{1,2}(?:[h:g]\\d{0,2}| giờ(?: \\d{1,2}(?: phút)?)?)'

/** A day is named, so that also "15-6" and "30.4" are dates. */
export const NAMED_DAY_BEFORE = endsWith(NAMED_DAYS)
/** "Mỗi ngày 2-3 lần": the word names no day of the calendar. */
export const ANY_DAY_BEFORE =
  /(?:mỗi|một|hằng|hàng|cả|suốt|nửa|ngày)\s{1,3}(?:ngày|đêm|sáng|trưa|chiều|tối|hôm)\s{1,3}$/iu

/** Only a date can follow. */
export const DATE_BEFORE = endsWith([
  ...NAMED_DAYS,
  ...[
    'dịp',
    'lễ',
    'tết',
    'khai mạc',
    'bế mạc',
    'kỷ niệm',
    'sinh nhật',
    'quốc khánh',
    'giỗ tổ(?: hùng vương)?',
  ],
  ...['quốc tế lao động', 'quốc tế thiếu nhi', 'quốc tế phụ nữ', CLOCK_TIME],
])
/** A date follows, or a part of something: "lên đến 2/3 diện tích". */
export const DATE_OR_PART_BEFORE = endsWith([
  ...['vào', 'từ', 'kể từ', 'đến', 'tới', 'hết', 'trước', 'sau', 'hạn', 'công bố', 'áp dụng', 'nghỉ'],
  ...['nay', 'qua', 'mai'],
])
/** What happens on a day, or has a part: "phiên 6/11", "ưu đãi 1/2 giá vé". */
const EVENT_BEFORE = endsWith([
  ...[
    'phiên(?: giao dịch| họp| tòa)?',
    'kỳ điều hành',
    'vụ(?: cháy| nổ| tai nạn)?',
    'trận(?: đấu)?',
    'diễn ra',
  ],
  ...[
    'khởi hành',
    'khai trương',
    'khai giảng',
    'khởi chiếu',
    'ưu đãi',
    'tăng lương',
    'cập nhật',
    'giá vàng',
    'giá xăng',
  ],
  ...['tỷ giá', '(?<!(?:học|thí|phát|vệ|nữ|nam) )sinh'],
])
/** On a package. */
const PRINTED_BEFORE = /(?<!\p{L})(?:HSD|NSX|EXP|MFG|hạn(?: sử dụng| dùng| chót)?|sản xuất)[\s:]{1,3}$/iu
/** Whether the words before a pair with "/" make it a day, unless those behind make it a part. */
export const isDayLikelyAfter = (before: string) =>
  [DATE_BEFORE, DATE_OR_PART_BEFORE, EVENT_BEFORE, PRINTED_BEFORE].some((words) => words.test(before))
/** "Vòng 1/8", "trận 1/4". */
const ROUND_BEFORE = endsWith(['vòng', 'trận'], BLANKS)
const ROUNDS = new Set(['1/2', '1/4', '1/8', '1/16', '1/32'])
/** "Từ 1/7 người dân …" speaks of a day; "đến 5/6 người" of people. */
export const FROM_BEFORE = endsWith(['từ', 'kể từ'])
/** The days before the last one of "các ngày 5, 6 và 7/9". */
export const DAY_LIST_BEFORE =
  /(?:ngày|mùng|đêm|sáng|tối)\s{1,3}\d{1,2}(?:(?:,\s{0,3}|\s{1,3}và\s{1,3})\d{1,2}){0,5}(?:,\s{0,3}|\s{1,3}và\s{1,3})$/iu
/** Streets and squares are called by a date without the word for day. */
export const STREET_BEFORE = endsWith(['đường', 'phố', 'quảng trường', 'công viên'], BLANKS)

/** House numbers such as "ngõ 15/6". */
export const ADDRESS_BEFORE = endsWith(['số', 'số nhà', 'ngõ', 'ngách', 'hẻm', 'kiệt'], BLANKS)
/** "Lớp 12/3", "tầng 5/25" */
const CLASS_BEFORE = endsWith(['lớp', 'tầng'], BLANKS)
/** A house number may follow, if a street stands behind it: "Chi nhánh 1: 12/5 Nguyễn Trãi". */
const HOUSE_BEFORE =
  /(?<!\p{L})(?:(?:địa chỉ|chi nhánh|cơ sở)(?:\s[\p{L}\d]{1,8}){0,2}|ghé(?:\s\p{L}{2,4}){0,2}|shop|quán|tiệm|cửa hàng|nhà|tại|ở)[\s:]{1,3}$/iu
export const STREET_AFTER = /^\s(?:\p{Lu}|đường|phố|quốc lộ)/u

const MARKS = ['(?<!thời |cao |địa )điểm', 'đạt', 'chấm', 'câu', 'bài', 'tập', 'bước', 'trang', 'xếp hạng']
const RATIOS = [
  'đánh giá',
  'vote',
  't[ỉỷ] số',
  't[ỉỷ] lệ',
  'huyết áp',
  'màn hình',
  'khung hình',
  'chia',
  'chọi',
]
const endsWithAnywhere = (words: readonly string[]) =>
  textPattern(`(?:${words.join('|').replaceAll(' ', GAP)})${GAP}$`)

/** Who praises something gives it so many of ten: "ngon 10/10". */
const PRAISE_BEFORE = endsWithAnywhere([
  ...['ngon', 'cay', 'ngọt', 'giòn', 'thơm', 'đẹp', 'xịn', 'chất lượng', 'phục vụ', 'hài lòng', 'uy tín'],
])

/** No date follows these words. */
export const NO_DATE_BEFORE = endsWithAnywhere([
  ...[...MARKS, ...RATIOS, 'chiếm', 'bằng', 'được', 'phần', 'số phần', 'phân số'],
])
/** The two numbers are a ratio or a score, read with "trên". */
export const RATIO_TREN_BEFORE_RE = endsWithAnywhere([
  ...[...MARKS, ...RATIOS, 'thắng', 'thua', 'hòa', 'hoà', 'vietlott', 'mega', 'power'],
  ...['quy hoạch', 'bản đồ', 'chặng', 'xếp thứ', 'đứng thứ'],
])
/** No clock time follows: "tỉ số 21:15", "khung hình 16:10". */
export const NO_CLOCK_BEFORE = endsWithAnywhere([
  ...['t[ỉỷ] số', 't[ỉỷ] lệ', 'thắng', 'thua', 'hòa', 'hoà', 'dẫn', 'gỡ', 'khung hình', 'màn hình', 'khổ'],
])
/** A clock time follows even where a picture shape might. */
export const CLOCK_BEFORE = endsWith(['lúc', 'hồi', 'vào', 'từ', 'đến'], BLANKS)

/** A match is spoken of. */
export const SCORE_BEFORE = textPattern(
  '(?<!\\p{L})(?:thắng|thua|hòa|hoà|dẫn|gỡ|t[ỉỷ] số|trận|hiệp)(?!\\p{L})',
)

/** A score or count stands after the two numbers. */
export const SCORE_AFTER_RE = textPattern(
  `^${GAP}(?:điểm|sao|bài|câu|lần|phiếu|tiêu${GAP}chí|trận|bàn|người|học${GAP}sinh|thí${GAP}sinh)(?![\\p{L}\\p{N}])`,
  'iu',
)

/** The whole that a fraction is a part of. */
export const WHOLE_AFTER = startsWith([
  ...['số', 'dân số', 'quân số', 'tổng', 'diện tích', 'thời gian', 'doanh thu', 'doanh số', 'lợi nhuận'],
  ...['lượng', 'khối lượng', 'sản lượng', 'trữ lượng', 'lực lượng', 'vốn', 'ngân sách', 'thu nhập', 'lương'],
  ...['giá trị', 'giá', 'chi phí', 'quãng đường', 'chặng đường', 'chiều dài', 'chiều cao', 'công suất'],
  ...['nhu cầu', 'thị phần', 'kế hoạch', 'chỉ tiêu', 'cổ phần', 'tài sản', 'kim ngạch', 'nguồn', 'nợ'],
  ...['dân', 'thế giới', 'trái đất', 'cơ thể', 'trong số', 'của', 'mức', 'phần'],
])
const PEOPLE = [
  ...[
    'người',
    'dân',
    'hộ',
    'gia đình',
    'khách',
    'học sinh',
    'sinh viên',
    'thí sinh',
    'giáo viên',
    'đại biểu',
  ],
  ...['cử tri', 'thành viên', 'ủy viên', 'nhân viên', 'lao động', 'công nhân', 'bệnh nhân', 'cầu thủ', 'em'],
  ...['trẻ', 'bạn', 'phụ nữ', 'nam giới', 'nữ giới'],
]
const PLACES = [
  ...['tỉnh', 'huyện', 'xã', 'phường', 'quận', 'thôn', 'địa phương', 'nước', 'quốc gia', 'trường', 'đơn vị'],
  ...['doanh nghiệp', 'dự án', 'công trình', 'mẫu', 'ca', 'vụ', 'đội', 'hồ', 'tàu', 'xe', 'chuyến', 'căn'],
  ...['chỗ', 'ghế', 'cú'],
]
/** All people of a kind, of whom a part is meant: "2/3 người dân". */
export const PEOPLE_AT_LARGE_AFTER = startsWith([
  'người (?:dân|dùng|lớn|trẻ|già|Việt|Mỹ|lao động|tiêu dùng|trưởng thành|được hỏi|tham gia)',
])
/** People, or whatever is counted like them. */
export const COUNTED_AFTER = startsWith([...PEOPLE, ...PLACES])

const AMOUNTS = [
  ...['lần', 'bữa', 'viên', 'ly', 'cốc', 'bát', 'quả', 'gói', 'hộp', 'chai', 'tiếng', 'giờ', 'phút', 'giây'],
  ...['ngày', 'đêm', 'tuần', 'tháng', 'quý', 'năm', 'tuổi', 'mét', 'cây số', 'lít', 'cân', 'tấn', 'tạ', 'độ'],
  ...[
    'kg',
    'g',
    'km',
    'm',
    'cm',
    'mm',
    'ml',
    'l',
    'bàn',
    'điểm',
    'trận',
    'lượt',
    'món',
    'cái',
    'chiếc',
    'con',
  ],
  ...['cơ hội', 'pha', 'suất', 'nghìn', 'ngàn', 'triệu', 'tỷ', 'tỉ', 'trăm', 'chục', 'đồng', 'phần', 'suất'],
]
/** Two numbers before these words are a range, "2-3 lần", and neither a date nor a score. */
export const AMOUNT_AFTER = startsWith([...PEOPLE, ...PLACES, ...AMOUNTS])

/** What a price or a speed may be counted by: "đồng/lượng", "lần/ngày". */
export const COUNTED_BY = anyOf([
  ...['giờ', 'phút', 'giây', 'ngày', 'đêm', 'tuần', 'tháng', 'quý', 'năm', 'buổi', 'ca', 'mùa', 'vụ', 'kỳ'],
  ...[
    'lần',
    'lượt',
    'đợt',
    'phiên',
    'khóa',
    'người',
    'đầu người',
    'khách',
    'hộ',
    'học sinh',
    'em',
    'con',
    'cái',
    'chiếc',
    'bộ',
    'đôi',
  ],
  ...[
    'suất',
    'phần',
    'món',
    'vé',
    'phòng',
    'căn',
    'xe',
    'chuyến',
    'trận',
    'cổ phiếu',
    'cp',
    'lượng',
    'chỉ',
    'cây',
  ],
  ...[
    'ounce',
    'thùng',
    'bao',
    'túi',
    'hộp',
    'chai',
    'lon',
    'gói',
    'ly',
    'cốc',
    'bát',
    'tô',
    'sản phẩm',
    'đơn',
  ],
  ...[
    'tấn',
    'tạ',
    'yến',
    'cân',
    'lít',
    'mét vuông',
    'mét khối',
    'mét',
    'héc ta',
    'sào',
    'số điện',
    'số',
    'kiện',
  ],
  ...[
    'phụ nữ',
    'quả',
    'trái',
    'bó',
    'bịch',
    'bình',
    'cuộn',
    'đĩa',
    'nồi',
    'lớp',
    'set',
    'combo',
    'cặp',
    'lọ',
    'hũ',
    'tuýp',
    'thỏi',
    'vỉ',
    'viên',
    'khay',
    'mâm',
    'cuốn',
  ],
])

const MONEY_AFTER = textPattern(`^\\s{0,2}(?:${MAGNITUDES}|${DONG}|${FOREIGN}|k)${WORD_END}`)
export const UNIT_AFTER = textPattern(`^\\s{0,2}(?:[%‰°]|(?:${unitPattern(UNITS)})${WORD_END})`)
const COUNT_AFTER = textPattern(`^\\s{0,3}${COUNTED_BY}(?![\\p{L}\\p{N}])`)
const MONTHS_AFTER = startsWith(['tháng'])

/** Whether money or a unit follows a number. */
export const isMeasuredBefore = (after: string) => MONEY_AFTER.test(after) || UNIT_AFTER.test(after)
/** Whether what follows a number makes it an amount: money, a unit or something that is counted. */
export const isAmountBefore = (after: string) =>
  isMeasuredBefore(after) || AMOUNT_AFTER.test(after) || COUNT_AFTER.test(after)

export const isDay = (day: string) => Number(day) >= 1 && Number(day) <= 31
export const isMonth = (month: string) => Number(month) >= 1 && Number(month) <= 12
/** "24/7" is more often a service than a day in July. */
export const isAroundTheClock = (day: string, month: string) => Number(day) === 24 && Number(month) === 7

/** "12/5 Lê Lợi, quận 1" */
const PLACE_AFTER = /^\s\p{Lu}[^,.\n]{1,28},\s(?:quận|phường|huyện|TP|thành phố)(?!\p{L})/u

/** Whether numbers with "/" between them belong to a house. */
const isAddress = (before: string, after: string) =>
  ADDRESS_BEFORE.test(before) ||
  PLACE_AFTER.test(after) ||
  (HOUSE_BEFORE.test(before) && STREET_AFTER.test(after))

/**
 * What numbers with "/" between them are. Of a "bare day" no word tells, only that it can hardly be anything else;
 * a "score" is also any other ratio.
 */
export type Slashed = 'list' | 'address' | 'day' | 'bare day' | 'score' | 'part'

/** Tells what the numbers of a match are; `mayBeDay` is false for those who come after the dates. */
export function tellSlashed(match: RegExpExecArray, numbers: readonly string[], mayBeDay = true): Slashed {
  const before = textBefore(match, 40)
  const after = textAfter(match, 44)
  const [first = '', second = '', ...more] = numbers
  if (more.length > 0) return tellRow(before, numbers, after)
  if (isAddress(before, after) || CLASS_BEFORE.test(before)) return 'address'
  const day = mayBeDay && isDay(first) && isMonth(second) && tellDay(before, first, second, after)
  return day || (isRatio(before, Number(first), Number(second), after) ? 'score' : 'part')
}

/** "Quy tắc 50/30/20". */
const SHARES_BEFORE = endsWith(['quy tắc', 'công thức', 't[ỉỷ] lệ', 'mô hình'])

/** "3/6/12 tháng" and "iPhone 11/12/13" are lists, "5/12/25" is a day and "12/34/56" a house. */
function tellRow(before: string, numbers: readonly string[], after: string): Slashed {
  const [day = '', month = '', year = ''] = numbers
  const rises = (step: (by: number) => boolean) =>
    numbers.every((number, index) => index === 0 || step(Number(number) - Number(numbers[index - 1])))
  const isRising = rises((by) => by > 0)
  if (SHARES_BEFORE.test(before)) return 'list'
  if (isRising && (isMeasuredBefore(after) || MONTHS_AFTER.test(after))) return 'list'
  if (isAddress(before, after)) return 'address'

  const mayBeDay = numbers.length === 3 && isDay(day) && isMonth(month) && year.length === 2
  if (mayBeDay && isDayLikelyAfter(before)) return 'day'
  if (isRising && (isAmountBefore(after) || rises((by) => by === 1))) return 'list'
  const isPadded = day.startsWith('0') || month.startsWith('0')
  const isHouse = HOUSE_BEFORE.test(before) || STREET_AFTER.test(after)
  return mayBeDay && (isPadded || !isHouse) ? 'day' : 'address'
}

/** "Mở cửa 6/7 ngày" */
const DAYS_AFTER = startsWith(['ngày'])
const PERCENT_AFTER = /^\s{0,2}[%‰]/
const PAUSE_AFTER = /^\s{0,2}(?:[,.;:!?…)"”\n]|$)/
/** "Chấm 4,6/5" */
const DECIMAL_BEFORE = /\d,$/
const NUMBER_OR_DASH_BEFORE = /[\d\-–]\s{0,3}$/
const NOVEMBER = 11

const LISTED_BEFORE = /(?:\d{1,2}\/\d{1,2}(?:,\s?|\svà\s)){1,9}$/u
const LISTED_AFTER = /^(?:(?:,\s?|\svà\s)\d{1,2}\/\d{1,2}(?!\p{N})){1,9}/u
/** Whether a list of pairs holds one that can only be a day: "30/4, 1/5 và 2/9". */
function isListedWithDay(before: string, after: string): boolean {
  const listed = [LISTED_BEFORE.exec(before)?.[0], LISTED_AFTER.exec(after)?.[0]].join()
  const pairs = [...listed.matchAll(/(\d+)\/(\d+)/g)]
  return (
    pairs.every(([, day = '', month = '']) => isDay(day) && isMonth(month)) &&
    pairs.some(([, day]) => Number(day) > 12)
  )
}

/** Whether a pair that can be a day is one. */
function tellDay(before: string, day: string, month: string, after: string): Slashed | undefined {
  if (PERCENT_AFTER.test(after)) return undefined
  if (DATE_BEFORE.test(before) && !ANY_DAY_BEFORE.test(before)) return 'day'
  if (isAroundTheClock(day, month) || DAYS_AFTER.test(after)) return undefined
  if (DAY_LIST_BEFORE.test(before) || STREET_BEFORE.test(before)) return 'day'
  if (NO_DATE_BEFORE.test(before) || DECIMAL_BEFORE.test(before)) return undefined
  if (Number(month) === 10 && PRAISE_BEFORE.test(before)) return undefined

  const pair = `${Number(day)}/${Number(month)}`
  if (ROUND_BEFORE.test(before) && ROUNDS.has(pair)) return undefined
  const from = FROM_BEFORE.test(before)
  if (SCORE_AFTER_RE.test(after) && !from) return undefined
  const mayBePart = Number(day) <= Number(month)
  if (mayBePart && (WHOLE_AFTER.test(after) || (COUNTED_AFTER.test(after) && !from))) return undefined
  const holiday = ['2/9', '8/3'].includes(pair) && !WHOLE_AFTER.test(after)
  const padded = /^0\d$/.test(day) && month.length === 2
  const isEvident = padded || Number(day) >= 13 || Number(day) === Number(month) || holiday
  if (isDayLikelyAfter(before) || isEvident || isListedWithDay(before, after)) return 'day'

  if (NUMBER_OR_DASH_BEFORE.test(before) || RATIO_TREN_BEFORE_RE.test(before)) return undefined
  const isNoPart = Number(day) > Number(month) || Number(month) === NOVEMBER
  // Nothing has a first for its part: "lượt về 5/1 trên sân nhà".
  return Number(month) === 1 || (isNoPart && PAUSE_AFTER.test(after)) ? 'bare day' : undefined
}

/** Up to here "2/3 đại biểu" is a part; "451/460 đại biểu" counts heads. */
const LARGEST_SPOKEN_PART = 10
const DAYS_OF_A_WEEK = 7
/** "Nước dùng 9/10, thịt 8/10" */
const MARKS_BEFORE = /\d\/10(?!\d)[^.!?\n]*$/
const MARKS_AFTER = /^[^.!?\n]*\d\/10(?!\d)/
/** "312/538 phiếu" is no part of anything: above this nobody says "phần". */
const LARGEST_NUMERATOR = 99

function isRatio(before: string, numerator: number, denominator: number, after: string): boolean {
  const isMark =
    denominator === 10 && (PRAISE_BEFORE.test(before) || MARKS_BEFORE.test(before) || MARKS_AFTER.test(after))
  return (
    (isMark && !COUNTED_AFTER.test(after) && !WHOLE_AFTER.test(after)) ||
    numerator === denominator ||
    numerator > LARGEST_NUMERATOR ||
    RATIO_TREN_BEFORE_RE.test(before) ||
    (SCORE_AFTER_RE.test(after) && !(numerator < denominator && PEOPLE_AT_LARGE_AFTER.test(after))) ||
    (denominator > LARGEST_SPOKEN_PART && COUNTED_AFTER.test(after) && !WHOLE_AFTER.test(after)) ||
    (denominator === DAYS_OF_A_WEEK && DAYS_AFTER.test(after))
  )
}
