import { sanitizeHeadlineMarkup } from './headline-markup.ts'
import { splitSentences } from './sentences.ts'
import { shortenToWords } from './short-text.ts'

/**
 * A figure with its unit; a date, a score and a range are one figure. ASCII word borders would let "5 TRĂM" pass as
 * "5 TR", so no letter or digit of any script may follow, nor may the figure end a name such as "COVID-19".
 */
const FIGURE_RE =
  /(?<!\p{L}-)\b(?:GIẢM\s+SỐC\s+)?\d+(?:[.,/-]\d+)*(?:\s*(?:%|K|TR|TỶ|TRIỆU|NGHÌN|NGƯỜI|GIỜ|Đ|VNĐ))?(?![\p{L}\p{N}]|[.,/-]\d)/u

const LONGEST_HEADLINE = 72

const EMPTY_HEADLINE = 'TIN MỚI <hl>VỪA CẬP NHẬT</hl>'
const EMPTY_HEADLINE_EN = 'NEWS <hl>JUST UPDATED</hl>'

/** The headline of a scene that says this line: its first sentence, as short as a card needs it. */
export function headlineFromLine(line: string, language = 'vi-VN'): string {
  const [sentence = line] = splitSentences(line)
  return autoHighlightHeadline(shortenToWords(sentence.replace(/\.$/, ''), LONGEST_HEADLINE), language)
}

/** A headline as scenes show it: upper case, with exactly one phrase marked. */
export function autoHighlightHeadline(text: unknown, language = 'vi-VN'): string {
  const { plainText, highlightPhrase } = sanitizeHeadlineMarkup(text)
  if (plainText === '') return language === 'vi-VN' ? EMPTY_HEADLINE : EMPTY_HEADLINE_EN
  const headline = plainText.toLocaleUpperCase('vi-VN')

  const wished = highlightPhrase?.toLocaleUpperCase('vi-VN')
  if (wished && headline.includes(wished)) return markAt(headline, headline.indexOf(wished), wished.length)
  const figure = FIGURE_RE.exec(headline)
  if (figure && figure[0].length >= 2) return markAt(headline, figure.index, figure[0].length)
  return markMiddleWords(headline.split(' '))
}

function markAt(text: string, start: number, length: number): string {
  const end = start + length
  return `${text.slice(0, start)}<hl>${text.slice(start, end)}</hl>${text.slice(end)}`
}

/** Marks the three words in the middle, or the last ones of a short headline. */
function markMiddleWords(words: string[]): string {
  const count = words.length
  const first = count >= 5 ? Math.floor(count / 2) - 1 : Math.min(count - 1, Math.max(1, count - 2))
  const end = count >= 5 ? first + 3 : count
  const marked = `<hl>${words.slice(first, end).join(' ')}</hl>`
  return [...words.slice(0, first), marked, ...words.slice(end)].join(' ')
}
