import { clamp, type ElementOffset, type NewsVisualConfig, type StageRect } from '../../shared/index.ts'
import type { OverlayElementKey } from './records.ts'

/* How far she moved the texts of a template. The moves are stored by the names of the texts. */

type Moves = NewsVisualConfig['elementOffsets']
interface Way {
  dx: number
  dy: number
}

const HOME: ElementOffset = { dxPct: 0, dyPct: 0 }

/**
 * Headline and tag stand elsewhere in later scenes than in the opening, so there they are moved on their own: a card that
 * is drawn to the top would take the opening's headline along, over the badges.
 */
const hasTwoPlaces = (element: string): boolean => element === 'scene_headline' || element === 'breaking_tag'
const laterKey = (element: string): string => `body_${element}`

/** The name under which the move of an element is stored for the opening, or for later scenes. */
export const findMoveKey = (element: OverlayElementKey, isLater: boolean): string =>
  isLater && hasTwoPlaces(element) ? laterKey(element) : element

/** All names under which moves of an element are stored. */
export const moveKeysOf = (element: string): string[] => [element, laterKey(element)]

/** How far an element was moved. Former versions stored one move for all scenes, under the opening's name. */
export const findMove = (moves: Moves, element: string, moveKey: string): ElementOffset | undefined =>
  moves?.[moveKey] ?? moves?.[element]

/** The moves after a drag, or after a return to the template's place. Only what was taken hold of moves. */
export function changeMove(moves: Moves, element: string, moveKey: string, move?: ElementOffset): Moves {
  const later = laterKey(element)
  const { [moveKey]: _former, ...others } = {
    ...moves,
    ...(hasTwoPlaces(element) && { [later]: findMove(moves, element, later) ?? HOME }),
  }
  return move || moveKey === later ? { ...others, [moveKey]: move ?? HOME } : others
}

/** So much of a move, in pixels, that an element at its home place stays whole in the picture. */
export function keepInPicture(
  { dx, dy }: Way,
  home: StageRect,
  stage: { width: number; height: number },
): Way {
  const limit = (way: number, start: number, size: number, whole: number) =>
    Math.round(clamp(way, Math.min(0, -start), Math.max(0, whole - start - size)))
  return { dx: limit(dx, home.x, home.w, stage.width), dy: limit(dy, home.y, home.h, stage.height) }
}
