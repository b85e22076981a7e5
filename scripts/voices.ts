import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { getSharedModelsDir } from '../src/host/index.ts'
import { completeSearchPath } from '../src/host/places/installer-folders.mjs'
import { InstanceLock } from '../src/shell/instance-lock.ts'
import { userDataFolder } from '../src/shell/platform/user-data.ts'
import { checkNaturalVoices } from './voices/check.ts'
import { askForGpuVoices, installGpuVoices } from './voices/gpu-voices.ts'
import { installNaturalVoices } from './voices/natural-voices.ts'
import { PythonEnvironment } from './voices/python-environment.ts'
import { SetupError, say, TEXTS } from './voices/texts.ts'

/*
 * Installs voices that sound like people: `npm run voices`. A second run repairs and updates, and fetches only what
 * is missing. `npm run voices -- --gpu` adds the GPU voices, and `--check` tries the installed CPU voices.
 */

/** The studio would go on with files that are exchanged under it. */
function requireClosedStudio(): void {
  const lock = InstanceLock.tryTake(userDataFolder())
  if (!lock) throw new SetupError(TEXTS.studioIsOpen)
  lock.lock.close()
}

async function installVoices(): Promise<void> {
  const environment = new PythonEnvironment(join(getSharedModelsDir(), 'python_runtime'))
  if (existsSync(environment.folder)) requireClosedStudio()
  const missing = await environment.prepare()
  say(TEXTS.online)
  try {
    await environment.install('--upgrade', 'edge-tts')
  } catch (error) {
    // The natural voices may be there already, and need no network.
    console.error(String(error))
    say(TEXTS.onlineFailed)
  }
  if (missing) throw missing
  await installNaturalVoices(environment)
  say(TEXTS.done)
}

async function run(): Promise<void> {
  if (process.argv.includes('--check')) return checkNaturalVoices()
  const wantsGpu = process.argv.includes('--gpu')
  if (wantsGpu) await askForGpuVoices()
  await installVoices()
  if (!wantsGpu) return
  await installGpuVoices()
  say(TEXTS.gpuDone)
}

completeSearchPath()
try {
  await run()
} catch (error) {
  if (!(error instanceof SetupError)) console.error(error)
  say(error instanceof SetupError ? error.message : TEXTS.failed)
  process.exitCode = 1
}
