import { type Reading, readAloud, reading, textAfter } from '../reading.ts'
import { WORDS } from '../word-list.ts'

/** The longer suffixes first: ".com.vn" is one. */
const SUFFIXES: readonly (readonly [string, string])[] = [
  ['io.vn', 'chấm ai ô chấm vi en'],
  ['com.vn', 'chấm com chấm vi en'],
  ['gov.vn', 'chấm gov chấm vi en'],
  ['edu.vn', 'chấm edu chấm vi en'],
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

/** The other dots of "dichvucong.hanoi.gov.vn" and "tuyendung.abc@gmail.com" */
const INNER_DOT = reading(
  '(?<=[a-z\\d])\\.(?=(?:[a-z\\d-]{1,30}\\.){0,3}[a-z\\d-]{1,30}(?: a còng [a-z\\d-]{1,30})? chấm (?:com|gov|edu|vi en|nét|ai ô))',
  () => ` ${WORDS.dot} `,
)

/** The text with its web addresses as a person gives them: no "https", and a spoken ending. */
export function readWebAddresses(text: string): string {
  const named = text.replace(/https?:\/\/(?:www\.)?/gi, '').replace(/(?<![a-z\d_])www\./gi, '')
  return readAloud(named.replace(/(?<=[a-z\d])@(?=[a-z\d])/gi, ' a còng '), [...SUFFIX_READINGS, INNER_DOT])
}
