import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { runChild } from '../host/index.ts'
import type { WorkerProgram } from './cpu-worker.ts'
import { SPEECH_MESSAGES, SpeechError } from './messages.ts'

/** Where the parts of the CPU engine lie on this computer. */
export interface CpuEnginePlaces {
  python(): string | null | undefined
  workerScript(): string
  /** Root of the speech model that the programs of the family share. */
  sharedRoot(): string | null | undefined
  /** Root of a model that belongs to this installation. */
  localRoot(): string | null | undefined
}

/** Whether this script is the program that ships with the studio; its voices stand in a file beside it. */
export function isShippedProgram(script: string): boolean {
  return script.endsWith('.py') && existsSync(script.replace(/\.py$/, '.json'))
}

/** The system's own Python, when it is new enough for the shipped program. */
async function systemPython(): Promise<string[] | undefined> {
  const command = process.platform === 'win32' ? ['py', '-3'] : ['python3']
  const test = 'import sys; sys.exit(sys.version_info < (3, 9))'
  const run = await runChild(command[0]!, [...command.slice(1), '-c', test], { timeoutMs: 10_000 })
  return run.outcome === 'ended' && run.code === 0 ? command : undefined
}

/** The cache of model files in the layout of the model hub, or nothing. */
export function modelCacheFolder(sharedRoot?: string | null, localRoot?: string | null): string | undefined {
  const candidates = [
    sharedRoot && existsSync(join(sharedRoot, 'hub')) && sharedRoot,
    sharedRoot && join(sharedRoot, 'models', 'huggingface_cache'),
    localRoot && join(localRoot, 'models', 'preset_local', 'huggingface_cache'),
  ]
  return candidates.find((folder): folder is string => !!folder && existsSync(folder))
}

function environment(slots: number, threads: number, cache?: string, sharedRoot?: string | null) {
  const env: NodeJS.ProcessEnv = {
    ...process.env,
    PYTHONUTF8: '1',
    HF_HUB_OFFLINE: '1',
    TRANSFORMERS_OFFLINE: '1',
    VIENEU_SLOTS: String(slots),
    VIENEU_THREADS: String(threads),
  }
  if (cache) {
    env.LUMETRA_HF_HOME = cache
    env.HF_HOME = cache
    if (existsSync(join(cache, 'hub'))) env.HF_HUB_CACHE = join(cache, 'hub')
  }
  if (sharedRoot) env.VIENEU_ROOT = sharedRoot
  // A setting that was left behind would make the model look for its files in the wrong place.
  if (env.HF_HOME && !existsSync(join(env.HF_HOME, 'hub'))) delete env.HF_HOME
  return env
}

/** The command line and environment of the CPU worker; says in a sentence what is missing. */
export async function findCpuProgram(
  places: CpuEnginePlaces,
  slots: number,
  threads: number,
): Promise<WorkerProgram> {
  const script = places.workerScript()
  const python = places.python()
  const interpreter = python ? [python] : isShippedProgram(script) ? await systemPython() : undefined
  if (!interpreter) throw new SpeechError(SPEECH_MESSAGES.noPython)
  if (!existsSync(script)) throw new SpeechError(SPEECH_MESSAGES.noWorkerFile)
  const sharedRoot = places.sharedRoot()
  const cache = modelCacheFolder(sharedRoot, places.localRoot())
  const [program, ...options] = interpreter
  return {
    program: program!,
    args: [
      ...options,
      script,
      ...(cache ? ['--model-cache', cache] : []),
      ...(sharedRoot ? ['--model-root', sharedRoot] : []),
    ],
    env: environment(slots, threads, cache, sharedRoot),
  }
}
