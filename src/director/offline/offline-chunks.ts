import { getCommentaryStyleById } from '../../shared/index.ts'
import { cannedTextsFor, withSubject } from '../canned/index.ts'

interface CannedScript {
  title: string
  /** What canned sentences are about; empty when the request names nothing. */
  subject: string
  mode: unknown
  styleId: string | undefined
  language: string
  sceneCount: number
}

/** The narration of an article or offer that has nothing but a title. */
export function buildOfflineTitleChunks(script: CannedScript): string[] {
  const { title, subject, mode, styleId, language, sceneCount } = script
  const beats = buildOfflineArticleExpansionBeats(mode, styleId, subject, language)
  const chunks = [title]
  for (let turn = 0; chunks.length < sceneCount; turn++) {
    const beat = beats[turn % beats.length]!
    // The last beat is an earlier one with a lead-in; nobody says the same twice running.
    if (chunks.at(-1)!.endsWith(startLowerCase(beat))) continue
    chunks.push(chunks.includes(beat) ? cannedTextsFor(language).repeatedAt(chunks.length + 1) + beat : beat)
  }
  return chunks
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

/** Sentences that fill an article's or an offer's script when it has no text of its own. */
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
