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

/** The engines in the order in which they are offered. */
export const TTS_ENGINES: readonly TtsEngineId[] = ['edge', 'vieneu', 'omnivoice']

/** A voice as a list shows it. */
export type ListedVoice = Pick<VoiceRecord, 'id' | 'name' | 'gender' | 'region'> &
  Partial<Pick<VoiceRecord, 'style' | 'language' | 'category' | 'scope'>>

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

/** Those of an engine's voices that speak a language; one that the user cloned speaks them all. */
export function voicesForLanguage(voices: ListedVoice[], language: string): ListedVoice[] {
  const short = toShortLangCode(language)
  return voices.filter((voice) => voice.scope === 'user' || (voice.language ?? 'vi') === short)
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

/** Why an engine cannot speak here: it is not built yet, or this computer lacks its programs. */
export function whySilent(engine: TtsEngineId, t: (vi: string, en: string) => string): string {
  switch (engine) {
    case 'vieneu':
      return t('Cần cài Python 3 và espeak-ng', 'Needs Python 3 and espeak-ng')
    case 'edge':
      return t('Cần chạy npm run voices', 'Run npm run voices first')
    default:
      return t('Phiên bản này chưa có', 'Not in this version yet')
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
