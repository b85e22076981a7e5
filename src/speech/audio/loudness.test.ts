import { existsSync, mkdtempSync, readdirSync, rmSync, statSync, utimesSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test, vi } from 'vitest'
import { runChild } from '../../host/index.ts'
import type { TtsSceneResult } from '../../shared/index.ts'
import type { SpeechEngine } from '../engines.ts'
import { createSceneSpeech } from '../scenes/scene-speech.ts'
import { withEvenLoudness } from './loudness.ts'
import { measureWavPcmDuration, readStart } from './wav.ts'

const folder = mkdtempSync(join(tmpdir(), 'lumetra-loudness-'))
afterAll(() => rmSync(folder, { recursive: true }))

async function loudnessOf(path: string, ...span: string[]): Promise<number> {
  const { errorTail } = await runChild('ffmpeg', [
    '-nostats',
    ...span,
    '-i',
    path,
    '-af',
    'ebur128',
    '-f',
    'null',
    '-',
  ])
  return Number(/I:\s+(-?[\d.]+) LUFS/.exec(errorTail.slice(errorTail.lastIndexOf('Summary')))?.[1])
}

async function record(name: string, gain: number, ...form: string[]): Promise<string> {
  const path = join(folder, name)
  const voice = `sine=f=200:r=24000:d=4,tremolo=f=4:d=0.9,volume=${gain + 12}dB`
  await runChild('ffmpeg', ['-v', 'error', '-y', '-f', 'lavfi', '-i', voice, ...form, path])
  return path
}
const notNeeded = () => Promise.reject(new Error('not needed'))
const even = (wavPath: string, speakAnew: () => Promise<TtsSceneResult> = notNeeded) =>
  withEvenLoudness({ ok: true, sceneId: 's', wavPath }, speakAnew)

test.each([-30, 0])('a voice at %d dB gets the loudness of all narrations, once', async (gain) => {
  const path = await record(`voice${gain}.wav`, gain)
  const length = measureWavPcmDuration(path)
  await Promise.all([even(path), even(path), even(path)])
  expect(Math.abs((await loudnessOf(path)) + 16)).toBeLessThan(0.5)
  expect(measureWavPcmDuration(path)).toBe(length)
  expect(readStart(path)?.bytes.readUInt16LE(22)).toBe(2)
  const { ino } = statSync(path)
  utimesSync(path, 1e9, 1e9)
  await even(path)
  expect(statSync(path).ino).toBe(ino)
  // It was used today, so it stays for another month.
  expect(statSync(path).mtimeMs).toBeGreaterThan(Date.now() - 60_000)
})

test('a narration that was once raised twice is spoken anew, and stays when that fails', async () => {
  const former = ['-metadata', 'comment=loudness -16 LUFS']
  const path = await record('twice.wav', 6, ...former)
  const failed = () => Promise.resolve({ ok: false, sceneId: 's' })
  expect(await even(path, failed)).toMatchObject({ ok: true, wavPath: path })
  expect(await loudnessOf(path)).toBeGreaterThan(-15)
  const speakAnew = vi.fn(async () => ({ ok: true, sceneId: '', wavPath: await record('twice.wav', -10) }))
  await Promise.all([even(path, speakAnew), even(path, speakAnew)])
  expect(speakAnew).toHaveBeenCalledOnce()
  expect(Math.abs((await loudnessOf(path)) + 16)).toBeLessThan(0.5)
  expect(readdirSync(folder).filter((name) => name.endsWith('.tmp'))).toEqual([])
})

test('a long narration is as loud throughout when its beginning was once spoken alone', async () => {
  const speak: SpeechEngine['speak'] = async ({ sceneId }, text = '') => {
    const name = `${text}wav`
    const isNew = !existsSync(join(folder, name))
    return { ok: true, sceneId, wavPath: isNew ? await record(name, -20) : join(folder, name) }
  }
  const cpu: SpeechEngine = { speak, maxChars: 20, batchWidth: () => 1 }
  const say = createSceneSpeech({ cpu }, { prepare: (text) => text })
  const request = { sceneId: 's', text: 'Tin buổi sáng.', voiceId: '' }
  await say(request)
  const { wavPath = '' } = await say({ ...request, text: `${request.text} Tin buổi chiều.` })
  expect(measureWavPcmDuration(wavPath)).toBe(8)
  for (const half of [
    ['-t', '4'],
    ['-ss', '4'],
  ])
    expect(Math.abs((await loudnessOf(wavPath, ...half)) + 16)).toBeLessThan(0.5)
})
