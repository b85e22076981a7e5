/*
 * Sends 20 texts straight to a worker, then the same texts through the speech service, and prints
 * how much longer the second way takes. Both use the environment set at the top, and the worker is
 * stopped before the service starts, so they do not compete for the processor.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { getVieNeuWorkerScriptPath, JsonLinesWorker, setInstallation } from '../../src/host/index.ts'
import type { Scene } from '../../src/shared/index.ts'
import { findCpuProgram, startSpeech } from '../../src/speech/index.ts'
import { NaturalRuntime } from '../../test/fakes/natural-runtime.ts'

/*
 * What the road from scenes to files adds to what the natural voices themselves need, with a stand-in for the model that
 * works for 2 s at each text. Expected: at most a tenth.
 */

const SCENES = 20
const folder = mkdtempSync(join(tmpdir(), 'bench-natural-'))
const model = new NaturalRuntime(folder, { takes: 0.02 })
Object.assign(process.env, model.env, { VIENEU_SLOTS: '2' })
const appPath = join(import.meta.dirname, '../..')
const resourcesPath = join(appPath, 'resources')
setInstallation({ packaged: false, appPath, resourcesPath, appDataDir: folder, userDataDir: folder })

const texts = Array.from({ length: SCENES }, (_, index) => {
  // Gives the letters a to t, so that no two texts are equal and each has to be spoken. All have
  // the same length, which keeps the work even.
  const word = String.fromCharCode(97 + index)
  return `Chuyến tàu ${word} rời ga lúc sáng sớm, đi qua cây cầu mới rồi dừng lại ở trung tâm thành phố đông người.`
})

async function seconds(run: () => Promise<unknown>): Promise<number> {
  const start = performance.now()
  await run()
  return (performance.now() - start) / 1000
}

/**
 * The program, its arguments and its environment come from the speech code's own search, not from
 * a command written out here.
 */
const { program, args, env } = await findCpuProgram(getVieNeuWorkerScriptPath(), 2, 2, true)
const worker = new JsonLinesWorker(program, args, { env })
await worker.whenReady(30_000)
/**
 * The clock starts after whenReady, so loading is left out, just as the warm-up sentence below
 * leaves it out for the service.
 */
const straight = await seconds(() =>
  Promise.all(
    texts.map((text, index) =>
      worker.request({ id: `${index}`, text, output_path: join(folder, `${index}.wav`) }, 300_000),
    ),
  ),
)
worker.stop()
const speech = startSpeech()
await speech.synthesizeSpeech({ sceneId: '', text: 'Khởi động.', voiceId: '' })
const scenes = texts.map((ttsSpokenText, index) => ({ id: `${index}`, ttsSpokenText }) as Scene)
const whole = await seconds(() => speech.synthesizeScenesBatch(scenes, { voiceId: '' }))
await speech.shutdownVieNeuDaemon()
console.log(`${straight.toFixed(2).padStart(8)} s  ${SCENES} scenes, sent straight to the natural voices`)
// If the straight way takes 20 s and the whole road 21 s, the ratio is 1.05 and 5% more is
// printed.
console.log(
  `${whole.toFixed(2).padStart(8)} s  by the whole road, ${((whole / straight - 1) * 100).toFixed(0)}% more`,
)
rmSync(folder, { recursive: true })
