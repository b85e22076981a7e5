import type { StudioState } from '../store/index.ts'

/** The choices that decide what a script says. */
export type ScriptInputs = Pick<
  StudioState,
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
  Partial<Pick<StudioState, 'smartEditorialAuto' | 'customDurationSec'>>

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
