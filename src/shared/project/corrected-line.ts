import type { Scene } from '../records/index.ts'
import { headlineFromLine } from '../text/headline.ts'
import { isSpeakable } from '../text/narration.ts'
import { splitSentences } from '../text/sentences.ts'
import { changeEach, patched } from '../values.ts'

/** What changes in a scene's headline when its line changes: one that was made from the line is made anew. */
export function headlineForLine(scene: Scene, line: string, language: string): Partial<Scene> {
  const { headlineFrom, displayHeadline, headlineWrittenFor = scene.ttsSpokenText } = scene
  if (!headlineFrom) return displayHeadline ? { headlineWrittenFor } : {}
  if (headlineFrom === 'before') return {}
  if (!isSpeakable(line)) return { displayHeadline: '' }
  return { displayHeadline: headlineFromLine(line, language) }
}

/** A card that stays changes with the scene before, one that comes back with the scene in which it stood first. */
export function keepCardTogether(before: readonly Scene[], after: Scene[]): Scene[] {
  const former = before.map(({ displayHeadline }) => displayHeadline)
  const cards: string[] = []
  return changeEach(after, (scene, place) => {
    const card = former[place]!
    const source = card === former[place - 1] ? place - 1 : former.indexOf(card)
    const own = scene.displayHeadline
    const displayHeadline = scene.headlineFrom === 'before' ? (cards[source] ?? own) : own
    cards.push(displayHeadline)
    return patched(scene, { displayHeadline })
  })
}

const FIGURES_RE = /\d+(?:[.,]\d+)*/g

/** The figures in a text, in their order. */
export const figuresIn = (text: string): string[] => text.match(FIGURES_RE) ?? []

/** The words of a text, whatever its figures say. */
export const wordingOf = (text: string): string => text.replace(FIGURES_RE, '0')

/** A title after the line that tells it was corrected: with its figures, when all other words are the same. */
export function titleForLine(title: string, line: string): string {
  const isCut = title.endsWith('…')
  const words = line.trim().split(/\s+/)
  const told = words.slice(0, isCut ? title.split(/\s+/).length : undefined).join(' ')
  const corrected = told.replace(/[.,;:]$/, '') + (isCut ? '…' : '')
  return wordingOf(corrected) === wordingOf(title) ? corrected : title
}

/** Figures with what they count; a score or a date is one figure. */
const AMOUNTS_RE = /\d+(?:[-–/]\d+)+|\d+(?:[.,]\d+)*\s*[\p{L}%]*/gu

const amountsIn = (text: string): string[] => text.match(AMOUNTS_RE) ?? []

const sentencesIn = (text: string): string[] => text.split('\n').flatMap(splitSentences)

/** A sentence as a corrected text has it: with other figures at most. */
function findCorrected(sentence: string, former: string[], present: string[]): string | undefined {
  if (present.includes(sentence)) return sentence
  const isCorrected = (one: string) => wordingOf(one) === wordingOf(sentence) && !former.includes(one)
  const corrected = present.filter(isCorrected)
  return corrected.length === 1 ? corrected[0] : undefined
}

/** The title of an article whose text was corrected: with the new amounts, when the text still tells each of its own. */
export function titleForText(title: string, before: string, now: string): string {
  const [former, present] = [sentencesIn(before), sentencesIn(now)]
  const amounts = former.flatMap((sentence) => {
    const told = amountsIn(findCorrected(sentence, former, present) ?? '')
    return amountsIn(sentence).map((amount, place) => ({ amount, now: told[place] }))
  })
  const corrections = amountsIn(title).map((own) => {
    const places = amounts.filter(({ amount }) => amount === own)
    return places.length === 0 ? [own] : [...new Set(places.flatMap((place) => place.now ?? []))]
  })
  if (corrections.some(({ length }) => length !== 1)) return title
  return title.replace(AMOUNTS_RE, () => corrections.shift()![0]!)
}

/** A figure that a worded headline still names, and its corrected line no longer. */
export function findOutdatedFigure(scene: Scene): string | undefined {
  const { displayHeadline, headlineWrittenFor = '', ttsSpokenText } = scene
  const [before, now] = [figuresIn(headlineWrittenFor), figuresIn(ttsSpokenText)]
  return figuresIn(displayHeadline).find((figure) => before.includes(figure) && !now.includes(figure))
}
