import { resolveBundledVoicePreview } from '../../host/index.ts'
import {
  ALL_VOICE_LANGUAGES,
  DEFAULT_VI_REGION,
  extractStyleTagFromDisplayName,
  extractViRegionFromDisplayName,
  inferVoiceCategory,
  normalizeCategory,
  normalizeGender,
  toShortLangCode,
  VIENEU_BASE_VOICES,
  type VieNeuPresetVoice,
  type VoiceCatalogBundle,
  type VoiceEngineStatus,
  type VoiceRecord,
} from '../../shared/index.ts'
import {
  type CatalogLanguage,
  type CatalogVoice,
  loadSyncCatalog,
  loadVoiceCatalog20,
  resolveLibrarySamplePath,
  type SyncCatalog,
} from './catalog-files.ts'

/*
 * Every voice that the studio can offer. Voices of the installation's catalogue come first and replace built-in
 * ones of the same id.
 */

const LIBRARY_SCOPE = 'library'
const CPU_ENGINE_WORDS = ['vieneu', 'vietneu']
const CPU_ID_PREFIX = /^vieneu_/i
/** What a CPU voice says when it is tried. */
export const CPU_SAMPLE_TEXT = 'Xin chào quý vị, đây là bản tin hôm nay với những diễn biến đáng chú ý.'

const tidy = (name: string) => name.normalize('NFC').trim()
const cpuKey = (id: string) => tidy(id).toLowerCase()

function isCpuVoice(row: CatalogVoice): boolean {
  return CPU_ENGINE_WORDS.includes((row.engine ?? '').toLowerCase()) || CPU_ID_PREFIX.test(row.id)
}

const cpuVoiceId = (row: CatalogVoice) => (row.voiceKey || row.id.replace(CPU_ID_PREFIX, '')).trim()

/** Whether a voice of the CPU engine has this id. */
export function isCpuVoiceId(id: string): boolean {
  const rows = loadVoiceCatalog20().flatMap((language) => language?.voices ?? [])
  const ids = rows.filter((row) => row?.id && isCpuVoice(row)).map(cpuVoiceId)
  return [...VIENEU_BASE_VOICES.map((voice) => voice.id), ...ids].some((one) => cpuKey(one) === cpuKey(id))
}

function catalogCpuVoice(row: CatalogVoice, language: CatalogLanguage, sync: SyncCatalog): VoiceRecord {
  const id = cpuVoiceId(row)
  const override = sync.vieneuOverrides?.[id] ?? sync.vieneuOverrides?.[row.id] ?? {}
  const name = tidy(override.displayName || row.name || id)
  const style = override.style || extractStyleTagFromDisplayName(name)
  return {
    id,
    name,
    engine: 'vieneu',
    language: 'vi',
    locale: 'vi-VN',
    gender: normalizeGender(override.gender || row.gender, name),
    region: override.region || extractViRegionFromDisplayName(name, row.region || DEFAULT_VI_REGION),
    style,
    category: normalizeCategory(override.category || row.category, style, name, true),
    scope: LIBRARY_SCOPE,
    samplePath:
      resolveLibrarySamplePath(override.sampleUrl) ??
      resolveLibrarySamplePath(row.sampleUrl) ??
      resolveBundledVoicePreview('vieneu', id)?.filePath,
    sampleText: override.sampleText || row.sampleText || language.sampleText || '',
  }
}

function catalogEdgeVoice(row: CatalogVoice, language: CatalogLanguage): VoiceRecord {
  const name = tidy(row.name || row.voiceKey || row.id)
  const style = extractStyleTagFromDisplayName(name)
  return {
    id: row.id,
    name,
    engine: 'edge',
    language: toShortLangCode(language.lang || language.code),
    locale: row.locale || language.code,
    gender: normalizeGender(row.gender, name),
    region: row.region ?? '',
    style,
    category: normalizeCategory(row.category, style, name),
    scope: LIBRARY_SCOPE,
    samplePath:
      resolveLibrarySamplePath(row.sampleUrl) ?? resolveBundledVoicePreview('edge', row.id)?.filePath,
    sampleText: row.sampleText || language.sampleText || '',
  }
}

function builtInEdgeVoices(): VoiceRecord[] {
  return ALL_VOICE_LANGUAGES.flatMap((language) =>
    language.voices.map(({ id, name, gender, locale }) => ({
      id,
      name,
      engine: 'edge',
      language: toShortLangCode(language.code),
      locale,
      gender,
      region: language.flagCode,
      style: extractStyleTagFromDisplayName(name),
      scope: 'default',
      samplePath: resolveBundledVoicePreview('edge', id)?.filePath,
      sampleText: language.sampleAuditionText,
    })),
  )
}

function baseCpuVoice({ id, name, gender, region, wavPath }: VieNeuPresetVoice): VoiceRecord {
  const style = extractStyleTagFromDisplayName(name)
  const preview = resolveBundledVoicePreview('vieneu', id)
  return {
    id,
    name,
    engine: 'vieneu',
    language: 'vi',
    locale: 'vi-VN',
    gender,
    region,
    style,
    category: inferVoiceCategory({ name, style, region }),
    scope: LIBRARY_SCOPE,
    samplePath: preview?.filePath ?? wavPath,
    sampleText: preview?.text ?? CPU_SAMPLE_TEXT,
  }
}

/** The first voice of each key. */
function distinct(voices: VoiceRecord[], keyOf: (id: string) => string): VoiceRecord[] {
  const taken = new Set<string>()
  return voices.filter(({ id }) => {
    const key = keyOf(id)
    return !taken.has(key) && taken.add(key)
  })
}

/** What the voice picker shows: the voices of every engine, and which engines can speak. */
export function buildVoiceCatalog(
  cpuVoices: readonly VieNeuPresetVoice[],
  omniVoices: VoiceRecord[],
  engines: Omit<VoiceEngineStatus, 'edgeCount' | 'vieneuCount' | 'omniCount'>,
  reload = false,
): VoiceCatalogBundle {
  const sync = loadSyncCatalog(reload)
  const rows = loadVoiceCatalog20(reload).flatMap((language) =>
    (language?.voices ?? []).filter((row) => row?.id).map((row) => ({ row, language, cpu: isCpuVoice(row) })),
  )
  const edgeVoices = distinct(
    [
      ...rows.filter(({ cpu }) => !cpu).map(({ row, language }) => catalogEdgeVoice(row, language)),
      ...builtInEdgeVoices(),
    ],
    (id) => id,
  )
  const vieneuVoices = distinct(
    [
      ...rows.filter(({ cpu }) => cpu).map(({ row, language }) => catalogCpuVoice(row, language, sync)),
      ...cpuVoices.map(baseCpuVoice),
    ],
    cpuKey,
  )
  return {
    edgeVoices,
    vieneuVoices,
    omniVoices,
    status: {
      ...engines,
      edgeCount: edgeVoices.length,
      vieneuCount: vieneuVoices.length,
      omniCount: omniVoices.length,
    },
  }
}
