import { phrasePattern } from './word-patterns.ts'

/** Words that take up what was said before, at the beginning of a sentence. */
const TAKES_UP_RE = new RegExp(
  `^["“«]?(?:${[
    'theo đó|tuy nhiên|tuy vậy|thế nhưng|nhưng|vì vậy|vì thế|do đó|do vậy|cụ thể|ngoài ra|đồng thời|trong khi đó',
    'bên cạnh đó|trong đó|sau đó|trước đó|từ đó|khi đó|lúc này|(?:điều|việc) (?:này|đó)|đây|đó|nhờ đó|qua đó|ngược lại',
    'however|but|still|he|she|they|it|this|that|these|those|his|her|their|therefore|instead|meanwhile',
    'él|ella|ele|ela|il|elle|ils|er|lui|lei|sin embargo|no entanto|mais|cependant|aber|jedoch|pero|mas|cela',
  ].join('|')})(?![\\p{L}\\p{N}])`,
  'iu',
)
const PERSON = '(?:[Cc]hị|[Aa]nh|[Ôô]ng|[Bb]à|[Cc]ô|[Cc]ậu|[Cc]hàng|[Nn]àng)'
/** "chị", "bà ta" and "ông này"; "bà con" and "ông chủ" are other words, "Lan Anh" and "nước Anh" names. */
const KNOWN_PERSON_RE = new RegExp(
  `(?<![\\p{L}\\p{N}]|\\p{L} (?=\\p{Lu}))(?:${PERSON}(?! (?:\\p{Lu}|chủ|em|con|ngoại|nội|lão|tiên))|[Hh]ọ)(?![\\p{L}\\p{N}])`,
  'u',
)
/** With a name they stand for themselves, and so does what follows. */
const NAMED_PERSON_RE = new RegExp(`(?<![\\p{L}\\p{N}])${PERSON} \\p{Lu}`, 'u')
const POINTS_BACK_RE = phrasePattern([
  'nội dung trên',
  'thông tin trên',
  '(?:sự )?việc trên',
  'nói trên',
  'như trên',
])

/** Whether a sentence is only understood with what was told before it. */
export function leansOnBefore(sentence: string): boolean {
  if (TAKES_UP_RE.test(sentence) || POINTS_BACK_RE.test(sentence)) return true
  const known = KNOWN_PERSON_RE.exec(sentence)
  return known !== null && !NAMED_PERSON_RE.test(sentence.slice(0, known.index))
}
