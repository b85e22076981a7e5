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

/** One text for all that a script is written from; it changes when the script is out of date. */
export function computeSourceSignature(inputs: ScriptInputs): string {
  return [
    inputs.sourceUrl.trim(),
    inputs.topicPrompt.trim(),
    inputs.inputSourceMode,
    flag(inputs.enrichRelatedMedia),
    inputs.commentaryStyle,
    inputs.targetLanguage || 'vi-VN',
    inputs.viralFormula || 'breaking_urgent',
    inputs.videoNarrationMode || 'full_commentary',
    flag(inputs.smartEditorialAuto !== false),
    inputs.targetDurationPreset,
    inputs.customDurationSec ?? 45,
    flag(inputs.autoCtaEnding),
  ].join('|')
}

/** Where the language stands in a signature, counted from its end: a topic may hold the separator too. */
const LANGUAGE_FROM_END = -7

/** The language in which the script of a signature was written; empty when there is none. */
export const languageOfSignature = (signature: string): string =>
  signature.split('|').at(LANGUAGE_FROM_END) ?? ''
