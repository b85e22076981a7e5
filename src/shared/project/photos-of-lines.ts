import { foldLower } from '../text/fold.ts'
import { mediaOfList } from './media-of-list.ts'

/** The words in a text or in the name of a file, without marks and numbers. */
const wordsOf = (text: string): Set<string> =>
  new Set((foldLower(text).match(/[a-z\d]+/g) ?? []).filter((word) => !/^\d+$/.test(word)))

/** The one photo whose name says what a line says: with two words at least, or with its only one; none for a tie. */
function photoNamedIn(line: string, names: readonly Set<string>[]): number {
  const said = wordsOf(line)
  const shared = names.map((name) => {
    const count = [...name].filter((word) => said.has(word)).length
    return count >= 2 || count === name.size ? count : 0
  })
  const most = Math.max(...shared)
  return most > 0 && shared.indexOf(most) === shared.lastIndexOf(most) ? shared.indexOf(most) : -1
}

/**
 * Which photo each line of a typed script shows, so that a product stands beside its own price. Photos whose names no
 * line says stand in their order between the others. Where no name is said at all, those of a list stand in its order;
 * nothing for other texts.
 */
export function photosOfLines(lines: readonly string[], fileNames: readonly string[]): number[] | undefined {
  const names = fileNames.map((name) => wordsOf(name.replace(/\.[a-z\d]+$/i, '')))
  const photos = lines.map((line) => photoNamedIn(line, names))
  if (!photos.some((photo) => photo >= 0)) return mediaOfList(lines, fileNames.length)
  let before = -1
  for (const photo of fileNames.keys()) {
    const named = photos.lastIndexOf(photo)
    const free = named < 0 ? photos.indexOf(-1, before + 1) : -1
    if (free >= 0) photos[free] = photo
    before = Math.max(named, free, before)
  }
  const last = photos.findLast((photo) => photo >= 0)!
  return photos.map((photo, line) =>
    photo >= 0 ? photo : (photos.slice(line).find((next) => next >= 0) ?? last),
  )
}
