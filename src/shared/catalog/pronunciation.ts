import { deepFreeze } from '../plain-data.ts'
import type { PronunciationDictConfig, PronunciationEntry, PronunciationRules } from '../records/index.ts'

/** Every family of readings is on until the user switches it off. */
export const DEFAULT_PRONUNCIATION_RULES: Readonly<PronunciationRules> = Object.freeze({
  currency: true,
  decimal: true,
  fraction: true,
  date: true,
  time: true,
  units: true,
  custom: true,
})

const preset = (id: string, from: string, to: string, caseSensitive = false): PronunciationEntry => ({
  id: `preset_${id}`,
  from,
  to,
  enabled: true,
  caseSensitive,
})

/** The words that a new dictionary already knows. */
export const DEFAULT_PRONUNCIATION_ENTRIES: readonly PronunciationEntry[] = deepFreeze([
  preset('ai', 'AI', 'ây ai', true),
  preset('shopee', 'Shopee', 'Sóp pi'),
  preset('tiktok', 'TikTok', 'Tích tóc'),
  preset('chatgpt', 'ChatGPT', 'Chát gi pi ti'),
  preset('livestream', 'Livestream', 'Lai trym'),
  preset('genz', 'Gen Z', 'Gen rét'),
])

/** The dictionary of a user who never opened it. */
export const DEFAULT_PRONUNCIATION_CONFIG: Readonly<PronunciationDictConfig> = deepFreeze({
  version: 1,
  enabled: true,
  rules: { ...DEFAULT_PRONUNCIATION_RULES },
  entries: DEFAULT_PRONUNCIATION_ENTRIES.map((entry) => ({ ...entry })),
})

/** Whether an entry reads the letters "AI"; it must never reach the Vietnamese word "ai". */
export function isStrictUppercaseAiMapping(from: string, to: string): boolean {
  return /^ai$/i.test(from.trim()) && /^ây\s+ai$/iu.test(to.trim())
}
