/*
 * Starts a batch of 100 scenes, asks for five voice samples one after the other while it runs, and
 * compares the slowest answer with the time one scene takes. The batch and the samples go through
 * the same speech service, so they compete for its two slots.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setInstallation } from '../../src/host/index.ts'
import { type Scene, VIENEU_BASE_VOICES } from '../../src/shared/index.ts'
import { startSpeech } from '../../src/speech/index.ts'

/* How long a clicked sample takes while 100 scenes are being voiced: no longer than three of them. */

const SCENES = 100
const SLOTS = 2
const folder = mkdtempSync(join(tmpdir(), 'bench-sample-'))
process.env.VIENEU_SLOTS = String(SLOTS)
const root = join(import.meta.dirname, '../..')
setInstallation({
  packaged: false,
  appPath: root,
  resourcesPath: join(root, 'resources'),
  appDataDir: folder,
  userDataDir: folder,
})
const text = 'Sáng nay tỉnh miền núi phía bắc đón đợt không khí lạnh đầu mùa, người dân được khuyên giữ ấm'
const scenes = Array.from(
  { length: SCENES },
  (_, index) => ({ id: `s${index}`, ttsSpokenText: `${text} ${index}.` }) as Scene,
)
const speech = startSpeech()
// Spoken before the clock starts, so that starting the speech program does not count towards the
// batch.
await speech.synthesizeSpeech({ sceneId: 'warm', text: 'xin chào', voiceId: '' })

const start = performance.now()
/**
 * Not awaited here, because the samples must be asked for while the scenes are still being voiced.
 */
const batch = speech.synthesizeScenesBatch(scenes, { voiceId: '' })
const waits: number[] = []
for (const { id } of VIENEU_BASE_VOICES.slice(0, 5)) {
  const clicked = performance.now()
  const answer = await speech.auditionVoiceInstant({ voiceId: id, ttsEngine: 'vieneu' })
  if (!answer.ok) throw new Error(answer.errorMessage)
  waits.push(performance.now() - clicked)
}
await batch
/**
 * Two scenes run at once, so the time per scene is doubled: 100 scenes in 50 s are 500 ms each by
 * the clock, but 1,000 ms of work in a slot.
 */
const perScene = ((performance.now() - start) / SCENES) * SLOTS
await speech.shutdownVieNeuDaemon()
rmSync(folder, { recursive: true })
const worst = Math.max(...waits)
console.log(
  `A clicked sample while ${SCENES} scenes are voiced: ${worst.toFixed(0)} ms at most, ` +
    `the time of ${(worst / perScene).toFixed(1)} scenes   under 3`,
)
