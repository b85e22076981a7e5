import { expect, test } from 'vitest'
import { VIENEU_BASE_VOICES, VOICE_ROLES } from '../catalog/cpu-voices.ts'
import {
  detectOmniVoiceGender,
  extractStyleTagFromDisplayName,
  extractViRegionFromDisplayName,
  inferVoiceCategory,
  normalizeCategory,
  normalizeGender,
  prettifyVoiceStem,
  VALID_CATEGORIES,
} from './voice-metadata.ts'

test('the 25 CPU voices read back as what they are and serve every category and role', () => {
  expect(VIENEU_BASE_VOICES.map((voice) => voice.gender[0]).join('')).toBe(
    `${'f'.repeat(11)}${'m'.repeat(14)}`,
  )
  const fold = (id: string) => id.normalize('NFD').replace(/\p{M}/gu, '').replace(/đ/gi, 'd').toLowerCase()
  const folded = VIENEU_BASE_VOICES.map((voice) => fold(voice.id))
  for (const [index, voice] of VIENEU_BASE_VOICES.entries()) {
    expect(detectOmniVoiceGender('', voice.name), voice.id).toBe(voice.gender)
    expect(extractViRegionFromDisplayName(voice.name, '?'), voice.id).toBe(voice.region)
    expect(extractStyleTagFromDisplayName(voice.name), voice.id).not.toBe('')
    // Reference clips are found by "contains".
    expect(folded.filter((other) => other.includes(folded[index]!))).toHaveLength(1)
  }
  expect(new Set(VIENEU_BASE_VOICES.map((voice) => inferVoiceCategory(voice)))).toEqual(VALID_CATEGORIES)
  expect(new Set(Object.values(VOICE_ROLES)).size).toBe(7)
})

test('gender of a voice folder', () => {
  const cases: [string, string, unknown, string][] = [
    ['Hồ-sơ kỳ_án', 'Giọng nữ', { gender: 'female' }, 'male'],
    ['x', 'Giọng Huế', undefined, 'female'],
    ['x', 'x', { gender: 'Female ' }, 'female'],
    ['x', 'Cô gái trẻ', { gender: '???' }, 'female'],
    ['x', 'Việt Nam', null, 'male'],
    ['x', 'Nữ Nam', undefined, 'female'],
    ['x', 'Nữa đêm', undefined, 'male'],
  ]
  for (const [folder, name, metadata, gender] of cases)
    expect(detectOmniVoiceGender(folder, name, metadata), name).toBe(gender)
  expect([normalizeGender('F'), normalizeGender(''), normalizeGender(undefined, 'kể chuyện nữ')]).toEqual([
    'female',
    'male',
    'female',
  ])
})

test('category, style tag, region and display name from words', () => {
  expect(inferVoiceCategory({ name: 'Bình luận thời sự' })).toBe('review')
  expect(inferVoiceCategory({})).toBe('hot')
  expect([
    normalizeCategory('Podcast '),
    normalizeCategory('x'),
    normalizeCategory('x', '', 'Tin tức', true),
  ]).toEqual(['podcast', undefined, 'news'])
  const styles = [
    ['A (Nữ Bắc • Giọng CPU Studio • Tin tức, Tự sự) ', 'Tin tức, Tự sự'],
    ['A (Tin tức)', ''],
    ['A (Nữ • Tin tức) B', ''],
  ]
  for (const [name, tag] of styles) expect(extractStyleTagFromDisplayName(name!), name).toBe(tag)
  expect(extractViRegionFromDisplayName('A (NAM TRUNG • B)')).toBe('Trung')
  expect(extractViRegionFromDisplayName('A (Nam • B)')).toBe('Việt Nam')
  expect([prettifyVoiceStem('vi_tin__tuc-2'), prettifyVoiceStem('pt_ánh_dương')]).toEqual([
    'Tin Tuc 2',
    'Pt Ánh Dương',
  ])
})
