import {
  type EdgeVoiceEntry,
  extractCleanVoiceBaseName,
  normalizeTtsEngine,
  type TtsEngineId,
  toShortLangCode,
  type UiLanguage,
  VOICE_CATEGORY_LABELS_EN,
  type VoiceRecord,
} from '../../../shared/index.ts'
import type { StudioState } from '../../store/index.ts'

/** A voice as a list shows it. */
export type ListedVoice = Pick<VoiceRecord, 'id' | 'name' | 'gender' | 'region'> &
  Partial<Pick<VoiceRecord, 'style' | 'language' | 'category'>>

type VoiceFacts = Pick<StudioState, 'voiceCatalogBundle' | 'voices' | 'liveEdgeVoices'>

/** The voices of the catalogue, then those that the service has added since. */
function withLiveVoices(known: readonly VoiceRecord[], live: readonly EdgeVoiceEntry[]): ListedVoice[] {
  const ids = new Set(known.map((voice) => voice.id))
  const added = live
    .filter((voice) => !ids.has(voice.id))
    .map(({ id, name, gender, languageCode, locale }) => ({
      id,
      name,
      gender,
      region: locale.split('-')[1] ?? '',
      language: toShortLangCode(languageCode),
    }))
  return [...known, ...added]
}

/** Every voice of an engine; before the catalogue has come, those of this machine. */
export function voicesOfEngine(
  engine: TtsEngineId,
  { voiceCatalogBundle, voices, liveEdgeVoices }: VoiceFacts,
): ListedVoice[] {
  if (engine === 'edge') return withLiveVoices(voiceCatalogBundle?.edgeVoices ?? [], liveEdgeVoices)
  if (engine === 'omnivoice') return voiceCatalogBundle?.omniVoices ?? []
  return voiceCatalogBundle?.vieneuVoices.length ? voiceCatalogBundle.vieneuVoices : voices
}

/** Those of an engine's voices that speak a language. */
export function voicesForLanguage(voices: ListedVoice[], language: string): ListedVoice[] {
  const short = toShortLangCode(language)
  return voices.filter((voice) => (voice.language ?? 'vi') === short)
}

/** Whether an engine can speak here. The CPU engine ships with the studio and counts until it is known to fail. */
export function canSpeak(
  engine: string,
  { voiceCatalogBundle }: Pick<VoiceFacts, 'voiceCatalogBundle'>,
): boolean {
  const status = voiceCatalogBundle?.status
  switch (normalizeTtsEngine(engine)) {
    case 'edge':
      return status?.edgeReady ?? false
    case 'omnivoice':
      return status?.omniVoiceReady ?? false
    default:
      return status?.vieneuReady ?? true
  }
}

const GENDER_MARKS: Readonly<Record<string, string>> = { female: '♀', male: '♂' }

const REGIONS_EN: Readonly<Record<string, string>> = { Bắc: 'North', Trung: 'Central', Nam: 'South' }

/** One line about a voice: mark, name, where it comes from and how it sounds. */
export function describeVoice(voice: ListedVoice, uiLanguage: UiLanguage): string {
  const { id, name, gender, region, style, category } = voice
  const facts =
    uiLanguage === 'en'
      ? [REGIONS_EN[region] ?? region, category && VOICE_CATEGORY_LABELS_EN.get(category)]
      : [region, style]
  const words = [extractCleanVoiceBaseName(name, id), ...facts].filter(Boolean).join(' · ')
  return `${GENDER_MARKS[gender] ?? ''} ${words}`.trim()
}
