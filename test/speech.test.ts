/*
 * Speaks real texts with the shipped engine and measures the sound with ffprobe and ffmpeg. One
 * engine and one data folder serve all tests. The first test takes the page's way through the
 * request handler and collects the progress in push; the others call the engine directly, several
 * texts at a time.
 */
import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { getFfmpegPath, getFfprobePath, runChild, setInstallation } from '../src/host/index.ts'
import { type Scene, VIENEU_BASE_VOICES } from '../src/shared/index.ts'
import { speechHandlers } from '../src/shell/handlers/speech.ts'
import { type Speech, startSpeech } from '../src/speech/index.ts'

/** The whole way from the page's request to sound, with the program that ships. */

const PROJECT = join(import.meta.dirname, '..')
let userData: string
let speech: Speech
const push = vi.fn()
/**
 * Plays the page that sent the request: it is still there, and push records what it would hear.
 */
const origin = { gone: false, push, onOverlayReply: () => () => {} }

beforeAll(() => {
  userData = mkdtempSync(join(tmpdir(), 'speech-'))
  setInstallation({
    packaged: false,
    appPath: PROJECT,
    resourcesPath: join(PROJECT, 'resources'),
    appDataDir: userData,
    userDataDir: userData,
  })
  speech = startSpeech()
})
afterAll(async () => {
  // The engine ends first, since it works with the installation and the folder that are taken away
  // next.
  await speech.shutdownVieNeuDaemon()
  setInstallation(undefined)
  rmSync(userData, { recursive: true })
})

/**
 * The sentences differ in form on purpose: they end in a full stop, an exclamation mark, a
 * question mark or nothing, one has a semicolon inside and one begins with a minus sign.
 */
const NARRATION = [
  'Sáng nay, miền Bắc đón đợt không khí lạnh đầu mùa.',
  'Nhiệt độ giảm sâu về đêm, có nơi dưới mười độ.',
  'Người dân được khuyên giữ ấm cho trẻ nhỏ!',
  'Giá rau xanh ở các chợ tăng nhẹ.',
  'Tàu cá được gọi về bờ tránh trú.',
  'Biển động mạnh; sóng cao bốn mét.',
  'Học sinh vùng cao có thể nghỉ học?',
  '-5 độ là mức thấp nhất trong ngày',
  'Ngành điện lo thiếu nguồn cung.',
  'Chúc quý vị một ngày bình an.',
]

test('a project of ten scenes is voiced, with progress and true lengths', async () => {
  const scenes = NARRATION.map(
    (ttsSpokenText, index) => ({ id: `s${index}`, ttsSpokenText, isSoundbite: false }) as Scene,
  )
  const handlers = speechHandlers(speech)
  const batch = await handlers.synthesizeScenesBatchTts(origin, { scenes, voiceId: 'Gia Huy' })

  expect(batch.results.map((result) => result.errorMessage)).toEqual(Array(10).fill(undefined))
  expect(push.mock.calls.at(-1)).toEqual([
    'onTtsProgress',
    { completed: 10, total: 10, sceneId: 's9', message: 'Đã đọc xong 10 cảnh.' },
  ])
  for (const { audioWavPath, measuredAudioSec } of batch.updatedScenes) {
    // These options make ffprobe print the bare length in seconds, ready for Number.
    const probe = await runChild(getFfprobePath(), [
      ...['-v', 'error', '-show_entries', 'format=duration', '-of', 'csv=p=0'],
      audioWavPath!,
    ])
    // Two digits mean that the reported length may be off by less than 0.005 s.
    expect(measuredAudioSec).toBeCloseTo(Number(probe.stdout), 2)
    expect(measuredAudioSec).toBeGreaterThan(1.5)
  }
})

test('a narration of any length is spoken to its end', async () => {
  // Four copies of the narration in one text, against a single copy as the measure.
  const long = Array.from({ length: 4 }, () => NARRATION.join(' ')).join(' ')
  const [once, whole] = await Promise.all(
    [NARRATION.join(' ').slice(0, 400), long].map((text) =>
      speech.synthesizeSpeech({ sceneId: 's', text, voiceId: 'Gia Huy' }),
    ),
  )
  // As many seconds a letter as in a short text, the pauses aside.
  const ratio = whole!.durationSec! / once!.durationSec!
  // The long text is about 3.7 times 400 letters. If only three of its four copies were spoken,
  // the ratio would be about 3 and the quotient about 0.81, below the bound.
  expect(ratio / (long.length / 400)).toBeGreaterThan(0.9)
  expect(ratio / (long.length / 400)).toBeLessThan(1.15)
})

/** Levels in dBFS: of the speech without pauses, of its highest peak, and of the loudest hiss above 6.5 kHz. */
async function measureLevels(file: string): Promise<{ speech: number; peak: number; hiss: number }> {
  // Puts astats behind the filters and picks the named value from the end of ffmpeg's error
  // output, where the statistics are printed. A name that isn't found gives NaN, which fails every
  // comparison in the test.
  const measure = async (filters: string, name: string) => {
    const run = await runChild(getFfmpegPath(), [
      ...['-hide_banner', '-i', file, '-af', `${filters},astats=measure_perchannel=none`, '-f', 'null', '-'],
    ])
    return Number(new RegExp(`${name} dB: (\\S+)`).exec(run.errorTail)?.[1])
  }
  // The negative stop_periods cuts pauses in the middle as well, not just at the end. Otherwise a
  // voice with long pauses would seem quieter than it is.
  const withoutPauses = 'silenceremove=stop_periods=-1:stop_duration=0.05:stop_threshold=-40dB'
  // The same filter three times in a row falls off more steeply, so less of the speech below the
  // limit is counted as hiss.
  const high = 'highpass=f=6500,highpass=f=6500,highpass=f=6500'
  return {
    speech: await measure(withoutPauses, 'RMS level'),
    peak: await measure(withoutPauses, 'Peak level'),
    hiss: await measure(high, 'RMS peak'),
  }
}

test('all 25 voices are equally loud, without clipping or whistling', async () => {
  const voices = VIENEU_BASE_VOICES.map((voice) => voice.id)
  const spoken = await Promise.all(
    voices.map((voiceId) => speech.synthesizeSpeech({ sceneId: voiceId, text: NARRATION[1]!, voiceId })),
  )
  const levels = await Promise.all(spoken.map((result) => measureLevels(result.wavPath!)))
  for (const [index, level] of levels.entries()) {
    // In each of the two channels.
    expect(level.speech, voices[index]).toBeGreaterThan(-21)
    // The window from -21 to -17 allows two voices to differ by less than 4 dB.
    expect(level.speech, voices[index]).toBeLessThan(-17)
    // Full scale is 0 dBFS, so this keeps more than 1 dB of room above the highest peak.
    expect(level.peak, voices[index]).toBeLessThan(-1)
    expect(level.hiss, voices[index]).toBeLessThan(-25)
  }
  // The text is the same for all, so a stored sound that ignored the voice would show up here as a
  // shared path.
  expect(new Set(spoken.map((result) => result.wavPath)).size).toBe(25)
  expect(readdirSync(userData, { recursive: true }).filter((name) => String(name).endsWith('.tmp'))).toEqual(
    [],
  )
})
