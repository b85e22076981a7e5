import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { copyFile, mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import {
  fileSize,
  getSharedModelsDir,
  pythonPackageReleases,
  renameWithRetry,
  setInstallation,
} from '../../src/host/index.ts'
import { foldLower, VIENEU_BASE_VOICES } from '../../src/shared/index.ts'
import { CPU_SAMPLE_TEXT, naturalSamplesFolder, type Speech, startSpeech } from '../../src/speech/index.ts'
import { namingFullDisk, requireRoom } from './disk-room.ts'
import {
  cacheFolder,
  describeModel,
  fetchModel,
  findGaps,
  keepModels,
  type Model,
  modelsOfRelease,
} from './model-files.ts'
import type { PythonEnvironment } from './python-environment.ts'
import { ProgressLine, SetupError, say, TEXTS } from './texts.ts'

/*
 * The natural CPU voices: a package, its models, and a sample of each voice. The studio takes a folder `hub` for a
 * whole model, so the models get this name only after they have spoken.
 */

export const RELEASE = '3.8.4'
const NEEDED_GB = 3
const WANTED_FILES = /^[^/]+\.json$|^(?:denoiser|speaker_encoder)\.onnx$|^onnx_update\//
const SENTENCE = 'Xin chào, đây là giọng đọc mới của bạn.'

export const modelsFolder = () => join(getSharedModelsDir(), 'vieneu')
const hubFolder = () => join(modelsFolder(), 'hub')
/** Where models lie until they have spoken. */
const arrivingFolder = () => join(modelsFolder(), 'arriving')

const modelNote = () => join(modelsFolder(), 'models.json')

const chooseModels = () =>
  modelsOfRelease(modelNote(), RELEASE, async () => [
    await describeModel('pnnbao-ump/VieNeu-TTS-v3-Turbo', (name) => WANTED_FILES.test(name)),
    await describeModel('OpenMOSS-Team/MOSS-Audio-Tokenizer-Nano-ONNX', () => true),
  ])

/** Brings the models to completeness; answers the folder above their `hub`. */
async function completeModels(models: readonly Model[]): Promise<string> {
  if (existsSync(hubFolder())) {
    say(TEXTS.checking)
    const gaps = await Promise.all(
      models.map(async (model) => findGaps(model, await cacheFolder(hubFolder(), model))),
    )
    if (gaps.flat().length === 0) return modelsFolder()
    await putModelsAside()
  }
  for (const model of models) {
    const folder = await cacheFolder(join(arrivingFolder(), 'hub'), model)
    const gaps = await findGaps(model, folder)
    if (gaps.length > 0) await fetchModel(model, folder, gaps)
  }
  return arrivingFolder()
}

/** Takes the models out of the studio's sight; nothing of them is lost. */
async function putModelsAside(): Promise<void> {
  if (!existsSync(hubFolder())) return
  await rm(join(arrivingFolder(), 'hub'), { recursive: true, force: true })
  mkdirSync(arrivingFolder(), { recursive: true })
  await renameWithRetry(hubFolder(), join(arrivingFolder(), 'hub'))
}

/** Lets the studio's own speech run with these models, in a folder that goes afterwards. */
export async function withSpeech<T>(
  root: string | undefined,
  run: (speech: Speech) => Promise<T>,
): Promise<T> {
  const folder = await mkdtemp(join(tmpdir(), 'lumetra-voices-'))
  const appPath = join(import.meta.dirname, '../..')
  const resourcesPath = join(appPath, 'resources')
  setInstallation({ packaged: false, appPath, resourcesPath, appDataDir: folder, userDataDir: folder })
  if (root) process.env.LUMETRA_CPU_VOICE_ROOT = root
  const speech = startSpeech()
  try {
    return await run(speech)
  } finally {
    speech.shutdownOmniVoiceDaemon()
    await Promise.all([speech.shutdownVieNeuDaemon(), speech.shutdownEdgeTtsDaemon()])
    delete process.env.LUMETRA_CPU_VOICE_ROOT
    setInstallation(undefined)
    // Windows deletes nothing in which the program that has just ended still has a file open.
    rmSync(folder, { recursive: true, force: true, maxRetries: 10 })
  }
}

/** Whether the studio reads a sentence naturally with these models. */
async function speaks(root: string): Promise<boolean> {
  say(TEXTS.speaking)
  return withSpeech(root, async (speech) => {
    const { status } = await speech.getVoiceCatalogBundle()
    if (!status.vieneuNatural) return false
    const { ok, errorMessage } = await speech.synthesizeSpeech({ sceneId: '', text: SENTENCE, voiceId: '' })
    if (!ok) console.error(errorMessage)
    return ok
  })
}

/** Where the sample of a voice lies. */
export const sampleOf = (id: string) =>
  join(naturalSamplesFolder(), `${foldLower(id).replace(/\s+/g, '_')}.wav`)

/** Speaks a sample of each voice, in place of missing ones and those of an older release. */
async function speakSamples(): Promise<void> {
  const folder = naturalSamplesFolder()
  const note = join(folder, 'release.txt')
  if (!existsSync(note) || readFileSync(note, 'utf8') !== RELEASE)
    rmSync(folder, { recursive: true, force: true })
  mkdirSync(folder, { recursive: true })
  const missing = VIENEU_BASE_VOICES.filter(({ id }) => fileSize(sampleOf(id)) <= 0)
  if (missing.length > 0) {
    const progress = new ProgressLine(TEXTS.samples, missing.length)
    await withSpeech(modelsFolder(), async (speech) => {
      for (const [index, { id }] of missing.entries()) {
        const request = { sceneId: id, text: CPU_SAMPLE_TEXT, voiceId: id }
        const { wavPath, errorMessage } = await speech.synthesizeSpeech(request)
        if (!wavPath) throw new Error(errorMessage)
        await copyFile(wavPath, `${sampleOf(id)}.part`)
        await renameWithRetry(`${sampleOf(id)}.part`, sampleOf(id))
        progress.show(index + 1)
      }
    })
  }
  writeFileSync(note, RELEASE)
}

async function install(environment: PythonEnvironment): Promise<void> {
  const releases = pythonPackageReleases(environment.python, 'vieneu') ?? []
  const wasThere = releases.includes(RELEASE) && existsSync(hubFolder())
  if (!wasThere) {
    say(TEXTS.natural)
    requireRoom(NEEDED_GB, modelsFolder(), environment.folder)
  }
  say(TEXTS.packages)
  await environment.install(`vieneu==${RELEASE}`)
  const models = await chooseModels()
  const root = await completeModels(models)
  let isFine = await speaks(root)
  if (!isFine && wasThere) {
    // Files of the package itself may be damaged, which its installer doesn't notice.
    await environment.install('--force-reinstall', `vieneu==${RELEASE}`)
    isFine = await speaks(root)
  }
  if (!isFine) {
    await putModelsAside()
    await rm(modelNote(), { force: true })
    throw new SetupError(TEXTS.cannotSpeak)
  }
  await keepModels(modelNote(), RELEASE, models)
  if (root === arrivingFolder()) {
    await renameWithRetry(join(root, 'hub'), hubFolder())
    await rm(root, { recursive: true, force: true })
  }
  await speakSamples()
}

/** Installs the natural voices, or repairs them. */
export const installNaturalVoices = (environment: PythonEnvironment) =>
  namingFullDisk(NEEDED_GB, modelsFolder(), () => install(environment))
