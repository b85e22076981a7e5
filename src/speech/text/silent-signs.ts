/*
 * Signs that decorate a text and that no newsreader says: engines read "lửa", "dấu thăng" and "dấu sao" for them.
 * Headlines and subtitles keep theirs.
 */

const PICTOGRAPHS =
  /(?:[\p{Extended_Pictographic}\p{Regional_Indicator}\p{Emoji_Modifier}][\u200d\ufe0e\ufe0f\u20e3\u{e0020}-\u{e007f}]*)+/gu
/** "✅ Da thật ✅ Bảo hành 2 năm": a pause stands between what they list, but not in "Tôi ❤️ Huế". */
const LISTING_PICTOGRAPHS =
  /(?<=[\p{L}\p{N}%)])\s*(?:(?!\p{Regional_Indicator}|❤)(?:\p{Emoji_Presentation}|(?!\p{Emoji_Presentation})\p{Extended_Pictographic}\ufe0f)[\u200d\ufe0f]*\s*)+(?=\p{Lu}[\p{Ll} ])/gu
/** "5⭐", "4.8 ⭐ từ 500 khách"; "Mua 2 ⭐ Tặng 1" lists. */
const STARS =
  /(?<=(?<![\d.,])[1-7]|(?<!\d)[1-4][.,]\d)(?:\s(?!\S+\s?\p{Lu}))?(?:⭐\ufe0f?|★)(?!\s?[⭐★\d/])/gu
/** What is left of "1️⃣" behind its digit. */
const KEYCAP = /(?<=\d)\ufe0f?\u20e3/gu
/** Between two prices it says something. */
const ARROW = /(?<=\d[\p{L}₫]{0,4}\s?)➡\ufe0f?(?=\s?\d)/gu
const LOOSE_MARKS = /[\ufe0e\ufe0f\u20e3]/gu
const HASHTAG = /(?<![\p{L}\p{N}_&#])#+(?=\p{L})/gu
/** "5*" are the stars of a hotel and "2 * 3" is a product; all others mark lists and bold type. */
const ASTERISKS = /\*{2,}|(?<!\d\s?)\*/g

/** A text without its pictographs, hashes of tags and marks of lists and bold type. */
export const withoutSilentSigns = (text: string): string =>
  text
    .replace(KEYCAP, ' ')
    .replace(ARROW, '→')
    .replace(STARS, '*')
    .replace(LISTING_PICTOGRAPHS, ', ')
    .replace(PICTOGRAPHS, ' ')
    .replace(LOOSE_MARKS, '')
    .replace(HASHTAG, '')
    .replace(ASTERISKS, '')
