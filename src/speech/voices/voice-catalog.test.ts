import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { setInstallation } from '../../host/index.ts'
import { ALL_EDGE_VOICES, VIENEU_BASE_VOICES } from '../../shared/index.ts'
import { resolveLibrarySamplePath } from './catalog-files.ts'
import { buildVoiceCatalog } from './voice-catalog.ts'

let resources: string
beforeEach(() => {
  resources = mkdtempSync(join(tmpdir(), 'resources-'))
  mkdirSync(join(resources, 'voice_data'))
  setInstallation({
    packaged: false,
    appPath: '',
    resourcesPath: resources,
    appDataDir: resources,
    userDataDir: resources,
  })
})
afterEach(() => {
  setInstallation(undefined)
  rmSync(resources, { recursive: true })
})

const none = {
  edgeReady: false,
  vieneuReady: true,
  omniVoiceReady: false,
  cudaAvailable: false,
  omniRuntimeRoot: null,
}
const cpuVoices = VIENEU_BASE_VOICES.map((voice) => ({ ...voice, wavPresetExists: false }))
const catalog = (reload?: boolean) => buildVoiceCatalog(cpuVoices, [], none, reload)
const ship = (name: string, content: unknown) =>
  writeFileSync(join(resources, 'voice_data', name), JSON.stringify(content))

test('without catalogue files every built-in voice is offered', () => {
  const { edgeVoices, vieneuVoices, status } = catalog()
  expect(edgeVoices.map((voice) => voice.id)).toEqual(ALL_EDGE_VOICES.map((voice) => voice.id))
  expect(vieneuVoices.map((voice) => voice.id)).toEqual(VIENEU_BASE_VOICES.map((voice) => voice.id))
  expect(status).toMatchObject({ ...none, edgeCount: 196, vieneuCount: 25, omniCount: 0 })
})

test('voices of the installation come first and replace built-in ones', () => {
  const known = VIENEU_BASE_VOICES[1]!.id
  const edge = ALL_EDGE_VOICES[0]!.id
  ship('voice-catalog.json', [
    {
      code: 'vi-VN',
      sampleText: 'Xin chào.',
      voices: [
        {
          id: `vieneu_${known.toUpperCase()}`,
          name: 'Mới (Nữ Trung • Giọng CPU Studio • Tin tức)',
          engine: 'VIENEU',
        },
        { id: edge, name: 'Tin tức', category: ' NEWS ' },
        { id: edge, name: 'Lần hai' },
        { id: 'vi-VN-XNeural', name: 'Tin tức', category: 'weather' },
        { name: 'Thiếu mã' },
      ],
    },
  ])
  ship('voice-sync.json', { vieneuOverrides: { [known.toUpperCase()]: { category: 'story' } } })

  const { edgeVoices, vieneuVoices } = catalog()
  expect(vieneuVoices).toHaveLength(25)
  expect(vieneuVoices[0]).toMatchObject({
    id: known.toUpperCase(),
    gender: 'female',
    region: 'Trung',
    style: 'Tin tức',
    category: 'story',
    sampleText: 'Xin chào.',
  })
  expect(edgeVoices).toHaveLength(197)
  expect(edgeVoices.slice(0, 2).map(({ id, category }) => [id, category])).toEqual([
    [edge, 'news'],
    ['vi-VN-XNeural', undefined],
  ])

  ship('voice-catalog.json', [])
  expect(catalog(true).vieneuVoices[0]?.id).toBe(VIENEU_BASE_VOICES[0]!.id)
  expect(catalog().vieneuVoices[0]?.id).toBe(known.toUpperCase())
})

test('samples are found inside the voice library only', () => {
  const library = join(resources, 'audio', 'voice-library')
  mkdirSync(library, { recursive: true })
  writeFileSync(join(library, 'a.mp3'), Buffer.alloc(257))
  writeFileSync(join(library, 'tiny.mp3'), Buffer.alloc(256))
  writeFileSync(join(resources, 'audio', 'b.mp3'), Buffer.alloc(999))
  const found = ['a.mp3', '/Audio/Voice-Library/a.mp3', '../b.mp3', 'tiny.mp3', ''].map(
    resolveLibrarySamplePath,
  )
  expect(found).toEqual([join(library, 'a.mp3'), join(library, 'a.mp3'), undefined, undefined, undefined])
})
