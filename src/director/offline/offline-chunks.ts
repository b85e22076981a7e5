import { getCommentaryStyleById } from '../../shared/index.ts'
import { cannedTextsFor, withSubject } from '../canned/index.ts'
import { shareAmongScenes, type ToldText, tellSentence } from '../texts/scene-sentences.ts'

interface OfflineChunkInput {
  title: string
  /** The first scene speaks the title, else the first sentence. */
  speaksTitle: boolean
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
  /** The clips of a video source; each is shown. */
  clipCount: number
}

/** The narration of every scene, from the source's sentences and, where they end, canned ones. */
export function buildOfflineChunks(input: OfflineChunkInput): string[] {
  const { subject, sentences, styleId, language, sceneTarget } = input
  if (input.isVideo && sentences.length < 2)
    return buildOfflineVideoCommentaryChunks(styleId, subject, sceneTarget, language)

  const told = sentences.length === 0 ? { texts: [input.title], scenes: 1 } : tellSource(input)
  const chunks = told.texts.map(withoutLooseQuotes)
  const beats = buildOfflineArticleExpansionBeats(input.mode, styleId, subject, language)
  const { repeatedAt, repeatedAfterSource } = cannedTextsFor(language)
  // A long sentence fills several scenes: the film grows no longer.
  const wanted = chunks.length + sceneTarget - told.scenes
  for (let turn = 0; chunks.length < wanted; turn++) {
    const beat = beats[turn % beats.length]!
    // The last beat is an earlier one with a lead-in; nobody says the same twice running.
    if (chunks.at(-1)!.endsWith(startLowerCase(beat))) continue
    if (!chunks.includes(beat)) chunks.push(beat)
    else if (sentences.length === 0) chunks.push(repeatedAt(chunks.length + 1) + beat)
    else chunks.push(repeatedAfterSource + startLowerCase(beat))
  }
  return chunks
}

/** What the source says, behind the title or its own first sentence. */
function tellSource(input: OfflineChunkInput): ToldText {
  const { title, speaksTitle, sentences, sceneTarget, wordCap, clipCount } = input
  const lastWordCap = input.leavesRoomForCall ? Math.max(16, wordCap - 10) : wordCap
  const room = { scenes: sceneTarget, wordCap, lastWordCap }
  const opening = speaksTitle ? { texts: [title], scenes: 1 } : tellSentence(sentences[0]!, room)
  const { texts, scenes } = opening ?? { texts: [], scenes: 0 }
  const others = sentences.slice(1)
  const left = sceneTarget - scenes
  // The opening sentence mostly repeats the title; a short article can't do without it.
  const rest =
    speaksTitle && others.length < left ? sentences.filter((text) => !repeats(text, title)) : others
  const told = shareAmongScenes(rest, { ...room, scenes: left, fewest: clipCount - texts.length })
  return { texts: [...texts, ...told.texts], scenes: scenes + told.scenes }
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

function startLowerCase(sentence: string): string {
  return sentence.charAt(0).toLocaleLowerCase('vi-VN') + sentence.slice(1)
}
