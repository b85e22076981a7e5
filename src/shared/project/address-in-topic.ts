import { isWebAddress } from '../catalog/news-source-lookups.ts'

/** Ends a sentence, not an address. */
const CLOSING_MARKS = /[.,;:!?…]$/
const OPENING: Readonly<Record<string, string>> = { ')': '(', ']': '[', '}': '{' }

const count = (text: string, character: string): number => text.split(character).length - 1

/** The address without the punctuation of the sentence around it. */
function trimAddress(found: string): string {
  const last = found.at(-1) ?? ''
  const opening = OPENING[last]
  const isStray = opening !== undefined && count(found, last) > count(found, opening)
  return isStray || CLOSING_MARKS.test(found) ? trimAddress(found.slice(0, -1)) : found
}

/** The first web address of a text, and the text without it; null when there is none. */
export function splitAddressFromTopic(topic: string): { address: string; topic: string } | null {
  const found = /https?:\/\/[^\s"'<>]+/i.exec(topic)
  if (!found) return null
  const before = topic.slice(0, found.index).replace(/[([{]$/, '')
  const after = topic.slice(found.index + found[0].length)
  const rest = `${before} ${after}`.replace(/\s+/g, ' ').trim()
  return { address: trimAddress(found[0]), topic: rest }
}

/** The lines of a pasted text, each with one address at the most. */
export const linesOfPaste = (text: string): string[] =>
  text
    .replace(/(https?:\/\/\S+)(?=\s.*https?:\/\/)/gi, '$1\n')
    .split(/\r?\n/)
    .map((line) => line.trim())
    .filter(Boolean)

/** The address of a pasted line, and the words with which an app shares it; null when there is none. */
export function readPastedLine(line: string): { address: string; words: string } | null {
  if (isWebAddress(line) && !/\s/.test(line)) return { address: line, words: '' }
  const found = splitAddressFromTopic(line)
  return found && { address: found.address, words: found.topic.replace(/\s*[:|>–—-]+$/, '').normalize('NFC') }
}
