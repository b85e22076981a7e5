import {
  endAtComma,
  endSentenceEarly,
  saysSomething,
  withoutCircumstances,
  withoutLooseEnd,
} from './clauses.ts'
import { collapseBlanks } from './headline-markup.ts'
import { countWords, splitSentences } from './sentences.ts'
import { firstChars } from './short-text.ts'

/* As much of a line as stands alone in the large letters of a card. */

/** A card is read at a glance when it is this short; longer ones fill all lines that templates have. */
const GLANCE_CHARS = 72
const MOST_CHARS = 88
/** Fewer letters tell too little of a sentence. */
const LEAST_CHARS = 24
/** "Không. Hầu hết ca bệnh do virus." tells its news second. */
const FEWEST_WORDS = 2

/** Who refuses to say something doesn't say it. */
const SAYS_RE =
  /(?<!từ chối|chẳng|khó|đừng|muốn|dám),? (?:cho biết|cho hay|cho rằng|nói rằng|chia sẻ rằng|khẳng định|nhận định|nhấn mạnh|(?:trả lời|tư vấn)(?=:)|nói(?= (?!tiếng|chung|chuyện|về|với|trên|thêm|riêng|không)\p{L}))(?: rằng)?[:,]? (?=\S+ \S+ \S)/u
/** These tell when, where or to whom somebody speaks. */
const OCCASION_RE =
  /^(?:ngày|sáng|trưa|chiều|tối|tại|trong|trao đổi|trả lời|chia sẻ|trò chuyện|về|phát biểu|theo)(?!\p{L})/iu
const LONGEST_SPEAKER = 40
const ENTRY_NAME_RE = /^(?:\d{1,2}[.)] )?[^:.!?,"“]{2,40}(?=: [^"“])/u

/** What an entry of a list is about: "Đậu nành: …", "2. Sharp FP-J40E: …" */
function entryName(sentence: string): string | undefined {
  const [name = ''] = ENTRY_NAME_RE.exec(sentence) ?? []
  return name === '' || saysSomething(name) ? undefined : name
}

/** "Ngày 5/3, ông Sơn, phó cục trưởng, cho biết…" as "ông Sơn: …". What somebody says is no fact, so the name stays. */
function withShortSpeaker(sentence: string): string | undefined {
  const says = SAYS_RE.exec(sentence)
  const parts = sentence.slice(0, says?.index).split(', ')
  const speaker = parts.find((part) => !OCCASION_RE.test(part))
  const isSpeaker =
    says && speaker && speaker.length <= LONGEST_SPEAKER && !/["“:]/.test(speaker) && !saysSomething(speaker)
  return isSpeaker ? `${speaker}: ${sentence.slice(says.index + says[0].length)}` : undefined
}

const WHO_RE = /^(?:ông|bà|anh|chị|bác sĩ|luật sư|chuyên gia|PGS|GS|TS|ThS)[ .-]/iu

/** "Ông Đinh Sơn, phó cục trưởng hàng không" */
const tellsOnlyWho = (text: string): boolean => WHO_RE.test(text) && !saysSomething(text)

/** A long sentence up to a place where it may end. */
function endEarly(sentence: string): string | undefined {
  const hasAtMost = (most: number) => (text: string) => text.length <= most && text.length >= LEAST_CHARS
  return (
    endSentenceEarly(sentence, hasAtMost(GLANCE_CHARS)) ??
    endSentenceEarly(sentence, hasAtMost(MOST_CHARS)) ??
    withoutCircumstances(sentence, hasAtMost(MOST_CHARS)) ??
    endAtComma(
      sentence,
      (text) => text.length > GLANCE_CHARS / 2 && text.length <= MOST_CHARS && !tellsOnlyWho(text),
    )
  )
}

/** Words that begin a new part of a sentence; syllables that make up one word are never parted there. */
const JOINT_RE =
  /(?<=^.{45,}) (?:và|của|với|tại|trên|trong|cho|như|từ|để|về|bằng|vào|khi|nơi|mà|vốn|sau|and|of|with|to|in|for|that|who|as|from|after) /giu

/** The beginning of a figure whose end has no room. */
const HALF_FIGURE_RE =
  /(?: (?:[\d.,]+|một|hai|ba|bốn|năm|sáu|bảy|tám|chín|mười|mươi|trăm|nghìn|gần|hơn|khoảng))+$/iu

/** As much as there is room for. */
function cutAtJoint(text: string): string {
  const room = firstChars(text, MOST_CHARS).replace(/\s+\S*$/, '')
  const joint = [...room.matchAll(JOINT_RE)].at(-1)
  return `${withoutLooseEnd(room.slice(0, joint?.index).replace(HALF_FIGURE_RE, ''))}…`
}

export interface CardText {
  text: string
  /** It ends where nothing does. */
  isCut: boolean
}

/** The first sentence of a line that tells something, or as much of it as stands alone on a card. */
export function cardText(line: string): CardText {
  const sentences = splitSentences(line)
  const first = sentences.find((one) => countWords(one) >= FEWEST_WORDS) ?? sentences[0] ?? line
  const sentence = first.replace(/[.,;:…]+(["”’»)\]]*)$/, '$1')
  if (sentence.length <= GLANCE_CHARS) return { text: sentence, isCut: false }
  const plain = collapseBlanks(sentence.replace(/\s*\([^()]*(?:\)|$)/g, ''))
  const told = withShortSpeaker(plain) ?? plain
  const ended = told.length <= GLANCE_CHARS ? told : (endEarly(told) ?? entryName(plain))
  return ended ? { text: ended, isCut: false } : { text: cutAtJoint(told), isCut: true }
}
