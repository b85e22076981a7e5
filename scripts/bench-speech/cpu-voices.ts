/*
 * For one, two and four slots, times the same 100 texts three ways: as bare commands to a worker
 * of its own, through the speech service into an empty folder, and through the service again once
 * the files exist. The ratio of the first two shows what the service adds. Each round sets the
 * slots and the installation before it starts the service, and ends with the service shut down and
 * the folder removed.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { getVieNeuWorkerScriptPath, JsonLinesWorker, setInstallation } from '../../src/host/index.ts'
import { type Scene, VOICE_ROLES } from '../../src/shared/index.ts'
import { startSpeech } from '../../src/speech/index.ts'

/*
 * How long 100 scenes take: sent straight to the shipped speech program, and by the whole road from the scenes
 * to their files, the second time from disk.
 */

const SCENES = 100
const WORDS =
  'sáng nay tỉnh miền núi phía bắc đón đợt không khí lạnh đầu mùa người dân được khuyên giữ ấm cho trẻ nhỏ khi ra đường'.split(
    ' ',
  )
const SLOTS = [1, 2, 4]

/** 25 words, another order for each scene. */
const narration = (index: number) =>
  `${Array.from({ length: 25 }, (_, word) => WORDS[(word * (1 + (index % 7)) + index) % WORDS.length]).join(' ')}.`
/**
 * Texts must differ, or some scenes might be answered with the sound of others. Scenes 0 and 26
 * both begin with the first of the 26 words, but step by 1 and by 6, so they part at the second
 * word.
 */
const texts = Array.from({ length: SCENES }, (_, index) => narration(index))
const scenes = texts.map((ttsSpokenText, index) => ({ id: `s${index}`, ttsSpokenText }) as Scene)

async function seconds(run: () => unknown): Promise<number> {
  const start = performance.now()
  await run()
  return (performance.now() - start) / 1000
}

/**
 * Keeps the start of the worker apart from the speaking, so only the latter is compared with the
 * service.
 */
async function sendStraight(folder: string, slots: number): Promise<{ ready: number; spoken: number }> {
  const env = { ...process.env, VIENEU_SLOTS: String(slots) }
  const worker = new JsonLinesWorker('python3', [getVieNeuWorkerScriptPath()], { env })
  const ready = await seconds(() => worker.whenReady(10_000))
  const command = (text: string, index: number) => ({
    id: String(index),
    text,
    voice: VOICE_ROLES.default,
    output_path: join(folder, `${index}.wav`),
    tail_pad_sec: 0.42,
  })
  // All requests are sent at once, so the worker always has the next text waiting. A single
  // failure rejects the whole measurement.
  const spoken = await seconds(() =>
    Promise.all(texts.map((text, index) => worker.request(command(text, index), 60_000))),
  )
  worker.stop()
  return { ready, spoken }
}

const round = (value: number) => value.toFixed(2)
for (const slots of SLOTS) {
  // A new folder for each number of slots, so the first pass cannot find files from the round
  // before.
  const folder = mkdtempSync(join(tmpdir(), 'bench-speech-'))
  process.env.VIENEU_SLOTS = String(slots)
  const root = join(import.meta.dirname, '../..')
  setInstallation({
    packaged: false,
    appPath: root,
    resourcesPath: join(root, 'resources'),
    appDataDir: folder,
    userDataDir: folder,
  })
  const bare = await sendStraight(folder, slots)
  const speech = startSpeech()
  const voiceAll = () => speech.synthesizeScenesBatch(scenes, { voiceId: '' })
  await speech.synthesizeSpeech({ sceneId: 'warm', text: 'xin chào', voiceId: '' })
  const first = await seconds(voiceAll)
  const second = await seconds(voiceAll)
  const catalog = await seconds(() => speech.getVoiceCatalogBundle())
  await speech.shutdownVieNeuDaemon()
  rmSync(folder, { recursive: true })
  console.log(
    `${slots} at once: ready after ${round(bare.ready)} s, bare commands ${round(bare.spoken)} s, ` +
      `whole road ${round(first)} s (${round(first / bare.spoken)} times), from disk ${round(second)} s, ` +
      `voice catalogue ${(catalog * 1000).toFixed(0)} ms`,
  )
}
