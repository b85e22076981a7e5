import { mkdirSync, mkdtempSync, rmSync, truncateSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { setInstallation } from '../host/index.ts'
import type { AuditionRequest, SceneTtsRequest, VieNeuPresetVoice } from '../shared/index.ts'
import type { SpeechEngine } from './engines.ts'
import { createVoiceAudition } from './voice-audition.ts'
import { type ClonedVoice, changeUserClonedVoices } from './voices/voice-store.ts'

const LARGEST_INLINE_BYTES = 3_670_016

let folder: string
let spoken: SceneTtsRequest[]
let hasOnlineVoices: boolean
let hear: (request: Partial<AuditionRequest>) => ReturnType<ReturnType<typeof createVoiceAudition>>

function wav(name: string, bytes = 2000): string {
  const path = join(folder, `${name}.wav`)
  writeFileSync(path, 'RIFF')
  truncateSync(path, bytes)
  return path
}

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'audition-'))
  const resourcesPath = join(folder, 'resources')
  mkdirSync(resourcesPath)
  setInstallation({ packaged: true, appPath: folder, resourcesPath, appDataDir: folder, userDataDir: folder })
  spoken = []
  hasOnlineVoices = true
  const edge = {
    audition: async ({ voiceId, priority }: AuditionRequest) => ({
      ok: true,
      usedVoice: voiceId,
      source: `edge ${priority}`,
    }),
  } as SpeechEngine
  const audition = createVoiceAudition({
    engines: { edge },
    hasOnlineVoices: () => hasOnlineVoices,
    speak: async (request) => {
      spoken.push(request)
      return { ok: true, sceneId: request.sceneId, wavPath: wav('live'), cached: false }
    },
    listCpuVoices: () => [
      { id: 'Cẩm Tú', wavPath: join(folder, 'tu.wav') } as VieNeuPresetVoice,
      { id: 'Minh Châu' } as VieNeuPresetVoice,
    ],
  })
  hear = (request) => audition({ voiceId: 'Cẩm Tú', ttsEngine: 'vieneu', ...request })
})
afterEach(() => {
  setInstallation(undefined)
  rmSync(folder, { recursive: true })
})

test('each request goes to the engine of its voice', async () => {
  expect((await hear({ targetLanguage: 'en-US', priority: 1 })).source).toBe('edge 1')
  expect((await hear({ voiceId: 'vi-VN-HoaiMyNeural' })).usedVoice).toBe('vi-VN-HoaiMyNeural')
  expect((await hear({ targetLanguage: 'vi-VN' })).usedVoice).toBe('Cẩm Tú')
  expect(await hear({ ttsEngine: 'omnivoice' })).toEqual({
    ok: false,
    errorMessage:
      'Chưa cài Giọng GPU. Giọng này chỉ dùng phi thương mại; cách cài có trong README. Hãy chọn Giọng CPU.',
  })
})

test('a CPU voice is heard from its recording, and speaks when it has none or is asked to', async () => {
  wav('tu')
  const stored = await hear({})
  expect(stored).toMatchObject({
    ok: true,
    audioPath: join(folder, 'tu.wav'),
    source: 'built-in',
    cached: true,
  })
  expect(stored.dataUrl).toMatch(/^data:audio\/wav;base64,/)
  expect(spoken).toEqual([])
  await hear({ voiceId: 'Minh Châu' })
  await hear({ forceLive: true, sampleText: 'Thử.', speed: 0 })
  expect(spoken).toMatchObject([
    { sceneId: 'audition-Minh Châu', text: expect.stringMatching(/bản tin/), speed: 1 },
    { text: 'Thử.', targetLanguage: 'vi-VN' },
  ])
})

test('without the online voices a CPU voice is heard in the language of the film', async () => {
  wav('tu')
  hasOnlineVoices = false
  await hear({ targetLanguage: 'de-DE' })
  expect(spoken).toMatchObject([
    { voiceId: 'Cẩm Tú', targetLanguage: 'de-DE', text: expect.stringMatching(/^Eilmeldung/) },
  ])
})

test('recordings that are small enough travel with the answer', async () => {
  const inline = async (bytes: number) =>
    (await hear({ customRefWavPath: wav('own', bytes) })).dataUrl !== undefined
  expect([
    await inline(0),
    await inline(LARGEST_INLINE_BYTES),
    await inline(LARGEST_INLINE_BYTES + 1),
  ]).toEqual([false, true, false])
})

test('a clone is heard by its id or name, but never in place of a voice whose name it took', async () => {
  const clone = (id: string, name: string) => ({ id, name, audioPath: wav(id) }) as ClonedVoice
  await changeUserClonedVoices(() => [clone('clone_1', 'Minh Châu'), clone('clone_2', 'Kênh A')])
  expect((await hear({ voiceId: 'clone_1' })).source).toBe('reference')
  expect((await hear({ voiceId: 'kênh a' })).audioPath).toBe(join(folder, 'clone_2.wav'))
  expect((await hear({ voiceId: 'Minh Châu' })).audioPath).toBe(join(folder, 'live.wav'))
})
