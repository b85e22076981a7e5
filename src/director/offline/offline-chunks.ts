import { getCommentaryStyleById } from '../../shared/index.ts'
import { cannedTextsFor, withSubject } from '../canned/index.ts'
import { partSentence, shareAmongScenes } from '../texts/scene-sentences.ts'
import { capWordsPreserveBoundary } from '../texts/word-cap.ts'

/** The narration of one scene. Canned sentences are short by themselves and never cut. */
interface Chunk {
  text: string
  isCanned?: boolean
}

interface OfflineChunkInput {
  title: string
  /** What canned sentences are about; empty when the request names nothing. */
  subject: string
  sentences: readonly string[]
  isVideo: boolean
  mode: unknown
  styleId: string | undefined
  language: string
  sceneTarget: number
  wordCap: number
  /** A call to action follows the last chunk. */
  leavesRoomForCall: boolean
}

/** The narration of every scene, from the source's sentences and, where they end, canned ones. */
export function buildOfflineChunks(input: OfflineChunkInput): string[] {
  const chunks = chooseChunks(input)
  return chunks.map(({ text, isCanned }, index) => {
    const cap = index === chunks.length - 1 ? lastWordCap(input) : input.wordCap
    return isCanned ? text : withoutLooseQuotes(capWordsPreserveBoundary(text, cap))
  })
}

function lastWordCap({ wordCap, leavesRoomForCall }: OfflineChunkInput): number {
  return leavesRoomForCall ? Math.max(16, wordCap - 10) : wordCap
}

function chooseChunks(input: OfflineChunkInput): Chunk[] {
  const { title, subject, sentences, styleId, language, sceneTarget } = input
  if (input.isVideo && sentences.length < 2)
    return buildOfflineVideoCommentaryChunks(styleId, subject, sceneTarget, language).map(canned)

  const chunks: Chunk[] = sentences.length === 0 ? [{ text: title }] : sourceChunks(input)
  const beats = buildOfflineArticleExpansionBeats(input.mode, styleId, subject, language)
  const { repeatedAt, repeatedAfterSource } = cannedTextsFor(language)
  for (let turn = 0; chunks.length < sceneTarget; turn++) {
    const beat = beats[turn % beats.length]!
    // The last beat is an earlier one with a lead-in; nobody says the same twice running.
    if (chunks.at(-1)!.text.endsWith(startLowerCase(beat))) continue
    const isRepeated = chunks.some((chunk) => chunk.text === beat)
    if (!isRepeated) chunks.push(canned(beat))
    else if (sentences.length === 0) chunks.push(canned(repeatedAt(chunks.length + 1) + beat))
    else chunks.push(canned(repeatedAfterSource + startLowerCase(beat)))
  }
  return chunks
}

/** What the source says; an article's first scene speaks its title. */
function sourceChunks(input: OfflineChunkInput): Chunk[] {
  const { title, sentences, isVideo, sceneTarget, wordCap } = input
  const opening = isVideo ? partSentence(sentences[0]!, wordCap).slice(0, sceneTarget - 1) : [title]
  const scenes = sceneTarget - opening.length
  const others = sentences.slice(1)
  // The opening sentence mostly repeats the title; a short article can't do without it.
  const rest = isVideo || others.length >= scenes ? others : sentences.filter((text) => !repeats(text, title))
  const told = shareAmongScenes(rest, scenes, wordCap, lastWordCap(input))
  return [...opening, ...told].map((text) => ({ text }))
}

function repeats(sentence: string, title: string): boolean {
  const [said, named] = [sentence, title].map((text) =>
    text.replace(/[.!?…]+$/, '').toLocaleLowerCase('vi-VN'),
  )
  return named!.includes(said!) || (said!.startsWith(named!) && said!.length < 2 * named!.length)
}

/** A quotation that runs over several scenes has its marks in different ones; alone they look like slips. */
function withoutLooseQuotes(text: string): string {
  const countOf = (mark: string) => text.split(mark).length - 1
  return countOf('"') % 2 === 1 || countOf('“') !== countOf('”') ? text.replace(/["“”]/g, '') : text
}

/** So many sentences in a style's tone that fit any pictures; the first names the subject. */
export function buildOfflineVideoCommentaryChunks(
  styleId: string | undefined,
  subject: string | undefined,
  count = 5,
  language = 'vi-VN',
): string[] {
  const texts = cannedTextsFor(language)
  const set = texts.commentary.get(getCommentaryStyleById(styleId).id) ?? texts.commentary.get('news')!
  const sentences = set.map((sentence) => withSubject(sentence, subject))
  return Array.from({ length: Math.max(1, count) }, (_, position) => {
    const sentence = sentences[position % sentences.length]!
    if (position < sentences.length) return sentence
    return `${texts.leads[position % texts.leads.length]} ${startLowerCase(sentence)}`
  })
}

/** Sentences that fill an article's or an offer's script when its own text is too short. */
function buildOfflineArticleExpansionBeats(
  mode: unknown,
  styleId: string | undefined,
  subject: string | undefined,
  language = 'vi-VN',
): string[] {
  if (mode === 'sales')
    return cannedTextsFor(language).salesBeats.map((sentence) => withSubject(sentence, subject))
  return buildOfflineVideoCommentaryChunks(styleId, subject, 8, language).slice(1)
}

const canned = (text: string): Chunk => ({ text, isCanned: true })

function startLowerCase(sentence: string): string {
  return sentence.charAt(0).toLocaleLowerCase('vi-VN') + sentence.slice(1)
}
