import { BASE_PREFIX_TO_LANGUAGE, EDGE_VOICE_BY_ID, isEdgeVoiceId } from '../catalog/language-lookups.ts'
import { clamp } from '../numbers.ts'
import type { EdgeVoiceEntry, UiLanguage } from '../records/index.ts'

/** One entry of the Edge service's own voice list. */
export interface LiveEdgeVoiceListing {
  id: string
  gender: string
  locale: string
}

const ENGINE_PREFIX_RE = /^(?:edge|vieneu|vietneu|omnivoice|preset_local|omni|clone)[_\s:—–-]+/i
const SEPARATOR_RE = /\s[—–•·|-]\s/
/** Words that name an engine or a kind of model, not the voice; one goes at a time. */
const TRAILING_WORD_RE =
  /\s+(?:Multilingual|Expressive|Neural|Turbo|Studio GPU|GPU Clone|Studio|Capc?ut|Vbee|TikTok|GPU|CPU|Edge|EN|VN)$/i

/** The bare name of a voice, without engine, gender and style words around it. */
export function extractCleanVoiceBaseName(name: string | null | undefined, fallbackId?: string): string {
  const raw = (name || fallbackId || '').trim()
  if (!raw) return 'Voice'
  let text = raw.replace(ENGINE_PREFIX_RE, '').trim()
  for (const end of [text.indexOf('('), text.search(SEPARATOR_RE)]) {
    if (end > 0) text = text.slice(0, end).trim()
  }
  if (isEdgeVoiceId(text)) text = text.slice(text.lastIndexOf('-') + 1)
  return withoutTrailingWords(text) || fallbackId?.trim() || 'Voice'
}

function withoutTrailingWords(text: string): string {
  const shorter = text
    .replace(/MultilingualNeural$/i, '')
    .replace(/ExpressiveNeural$/i, '')
    .replace(/Neural$/i, '')
    .replace(TRAILING_WORD_RE, '')
    .replace(/Multilingual$/i, '')
    .replace(/Expressive$/i, '')
    .replace(/\s+/g, ' ')
    .trim()
  return shorter === text ? text : withoutTrailingWords(shorter)
}

/** The bare name with the gender in brackets, when the gender is known. */
export function formatCleanVoiceDisplayName(
  name: string | null | undefined,
  gender: string | null | undefined,
  uiLang: UiLanguage = 'vi',
  fallbackId?: string,
): string {
  const base = extractCleanVoiceBaseName(name, fallbackId)
  const word = (gender ?? '').trim().toLowerCase()
  if (['female', 'nữ', 'nu', 'f'].includes(word)) return `${base} (${uiLang === 'en' ? 'Female' : 'Nữ'})`
  if (['male', 'nam', 'm'].includes(word)) return `${base} (${uiLang === 'en' ? 'Male' : 'Nam'})`
  return base
}

/** The entry of a voice that the service lists; none for a language that the studio does not speak. */
export function formatLiveEdgeVoiceInfo(listing: LiveEdgeVoiceListing): EdgeVoiceEntry | undefined {
  const id = listing.id.trim()
  const builtIn = EDGE_VOICE_BY_ID.get(id)
  if (!id || builtIn) return builtIn
  const locale = listing.locale.trim() || id.split('-').slice(0, 2).join('-')
  const languageCode = BASE_PREFIX_TO_LANGUAGE.get(locale.split('-')[0]!.toLowerCase())
  if (!languageCode) return undefined
  const gender = listing.gender.trim().toLowerCase() === 'male' ? 'male' : 'female'
  const shortName = id.slice(id.lastIndexOf('-') + 1).replace(/Neural$/i, '') || id
  return { id, name: formatCleanVoiceDisplayName(shortName, gender, 'vi', id), gender, languageCode, locale }
}

/** What is known of an Edge voice; the live list adds voices that are not built in. */
export function getEdgeVoiceMeta(
  voiceId: string,
  liveVoices?: readonly EdgeVoiceEntry[] | null,
): EdgeVoiceEntry | undefined {
  const id = voiceId.trim()
  return EDGE_VOICE_BY_ID.get(id) ?? (id ? liveVoices?.find((voice) => voice.id === id) : undefined)
}

/** A speaking speed as the Edge service takes it: "+8%" for 1.08. */
export function formatEdgeRatePercent(speed?: number): string {
  const percent = Math.round((clamp(Number(speed) || 1, 0.65, 1.6) - 1) * 100)
  return percent < 0 ? `${percent}%` : `+${Math.abs(percent)}%`
}
