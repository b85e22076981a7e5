import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setInstallation } from '../../src/host/index.ts'
import type { Scene } from '../../src/shared/index.ts'
import { startSpeech } from '../../src/speech/index.ts'
import { EdgeRuntime } from '../../test/fakes/edge-runtime.ts'

/*
 * How long scenes take with the online voices, where a stand-in for the service needs 1 s for each answer. Expected:
 * 100 scenes at least five times as fast as one after the other, from disk in a tenth of that without a process, and
 * without a connection at most twice as long as a single scene.
 */

const SCENES = 100
const folder = mkdtempSync(join(tmpdir(), 'bench-online-'))
const sound = ['-f', 'lavfi', '-i', 'sine=440:d=4']
const service = new EdgeRuntime(folder, { takes: 1, sound })
Object.assign(process.env, service.env)
const appPath = join(import.meta.dirname, '../..')
const resourcesPath = join(appPath, 'resources')
setInstallation({ packaged: false, appPath, resourcesPath, appDataDir: folder, userDataDir: folder })
console.error = () => {}

async function voice(count: number, word: string): Promise<number> {
  const scenes = Array.from(
    { length: count },
    (_, i) => ({ id: `${i}`, ttsSpokenText: `${word} ${i}.` }) as Scene,
  )
  const start = performance.now()
  await speech.synthesizeScenesBatch(scenes, { voiceId: 'vi-VN-HoaiMyNeural', ttsEngine: 'edge' })
  return (performance.now() - start) / 1000
}
const print = (seconds: number, name: string, note = '') =>
  console.log(`${seconds.toFixed(2).padStart(8)} s  ${name}${note}`)

let speech = startSpeech()
await voice(1, 'Khởi động')
const one = await voice(1, 'Cảnh')
print(one, 'one scene with an online voice')
const all = await voice(SCENES, 'Tin')
print(all, `${SCENES} scenes`, `, ${((one * SCENES) / all).toFixed(1)} times as fast as one after the other`)
await speech.shutdownEdgeTtsDaemon()
speech = startSpeech()
const workers = () => service.log().filter((line) => line.start).length
const before = workers()
const stored = await voice(SCENES, 'Tin')
print(
  stored,
  'the same from disk',
  `, ${(stored / all).toFixed(3)} of it, ${workers() - before} processes started`,
)
service.plan({ takes: 1, trouble: 'offline' })
await voice(1, 'Khởi động lại')
const lost = await voice(1, 'Mất mạng')
print(lost, 'one scene without a connection')
const allLost = await voice(SCENES, 'Mất mạng')
print(allLost, `${SCENES} scenes without a connection`, `, ${(allLost / lost).toFixed(1)} times as long`)
await speech.shutdownEdgeTtsDaemon()
rmSync(folder, { recursive: true })
