/** Each step starts at the first of a run of blanks or marks, so that long runs stay quick. */
const STEPS: readonly (readonly [RegExp, string])[] = [
  [/\.{3,}|…/g, ', '],
  [/(?<!\s)\s*(?:(?<![-=])[-=]{1,2}>|→)\s*/g, ', '],
  [/[([{)\]}]/g, ' '],
  // "P/S" is one name, "đen/trắng" are two colours.
  [/(?<=(?<!\p{L})\p{Lu})\/(?=\p{Lu}(?!\p{L}))/gu, ' '],
  [/(?<=\p{L})\s?\/\s?(?=\p{L})/gu, ', '],
  [/(?<!\s)\s*[:;]\s*/g, ', '],
  [/(?<!\s)\s+[-–—]+\s+/g, ', '],
  [/[-–—]+/g, ' '],
  [/(?<!\s)\s+(?=[,.!?])/g, ''],
  [/,(?:\s*,)+/g, ','],
  [/\.(?:\s*\.)+/g, '.'],
  [/,\s*\./g, '.'],
  [/\.\s*,/g, '. '],
  [/,(?=[^\s\d])/g, ', '],
  [/\.(?=[^\s\d])/g, '. '],
  [/[ \t\f\v]+/g, ' '],
  [/^[,\s]+/, ''],
  [/(?<![,\s])\s*,[,\s]*$/, '.'],
]

/** The text with marks that a voice can make pauses of, and without those that would confuse it. */
export function smoothPunctuation(text: string): string {
  return STEPS.reduce((smoothed, [find, mark]) => smoothed.replace(find, mark), text).trim()
}
