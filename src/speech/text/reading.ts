/*
 * What all passes are made of: a way of writing something, and how it is said. A pass runs its readings one after
 * the other, each over the whole text.
 */

export interface Reading {
  /** Global; every repetition in it has an upper limit, so that long runs of digits or blanks stay quick. */
  find: RegExp
  /** The words for a match, or nothing when it only looks like one; such a match is skipped whole. */
  say(match: RegExpExecArray): string | undefined
}

const LETTERS =
  'a-zA-Z\\u00aa\\u00b5\\u00ba\\u00c0-\\u00d6\\u00d8-\\u00f6\\u00f8-\\u1fff\\u2c00-\\u2dff\\u3040-\\ud7ff'
const NUMBERS = '0-9\\u00b2\\u00b3\\u00b9\\u00bc-\\u00be\\u0660-\\u0669\\u2070-\\u2189'

/**
 * A pattern for Vietnamese texts, in any letter case unless the flags say otherwise. `\p{L}` and `\p{N}` stand for
 * plain ranges in it: the real classes take a millisecond to build, in each of some hundred patterns.
 */
export function textPattern(source: string, flags = 'iu'): RegExp {
  const classesOnly = source.replace(/(?<!\[[^\]]*)\\p\{[LN]\}/g, '[$&]')
  return new RegExp(classesOnly.replaceAll('\\p{L}', LETTERS).replaceAll('\\p{N}', NUMBERS), flags)
}

/** Stands before a word, a number or an underscore that nothing is glued to. */
export const WORD_START = '(?<![\\p{L}\\p{N}_])'
/** Stands after it. */
export const WORD_END = '(?![\\p{L}\\p{N}_])'
/** A few blanks or none. */
export const GAP = '\\s{0,3}'
export const BLANKS = '\\s{1,3}'

/** A reading from the source of its pattern; letter case counts only where `(?-i:…)` says so. */
export function reading(pattern: string, say: Reading['say']): Reading {
  return { find: textPattern(pattern, 'giu'), say }
}

/** The text with the words of every reading put in. */
export function readAloud(text: string, readings: readonly Reading[]): string {
  return readings.reduce(applyReading, text)
}

function applyReading(text: string, { find, say }: Reading): string {
  let spoken = ''
  let end = 0
  for (const match of text.matchAll(find)) {
    const words = say(match)
    if (words === undefined) continue
    spoken += text.slice(end, match.index) + words
    end = match.index + match[0].length
  }
  return end === 0 ? text : spoken + text.slice(end)
}

/** The last characters before a match. */
export function textBefore(match: RegExpExecArray, length: number): string {
  return match.input.slice(Math.max(0, match.index - length), match.index)
}

/** The first characters after a match. */
export function textAfter(match: RegExpExecArray, length: number): string {
  const end = match.index + match[0].length
  return match.input.slice(end, end + length)
}
