/** UTF-16 units; with three bytes for a Vietnamese letter this stays below every file system's limit. */
const MAX_LENGTH = 56
/** Windows opens its devices under these names, whatever ending follows. */
const DEVICE_NAME = /^(?:con|prn|aux|nul|com\d|lpt\d)(?=\.|$)/i

/** The start of `text` up to a length, never between a letter and its marks or inside an emoji. */
function cutBetweenCharacters(text: string, maxLength: number): string {
  if (text.length <= maxLength) return text
  let end = 0
  for (const { index, segment } of new Intl.Segmenter('vi').segment(text)) {
    if (index + segment.length > maxLength) break
    end = index + segment.length
  }
  return text.slice(0, end)
}

/** A file name, without its ending, for a project, video or script with this title. */
export function fileNameFromTitle(title: string | null | undefined, fallback: string): string {
  const name = String(title || fallback)
    .normalize('NFC')
    .replace(/[<>:"/\\|?*\u0000-\u001f]+/g, ' ')
    .replace(/\s+/g, '_')
  return cutBetweenCharacters(name.replace(DEVICE_NAME, '_$&'), MAX_LENGTH) || fallback
}
