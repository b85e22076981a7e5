import { anyOf, hasMarkedLetter } from '../../shared/index.ts'
import { decodeHtmlEntities } from '../page/page-text.ts'
import { COUNTRIES } from './countries.ts'
import { ACRONYM_KEEP_TOKENS } from './generic-words.ts'
import { isVietnameseSyllable } from './plain-words.ts'

/** Words that two headlines may share without sharing their topic. */
const VIETNAMESE_STOPWORDS: ReadonlySet<string> = new Set([
  ...['và', 'trên', 'này', 'khi', 'sau', 'một', 'nhiều', 'về', 'từ', 'cũng', 'như', 'đã', 'sẽ', 'là', 'có'],
  ...['before', 'after', 'của', 'các', 'những', 'được', 'trong', 'cho', 'với', 'bị', 'tại', 'vào', 'đến'],
  ...['để', 'không', 'vì', 'theo', 'còn', 'thì', 'mà'],
])

/** Further syllables that only link what stands behind them: no phrase ends with one. */
const LINKING_SYLLABLES: ReadonlySet<string> = new Set([
  ...[
    'ở',
    'do',
    'bởi',
    'nếu',
    'hay',
    'hoặc',
    'nhưng',
    'nên',
    'cùng',
    'giữa',
    'dưới',
    'ngoài',
    'trước',
    'qua',
  ],
  ...['hai', 'ba', 'bốn', 'sáu', 'bảy', 'tám', 'chín', 'mười', 'trăm', 'nghìn', 'hơn', 'gần', 'mỗi', 'từng'],
  ...['đang', 'chưa', 'vẫn', 'phải', 'cần', 'muốn', 'rất', 'lại', 'sắp', 'vừa'],
])

/** Syllables that say nothing about a topic, also beside another: "tăng mạnh", "người dân". */
const EMPTY_SYLLABLES: ReadonlySet<string> = new Set([
  ...[
    'tăng',
    'giảm',
    'nhanh',
    'chậm',
    'mạnh',
    'nhẹ',
    'cao',
    'thấp',
    'mới',
    'cũ',
    'ra',
    'lên',
    'xuống',
    'tới',
  ],
  ...['người', 'dân', 'ông', 'bà', 'anh', 'chị', 'em', 'năm', 'tháng', 'ngày', 'giờ', 'phút', 'tuần', 'sáng'],
  ...['chiều', 'tối', 'nay', 'qua', 'hôm', 'lần', 'đầu', 'cuối', 'triệu', 'tỷ', 'đồng', 'ít', 'cả', 'toàn'],
  ...['vụ', 'việc', 'chuyện', 'gì', 'ai', 'nói', 'biết', 'làm', 'nhất', 'liên', 'tiếp'],
])

/** Pairs that stand in the headlines of any story: places, authorities and what they do. */
const EMPTY_PAIRS: ReadonlySet<string> = new Set([
  ...COUNTRIES.map((name) => name.toLowerCase()),
  ...['hà nội', 'đà nẵng', 'hải phòng', 'cần thơ', 'hồ chí', 'chí minh', 'tp hcm', 'sài gòn', 'thành phố'],
  ...[
    'an giang',
    'bắc ninh',
    'cà mau',
    'cao bằng',
    'đắk lắk',
    'điện biên',
    'đồng nai',
    'đồng tháp',
    'gia lai',
  ],
  ...[
    'hà tĩnh',
    'hưng yên',
    'khánh hòa',
    'lai châu',
    'lạng sơn',
    'lào cai',
    'lâm đồng',
    'nghệ an',
    'ninh bình',
  ],
  ...['phú thọ', 'quảng ngãi', 'quảng ninh', 'quảng trị', 'quảng nam', 'sơn la', 'tây ninh', 'thái nguyên'],
  ...[
    'thanh hóa',
    'tuyên quang',
    'vĩnh long',
    'bình dương',
    'hải dương',
    'nam định',
    'thái bình',
    'bắc giang',
  ],
  ...['công an', 'chính phủ', 'thủ tướng', 'chủ tịch', 'tổng thống', 'bộ trưởng', 'giám đốc', 'quốc hội'],
  ...[
    'ủy ban',
    'cơ quan',
    'công ty',
    'tập đoàn',
    'doanh nghiệp',
    'đề xuất',
    'đề nghị',
    'yêu cầu',
    'thông báo',
  ],
  ...['cảnh báo', 'công bố', 'chính thức', 'bắt đầu', 'dự kiến', 'kỷ lục', 'nguyên nhân', 'phát hiện'],
  ...['xuất hiện', 'khởi tố', 'bắt giữ', 'tạm giữ', 'xử lý', 'hỗ trợ', 'khu vực', 'thế giới', 'quốc tế'],
])

/** Whether a Vietnamese syllable leans on the word behind it. */
export function isLinkingSyllable(word: string): boolean {
  const syllable = word.toLowerCase()
  return VIETNAMESE_STOPWORDS.has(syllable) || LINKING_SYLLABLES.has(syllable)
}

const OUTLET_NAMES = [
  ...['tuổi trẻ', 'thanh niên', 'dân trí', 'lao động', '24h', 'vtv', 'vov', 'vnexpress', 'vietnamnet'],
]
const OUTLET_SUFFIX = new RegExp(`\\s[-|–—]\\s${anyOf(OUTLET_NAMES)}.*$`, 'isu')

/** A headline as a search: without addresses, the outlet at its end and signs, cut to its first words. */
export function buildNewsSearchQuery(headline: string | undefined, maxWords = 11): string {
  return decodeHtmlEntities(headline ?? '')
    .normalize('NFC')
    .replace(/https?:\/\/[^\s"'<>]*/gi, ' ')
    .replace(OUTLET_SUFFIX, '')
    .replace(/[<>:"/\\|?*[\]()]+/g, ' ')
    .trim()
    .split(/\s+/)
    .slice(0, maxWords)
    .join(' ')
}

/** All words of a text, in small letters. */
const wordsOf = (text: string): string[] =>
  decodeHtmlEntities(text)
    .normalize('NFC')
    .toLowerCase()
    .match(/[\p{L}\p{N}]+/gu) ?? []

/** The words of a text that tell its topic. */
const extractSignificantTopicTokens = (text: string): Set<string> =>
  new Set(
    wordsOf(text).filter(
      (word) => !VIETNAMESE_STOPWORDS.has(word) && (word.length >= 3 || ACRONYM_KEEP_TOKENS.has(word)),
    ),
  )

/** The words of a text's topic that another has, too. */
export function sharedTopicWords(reference: string, candidate: string): string[] {
  const known = extractSignificantTopicTokens(candidate)
  return [...extractSignificantTopicTokens(reference)].filter((word) => known.has(word))
}

/** The neighbouring syllables of a Vietnamese text that both say something, such as "nước lũ". */
function tellingPairs(text: string): Set<string> {
  const words = wordsOf(text)
  const isTelling = (word: string) =>
    !isLinkingSyllable(word) && !EMPTY_SYLLABLES.has(word) && /\p{L}/u.test(word)
  const pairs = words.slice(1).flatMap((word, place) => {
    const pair = `${words[place]} ${word}`
    return isTelling(words[place]!) && isTelling(word) && !EMPTY_PAIRS.has(pair) ? [pair] : []
  })
  return new Set(pairs)
}

/**
 * Whether a text is about another's topic. Two Vietnamese ones share two neighbouring syllables, since single ones
 * stand in many words, or two names; all others share two words of the topic, or its only one.
 */
export function hasStrongTopicOverlap(reference: string, candidate: string): boolean {
  const shared = sharedTopicWords(reference, candidate)
  const pairs = tellingPairs(reference)
  if (pairs.size === 0 || !hasMarkedLetter(reference) || !hasMarkedLetter(candidate))
    return shared.length >= Math.min(2, extractSignificantTopicTokens(reference).size)
  const known = tellingPairs(candidate)
  const isName = (word: string) => /\p{L}/u.test(word) && !isVietnameseSyllable(word)
  return [...pairs].some((pair) => known.has(pair)) || shared.filter(isName).length >= 2
}
