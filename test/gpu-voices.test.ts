import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { delimiter, join } from 'node:path'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setInstallation } from '../src/host/index.ts'
import { type AuditionRequest, type Scene, type SceneTtsRequest, VOICE_ROLES } from '../src/shared/index.ts'
import { type Speech, startSpeech } from '../src/speech/index.ts'
import { fakeNvidiaSmi, GpuRuntime } from './fakes/gpu-runtime.ts'

/** The GPU voices through the real worker program, with stand-ins for the model and for the graphics card. */

let folder: string
let engine: GpuRuntime
let speech: Speech

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'gpu-voices-'))
  engine = new GpuRuntime(folder)
  engine.addVoice('Vietnamese', 'Thu_Hà')
  for (const [name, value] of Object.entries(engine.env)) vi.stubEnv(name, value)
  useCard(8192, 7000)
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const appPath = join(import.meta.dirname, '..')
  const resourcesPath = join(appPath, 'resources')
  setInstallation({ packaged: false, appPath, resourcesPath, appDataDir: folder, userDataDir: folder })
  speech = startSpeech()
})
afterEach(() => {
  speech.shutdownOmniVoiceDaemon()
  setInstallation(undefined)
  vi.unstubAllEnvs()
  vi.restoreAllMocks()
  rmSync(folder, { recursive: true, maxRetries: 5 })
})

function useCard(totalMb: number, freeMb: number): void {
  const bin = fakeNvidiaSmi(folder, 'Test Card', totalMb, freeMb)
  vi.stubEnv('PATH', [bin, process.env.PATH].join(delimiter))
}
const say = (text: string, more: Partial<SceneTtsRequest> = {}) =>
  speech.synthesizeSpeech({ sceneId: text, text, voiceId: 'omni_thu_hà', ttsEngine: 'omnivoice', ...more })
const calls = () => engine.log().flatMap(({ texts }) => (texts ? [texts.length] : []))
const starts = () => engine.log().filter((line) => line.start)

test('a long text is spoken in pieces, with the pause of each ending', async () => {
  engine.plan({ seconds: { 'một,': 1, 'hai.': 2 } })
  const words = 'tàu điện đi qua cầu rồi dừng ở ga trung tâm thành phố lúc sáng sớm hôm nay'
  const text = `Chuyến ${words} một, chuyến ${words} hai.`
  const [normal, fast] = [await say(text), await say(text, { speed: 1.25 })]
  expect(Math.abs(normal.durationSec! - 3.6)).toBeLessThan(0.03)
  expect(Math.abs(fast.durationSec! - 2.96)).toBeLessThan(0.03)
  expect(await say(text)).toMatchObject({ ok: true, cached: true })
  expect(readdirSync(join(folder, 'tts-cache'))).toHaveLength(2)
  expect(engine.log().filter((line) => line.prompt)).toHaveLength(1)
  // Together or one after the other, as the card is free.
  const [first, second] = engine
    .log()
    .flatMap(({ texts = [], languages }) => texts.map((text) => [text, languages]))
  expect([first, second]).toMatchObject([
    [expect.stringContaining('một,'), expect.arrayContaining(['vi'])],
    [expect.stringContaining('hai.'), expect.arrayContaining(['vi'])],
  ])
})

test('scenes share the card, alone when its memory is short, and survive a crash', async () => {
  const scenes = Array.from(
    { length: 6 },
    (_, index) => ({ id: `${index}`, ttsSpokenText: `Cảnh ${'dài '.repeat(6 - index)}${index}.` }) as Scene,
  )
  const options = { voiceId: 'omni_thu_hà', ttsEngine: 'omnivoice' }
  const told: string[] = []
  const voice = async () =>
    (await speech.synthesizeScenesBatch(scenes, options, ({ message }) => told.push(message))).ok
  engine.plan({ memory: 2, crash: ['hai'] })
  expect(await voice()).toBe(true)
  const numbers = told.flatMap((message) => Number(/\((\d)\/6\)/.exec(message)?.[1]) || [])
  expect(numbers).toEqual(numbers.toSorted())
  expect(starts()).toHaveLength(2)
  expect(Math.max(...calls())).toBeGreaterThan(1)
  expect(calls().filter((count) => count === 1).length).toBeGreaterThanOrEqual(5)
})

test('who cannot be imitated is named, and another voice says that it stepped in', async () => {
  expect(await say('Tin mới.', { voiceId: 'clone_1' })).toMatchObject({ ok: true, usedVoice: 'Thu Hà' })
  engine.addVoice('Vietnamese', 'Không_Lời', '')
  await new Promise((resolve) => setTimeout(resolve, 1100))
  const mute = await say('Tin mới.', { voiceId: 'omni_không_lời' })
  expect(mute.errorMessage).toMatch(/^Giọng này chưa có văn bản mẫu/)
  rmSync(join(engine.root, 'models'), { recursive: true })
  expect(await say('Tin khác.')).toMatchObject({ ok: true, usedVoice: VOICE_ROLES.default })
})

test('a sample comes from its file, then from memory, or is spoken now', async () => {
  const hear = (more: Partial<AuditionRequest> = {}) =>
    speech.auditionVoiceInstant({ voiceId: 'omni_thu_hà', ttsEngine: 'omnivoice', ...more })
  expect(await hear()).toMatchObject({
    ok: true,
    usedVoice: 'Thu Hà',
    sampleText: 'Xin chào.',
    source: 'preview',
  })
  expect(await hear()).toMatchObject({ cached: true, source: 'ram' })
  expect(starts()).toHaveLength(0)
  const live = await hear({ forceLive: true, sampleText: ' Năm 2030 ' })
  expect(live).toMatchObject({
    ok: true,
    source: 'live',
    dataUrl: expect.stringMatching(/^data:audio\/wav;base64,/),
  })
  expect(engine.log().at(-1)?.texts?.[0]).not.toMatch(/\d/)
})

test('before a film is encoded, the model stays loaded only if the card has room', async () => {
  expect((await speech.getVoiceCatalogBundle()).status).toMatchObject({
    cudaAvailable: true,
    omniVoiceReady: true,
  })
  expect(await speech.warmOmniVoiceDaemon()).toBe(true)
  await speech.prepareOmniVoiceVramForNvenc()
  await say('Vẫn còn.')
  expect(starts()).toHaveLength(1)
  useCard(8192, 900)
  await speech.prepareOmniVoiceVramForNvenc()
  await say('Đã tắt.')
  expect(starts()).toHaveLength(2)
})
