/*
 * Runs the real speech engine against a scripted worker process. A test first calls start, which
 * writes a plan of wishes for each text into a fresh folder and opens the engine on it; the
 * worker's log in that folder then shows which processes started and which texts they took. Folder
 * and engine are shared variables that start replaces. After each test the engine is shut down,
 * and the test fails if a worker still runs or a temporary file is left.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync, utimesSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, describe, expect, test, vi } from 'vitest'
import { setInstallation } from '../src/host/index.ts'
import type { Scene, SceneTtsRequest, TtsBatchProgressEvent } from '../src/shared/index.ts'
import { type Speech, startSpeech, type WorkerLimits } from '../src/speech/index.ts'

/** The CPU engine with a worker that makes trouble: whatever happens, only the guilty scene may suffer. */

interface Wish {
  /**
   * Length of the sound. A text without this wish comes out 1 s long.
   */
  seconds?: number
  /**
   * Seconds that the worker spends on the text, which decides what else is in its hands at the
   * same time.
   */
  takes?: number
  trouble?: 'crash' | 'fail' | 'hang' | 'write nothing'
  /**
   * How many attempts the trouble lasts. With 1 the second attempt succeeds, and without it the
   * text fails for good.
   */
  runs?: number
}

let folder: string
let speech: Speech
/** A busy computer needs a while to start and to end a process. */
const PATIENCE = 20_000

/**
 * Sets up the folder, the environment and the installation before it opens the engine. Entries of
 * plan win over slots and texts, so a test can give the worker another number of slots than the
 * environment names.
 */
function start(
  texts: Record<string, Wish>,
  plan: Record<string, unknown> = {},
  slots = 2,
  limits?: Partial<WorkerLimits>,
): void {
  folder = mkdtempSync(join(tmpdir(), 'speech-worker-'))
  writeFileSync(join(folder, 'plan.json'), JSON.stringify({ slots, texts, ...plan }))
  vi.stubEnv('FAKE_SPEECH_DIR', folder)
  vi.stubEnv('VIENEU_SLOTS', String(slots))
  // Keeps the expected errors out of the test output.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const resources = join(import.meta.dirname, '../resources')
  setInstallation({
    packaged: false,
    appPath: folder,
    resourcesPath: resources,
    appDataDir: folder,
    userDataDir: folder,
  })
  open(limits)
}

/**
 * Apart from start so that a test can open a second engine on the same folder, as after a restart.
 * It overwrites speech, so the old engine must be shut down first or afterEach can't reach it.
 */
function open(limits?: Partial<WorkerLimits>): void {
  speech = startSpeech({
    workerScript: () => join(import.meta.dirname, 'fakes/cpu-worker.py'),
    limits,
  })
}

/**
 * The text doubles as the scene id unless the caller gives another, so a result shows which text
 * it belongs to.
 */
const request = (text: string, more: Partial<SceneTtsRequest> = {}): SceneTtsRequest => ({
  sceneId: text,
  text,
  voiceId: '',
  ...more,
})
const say = (text: string, more: Partial<SceneTtsRequest> = {}) =>
  speech.synthesizeSpeech(request(text, more))
const scene = (id: string, ttsSpokenText: string, more: Partial<Scene> = {}) =>
  ({ id, ttsSpokenText, isSoundbite: false, estimatedDurationSec: 5, ...more }) as Scene

/**
 * Taking a text and answering it are separate lines, so their order shows whether two texts
 * overlapped in the worker.
 */
interface LogLine {
  pid: number
  start?: string[]
  text?: string
  answered?: string
}
/**
 * Throws as long as there is no log, which vi.waitFor takes as a reason to try again.
 */
const log = (): LogLine[] =>
  readFileSync(join(folder, 'log.jsonl'), 'utf8')
    .trim()
    .split('\n')
    .map((line) => JSON.parse(line))
const starts = () => log().filter((line) => line.start)
const runsOf = (text: string) => log().filter((line) => line.text === text).length

/**
 * Signal 0 reaches nobody; it only asks whether the process exists, and throws when it doesn't.
 */
function isRunning(pid: number): boolean {
  try {
    return process.kill(pid, 0)
  } catch {
    return false
  }
}

// The shutdown comes first, since only then can workers be expected to be gone and files to be
// finished. The folder goes last because the checks read the log and the file names in it.
afterEach(async () => {
  await speech.shutdownVieNeuDaemon()
  const workers = readdirSync(folder).includes('log.jsonl') ? starts().map(({ pid }) => pid) : []
  await vi.waitFor(() => expect(workers.filter(isRunning)).toEqual([]), PATIENCE)
  const files = readdirSync(folder, { recursive: true }).map(String)
  expect(files.filter((name) => name.endsWith('.tmp'))).toEqual([])
  rmSync(folder, { recursive: true })
  setInstallation(undefined)
  vi.unstubAllEnvs()
  vi.restoreAllMocks()
})

test('a worker that dies at its first command costs no scene its voice', async () => {
  // With three slots all three texts can be with the worker when it dies, so the innocent ones
  // have to be handed to its successor as well.
  start({ một: { trouble: 'crash', runs: 1, takes: 0 }, hai: {}, ba: {} }, {}, 3)
  const results = await Promise.all(['một', 'hai', 'ba'].map((text) => say(text)))
  expect(results.map((result) => result.ok)).toEqual([true, true, true])
  // The worker that died and one replacement for all three texts, not one for each.
  expect(starts()).toHaveLength(2)
})

describe('a scene that never succeeds fails alone', () => {
  test.each<[NonNullable<Wish['trouble']>, RegExp]>([
    ['crash', /^Không đọc được cảnh này\. \(worker exited \(3\)/],
    ['fail', /^Không đọc được cảnh này\. \(out of tune\)/],
    ['hang', /^Không đọc được cảnh này\. \(no answer within/],
    ['write nothing', /^Không đọc được cảnh này\. \(.*empty output/],
  ])('%s', async (trouble, message) => {
    // The neighbours take 0.2 and 0.3 s so that they are still in work when the bad text makes its
    // trouble.
    const texts = { hỏng: { trouble }, 'hàng xóm': { takes: 0.2 }, 'người khác': { takes: 0.3 } }
    // Only the hanging case needs a shorter limit for answers, here 3 s.
    start(texts, {}, 3, trouble === 'hang' ? { answer: 3000 } : {})
    const [bad, ...good] = await Promise.all(['hỏng', 'hàng xóm', 'người khác'].map((text) => say(text)))
    expect(bad).toEqual({ ok: false, sceneId: 'hỏng', errorMessage: expect.stringMatching(message) })
    expect(good.map((result) => result.ok)).toEqual([true, true])
  })
})

test('each text is spoken once: at the same time, later, and after a restart', async () => {
  start({})
  const [first, twin] = await Promise.all([
    say('tin mới', { sceneId: 'a' }),
    say('tin mới', { sceneId: 'b' }),
  ])
  expect(first).toMatchObject({ ok: true, sceneId: 'a', cached: false, durationSec: 1 })
  // The twin shares the work of the first, so even its cached flag is false; only the scene id is
  // its own.
  expect(twin).toEqual({ ...first, sceneId: 'b' })
  // The same letters written another way, and a speed that differs in the third decimal.
  expect(await say('tin mới'.normalize('NFD'), { speed: 1.004 })).toMatchObject({ cached: true })
  await speech.shutdownVieNeuDaemon()
  open()
  // A new engine knows nothing from memory, so this hit has to come from the file on disk.
  expect(await say('tin mới')).toMatchObject({ cached: true, wavPath: first.wavPath })
  expect(runsOf('tin mới')).toBe(1)
  expect(starts()).toHaveLength(1)

  // What a crash left behind: an empty file under the final name, and an unfinished one.
  writeFileSync(first.wavPath!, Buffer.alloc(1000))
  const unfinished = `${first.wavPath}.1_ab.tmp`
  writeFileSync(unfinished, 'RIFF')
  // Dated back to 1970, so that it counts as left over and not as a file in the making. afterEach
  // fails if it is still there.
  utimesSync(unfinished, 0, 0)
  // The 1000 zero bytes must not pass for sound: the text is spoken again and lands under the same
  // name.
  expect(await say('tin mới')).toMatchObject({ cached: false, durationSec: 1, wavPath: first.wavPath })
})

test('the speed is changed here when the worker leaves it alone', async () => {
  start({ 'hai giây': { seconds: 2 } }, { speed_applied: false })
  const spoken = await say('hai giây', { speed: 1.25 })
  // 2 s / 1.25, and the pause after the text.
  expect(spoken.durationSec).toBeGreaterThan(1.6 + 0.2)
  // At most 2.1 s. A sound left at its own 2 s, with a pause of 0.2 s or more, would miss this
  // bound.
  expect(spoken.durationSec).toBeLessThan(1.6 + 0.5)
})

test('a batch tells what became of every scene', async () => {
  const old = { audioWavPath: '/old.wav', measuredAudioSec: 4 }
  start({ ngắn: { seconds: 0.8 }, dài: { seconds: 3.456 }, hỏng: { trouble: 'fail' } })
  // B holds only spaces. It is not spoken, appears neither in the results nor in the total of 3,
  // and keeps its old audio.
  const scenes = [scene('A', 'ngắn'), scene('B', '  ', old), scene('C', 'dài'), scene('D', 'hỏng', old)]
  const events: TtsBatchProgressEvent[] = []
  const batch = await speech.synthesizeScenesBatch(scenes, { voiceId: '' }, (event) => events.push(event))

  expect(batch.ok).toBe(false)
  expect(batch.results.map((result) => [result.sceneId, result.ok])).toEqual([
    ['A', true],
    ['C', true],
    ['D', false],
  ])
  const [a, b, c, d] = batch.updatedScenes
  // A sound of 0.8 s still gets 1.2 s on the timeline, while 3.456 s is merely rounded up to 3.46.
  expect(a).toMatchObject({ estimatedDurationSec: 1.2, measuredAudioSec: 0.8 })
  expect(b).toEqual(scenes[1])
  expect(c).toMatchObject({ estimatedDurationSec: 3.46, measuredAudioSec: 3.456 })
  // The failed scene loses its old audio, as that no longer belongs to a successful reading.
  expect(d).toEqual(scene('D', 'hỏng'))
  expect(events[0]).toMatchObject({ completed: 0, total: 3, message: 'Đang đọc cảnh 1/3 (2 cảnh cùng lúc)…' })
  // Failed scenes count as completed too: 3 of 3 are done, though only 2 were read.
  expect(events.at(-1)).toEqual({ completed: 3, total: 3, sceneId: 'D', message: 'Đã đọc 2/3 cảnh' })
})

test('after a stop no further scene begins, and those that never began keep their audio', async () => {
  start({})
  const old = { audioWavPath: '/old.wav', measuredAudioSec: 4 }
  const scenes = ['một', 'hai', 'ba', 'bốn', 'năm'].map((text) => scene(text, text, old))
  // The progress callback raises this number and the stop callback reads it, so the stop comes
  // once the first scene is completed.
  let spoken = 0
  const batch = await speech.synthesizeScenesBatch(
    scenes,
    { voiceId: '' },
    ({ completed }) => {
      spoken = completed
    },
    () => spoken > 0,
  )
  const never = batch.results.filter((result) => result.errorMessage === 'Đã dừng.')
  // With two slots, at most a third text may have slipped in when the first was done, which leaves
  // at least two of five.
  expect(never.length).toBeGreaterThanOrEqual(2)
  // Scenes are taken in order, so the ones that never began are the last of the list, and their
  // audio is untouched.
  expect(batch.updatedScenes.slice(-never.length)).toEqual(scenes.slice(-never.length))
  expect(log().filter((line) => line.text)).toHaveLength(5 - never.length)
})

test('quitting in the middle of a batch ends the worker, and none starts again', async () => {
  start({ một: { takes: 99 }, hai: { takes: 99 } })
  const batch = speech.synthesizeScenesBatch(
    ['một', 'hai', 'ba', 'bốn'].map((text) => scene(text, text)),
    { voiceId: '' },
  )
  // Once the second text is in the worker both slots are full, so the shutdown meets two texts in
  // work and two that wait.
  await vi.waitFor(() => expect(runsOf('hai')).toBe(1), PATIENCE)
  await speech.shutdownVieNeuDaemon()
  expect((await batch).results.map((result) => result.errorMessage)).toEqual(Array(4).fill('Đã dừng.'))
  expect(starts()).toHaveLength(1)
})

test('no more texts are in the worker than it has slots', async () => {
  // The worker offers 1 slot while the environment says 3, and the worker's own number has to win.
  start({}, { slots: 1 }, 3)
  await Promise.all(['a', 'b', 'c'].map((text) => say(text)))
  // The start line has neither field and gives undefined. After it each text must be followed by
  // its own answer; two texts at once would give a, b, a, b.
  const events = log().map(({ text, answered }) => text ?? answered)
  expect(events).toEqual([undefined, 'a', 'a', 'b', 'b', 'c', 'c'])
})

test.each([
  [
    { type: 'error', message: 'espeak-ng not found' },
    {},
    'Chưa có espeak-ng, bộ đọc của giọng CPU. Hãy cài espeak-ng rồi thử lại.',
  ],
  [{ type: 'loading' }, { start: 3000 }, 'Giọng CPU không khởi động được trong 120 giây.'],
])(
  'an engine that cannot start is not tried anew for every scene: %o',
  async (firstLine, limits, message) => {
    start({}, { start: firstLine }, 2, limits)
    const scenes = Array.from({ length: 12 }, (_, index) => scene(`s${index}`, `cảnh ${index}`))
    const batch = await speech.synthesizeScenesBatch(scenes, { voiceId: '' })
    expect(new Set(batch.results.map((result) => result.errorMessage))).toEqual(new Set([message]))
    // Two starts for twelve scenes: after that the failure stands for all the rest of the batch.
    expect(starts()).toHaveLength(2)
  },
)

test('a worker without work ends, and the next text starts another', async () => {
  start({}, {}, 2, { idle: 400 })
  await say('một')
  // Waits until the idle worker is really gone, or the next text might still reach it.
  await vi.waitFor(() => expect(isRunning(starts()[0]!.pid)).toBe(false), PATIENCE)
  expect((await say('hai')).ok).toBe(true)
  expect(starts()).toHaveLength(2)
})
