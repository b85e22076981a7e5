import { countWords, splitSentences } from '../../shared/index.ts'
import { withoutMark } from '../texts/headline-text.ts'
import { namesSpeaker } from './speakers.ts'

/*
 * An interview is told in the words of the one who answers. One voice reads the film: with the questions in it nobody
 * could tell who speaks.
 */

const ASKS_RE = /^(?:- |PV(?!\p{L})[^:]{0,20}:)|(?<!\p{L})(?:[Tt]hưa|(?:[Ôô]ng|[Bb]à)(?! \p{Lu}))(?!\p{L})/u
const LABEL_RE = /^((?:\p{Lu}[\p{L}.]*\s?){1,5}):\s*/u
const THANKS_RE = /^(?:xin )?(?:trân trọng )?cảm ơn .{2,40}!$/iu
/** "Có.", "Không ạ.": only with its question does such a beginning say something. */
const MOST_WORDS_OF_YES = 3

const asks = (line = '') => /[?？]["”]?$/.test(line) && ASKS_RE.test(line)

/** Whether a paragraph speaks of somebody whom the introduction names, as only the reporter does. */
function speaksOf(line: string, introduction: string): boolean {
  const names = introduction.match(/\p{Lu}\p{Ll}+(?: \p{Lu}\p{Ll}+)+/gu) ?? []
  return /(?<!\p{L})(?:ông|bà|anh|chị|cô) \p{Lu}/u.test(line) || names.some((name) => line.includes(name))
}

function quote(answer: string): string[] {
  const sentences = splitSentences(answer.replace(/["“”]/g, ''))
  const isYes = countWords(sentences[0] ?? '') <= MOST_WORDS_OF_YES
  const told = sentences.slice(isYes ? 1 : 0).join(' ')
  return told === '' ? [] : [`"${told}"`]
}

/** The lines of an article; of an interview the answers alone, as quotes. */
export function withoutQuestions(lines: readonly string[]): readonly string[] {
  const first = lines.findIndex(asks)
  const answered = lines.filter((line, index) => asks(line) && lines[index + 1] && !asks(lines[index + 1]))
  const introduction = lines.slice(0, first)
  const lastSaid = splitSentences(introduction.at(-1) ?? '').slice(-2)
  const label = LABEL_RE.exec(lines[first + 1] ?? '')?.[0]
  if (answered.length < 2 || !(label || namesSpeaker(lastSaid.join(' ')))) return lines
  const last = lines.findLastIndex(asks)
  const told = [...introduction]
  for (const [place, line] of lines.entries()) {
    if (place < first || asks(line) || THANKS_RE.test(line)) continue
    const isReport = place > last + 1 && !line.startsWith('- ') && speaksOf(line, introduction.join(' '))
    if (isReport) return [...told, ...lines.slice(place)]
    const isLabelled = label !== undefined && line.startsWith(label)
    const answer = quote(withoutMark(isLabelled ? line.slice(label.length) : line))
    const isFirst = isLabelled && told.length === introduction.length
    told.push(...(isFirst ? answer.map((text) => label + text) : answer))
  }
  return told
}
