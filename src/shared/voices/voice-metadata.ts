import { VIENEU_BASE_VOICES } from '../catalog/cpu-voices.ts'
import { deepFreeze } from '../plain-data.ts'
import type { Gender, VoiceCategory } from '../records/index.ts'

/** Region of a Vietnamese voice whose name tells none. */
export const DEFAULT_VI_REGION = 'Việt Nam'

export const VALID_CATEGORIES: ReadonlySet<string> = new Set<VoiceCategory>([
  'hot',
  'review',
  'podcast',
  'news',
  'science',
  'story',
])

const lower = (text: unknown): string =>
  String(text ?? '')
    .trim()
    .toLowerCase()
    .normalize('NFC')
const voiceKey = (text: unknown): string => lower(text).replace(/[\s-]+/g, '_')
const shippedKeys = (gender: Gender): string[] =>
  VIENEU_BASE_VOICES.filter((voice) => voice.gender === gender).map((voice) => voiceKey(voice.id))

/** Keys of shipped voices that are male whatever their names say. */
export const EXPLICIT_MALE_NAMES_SET: ReadonlySet<string> = new Set([...shippedKeys('male'), 'hồ_sơ_kỳ_án'])

/** Keys of shipped female voices. */
export const FEMALE_VOICE_NAMES_SET: ReadonlySet<string> = new Set([...shippedKeys('female'), 'giọng_huế'])

/** A female word that stands alone; \b is blind to Vietnamese letters. Every other name counts as male. */
const FEMALE_WORD = /(?<![^\s([·_-])(?:nữ|bé gái|cô gái|female|woman|girl)(?![^\s)\]·_-])/u

function statedGender(value: unknown): Gender | undefined {
  const stated = lower(value)
  if (stated.includes('female') || ['nữ', 'nu', 'f'].includes(stated)) return 'female'
  if (stated.includes('male') || ['nam', 'm'].includes(stated)) return 'male'
  return undefined
}

/** Gender of a voice folder, from its names and whatever its metadata file holds. */
export function detectOmniVoiceGender(folderName: string, displayName: string, metadata?: unknown): Gender {
  const keys = [lower(folderName), voiceKey(folderName), voiceKey(displayName)]
  if (keys.some((key) => EXPLICIT_MALE_NAMES_SET.has(key))) return 'male'
  if (keys.some((key) => FEMALE_VOICE_NAMES_SET.has(key))) return 'female'
  const stated =
    typeof metadata === 'object' && metadata !== null && 'gender' in metadata
      ? statedGender(metadata.gender)
      : undefined
  if (stated) return stated
  return FEMALE_WORD.test(lower(displayName)) ? 'female' : 'male'
}

/** A stated gender in one of the two forms; the name decides when the statement does not. */
export function normalizeGender(value: unknown, name = ''): Gender {
  return statedGender(value) ?? detectOmniVoiceGender(name, name)
}

/** First group with a hit decides; words count inside longer ones too. */
const CATEGORY_WORDS: readonly (readonly [VoiceCategory, readonly string[]])[] = deepFreeze([
  ['review', ['review', 'bình luận', 'hoạt ngôn', 'tự tin']],
  ['podcast', ['podcast', 'tâm sự', 'radio', 'êm dịu', 'nhẹ nhàng', 'ngọt ngào', 'chữa lành']],
  ['news', ['thời sự', 'tin tức', 'phát thanh', 'phóng viên', 'chính luận', 'btv']],
  ['science', ['khoa học', 'quân sự', 'kỳ án', 'tài liệu', 'phân tích', 'cdteam', 'chuyên gia', 'giáo dục']],
  [
    'story',
    [
      'kể chuyện',
      'đọc truyện',
      'kiếm hiệp',
      'phật',
      'doremon',
      'thỏ bảy màu',
      'lồng tiếng',
      'giọng bé',
      'cute',
      'vui vẻ',
      'trà đá',
    ],
  ],
])

/** Category of a voice by the words of its name, folder, style and region. */
export function inferVoiceCategory(info: {
  name?: string
  folderName?: string
  style?: string
  region?: string
}): VoiceCategory {
  const text = lower(
    [info.name, info.folderName, info.style, info.region].map((part) => part ?? '').join(' '),
  )
  return CATEGORY_WORDS.find(([, words]) => words.some((word) => text.includes(word)))?.[0] ?? 'hot'
}

/** A stated category if it is one of the six; otherwise none, or the inferred one when `infer` is on. */
export function normalizeCategory(
  value: unknown,
  style = '',
  name = '',
  infer = false,
): VoiceCategory | undefined {
  const stated = lower(value)
  if (VALID_CATEGORIES.has(stated)) return stated as VoiceCategory
  return infer ? inferVoiceCategory({ name, style }) : undefined
}

/** Style words at the end of a display name's closing bracket, or an empty text. */
export function extractStyleTagFromDisplayName(name: string): string {
  const bracket = /\(([^)]*)\)$/.exec(String(name ?? '').trim())?.[1] ?? ''
  const parts = bracket
    .split(/[•·]/)
    .map((part) => part.trim())
    .filter(Boolean)
  return parts.length > 1 ? parts.at(-1)! : ''
}

const REGIONS = ['Bắc', 'Trung', 'Nam'].map((word) => ({
  word,
  pattern: new RegExp(`(?<![\\p{L}\\d_])(?:nữ|nam)\\s+${word}(?![\\p{L}\\d_])`, 'iu'),
}))

/** Region word after the gender word of a display name such as "Ngân Hà (Nữ Bắc • …)". */
export function extractViRegionFromDisplayName(name: string, fallback = DEFAULT_VI_REGION): string {
  const text = String(name ?? '').normalize('NFC')
  return REGIONS.find(({ pattern }) => pattern.test(text))?.word ?? fallback
}

const LANGUAGE_PREFIX = /^(?:vi|en|zh|ja|ko|es|fr|de|ru|it|hi|id|th|fil|ms|ar|tr|nl|pl)_/i

/** A display name made from a voice folder's name: "vi_tin__tuc-2" reads "Tin Tuc 2". */
export function prettifyVoiceStem(stem: string): string {
  return String(stem ?? '')
    .replace(LANGUAGE_PREFIX, '')
    .replace(/[\s_-]+/g, ' ')
    .trim()
    .replace(/(?<=^| )\S/gu, (letter) => letter.toLocaleUpperCase('vi-VN'))
}
