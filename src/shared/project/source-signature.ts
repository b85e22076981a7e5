import type { Project } from '../records/index.ts'

/** The choices that decide what a script says. */
export type ScriptInputs = Pick<
  Project,
  | 'sourceUrl'
  | 'topicPrompt'
  | 'inputSourceMode'
  | 'enrichRelatedMedia'
  | 'commentaryStyle'
  | 'targetLanguage'
  | 'viralFormula'
  | 'videoNarrationMode'
  | 'targetDurationPreset'
  | 'autoCtaEnding'
> &
  Partial<Pick<Project, 'smartEditorialAuto' | 'customDurationSec'>>

const flag = (isOn: boolean): string => (isOn ? '1' : '0')

/** Each input as it stands in a signature. Stored ones are compared with it: new inputs would make every script old. */
const INPUTS: readonly [keyof ScriptInputs, (inputs: ScriptInputs) => string | number][] = [
  ['sourceUrl', ({ sourceUrl }) => sourceUrl.trim()],
  ['topicPrompt', ({ topicPrompt }) => topicPrompt.trim()],
  ['inputSourceMode', ({ inputSourceMode }) => inputSourceMode],
  ['enrichRelatedMedia', ({ enrichRelatedMedia }) => flag(enrichRelatedMedia)],
  ['commentaryStyle', ({ commentaryStyle }) => commentaryStyle],
  ['targetLanguage', ({ targetLanguage }) => targetLanguage || 'vi-VN'],
  ['viralFormula', ({ viralFormula }) => viralFormula || 'breaking_urgent'],
  ['videoNarrationMode', ({ videoNarrationMode }) => videoNarrationMode || 'full_commentary'],
  ['smartEditorialAuto', ({ smartEditorialAuto }) => flag(smartEditorialAuto !== false)],
  ['targetDurationPreset', ({ targetDurationPreset }) => targetDurationPreset],
  ['customDurationSec', ({ customDurationSec = 45 }) => customDurationSec],
  ['autoCtaEnding', ({ autoCtaEnding }) => flag(autoCtaEnding)],
]

/** One text for all that a script is written from; it changes when the script is out of date. */
export const computeSourceSignature = (inputs: ScriptInputs): string =>
  INPUTS.map(([, read]) => read(inputs)).join('|')

/** Where the text of a signature ends, counted from its end: it may hold the separator too. */
const TEXT_FROM_END = INPUTS.findIndex(([name]) => name === 'topicPrompt') + 1 - INPUTS.length

/** The text from which a script of this address was written; nothing when its signature names another address. */
export function textOfSignature(signature: string, sourceUrl: string): string | undefined {
  const address = `${sourceUrl.trim()}|`
  if (!signature.startsWith(address)) return undefined
  return signature.slice(address.length).split('|').slice(0, TEXT_FROM_END).join('|')
}

/** Where the language stands in a signature, counted from its end: a topic may hold the separator too. */
const LANGUAGE_FROM_END = INPUTS.findIndex(([name]) => name === 'targetLanguage') - INPUTS.length

/** The language in which the script of a signature was written; empty when there is none. */
export const languageOfSignature = (signature: string): string =>
  signature.split('|').at(LANGUAGE_FROM_END) ?? ''
