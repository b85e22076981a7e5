import type { Scene } from '../records/index.ts'

/** The words of a text in a script that puts blanks between them. */
export const splitWords = (text: string): string[] => text.split(/\s+/).filter(Boolean)

/** Whether a voice can say anything of a text; pointing hands and rows of dashes are silent. */
export const isSpeakable = (text: string): boolean => /[\p{L}\p{N}]/u.test(text)

const POST_TAGS = /(?:^|\s+)#[\p{L}\p{N}_]+(?:\s*#[\p{L}\p{N}_]+)+$|^#[\p{L}\p{N}_]+$/u

/** "#1" is a place in a list or the number of a model, no tag. */
const NUMBER_AT_END = /#\p{N}+$/u

/**
 * The lines of a text without "#camsanh #quatet" at their ends: that is there to be found, and nobody reads it out. Where
 * there is nothing else, they stay.
 */
export function withoutPostTags(lines: readonly string[]): string[] {
  const told = lines.flatMap((line) => {
    const text = NUMBER_AT_END.test(line) ? line : line.replace(POST_TAGS, '')
    return text === line || isSpeakable(text) ? text : []
  })
  return told.length > 0 ? told : [...lines]
}

/** Whether a scene has a narration of its own; a soundbite plays the sound of its clip. */
export function isNarrated(scene: Pick<Scene, 'isSoundbite' | 'ttsSpokenText'>): boolean {
  return !scene.isSoundbite && isSpeakable(scene.ttsSpokenText ?? '')
}
