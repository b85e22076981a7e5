import { type Reading, readAloud, reading, textAfter } from '../reading.ts'

/** The longer suffixes first: ".com.vn" is one. */
const SUFFIXES: readonly (readonly [string, string])[] = [
  ['io.vn', 'chấm ai ô chấm vi en'],
  ['com.vn', 'chấm com chấm vi en'],
  ['com', 'chấm com'],
  ['vn', 'chấm vi en'],
  ['net', 'chấm nét'],
  ['io', 'chấm ai ô'],
]
const DOT = '\\s{0,3}\\.\\s{0,3}'

const SUFFIX_READINGS: readonly Reading[] = SUFFIXES.map(([suffix, spoken]) =>
  reading(`(?<=[\\p{L}\\d_-])${DOT}${suffix.replace('.', DOT)}(?![a-z\\d_])/?`, (match) => {
    // "… tăng. VN-Index …" ends a sentence.
    if (/^\.\s+\p{Lu}/u.test(match[0])) return undefined
    return ` ${spoken}${/^[\p{L}\p{N}]/u.test(textAfter(match, 2)) ? ' ' : ''}`
  }),
)

/** The text with its web addresses as a person gives them: no "https", and a spoken ending. */
export function readWebAddresses(text: string): string {
  const named = text.replace(/https?:\/\/(?:www\.)?/gi, '').replace(/(?<![a-z\d_])www\./gi, '')
  return readAloud(named.replace(/(?<=[a-z\d])@(?=[a-z\d])/gi, ' a còng '), SUFFIX_READINGS)
}
