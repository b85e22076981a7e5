import { mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { setInstallation } from '../src/host/index.ts'
import type { AuditionRequest, Scene, SceneTtsRequest } from '../src/shared/index.ts'
import { openEdgeVoices } from '../src/speech/edge/edge-voices.ts'

import { AUDITION_PRIORITY, type Speech, startSpeech } from '../src/speech/index.ts'
import { type EdgePlan, EdgeRuntime } from './fakes/edge-runtime.ts'

/** The online voices through the real worker program, with a stand-in for the package that speaks to the service. */

const HOAI_MY = 'vi-VN-HoaiMyNeural'
/** Half a second of silence, one of tone, and half of silence again. */
const TONE = ['-f', 'lavfi', '-i', 'sine=440:d=1', '-af', 'adelay=500,apad=pad_dur=0.5']
const SILENCE = ['-f', 'lavfi', '-i', 'anullsrc=r=24000:cl=mono', '-t', '2']

let folder: string
let service: EdgeRuntime
let speech: Speech

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'edge-voices-'))
  service = new EdgeRuntime(folder, { sound: TONE })
  for (const [name, value] of Object.entries(service.env)) vi.stubEnv(name, value)
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const root = join(import.meta.dirname, '..')
  const resourcesPath = join(root, 'resources')
  setInstallation({ packaged: false, appPath: root, resourcesPath, appDataDir: folder, userDataDir: folder })
  speech = startSpeech()
})

const files = () => readdirSync(join(folder, 'speech-cache'), { recursive: true }).map(String)
const workers = () => service.log().flatMap((line) => (line.start ? [line.pid] : []))
const asked = () => service.log().flatMap(({ text, voice, rate }) => (text ? [`${voice} ${rate}`] : []))

function isRunning(pid: number): boolean {
  try {
    return process.kill(pid, 0)
  } catch {
    return false
  }
}

afterEach(async () => {
  await speech.shutdownEdgeTtsDaemon()
  await vi.waitFor(() => expect(workers().filter(isRunning)).toEqual([]), 20_000)
  expect(files().filter((name) => name.endsWith('.tmp'))).toEqual([])
  rmSync(folder, { recursive: true })
  setInstallation(undefined)
  vi.unstubAllEnvs()
  vi.restoreAllMocks()
})

const say = (text: string, more: Partial<SceneTtsRequest> = {}) =>
  speech.synthesizeSpeech({ sceneId: text, text, voiceId: HOAI_MY, ttsEngine: 'edge', ...more })
const scenes = (count: number) =>
  Array.from({ length: count }, (_, index) => ({ id: `${index}`, ttsSpokenText: `Cảnh ${index}.` }) as Scene)
const voiceAll = (count: number) =>
  speech.synthesizeScenesBatch(scenes(count), { voiceId: HOAI_MY, ttsEngine: 'edge' })

describe('the speed is changed once, by the service or here', () => {
  test.each<[EdgePlan, string[], number]>([
    [{}, ['+50%'], 1.46],
    [{ neutral_only: true }, ['+50%', '+0%'], 1.12],
  ])('%o', async (plan, rates, length) => {
    service.plan({ sound: TONE, ...plan })
    const spoken = await say('Xin chào.', { speed: 1.5 })
    expect(asked()).toEqual(rates.map((rate) => `${HOAI_MY} ${rate}`))
    expect(Math.abs(spoken.durationSec! - length)).toBeLessThan(0.03)
  })
})

test('what was spoken once comes from disk, but never what another voice or a broken line made of it', async () => {
  const first = await say('Tin mới.')
  expect(first).toMatchObject({ ok: true, cached: false })
  expect(await say('Tin mới.')).toEqual({ ...first, cached: true })
  writeFileSync(first.wavPath!, Buffer.alloc(100_000))
  expect(await say('Tin mới.')).toEqual(first)

  const long = `${'Giá vàng trong nước sáng nay tăng mạnh. '.repeat(15)}Hết.`
  service.plan({ sound: TONE, silent_voices: [HOAI_MY] })
  const other = { ok: true, cached: false, usedVoice: 'vi-VN-NamMinhNeural' }
  expect(await say('Tin hai.')).toMatchObject(other)
  expect(await say(long)).toMatchObject(other)
  service.plan({ sound: TONE, trouble: 'cut' })
  expect(await say('Tin ba.')).toMatchObject({ ok: true, cached: false, incomplete: true })
  service.plan({ sound: TONE })
  for (const text of ['Tin hai.', long, 'Tin ba.']) {
    const spoken = await say(text)
    expect(spoken).toMatchObject({ ok: true, cached: false })
    expect(spoken).not.toHaveProperty('usedVoice')
    expect(spoken).not.toHaveProperty('incomplete')
  }
  expect(await say(long)).toMatchObject({ cached: true })
})

const OR_CPU = ', hoặc chọn giọng CPU.'
test.each<[EdgePlan, string]>([
  [
    { trouble: 'offline' },
    `Không kết nối được với dịch vụ giọng Edge. Hãy kiểm tra mạng rồi thử lại${OR_CPU}`,
  ],
  [
    { trouble: 'refused' },
    `Dịch vụ giọng Edge từ chối yêu cầu, thường vì gói edge-tts đã cũ. Hãy chạy npm run voices rồi mở lại chương trình${OR_CPU}`,
  ],
  [{ sound: SILENCE }, 'Dịch vụ giọng Edge không đọc được cảnh này. Hãy chọn giọng khác hoặc sửa lời đọc.'],
])('a service in trouble is asked once and named in one sentence: %o', async (plan, errorMessage) => {
  service.plan(plan)
  expect(await say('Tin.')).toEqual({ ok: false, sceneId: 'Tin.', errorMessage })
  expect(asked()).toHaveLength(1)
  expect(files()).toEqual([])
  // The next click is a new try.
  service.plan({ sound: TONE })
  expect(await say('Tin.')).toMatchObject({ ok: true })
})

test('without a network a hundred scenes fail as fast as those that were begun', async () => {
  service.plan({ trouble: 'offline', takes: 0.5 })
  const { results } = await voiceAll(100)
  expect(new Set(results.map((result) => result.errorMessage)).size).toBe(1)
  expect(asked().length).toBeLessThanOrEqual(8)
})

test('a line that breaks is asked for once more, and a hanging list of voices holds nobody up', async () => {
  vi.stubEnv('EDGE_TTS_MAX_CONCURRENCY', '1')
  await speech.shutdownEdgeTtsDaemon()
  speech = startSpeech()
  service.plan({ sound: TONE, voices: 'hang', trouble: ['cut', null] })
  void speech.listLiveEdgeVoices()
  await vi.waitFor(() => expect(service.log().some((line) => line.list)).toBe(true), 20_000)
  const whole = await say('Tin.')
  expect(whole).not.toHaveProperty('incomplete')
  expect(whole.durationSec).toBeGreaterThan(1.3)
  expect(asked()).toHaveLength(2)
})

test('a worker that is killed costs no scene its voice', async () => {
  service.plan({ sound: TONE, takes: 0.5 })
  const batch = voiceAll(10)
  await vi.waitFor(() => expect(asked().length).toBeGreaterThan(3), 20_000)
  process.kill(workers()[0]!, 'SIGKILL')
  expect((await batch).results.map((result) => result.ok)).toEqual(Array(10).fill(true))
  expect(workers()).toHaveLength(2)
})

test('quitting ends the worker, and every scene has its answer', async () => {
  service.plan({ trouble: 'hang' })
  const batch = voiceAll(8)
  await vi.waitFor(() => expect(asked().length).toBeGreaterThan(3), 20_000)
  await speech.shutdownEdgeTtsDaemon()
  expect((await batch).results.map((result) => result.errorMessage)).toEqual(Array(8).fill('Đã dừng.'))
  expect(workers()).toHaveLength(1)
})

describe('samples', () => {
  let voices: ReturnType<typeof openEdgeVoices>
  const listen = (sampleText: string, more: Partial<AuditionRequest> = {}) =>
    voices.engine.audition({ voiceId: HOAI_MY, sampleText, ...more })
  beforeEach(() => {
    voices = openEdgeVoices(() => 0)
  })
  afterEach(() => voices.shutdownEdgeTtsDaemon())

  test('what a voice has said once is kept, and nothing that another one or half a line said', async () => {
    const first = await listen('Xin chào.')
    expect(first).toMatchObject({ ok: true, source: 'live', usedVoice: HOAI_MY })
    expect(first.dataUrl).toMatch(/^data:audio\/mpeg;base64,/)
    expect(await listen(' Xin  chào. ')).toEqual({ ...first, cached: true, source: 'ram' })
    await voices.shutdownEdgeTtsDaemon()
    voices = openEdgeVoices(() => 0)
    expect(await listen('Xin chào.')).toEqual({ ...first, cached: true, source: 'disk' })

    for (const plan of [{ silent_voices: [HOAI_MY] }, { trouble: 'cut' as const }]) {
      service.plan({ sound: TONE, ...plan })
      const other = await listen('Câu khác.')
      expect(other).toMatchObject({ ok: true, source: 'live' })
      expect(other.usedVoice === HOAI_MY).toBe('trouble' in plan)
      expect(other).not.toHaveProperty('audioPath')
    }
    service.plan({ sound: TONE })
    expect(await listen('Câu khác.')).toMatchObject({ source: 'live', usedVoice: HOAI_MY })
  })

  test('a clicked sample never waits for those that are fetched ahead', async () => {
    service.plan({ sound: TONE, takes: 0.3 })
    const ahead = ['một', 'hai', 'ba', 'bốn'].map((text) =>
      listen(text, { priority: AUDITION_PRIORITY.prefetched }),
    )
    await vi.waitFor(() => expect(asked()).toHaveLength(1), 20_000)
    const clicked = await Promise.all([listen('bốn'), listen('năm')])
    expect(clicked.map((sample) => sample.source)).toEqual(['live', 'live'])
    await Promise.all(ahead)
    const texts = service.log().flatMap(({ text }) => text ?? [])
    expect(texts.slice(0, 3).sort()).toEqual(['bốn', 'một', 'năm'])
    expect(texts).toHaveLength(5)
  })
})
