/*
 * Full stops that only shorten a word: "Công an TP. Hồ Chí Minh", "PGS. TS. Trần Văn Nam", "J. Biden". Behind
 * these neither a sentence nor a line of subtitles ends.
 */

const SHORTENED = new Set(
  'v TP Tp tp TX Tx TT Tt GS PGS TS ThS BS BSCK LS KS CN NSND NSƯT Mr Mrs Ms Dr Prof St'.split(' '),
)
/** Quận and phường, which a name or a number follows. */
const PLACES = new Set(['Q', 'P'])
/** Behind these a single letter is a label: "quý I.", "vitamin C.", "bảng A.". */
const BEFORE_LABELS = new Set(
  (
    'quý loại nhóm khu hạng vitamin kỳ kỷ tập phần chương vòng đoạn cấp điểm lớp chữ bảng khối gan cúm tuýp ' +
    'type group class tòa block phòng cổng dãy hàng số mục điều phụ án'
  ).split(' '),
)
const LAST_WORDS = /(?:([\p{L}\p{N}]+)\s+)?(?:[\p{L}\p{N}]+\.)*([\p{L}\p{N}]+)\.$/u
/** Longer words are none of these. */
const SEEN_CHARS = 30

/** Whether the full stop at the end of a text only shortens its last word, with this text behind it. */
export function endsShortened(text: string, next: string): boolean {
  const [, before = '', word = ''] = LAST_WORDS.exec(text.slice(-SEEN_CHARS)) ?? []
  if (SHORTENED.has(word)) return true
  if (BEFORE_LABELS.has(before.toLocaleLowerCase('vi-VN'))) return false
  if (PLACES.has(word)) return /^[\p{Lu}\d]/u.test(next)
  // Letters with Vietnamese marks are words: "nước Ý."
  return /^[A-Z]$/.test(word) && /^\p{L}/u.test(next)
}
