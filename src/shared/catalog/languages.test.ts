import { describe, expect, it } from 'vitest'
import { estimateManualSpeechSec } from '../text/speech-length.ts'
import {
  ALL_EDGE_VOICES,
  ALL_VOICE_LANGUAGES,
  DEFAULT_BREAKING_TAGS_SET,
  getDefaultEdgeVoiceForLanguage,
  getEdgeVoicesForLanguage,
  getLanguageSpec,
  inferLanguageFromEdgeVoiceId,
  isEdgeVoiceId,
  normalizeTargetLanguage,
  normalizeTtsEngine,
  toShortLangCode,
} from './language-lookups.ts'

it('holds every language with its voices', () => {
  expect(ALL_VOICE_LANGUAGES).toHaveLength(21)
  expect(new Set(ALL_EDGE_VOICES.map((voice) => voice.id)).size).toBe(196)
  expect(ALL_EDGE_VOICES.filter((voice) => voice.gender === 'female')).toHaveLength(100)
  expect(new Set(ALL_EDGE_VOICES.map((voice) => voice.locale)).size).toBe(81)
  for (const { code, voices } of ALL_VOICE_LANGUAGES) {
    expect([code, voices[0]?.gender]).toEqual([code, 'female'])
    for (const voice of voices) {
      expect(voice.name).toMatch(/^\S.* \((Nữ|Nam) [·•] [^)]+\)$/)
      expect([voice.languageCode, isEdgeVoiceId(voice.id)]).toEqual([code, true])
    }
  }
  // Indonesian and Malay share theirs.
  expect(DEFAULT_BREAKING_TAGS_SET.size).toBe(20)
  expect(DEFAULT_BREAKING_TAGS_SET.has('ТЕРМІНОВО')).toBe(true)
})

it.each([
  ['en-GB-LibbyNeural', 'Libby (Nữ · Anh)', 'en-GB', 'en-US'],
  ['fil-PH-AngeloNeural', 'Angelo (Nam • Philippines)', 'fil-PH', 'fil-PH'],
  ['zh-CN-liaoning-XiaobeiNeural', 'Xiaobei (Nữ · Đại Lục · Liaoning)', 'zh-CN-liaoning', 'zh-CN'],
  ['en-AU-WilliamMultilingualNeural', 'William (Nam · Úc · Đa ngữ)', 'en-AU', 'en-US'],
])('names %s', (id, name, locale, languageCode) => {
  expect(ALL_EDGE_VOICES.find((voice) => voice.id === id)).toMatchObject({ name, locale, languageCode })
})

it.each([
  [' ja-JP ', 'ja-JP', 'ja'],
  ['vi-vn', 'vi-VN', 'vi'],
  ['EN-gb', 'en-US', 'en'],
  ['tl', 'fil-PH', 'fil'],
  ['PH', 'vi-VN', 'fil'],
  ['uk', 'uk-UA', 'uk'],
  ['Zh_Hant-TW', 'zh-CN', 'zh'],
  ['sw-KE', 'vi-VN', 'sw'],
  ['-x', 'vi-VN', 'vi'],
  ['constructor', 'vi-VN', 'constructor'],
  ['__proto__', 'vi-VN', 'vi'],
  [undefined, 'vi-VN', 'vi'],
])('reads the language code %j as %s and %s', (code, language, short) => {
  expect([normalizeTargetLanguage(code), toShortLangCode(code)]).toEqual([language, short])
  expect(getLanguageSpec(code).code).toBe(language)
})

it.each([
  [' vi-VN-HoaiMyNeural ', true, 'vi-VN'],
  ['en-GB-SoniaNeural', true, 'en-US'],
  ['de-AT-SampleNeural', true, 'de-DE'],
  ['sw-KE-SampleNeural', true, 'vi-VN'],
  ['EN-us-SampleNeural', false, undefined],
  ['de-AT-Sampleneural', false, 'de-DE'],
  ['omni_Sample', false, undefined],
  ['', false, undefined],
])('judges the voice id %j', (id, isEdge, language) => {
  expect([isEdgeVoiceId(id), inferLanguageFromEdgeVoiceId(id)]).toEqual([isEdge, language])
})

describe('choices of a voice', () => {
  it('starts with the first voice of the language', () => {
    expect(getDefaultEdgeVoiceForLanguage('fil')).toBe('fil-PH-BlessicaNeural')
    expect(getDefaultEdgeVoiceForLanguage('xx')).toBe('vi-VN-HoaiMyNeural')
  })

  it('adds live voices of the language that are not built in', () => {
    const live = { name: 'x', gender: 'female' as const, locale: 'ja-JP' }
    const voices = getEdgeVoicesForLanguage('ja', [
      { ...live, id: 'ja-JP-NewNeural', languageCode: 'ja-JP' },
      { ...live, id: 'ja-JP-KeitaNeural', languageCode: 'ja-JP' },
      { ...live, id: 'ko-KR-NewNeural', languageCode: 'ko-KR' },
    ])
    expect(voices.map((voice) => voice.id)).toEqual([
      'ja-JP-NanamiNeural',
      'ja-JP-KeitaNeural',
      'ja-JP-NewNeural',
    ])
  })

  it('knows the engines by their exact names', () => {
    expect(['edge', 'Edge', 'omnivoice', null].map(normalizeTtsEngine)).toEqual([
      'edge',
      'vieneu',
      'omnivoice',
      'vieneu',
    ])
  })
})

it.each([
  [0, 3],
  [1, 2.5],
  [6, 2.59],
  [10, 4.02],
  [67, 24.38],
  [90, 25],
])('gives %d typed words %d s', (words, seconds) => {
  expect(estimateManualSpeechSec(` ${'từ '.repeat(words)}`)).toBe(seconds)
})
