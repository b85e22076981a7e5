import type { Scene } from '../records/index.ts'
import { headlineFromLine } from '../text/headline.ts'
import { isSpeakable } from '../text/narration.ts'

/** What changes in a scene's headline when its line changes: one that was made from the line is made anew. */
export function headlineForLine(scene: Scene, line: string, language: string): Partial<Scene> {
  const { headlineFrom, displayHeadline, headlineWrittenFor = scene.ttsSpokenText } = scene
  if (!headlineFrom) return displayHeadline ? { headlineWrittenFor } : {}
  if (headlineFrom === 'before') return {}
  if (!isSpeakable(line)) return { displayHeadline: '' }
  return { displayHeadline: headlineFromLine(line, language) }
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

/** Figures with what they count. */
const AMOUNTS_RE = /\d+(?:[.,]\d+)*\s*[\p{L}%]*/gu

/** The title of an article whose text was corrected: it names the amount that took the place of its own there. */
export function titleForText(title: string, before: string, now: string): string {
  const [former, present] = [before, now].map((text) => [...new Set(text.match(AMOUNTS_RE))])
  return title.replace(AMOUNTS_RE, (amount) => {
    if (!former!.includes(amount) || present!.includes(amount)) return amount
    const corrected = present!.filter((one) => !former!.includes(one) && wordingOf(one) === wordingOf(amount))
    return corrected.length === 1 ? corrected[0]! : amount
  })
}

/** A figure that a worded headline still names, and its corrected line no longer. */
export function findOutdatedFigure(scene: Scene): string | undefined {
  const { displayHeadline, headlineWrittenFor = '', ttsSpokenText } = scene
  const [before, now] = [figuresIn(headlineWrittenFor), figuresIn(ttsSpokenText)]
  return figuresIn(displayHeadline).find((figure) => before.includes(figure) && !now.includes(figure))
}
