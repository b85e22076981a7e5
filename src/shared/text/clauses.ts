import { wholeWord } from './word-patterns.ts'

/*
 * Where a sentence may stop before its end, so that what was said stands alone, and where it may go on as if it were a
 * new one.
 */

/** Behind these something has happened or is so. */
const VERBS_RE = new RegExp(
  wholeWord(
    '(?:đã|đang|sẽ|được|bị|là|có|phải|(?<!hàng )không|chưa|vẫn|vừa|cho biết|nói|kể|xảy ra|bốc|tăng|giảm|mở|đạt|cần|tổ chức|yêu cầu|đề nghị|đăng tải|khẳng định|' +
      'is|are|was|were|has|have|had|will|would|can|could|said|says|told|\\p{L}{3,}ed)',
  ),
  'iu',
)

/** Whether a text has a verb, and so is more than a name or a label. */
export const saysSomething = (text: string): boolean => VERBS_RE.test(text)

/** What follows a clause that is over. */
const FOLLOWS_CLAUSE_RE =
  /^(?:nhưng|vì|khiến|làm cho|trong khi|trong đó|sau khi|để|nhằm|but|because|while|whereas|after)(?![\p{L}\p{N}])(?! (?:vậy|thế)(?![\p{L}\p{N}]))/iu
const ACTS = '(?:đã|đang|sẽ|phải|được|bị|là|có|không|chưa|vẫn|cũng|cần)'
/** What these begin is a whole sentence itself: somebody or something is or does something there. */
const BEGINS_CLAUSE_RE = new RegExp(
  `^(?:nhưng|song|trong khi|đồng thời) (?!${ACTS} )(?:\\S+ ){1,12}${ACTS}(?![\\p{L}\\p{N}])|` +
    '^(?:but|while|whereas|and) (?:he|she|it|they|there|we|you|the|his|her|its|their|this|these|many|some|most)(?![\\p{L}\\p{N}])',
  'iu',
)
const SUBJECT_ACTS_RE = new RegExp(
  '^(?:còn )?(?:ông|bà|anh|chị|cô|họ|các|những|nhiều|mỗi|một số|người|đây|điều|việc|xe|cơ quan|công ty|thành phố|' +
    `chính quyền)(?: [^\\s,]+){0,5} ${ACTS}(?![\\p{L}\\p{N}])`,
  'iu',
)
/** Behind a comma these go on with the same thought: lists of names, addresses, further predicates. */
const GOES_ON_RE =
  /^(?:\p{Lu}|(?:và|hoặc|hay|phường|quận|huyện|xã|tỉnh|thành phố|thị xã|thị trấn|đường|ấp|thôn|and|or)(?![\p{L}\p{N}]))/u
/** "ông Vinh cho biết," and "bà Hoa kể," lead to what is said. */
const SAYS_RE = /(?:^|\s)(?:nói|kể|biết|hay|rằng|định|sẻ|thêm|said),$/iu
/** "nửa tiếng sau khi mặt trời lên" and "chỉ để kiểm tra" are one thought. */
const GO_WITH_NEXT: ReadonlySet<string> = new Set(
  'giây phút giờ tiếng ngày tuần tháng năm ngay chỉ'.split(' '),
)
/** "Theo công an tỉnh," and "Sau khi mưa tạnh," only lead to what is said. */
const LEADS_IN_RE =
  /^["“]?(?:theo|qua|trải|khi|sau|trước|trong|nếu|vì|do|để|dù|tuy|mặc|nhằm|với|tại|từ|ngay|according|when|after|before|if|because|although|while|as|since|despite|in|on|at)(?![\p{L}\p{N}])/iu
/** Fewer words say nothing by themselves. */
const LEAST_WORDS = 5

export interface ClauseEnd {
  /** The number of words before it. */
  end: number
  /** What follows can stand alone, too. */
  isFollowedByClause: boolean
}

/** The places inside a sentence where what was said so far stands alone. */
export function clauseEnds(words: readonly string[]): ClauseEnd[] {
  const commas = words.flatMap((word, index) => (/[,;]$/.test(word) ? [index + 1] : []))
  const leadEnd = LEADS_IN_RE.test(words[0] ?? '') ? (commas[0] ?? words.length) : 0
  return words.flatMap((word, index) => {
    const end = index + 1
    if (end < leadEnd + LEAST_WORDS || words.length - end < 2) return []
    const next = words.slice(end, end + 15).join(' ')
    const isNearNext = commas.some((comma) => comma > end && comma - end < 3)
    const said = words.slice(leadEnd, end).join(' ')
    const isAtComma =
      word.endsWith(',') &&
      !isNearNext &&
      !GOES_ON_RE.test(next) &&
      !SAYS_RE.test(said) &&
      saysSomething(said)
    const isFollowed = FOLLOWS_CLAUSE_RE.test(next) && /[\p{L}\p{N},]$/u.test(word) && !GO_WITH_NEXT.has(word)
    if (!isAtComma && !isFollowed && !word.endsWith(';')) return []
    const isFollowedByClause =
      word.endsWith(';') || BEGINS_CLAUSE_RE.test(next) || (isAtComma && SUBJECT_ACTS_RE.test(next))
    return [{ end, isFollowedByClause: isFollowedByClause && words.length - end >= LEAST_WORDS }]
  })
}

const joinWords = (words: readonly string[]) => words.join(' ').replace(/[\s,;:–—-]+$/, '')

/** A sentence that ends early, at the last place where it still says something; nothing when it has none. */
export function endSentenceEarly(sentence: string, fits: (text: string) => boolean): string | undefined {
  if (fits(sentence)) return sentence
  const words = sentence.split(/\s+/)
  return clauseEnds(words)
    .map(({ end }) => joinWords(words.slice(0, end)))
    .findLast(fits)
}

/** A sentence up to its last comma, with a sign that a list of names goes on. */
export function endAtComma(sentence: string, fits: (text: string) => boolean): string | undefined {
  if (LEADS_IN_RE.test(sentence)) return undefined
  return [...sentence.matchAll(/, /g)]
    .map(({ index }) => sentence.slice(0, index) + (/^\p{Lu}/u.test(sentence.slice(index + 2)) ? '…' : ''))
    .findLast(fits)
}

/** These tell where, when or what for; a sentence can do without. */
const CIRCUMSTANCE_RE =
  /^(?:(?:tại|trên|trong|để|nhằm|in|at|on|during|after)|vào (?:ngày|lúc|sáng|chiều|tối|rạng|tháng|năm|đầu|cuối|khoảng|hôm))(?![\p{L}\p{N}])/iu
/** Behind these something is missing. */
const LINKING_RE =
  /(?:^|\s)(?:là|và|của|được|bị|đã|đang|sẽ|cho|từ|về|đến|tới|ở|một|những|các|khi|mà|rằng|không|có|nên|vốn|với|tại|trong|để|(?<!địa )chỉ|a|an|the|of|to|and|is|are|was|were|be|been|has|have|had|for|from|by|as|in|on|at|with)$/iu

/** The beginning of a sentence without the words at its end that lead to what is missing. */
export function withoutLooseEnd(text: string): string {
  const trimmed = text.replace(/[\s,;:–—-]+$/, '')
  const shorter = trimmed.replace(LINKING_RE, '')
  return shorter === trimmed || shorter === '' ? trimmed : withoutLooseEnd(shorter)
}

/** A sentence without its last circumstances; nothing when it has none or says too little before them. */
export function withoutCircumstances(sentence: string, fits: (text: string) => boolean): string | undefined {
  const words = sentence.split(/\s+/)
  return words
    .flatMap((word, index) =>
      CIRCUMSTANCE_RE.test(`${word} ${words[index + 1]}`) ? [joinWords(words.slice(0, index))] : [],
    )
    .findLast((text) => fits(text) && saysSomething(text) && !LINKING_RE.test(text))
}
