import {
  DEFAULT_PRONUNCIATION_CONFIG,
  DEFAULT_PRONUNCIATION_ENTRIES,
  DEFAULT_PRONUNCIATION_RULES,
  isStrictUppercaseAiMapping,
  type PronunciationDictConfig,
  type PronunciationEntry,
  type PronunciationRules,
} from '../../../shared/index.ts'

const MOST_ENTRIES = 500
const LONGEST_ID = 80
const LONGEST_FROM = 120
const LONGEST_TO = 200

/** The preset list of early versions, which had no entry for "AI". */
export const LEGACY_DEFAULT_PRESET_IDS = [
  'legacy_shopee',
  'legacy_tiktok',
  'legacy_chatgpt',
  'legacy_livestream',
  'legacy_genz',
] as const

type Unchecked = Record<string, unknown>
const isRecord = (value: unknown): value is Unchecked =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

function cleanText(value: unknown, longest: number): string {
  if (typeof value !== 'string') return ''
  return value.normalize('NFC').replace(/\s+/g, ' ').trim().slice(0, longest)
}

function sanitizeEntry(entry: Unchecked, position: number): PronunciationEntry {
  const from = cleanText(entry.from, LONGEST_FROM)
  const to = cleanText(entry.to, LONGEST_TO)
  const isAi = isStrictUppercaseAiMapping(from, to)
  const id = typeof entry.id === 'string' ? entry.id.trim().slice(0, LONGEST_ID) : ''
  return {
    id: id || `p_${Date.now()}_${position}`,
    from: isAi ? 'AI' : from,
    to,
    enabled: entry.enabled !== false,
    caseSensitive: isAi || Boolean(entry.caseSensitive),
  }
}

/** A whole dictionary from any value. A missing list gives the presets, an empty one stays empty. */
export function sanitizePronunciationDictConfig(value: unknown): PronunciationDictConfig {
  const config = isRecord(value) ? value : {}
  const rules = isRecord(config.rules) ? config.rules : {}
  const entries: readonly unknown[] = Array.isArray(config.entries)
    ? config.entries
    : DEFAULT_PRONUNCIATION_CONFIG.entries
  return {
    version: 1,
    enabled: config.enabled !== false,
    rules: Object.fromEntries(
      Object.keys(DEFAULT_PRONUNCIATION_RULES).map((rule) => [rule, rules[rule] !== false]),
    ) as unknown as PronunciationRules,
    entries: entries
      .filter(isRecord)
      .slice(0, MOST_ENTRIES)
      .map(sanitizeEntry)
      .filter(({ from, to }) => from !== '' && to !== ''),
  }
}

/** The dictionary with the entry for "AI" in front, if its list is still the preset list of early versions. */
export function withAiEntry(config: PronunciationDictConfig): PronunciationDictConfig {
  const ids = new Set(config.entries.map(({ id }) => id))
  const isLegacy =
    config.entries.length === LEGACY_DEFAULT_PRESET_IDS.length &&
    LEGACY_DEFAULT_PRESET_IDS.every((id) => ids.has(id)) &&
    config.entries.every(({ from }) => from.toLowerCase() !== 'ai')
  return isLegacy
    ? { ...config, entries: [{ ...DEFAULT_PRONUNCIATION_ENTRIES[0]! }, ...config.entries] }
    : config
}
