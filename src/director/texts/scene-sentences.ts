import { countWords } from '../../shared/index.ts'

/** A sentence may go on in the next scene before these. */
const GOES_ON_BEFORE =
  /^(?:nhưng|vì|khiến|trong khi|sau khi|but|because|while)(?![\p{L}\p{N}])(?! (?:vậy|thế)(?![\p{L}\p{N}]))/iu
/** What somebody says follows: "ông Vinh cho biết,", "bà Hoa kể,". */
const SAYS = /^(?:nói|kể|biết|hay|rằng|định|sẻ|thêm|said),$/u
/** "nửa tiếng sau khi mặt trời lên" is one thought. */
const TIME_SPANS: ReadonlySet<string> = new Set('giây phút giờ tiếng ngày tuần tháng năm ngay'.split(' '))
/** What follows a comma in addresses and lists of names, or behind what was said of a person in between. */
const GOES_ON_LIST = new RegExp(
  `^(?:\\p{Lu}|(?:phường|quận|huyện|xã|tỉnh|thành phố|thị xã|thị trấn|đường|ấp|thôn|nói|kể|cho biết|cho hay|cho rằng|` +
    'chia sẻ|khẳng định|nhận định|vốn|là|đã|đang|sẽ|bị|được|có|cũng|không|phải)(?![\\p{L}\\p{N}]))',
  'u',
)
/** "Theo công an tỉnh," and "Sau khi mưa tạnh," only lead to what is said. */
const LEADS_IN =
  /^(?:theo|qua|trải|khi|sau|trước|trong|nếu|vì|do|để|dù|tuy|mặc|nhằm|với|tại|từ|ngay|according|when|after|before|if|because)(?![\p{L}\p{N}])/iu
/** Fewer words make no scene of their own. */
const LEAST_WORDS = 5
/** A part that ends at a comma is spoken like a sentence of its own, so it has to say something. */
const LEAST_WORDS_AT_COMMA = 10
/** Few scenes are as long as the longest may be. */
const USUAL_SHARE_OF_CAP = 0.85
const LEAST_WORDS_LEADING_IN = 11
/** What a voice says in the longest scene that is planned for, 12 s. */
const MOST_WORDS = 40

/** The scenes that are left for a text. */
export interface SceneRoom {
  scenes: number
  wordCap: number
  /** Of the last scene: a call to action may follow there. */
  lastWordCap: number
  /** So many narrations must come out of it, because each shows a clip of its own. */
  fewest?: number
}

export interface ToldText {
  /** The narration of each scene. */
  texts: string[]
  /** How many of the planned scenes they take: a long sentence in one scene fills several. */
  scenes: number
}

interface Breath {
  /** The number of words before it. */
  end: number
  /** A comma may part what belongs together; a word that joins two clauses does not. */
  isComma: boolean
}

/** The places where a sentence may go on in another scene. */
function breathsOf(words: readonly string[]): Breath[] {
  const commas = words.flatMap((word, index) => (word.endsWith(',') ? [index + 1] : []))
  const clauses = new Set(
    commas.filter((end, place) => {
      // Few words between two commas belong to a list or an address.
      const isInList = end - (commas[place - 1] ?? 0) < 4 || (commas[place + 1] ?? words.length) - end < 3
      const next = words.slice(end, end + 2).join(' ')
      return !isInList && !GOES_ON_LIST.test(next) && !SAYS.test(words[end - 1]!)
    }),
  )
  const places = words.flatMap((word, index): Breath[] => {
    const end = index + 1
    const next = words.slice(end, end + 2).join(' ')
    const joins = word.endsWith(';') || (GOES_ON_BEFORE.test(next) && !TIME_SPANS.has(word))
    const least = joins ? LEAST_WORDS : LEAST_WORDS_AT_COMMA
    const isPlace = (joins || clauses.has(end)) && end >= least && end <= words.length - least
    return isPlace ? [{ end, isComma: !joins }] : []
  })
  const [first] = places
  const onlyLeadsIn = first?.isComma && first.end < LEAST_WORDS_LEADING_IN && LEADS_IN.test(words[0]!)
  return onlyLeadsIn ? places.slice(1) : places
}

/**
 * A sentence in the fewest parts of at most so many words, as even as its places to breathe allow; whole when there
 * are too few of them. No word is lost.
 */
export function partSentence(sentence: string, mostWords: number): string[] {
  const words = sentence.split(/\s+/)
  if (words.length <= mostWords) return [sentence]
  const breaths = breathsOf(words)
  const places = [0, ...breaths.map(({ end }) => end), words.length]
  /** For each place the best way there: its cost and the place before it. */
  const ways: ({ cost: number; from: number } | undefined)[] = [{ cost: 0, from: 0 }]
  for (let to = 1; to < places.length; to++)
    for (let from = to - 1; from >= 0; from--) {
      const length = places[to]! - places[from]!
      if (length > mostWords) break
      const before = ways[from]
      if (length < LEAST_WORDS || !before) continue
      const atComma = breaths[to - 1]?.isComma ? mostWords ** 2 / 4 : 0
      const cost = before.cost + mostWords ** 2 + length ** 2 + atComma
      const known = ways[to]
      if (!known || cost < known.cost) ways[to] = { cost, from }
    }
  if (!ways[places.length - 1]) return [sentence]
  const parts: string[] = []
  for (let to = places.length - 1; to > 0; to = ways[to]!.from) {
    const part = words.slice(places[ways[to]!.from]!, places[to]!).join(' ')
    parts.unshift(parts.length === 0 ? part : `${part.replace(/[\s.,;:–—-]+$/, '')}…`)
  }
  return parts
}

/** A sentence that ends early, at the last place where it still says something; nothing when it has none. */
export function endSentenceEarly(sentence: string, mostWords: number): string | undefined {
  const words = sentence.split(/\s+/)
  if (words.length <= mostWords) return sentence
  const places = breathsOf(words).slice(LEADS_IN.test(sentence) ? 1 : 0)
  const end = places.findLast((place) => place.end <= mostWords)?.end
  if (end === undefined) return undefined
  return `${words
    .slice(0, end)
    .join(' ')
    .replace(/[\s,;:–—-]+$/, '')}.`
}

/** A sentence told to its end in the scenes that are left; nothing when it would be broken off. */
export function tellSentence(sentence: string, room: SceneRoom): ToldText | undefined {
  const { scenes, wordCap, lastWordCap } = room
  for (const limit of [scenes === 1 ? lastWordCap : wordCap, MOST_WORDS]) {
    const texts = partSentence(sentence, limit)
    const lengths = texts.map(countWords)
    if (lengths.some((length) => length > limit)) continue
    const fills = lengths.map((length) =>
      length <= wordCap ? 1 : Math.ceil(length / (wordCap * USUAL_SHARE_OF_CAP)),
    )
    const filled = fills.reduce((sum, count) => sum + count, 0)
    const fitsLast = lengths.at(-1)! <= (fills.at(-1)! - 1) * wordCap + lastWordCap
    if (filled < scenes || (filled === scenes && fitsLast)) return { texts, scenes: filled }
  }
  return undefined
}

/**
 * Shares a text's sentences among scenes, evenly over its whole length; a scene takes as many of its share as fit.
 * A sentence is begun only where it can be finished.
 */
export function shareAmongScenes(sentences: readonly string[], room: SceneRoom): ToldText {
  const { wordCap, lastWordCap, fewest = 0 } = room
  const told: ToldText = { texts: [], scenes: 0 }
  const shareStart = (scene: number) => Math.floor((scene * sentences.length) / room.scenes)
  for (let next = 0; told.scenes < room.scenes && next < sentences.length; ) {
    const scenes = room.scenes - told.scenes
    const cap = scenes === 1 ? lastWordCap : wordCap
    const first = Math.max(next, shareStart(told.scenes))
    const end = Math.max(first + 1, shareStart(told.scenes + 1))
    const share = [...range(first, end), ...range(next, first)]
    const tell = (index: number) => tellSentence(sentences[index]!, { ...room, scenes })
    let chosen = share.find(tell)
    let found = chosen === undefined ? undefined : tell(chosen)
    if (!found || chosen === undefined) {
      if (end < sentences.length) {
        next = end
        continue
      }
      // A last sentence that is a little too long makes its scene longer; for others the film ends before them.
      const lengths = sentences.slice(next).map(countWords)
      const shortest = Math.min(...lengths)
      if (shortest > wordCap * 1.3 && told.texts.length > Math.max(0, fewest - 1)) {
        told.scenes = room.scenes
        break
      }
      chosen = next + lengths.indexOf(shortest)
      found = { texts: [sentences[chosen]!], scenes }
    }
    next = chosen + 1
    let { texts } = found
    if (texts.length === 1) {
      let text = texts[0]!
      for (; next < end && countWords(`${text} ${sentences[next]}`) <= cap; next++)
        text += ` ${sentences[next]}`
      texts = [text]
    }
    told.texts.push(...texts)
    const leftForClips = scenes - Math.max(0, fewest - told.texts.length)
    told.scenes += Math.max(texts.length, Math.min(found.scenes, leftForClips))
  }
  return told
}

const range = (from: number, to: number) =>
  Array.from({ length: Math.max(0, to - from) }, (_, index) => from + index)
