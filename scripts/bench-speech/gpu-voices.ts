import { execFileSync } from 'node:child_process'
import { cpSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { delimiter, join } from 'node:path'
import { monitorEventLoopDelay } from 'node:perf_hooks'
import { setInstallation } from '../../src/host/index.ts'
import type { Scene } from '../../src/shared/index.ts'
import { startSpeech } from '../../src/speech/index.ts'
import { fakeNvidiaSmi, GpuRuntime } from '../../test/fakes/gpu-runtime.ts'

/*
 * How long scenes take with the GPU voices, where a stand-in for the model needs as long for a batch as for its longest
 * text. Expected: 24 scenes in batches of six at least four times as fast as singly, and 100 scenes with 300 voice
 * folders never block the back end for more than 50 ms.
 */

const folder = mkdtempSync(join(tmpdir(), 'bench-gpu-'))
const engine = new GpuRuntime(folder, { takes: 0.15 })
const clip = engine.addVoice('Vietnamese', 'Giọng_0')
for (let index = 1; index < 300; index += 1)
  cpSync(join(clip, '..'), join(engine.root, 'voices/Vietnamese', `Giọng_${index}`), { recursive: true })
Object.assign(process.env, engine.env)
const { PATH } = process.env
const appPath = join(import.meta.dirname, '../..')
const resourcesPath = join(appPath, 'resources')
setInstallation({ packaged: false, appPath, resourcesPath, appDataDir: folder, userDataDir: folder })
execFileSync('ffmpeg', ['-version'], { stdio: 'ignore' })

/** Seconds for this many scenes with a card of this size. */
async function voice(count: number, cardMb: number, word: string): Promise<number> {
  process.env.PATH = [fakeNvidiaSmi(folder, 'Bench Card', cardMb, cardMb), PATH].join(delimiter)
  const speech = startSpeech()
  await speech.warmOmniVoiceDaemon()
  const text = (index: number) =>
    `${word} số ${String.fromCharCode(97 + (index % 26), 97 + Math.floor(index / 26))} đã đến ga.`
  const scenes = Array.from(
    { length: count },
    (_, index) => ({ id: `${index}`, ttsSpokenText: text(index) }) as Scene,
  )
  const start = performance.now()
  const { ok } = await speech.synthesizeScenesBatch(scenes, {
    voiceId: 'omni_giọng_7',
    ttsEngine: 'omnivoice',
  })
  const seconds = (performance.now() - start) / 1000
  speech.shutdownOmniVoiceDaemon()
  if (!ok) throw new Error('not all scenes were spoken')
  return seconds
}

const singly = await voice(24, 3000, 'Tàu')
const together = await voice(24, 8000, 'Xe')
console.log(`${singly.toFixed(2).padStart(8)} s  24 scenes singly`)
console.log(
  `${together.toFixed(2).padStart(8)} s  24 scenes in batches of six, ${(singly / together).toFixed(1)} times as fast`,
)
engine.plan({})
const delay = monitorEventLoopDelay({ resolution: 5 })
delay.enable()
const many = await voice(100, 8000, 'Thuyền')
delay.disable()
const blocked = (delay.max / 1e6).toFixed(0)
console.log(
  `${many.toFixed(2).padStart(8)} s  100 scenes with 300 voice folders, the back end blocked for ${blocked} ms at most`,
)
rmSync(folder, { recursive: true })
