import { normalizeTargetLanguage } from '../catalog/language-lookups.ts'

export interface SourceTranslationCheck {
  /** The source must be translated into the target language. */
  needsTranslation: boolean
  viDiacriticRatio: number
  letterCount: number
  targetLanguageCode: string
}

export type Script = 'cjk' | 'hangul' | 'thai' | 'cyrillic' | 'arabic' | 'devanagari'

/** Accented letters that Vietnamese shares with French, Spanish, Italian, Portuguese and others. */
const SHARED_VI_LETTERS = codesOf('àáãâăèéêìíòóõôùúý')
/** Letters that only Vietnamese uses. */
const OWN_VI_LETTERS = codesOf('ảạằắẳẵặầấẩẫậđẻẽẹềếểễệỉĩịỏọồốổỗộơờớởỡợủũụưừứửữựỳỷỹỵ')

const SCRIPT_BLOCKS: readonly (readonly [first: number, last: number, script: Script])[] = [
  [0x0400, 0x04ff, 'cyrillic'],
  [0x0600, 0x06ff, 'arabic'],
  [0x0900, 0x097f, 'devanagari'],
  [0x0e00, 0x0e7f, 'thai'],
  [0x1100, 0x11ff, 'hangul'],
  [0x3040, 0x30ff, 'cjk'],
  [0x3400, 0x4dbf, 'cjk'],
  [0x4e00, 0x9fff, 'cjk'],
  [0xac00, 0xd7af, 'hangul'],
  [0xf900, 0xfaff, 'cjk'],
]

const SCRIPT_OF_TARGET = new Map<string, Script>([
  ['ja', 'cjk'],
  ['zh', 'cjk'],
  ['ko', 'hangul'],
  ['th', 'thai'],
  ['ru', 'cyrillic'],
  ['ar', 'arabic'],
  ['hi', 'devanagari'],
])

/** Whether a source text is written in another language than the target; too short a text never is. */
export function detectSourceNeedsTranslation(
  sourceText: unknown,
  targetLanguage: unknown,
): SourceTranslationCheck {
  const targetLanguageCode = normalizeTargetLanguage(targetLanguage)
  const counts = countLetters(String(sourceText ?? ''))
  const { letters } = counts
  if (letters < 20) {
    return { needsTranslation: false, viDiacriticRatio: 0, letterCount: letters, targetLanguageCode }
  }
  const viDiacriticRatio = (counts.sharedVietnamese + counts.ownVietnamese) / letters
  return {
    needsTranslation: isForeign(targetLanguageCode.split('-')[0]!, counts, viDiacriticRatio),
    viDiacriticRatio,
    letterCount: letters,
    targetLanguageCode,
  }
}

/** Whether counted letters are those of another language than the target, by its short code. */
export function isForeign(target: string, counts: LetterCounts, viDiacriticRatio: number): boolean {
  const { letters, scripts } = counts
  const script = SCRIPT_OF_TARGET.get(target)
  if (script) return scripts[script] / letters < 0.15
  const otherScripts = Object.values(scripts).reduce((total, count) => total + count, 0) / letters
  if (otherScripts >= 0.15) return true
  // Accents alone don't make Vietnamese: French and Portuguese reach the same share of them.
  if (target === 'vi') return viDiacriticRatio < 0.04 || counts.ownVietnamese / letters < 0.01
  return viDiacriticRatio >= 0.06
}

export interface LetterCounts {
  letters: number
  sharedVietnamese: number
  ownVietnamese: number
  scripts: Record<Script, number>
}

/** Counts each distinct character first, so that a long article costs one look at every character. */
export function countLetters(text: string): LetterCounts {
  const counts: LetterCounts = {
    letters: 0,
    sharedVietnamese: 0,
    ownVietnamese: 0,
    scripts: { cjk: 0, hangul: 0, thai: 0, cyrillic: 0, arabic: 0, devanagari: 0 },
  }
  const timesSeen = new Map<number, number>()
  for (let index = 0; index < text.length; index++) {
    const code = text.codePointAt(index)!
    if (code < 0x80) {
      const lower = code | 0x20
      if (lower >= 0x61 && lower <= 0x7a) counts.letters++
    } else {
      if (code > 0xffff) index++
      timesSeen.set(code, (timesSeen.get(code) ?? 0) + 1)
    }
  }
  for (const [code, times] of timesSeen) {
    if (/\p{L}/u.test(String.fromCodePoint(code))) counts.letters += times
    if (SHARED_VI_LETTERS.has(code)) counts.sharedVietnamese += times
    if (OWN_VI_LETTERS.has(code)) counts.ownVietnamese += times
    const script = scriptOf(code)
    if (script) counts.scripts[script] += times
  }
  return counts
}

function scriptOf(code: number): Script | undefined {
  for (const [first, last, script] of SCRIPT_BLOCKS) {
    if (code <= last) return code >= first ? script : undefined
  }
  return undefined
}

function codesOf(lowerCaseLetters: string): ReadonlySet<number> {
  const letters = [...lowerCaseLetters, ...lowerCaseLetters.toUpperCase()]
  return new Set(letters.map((letter) => letter.codePointAt(0)!))
}
