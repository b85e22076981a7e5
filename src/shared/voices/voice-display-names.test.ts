import { expect, it } from 'vitest'
import {
  extractCleanVoiceBaseName,
  formatCleanVoiceDisplayName,
  formatEdgeRatePercent,
  formatLiveEdgeVoiceInfo,
  getEdgeVoiceMeta,
} from './voice-display-names.ts'

it.each([
  ['omni_Studio Narrator GPU', undefined, 'Studio Narrator'],
  ['clone: Anchor Voice (Nam • CPU)', undefined, 'Anchor Voice'],
  ['Night Desk — Bản tin', undefined, 'Night Desk'],
  ['edge-de-AT-SampleMultilingualNeural', undefined, 'Sample'],
  ['Sample Expressive Turbo', undefined, 'Sample'],
  ['(Nữ) Mai', undefined, '(Nữ) Mai'],
  ['Neural', 'voice-7', 'voice-7'],
  ['', undefined, 'Voice'],
])('cleans the voice name "%s"', (name, fallbackId, clean) => {
  expect(extractCleanVoiceBaseName(name, fallbackId)).toBe(clean)
})

it('adds the gender in the language of the studio', () => {
  expect(formatCleanVoiceDisplayName('Sample', 'M', 'en')).toBe('Sample (Male)')
  expect(formatCleanVoiceDisplayName('Sample', 'Nữ')).toBe('Sample (Nữ)')
  expect(formatCleanVoiceDisplayName('Sample', 'neutral')).toBe('Sample')
})

it('describes voices that only the live service lists', () => {
  const live = formatLiveEdgeVoiceInfo({ id: 'de-AT-SampleNeural', gender: 'Male', locale: '' })
  expect(live).toEqual({
    id: 'de-AT-SampleNeural',
    name: 'Sample (Nam)',
    gender: 'male',
    languageCode: 'de-DE',
    locale: 'de-AT',
  })
  expect(formatLiveEdgeVoiceInfo({ id: 'sw-KE-SampleNeural', gender: '', locale: 'sw-KE' })).toBeUndefined()
  expect(formatLiveEdgeVoiceInfo({ id: 'vi-VN-NamMinhNeural', gender: 'x', locale: 'x' })?.gender).toBe(
    'male',
  )

  expect(getEdgeVoiceMeta('de-AT-SampleNeural')).toBeUndefined()
  expect(getEdgeVoiceMeta('de-AT-SampleNeural', [live!])).toBe(live)
  expect(getEdgeVoiceMeta(' vi-VN-HoaiMyNeural ')?.gender).toBe('female')
})

it.each([
  [1, '+0%'],
  [undefined, '+0%'],
  [1.08, '+8%'],
  [0.95, '-5%'],
  [0.5, '-35%'],
  [2, '+60%'],
])('writes the speed %s as %s', (speed, rate) => {
  expect(formatEdgeRatePercent(speed)).toBe(rate)
})
