import { jsonrepair } from 'jsonrepair'

/** What the model answered. Nothing in it can be relied on. */
export type DirectorAnswer = Readonly<Record<string, unknown>>

const EMPTY_ANSWER = 'AI trả về câu trả lời trống'
const UNREADABLE_ANSWER = 'AI trả về câu trả lời không đọc được hoặc bị cắt giữa chừng'

/** A text without the code fence that models like to put around JSON. */
function stripJsonCodeFences(text: string): string {
  return text
    .trim()
    .replace(/^```(?:json)?\s*/i, '')
    .replace(/\s*```$/, '')
    .trim()
}

/**
 * The record in a model's text. Words around it are left out and small slips repaired. Of an answer that breaks
 * off, everything up to its last whole scene counts, so that no script ends in mid-sentence.
 */
export function parseDirectorJson(text: unknown): DirectorAnswer {
  const plain = stripJsonCodeFences(typeof text === 'string' ? text : '')
  if (plain === '') throw new Error(EMPTY_ANSWER)
  const record = plain.slice(Math.max(0, plain.indexOf('{')), plain.lastIndexOf('}') + 1)
  const answer = readRecord(() => plain) ?? readRecord(() => record) ?? readRecord(() => jsonrepair(record))
  if (!answer) throw new Error(UNREADABLE_ANSWER)
  return answer
}

/** Whether a model's text ends in the middle of a list; what stands in its texts doesn't count. */
export function breaksOff(text: unknown): boolean {
  const outside = String(text ?? '').replace(/"(?:[^"\\]|\\.)*"?/gs, '')
  return outside.split('[').length > outside.split(']').length
}

/** The record that a text stands for; prose and lists are none. */
function readRecord(textOf: () => string): DirectorAnswer | undefined {
  try {
    const value: unknown = JSON.parse(textOf(), (_name, inner) =>
      typeof inner === 'string' ? inner.normalize('NFC') : inner,
    )
    return isRecord(value) ? value : undefined
  } catch {
    // The next way of reading may succeed.
    return undefined
  }
}

/** Whether a value is a record with named fields. */
export function isRecord(value: unknown): value is DirectorAnswer {
  return value !== null && typeof value === 'object' && !Array.isArray(value)
}

/** A field's text without surrounding blanks; empty when it holds anything else. */
export function textIn(answer: DirectorAnswer | undefined, field: string): string {
  const value = answer?.[field]
  return typeof value === 'string' ? value.trim() : ''
}
