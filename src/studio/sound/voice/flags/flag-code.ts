/** Countries that stand for a language. */
const LANGUAGE_OF_COUNTRY: ReadonlyMap<string, string> = new Map([
  ['tl', 'fil'],
  ['ph', 'fil'],
  ['us', 'en'],
  ['gb', 'en'],
  ['cn', 'zh'],
  ['jp', 'ja'],
  ['kr', 'ko'],
  ['br', 'pt'],
  ['in', 'hi'],
  ['my', 'ms'],
  ['sa', 'ar'],
  ['ua', 'uk'],
])

/** The key of the flag for a language, locale or country code. */
export function normalizeFlagCode(raw: unknown): string {
  const [part = ''] = String(raw || 'vi')
    .toLowerCase()
    .trim()
    .split(/[-_]/)
  return LANGUAGE_OF_COUNTRY.get(part) ?? part
}
