/**
 * What the director says and shows without a model. Nobody has seen the pictures that these sentences are
 * spoken over, so they claim nothing: no fact, figure, danger, crime, expert, popularity or deadline. They
 * are never cut, so they stay short. None begins with a name, because a re-used one starts in lower case.
 */
export interface CannedTexts {
  /** Six sentences for each style; the first names the subject behind a colon. */
  commentary: ReadonlyMap<string, readonly string[]>
  /** One line for each style that leads into a clip. */
  hookLines: ReadonlyMap<string, string>
  /** Introduce a re-used sentence: the first and third its odd ones, the others its even ones. */
  leads: readonly string[]
  /** For offers; the first names the subject. */
  salesBeats: readonly string[]
  /** Stands before a sentence that comes back in an article. */
  repeatedAt: (position: number) => string

  newsTitle: string
  salesTitle: string
  sourceLabel: string
  dateBadge: string
  buyNowLabel: string
  commentaryPrefix: string
  /** Spoken when the model left a scene without any text. */
  missingLine: string
}

/** Where a canned sentence names its subject. */
export const SUBJECT = '{subject}'
