import { expect, test } from 'vitest'
import { chunkTextForOmniVoice } from './text-chunks.ts'

/** A sentence of so many characters, its end mark included. */
const sentence = (length: number, end = '.') => 'a'.repeat(length - 1) + end
const news = [60, 70, 50, 90, 40].map((length, index) => sentence(length, index === 1 ? '?' : '.')).join(' ')
const lengths = (text: string, maxChars?: number) =>
  chunkTextForOmniVoice(text, maxChars).map((chunk) => chunk.length)

test.each<[string, string, number, number[]]>([
  ['a full stop beats a later question mark; two pieces are balanced', news, 155, [60, 121, 131]],
  ['what fits stays whole', news, 360, [314]],
  ['nothing to speak', ' \r\n ', 320, []],
  ['one character too many and no place to cut', 'x'.repeat(321), 320, [320, 1]],
  [
    'a paragraph ends a piece before a later sentence does',
    `${sentence(150)}\r\n\r\n${news} ${news}`,
    320,
    [150, 314, 314],
  ],
  [
    'two pieces of like length rather than a long one and a crumb',
    `${sentence(150)} ${sentence(160)} ${sentence(10)}`,
    320,
    [150, 171],
  ],
  [
    'decimal numbers and short beginnings are no ends',
    `${sentence(40)} ${'b'.repeat(80)} 3.5${'c'.repeat(100)}`,
    200,
    [121, 103],
  ],
])('%s', (_name, text, maxChars, expected) => {
  expect(lengths(text, maxChars)).toEqual(expected)
})

test('no word is lost between the pieces', () => {
  const pieces = chunkTextForOmniVoice(`${news} ${news}, ${news}`, 155)
  expect(pieces.join(' ')).toBe(`${news} ${news}, ${news}`)
})
