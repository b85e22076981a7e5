import { FAMILY } from './brands.ts'
import { foldAccentsLower } from './plain-words.ts'

const GAP = '[\\s_-]*'

/** The code with gaps between letters and digits allowed, and no longer code behind it: not "150" for "15". */
function codePattern(code: string): string {
  const parts = code
    .replace(/^(model|tab)(?=[s3xya]\d*$)/, `$1${GAP}`)
    .replace(/([a-z])(?=\d)/g, `$1${GAP}`)
    .replace(/(\d)(?=[a-z])/g, `$1${GAP}`)
  // "16" is not "16e" either, but "16pro" is a 16.
  return parts + (/\d$/.test(code) ? '(?!\\d|[a-z](?![a-z]))' : '(?![a-z\\d])')
}

/** What a family's pictures call it, and what may stand before the code; else the code stands anywhere. */
const DIRECTLY_BEFORE: Readonly<Record<string, string>> = {
  [FAMILY.iphone]: `iphone${GAP}`,
  [FAMILY.ipad]: 'ipad[a-z\\d\\s_-]{0,16}\\b',
  [FAMILY.macbook]: 'macbook[a-z\\d\\s_-]{0,16}\\b',
  [FAMILY.vinfast]: `\\bvf${GAP}`,
  [FAMILY.pixel]: `pixel${GAP}`,
  [FAMILY.rtx]: `rtx${GAP}`,
  [FAMILY.playstation]: `\\b(?:playstation|ps)${GAP}`,
  [FAMILY.switch]: `switch${GAP}`,
  [FAMILY.gta]: `(?:gta|grand${GAP}theft${GAP}auto)${GAP}`,
}
const NAMES: Readonly<Record<string, RegExp>> = {
  [FAMILY.tesla]: /\btesla\b/,
  [FAMILY.galaxy]: /\b(?:galaxy|samsung)\b/,
  [FAMILY.nokia]: /\b(?:nokia|hmd|lumia|pureview)\b/,
  [FAMILY.vivo]: /\bvivo\b/,
  [FAMILY.xiaomi]: /\b(?:xiaomi|redmi|poco)\b/,
  [FAMILY.oppo]: /\boppo\b/,
  [FAMILY.huawei]: /\bhuawei\b/,
  [FAMILY.tineco]: /\btineco\b/,
}
const SIXTH_GTA = new RegExp(
  `\\b(?:gta${GAP}(?:6|vi)|grand[\\s_-]+theft[\\s_-]+auto${GAP}(?:6|vi)|leonida|vice[\\s_-]+city)\\b`,
)

/** Whether a text fails to name this very model of a product family. */
export function hasProductModelMismatch(
  text: string,
  familyToken: string | undefined,
  exactModelCode: string | undefined,
): boolean {
  if (!familyToken || !exactModelCode) return false
  const folded = foldAccentsLower(text)
  const family = familyToken.toLowerCase()
  const code = exactModelCode.toLowerCase()
  if (family === FAMILY.gta && code === '6') return !SIXTH_GTA.test(folded)
  const before = DIRECTLY_BEFORE[family]
  if (before !== undefined) {
    const prefix = family === FAMILY.vinfast ? 'vf' : family
    const rest = code.startsWith(prefix) ? code.slice(prefix.length) : code
    return !new RegExp(before + codePattern(rest)).test(folded)
  }
  const name = NAMES[family]
  return name !== undefined && !(name.test(folded) && new RegExp(`\\b${codePattern(code)}`).test(folded))
}
