import { getCommentaryStyleById } from '../shared/index.ts'
import { cannedTextsFor, withSubject } from './canned/index.ts'
import { countWords } from './sentences.ts'
import { capWordsPreserveBoundary } from './word-cap.ts'

/** The narration of one scene. Canned sentences are short by themselves and never cut. */
interface Chunk {
  text: string
  isCanned?: boolean
}

export interface OfflineChunkInput {
  title: string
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
  const { wordCap, leavesRoomForCall } = input
  const chunks = chooseChunks(input)
  return chunks.map(({ text, isCanned }, index) => {
    const isLast = index === chunks.length - 1
    const cap = isLast && leavesRoomForCall ? Math.max(16, wordCap - 10) : wordCap
    return isCanned ? text : capWordsPreserveBoundary(text, cap)
  })
}

function chooseChunks(input: OfflineChunkInput): Chunk[] {
  const { title, sentences, styleId, language, sceneTarget } = input
  if (input.isVideo && sentences.length < 2)
    return buildOfflineVideoCommentaryChunks(styleId, title, sceneTarget, language).map(canned)

  const chunks: Chunk[] =
    sentences.length === 0
      ? [{ text: title }]
      : [{ text: sentences[0]! }, ...groupSentences(sentences.slice(1), sceneTarget - 1, input.wordCap)]
  const beats = buildOfflineArticleExpansionBeats(input.mode, styleId, title, language)
  const { repeatedAt, repeatedAfterSource } = cannedTextsFor(language)
  for (let turn = 0; chunks.length < sceneTarget; turn++) {
    const beat = beats[turn % beats.length]!
    const isRepeated = chunks.some((chunk) => chunk.text === beat)
    if (!isRepeated) chunks.push(canned(beat))
    else if (sentences.length === 0) chunks.push(canned(repeatedAt(chunks.length + 1) + beat))
    else chunks.push(canned(repeatedAfterSource + startLowerCase(beat)))
  }
  return chunks
}

/** Shares sentences among scenes; a scene takes as many of its share as the cap lets it say. */
function groupSentences(sentences: readonly string[], wishedSlots: number, wordCap: number): Chunk[] {
  const slots = Math.max(1, wishedSlots)
  const count = sentences.length
  if (count <= slots) return sentences.map((text) => ({ text }))
  return Array.from({ length: slots }, (_, slot) => {
    const start = Math.floor((slot * count) / slots)
    const end = Math.max(start + 1, Math.floor(((slot + 1) * count) / slots))
    let text = sentences[start]!
    for (const sentence of sentences.slice(start + 1, end)) {
      const longer = `${text} ${sentence}`
      if (countWords(longer) > wordCap) break
      text = longer
    }
    return { text }
  })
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
  const sentences = set.map((sentence) => withSubject(sentence, subject || texts.defaultSubject))
  return Array.from({ length: Math.max(1, count) }, (_, position) => {
    const sentence = sentences[position % sentences.length]!
    if (position < sentences.length) return sentence
    return `${texts.leads[position % texts.leads.length]} ${startLowerCase(sentence)}`
  })
}

/** Sentences that fill an article's or an offer's script when its own text is too short. */
export function buildOfflineArticleExpansionBeats(
  mode: unknown,
  styleId: string | undefined,
  subject: string | undefined,
  language = 'vi-VN',
): string[] {
  const texts = cannedTextsFor(language)
  const named = subject || texts.defaultBeatSubject
  if (mode === 'sales') return texts.salesBeats.map((sentence) => withSubject(sentence, named))
  return buildOfflineVideoCommentaryChunks(styleId, named, 8, language).slice(1)
}

const canned = (text: string): Chunk => ({ text, isCanned: true })

function startLowerCase(sentence: string): string {
  return sentence.charAt(0).toLocaleLowerCase('vi-VN') + sentence.slice(1)
}
