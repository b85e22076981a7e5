import type { Scene } from '../records/index.ts'

/** The words of a text in a script that puts blanks between them. */
export const splitWords = (text: string): string[] => text.split(/\s+/).filter(Boolean)

/** Whether a voice can say anything of a text; pointing hands and rows of dashes are silent. */
export const isSpeakable = (text: string): boolean => /[\p{L}\p{N}]/u.test(text)

const POST_TAGS = /(?:^|\s+)#[\p{L}\p{N}_]+(?:\s*#[\p{L}\p{N}_]+)+$|^#[\p{L}\p{N}_]+$/u

/** A line without "#camsanh #quatet" at its end: that is there to be found, and nobody reads it out. */
export const withoutPostTags = (line: string): string => line.replace(POST_TAGS, '')

/** Whether a scene has a narration of its own; a soundbite plays the sound of its clip. */
export function isNarrated(scene: Pick<Scene, 'isSoundbite' | 'ttsSpokenText'>): boolean {
  return !scene.isSoundbite && isSpeakable(scene.ttsSpokenText ?? '')
}
