import { type HeadlineWord, joinHeadlineWords } from './headline-wrap.ts'

/** A part of a line that is drawn at once, in one colour. */
export interface LinePiece {
  text: string
  highlighted: boolean
  spaceBefore: boolean
}

const RIGHT_TO_LEFT_RE = /[\u0590-\u08FF\uFB1D-\uFDFF\uFE70-\uFEFF]/
const runsLeftToRight = (text: string): boolean => !RIGHT_TO_LEFT_RE.test(text)
/** Marks alone follow the line; letters and figures decide for themselves. */
const holdsLatinWord = (text: string): boolean => runsLeftToRight(text) && /[\p{L}\p{N}]/u.test(text)

const toPiece = (word: HeadlineWord): LinePiece => ({
  text: word.word,
  highlighted: word.highlighted,
  spaceBefore: !word.joinsPrevious,
})

/**
 * The words of a right-to-left line as they are placed, starting at its right end. Latin words and figures that
 * stand side by side keep their own order; those of one colour are one piece, in which the browser sets the marks.
 */
export function orderRightToLeftLine(words: readonly HeadlineWord[]): LinePiece[] {
  const pieces: LinePiece[] = []
  for (const word of words) {
    const last = pieces.at(-1)
    if (last && last.highlighted === word.highlighted && runsLeftToRight(last.text + word.word)) {
      last.text = joinHeadlineWords([{ word: last.text, highlighted: last.highlighted }, word])
    } else pieces.push(toPiece(word))
  }

  const runs: LinePiece[][] = []
  for (const piece of pieces) {
    const before = runs.at(-1)?.at(-1)
    if (before && holdsLatinWord(before.text) && holdsLatinWord(piece.text)) runs.at(-1)!.push(piece)
    else runs.push([piece])
  }
  return runs.flatMap(turnRun)
}

/** A run read from its other end; every gap stays between the same two pieces. */
function turnRun(run: LinePiece[]): LinePiece[] {
  const [before, ...between] = run.map(({ spaceBefore }) => spaceBefore)
  const gaps = [before!, ...between.reverse()]
  return run.toReversed().map((piece, index) => ({ ...piece, spaceBefore: gaps[index]! }))
}
