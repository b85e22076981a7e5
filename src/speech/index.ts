import { join } from 'node:path'
import { getWorkspaceRoot } from '../host/index.ts'
import { CpuSpeechEngine } from './cpu-engine.ts'
import { type CpuEnginePlaces, findCpuProgram, isShippedProgram } from './cpu-program.ts'
import { CpuSpeechWorker } from './cpu-worker.ts'
import { createSceneBatch } from './scene-batch.ts'
import { createSceneSpeech } from './scene-speech.ts'
import { ensureTtsCacheDir } from './speech-files.ts'

/** The speech of this installation with every engine that it has; `stop` ends it for good. */
export function startSpeech(places: Partial<CpuEnginePlaces> = {}) {
  const found: CpuEnginePlaces = {
    python: () => undefined,
    workerScript: () => join(getWorkspaceRoot(), 'workers', 'vieneu_worker.py'),
    sharedRoot: () => undefined,
    localRoot: () => undefined,
    ...places,
  }
  const pauseAfter = () => 0.42
  const worker = new CpuSpeechWorker({
    findProgram: (slots, threads) => findCpuProgram(found, slots, threads),
  })
  const cpu = new CpuSpeechEngine({
    worker,
    cacheDir: () => ensureTtsCacheDir(...(isShippedProgram(found.workerScript()) ? ['shipped'] : [])),
    pauseAfter,
    canImitate: () => !isShippedProgram(found.workerScript()),
  })
  const engines = { cpu }
  const synthesizeSpeech = createSceneSpeech(engines, {
    prepare: (text) => text,
    pauseAfter,
    clonedVoiceSample: () => undefined,
  })
  return {
    synthesizeSpeech,
    synthesizeScenesBatch: createSceneBatch(engines, synthesizeSpeech),
    stop: () => cpu.stop(),
  }
}

export type Speech = ReturnType<typeof startSpeech>
