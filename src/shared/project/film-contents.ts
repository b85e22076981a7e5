import type { Scene } from '../records/index.ts'

const SHOWN_FIELDS = [
  'displayHeadline',
  'ttsSpokenText',
  'mediaPath',
  'secondaryMediaPath',
] as const satisfies (keyof Scene)[]

/**
 * The lines, headlines and pictures of a film as one short text, so that an item knows whether its film still shows
 * what its scenes do.
 */
export function filmContentsOf(scenes: readonly Scene[]): string {
  const text = JSON.stringify(scenes.map((scene) => SHOWN_FIELDS.map((field) => scene[field] || '')))
  // Two halves of 32 bits each, so that no two versions of a script ever look alike.
  let [first, second] = [0x9e3779b9, 0x85ebca6b]
  for (let place = 0; place < text.length; place += 1) {
    const letter = text.charCodeAt(place)
    first = Math.imul(first ^ letter, 2654435761)
    second = Math.imul(second ^ letter, 1597334677)
  }
  return [first, second].map((half) => (half >>> 0).toString(36)).join('-')
}
