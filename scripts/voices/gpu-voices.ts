import { existsSync, mkdirSync, writeFileSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { createInterface } from 'node:readline/promises'
import {
  getFfmpegPath,
  getSharedModelsDir,
  NvidiaCard,
  renameWithRetry,
  runChild,
} from '../../src/host/index.ts'
import { VIENEU_BASE_VOICES } from '../../src/shared/index.ts'
import { CPU_SAMPLE_TEXT } from '../../src/speech/index.ts'
import { namingFullDisk, requireRoom } from './disk-room.ts'
import {
  describeModel,
  fetchModel,
  findGaps,
  keepModels,
  type Model,
  modelsOfRelease,
} from './model-files.ts'
import { sampleOf, withSpeech } from './natural-voices.ts'
import { PythonEnvironment } from './python-environment.ts'
import { SetupError, say, TEXTS } from './texts.ts'

/*
 * The GPU voices, which nobody may use for business. Nothing is fetched before the user has read that and agreed.
 */

const RELEASE = '0.2.1'
const PYTORCH = ['torch==2.8.0', 'torchaudio==2.8.0']
const CUDA_BUILDS = ['--index-url', 'https://download.pytorch.org/whl/cu128']
/** Belonged to Python up to 3.12, and a dependency still expects it there. */
const AUDIOOP = 'audioop-lts; python_version >= "3.13"'
const NEEDED_GB = 15
const YES = /^(?:có|co|c|yes|y)$/i

const root = () => join(getSharedModelsDir(), 'omnivoice')
const modelFolder = () => join(root(), 'models', 'omnivoice')
const arrivingFolder = () => join(root(), 'arriving')

/** Throws unless this computer can use the GPU voices and the user agrees to their licence. */
export async function askForGpuVoices(): Promise<void> {
  if (!(await new NvidiaCard().whenKnown()).cudaAvailable) throw new SetupError(TEXTS.noCard)
  say(TEXTS.gpuLicence)
  if (!process.stdin.isTTY || !process.stdout.isTTY) throw new SetupError(TEXTS.noTerminal)
  const terminal = createInterface({ input: process.stdin, output: process.stdout })
  const answer = await terminal.question(`${TEXTS.gpuQuestion} `)
  terminal.close()
  if (!YES.test(answer.normalize('NFC').trim())) throw new SetupError(TEXTS.gpuDeclined)
}

/** Takes the model out of the studio's sight; nothing of it is lost. */
async function putModelAside(): Promise<void> {
  await rm(arrivingFolder(), { recursive: true, force: true })
  await renameWithRetry(modelFolder(), arrivingFolder())
}

const modelNote = () => join(root(), 'model.json')

const chooseModels = () =>
  modelsOfRelease(modelNote(), RELEASE, async () => [
    await describeModel('k2-fsa/OmniVoice', (name) => !name.startsWith('.')),
  ])

async function completeModel(model: Model): Promise<void> {
  if (existsSync(modelFolder())) {
    if ((await findGaps(model, modelFolder())).length === 0) return
    await putModelAside()
  }
  const gaps = await findGaps(model, arrivingFolder())
  if (gaps.length > 0) await fetchModel(model, arrivingFolder(), gaps)
  mkdirSync(dirname(modelFolder()), { recursive: true })
  await renameWithRetry(arrivingFolder(), modelFolder())
}

/** Makes a voice of the GPU engine from the sample of each CPU voice. */
async function makeVoices(): Promise<void> {
  for (const { id, gender } of VIENEU_BASE_VOICES) {
    const folder = join(root(), 'voices', 'Vietnamese', id.replaceAll(' ', '_'))
    mkdirSync(folder, { recursive: true })
    writeFileSync(join(folder, 'transcript.txt'), CPU_SAMPLE_TEXT)
    writeFileSync(join(folder, 'voice.json'), JSON.stringify({ displayName: id, gender }))
    // A narration has two channels; the model is given one.
    const args = ['-v', 'error', '-y', '-i', sampleOf(id), '-ac', '1', join(folder, 'reference.wav')]
    const { code, errorTail } = await runChild(getFfmpegPath(), args)
    if (code !== 0) throw new Error(`no sample for the GPU voices: ${errorTail}`)
  }
}

async function install(): Promise<void> {
  if (!existsSync(modelFolder())) requireRoom(NEEDED_GB, root())
  const environment = new PythonEnvironment(join(root(), 'python_runtime'))
  const missing = await environment.prepare()
  if (missing) throw missing
  say(TEXTS.packages)
  await environment.install(...PYTORCH, ...CUDA_BUILDS)
  // Named again, or a dependency could replace the builds for the card.
  await environment.install(`omnivoice==${RELEASE}`, ...PYTORCH, AUDIOOP)
  const models = await chooseModels()
  for (const model of models) await completeModel(model)
  await makeVoices()
  say(TEXTS.speaking)
  const { ok, errorMessage } = await withSpeech(undefined, (speech) =>
    speech.synthesizeSpeech({ sceneId: '', text: CPU_SAMPLE_TEXT, voiceId: '', ttsEngine: 'omnivoice' }),
  )
  if (ok) return keepModels(modelNote(), RELEASE, models)
  console.error(errorMessage)
  await putModelAside()
  await rm(modelNote(), { force: true })
  throw new SetupError(TEXTS.gpuCannotSpeak)
}

/** Installs the GPU voices, or repairs them; the natural CPU voices must be there, because these imitate them. */
export const installGpuVoices = () => namingFullDisk(NEEDED_GB, root(), install)
