import { join } from 'node:path'
import {
  getOmniVoiceWorkerScriptPath,
  getVoiceDataRoot,
  isFile,
  resolveOmniVoicePythonExecutable,
  resolveSharedOmniVoiceRoot,
  type WorkerProgram,
} from '../../host/index.ts'
import { SPEECH_MESSAGES, SpeechError } from '../messages.ts'

export interface GpuProgram extends WorkerProgram {
  cwd: string
}

/** Whether the GPU voices are set up; says so without starting anything. */
export const isGpuEngineInstalled = () => resolveOmniVoicePythonExecutable() !== null

/** How to run the worker of the GPU voices; says in a sentence what is missing. */
export function findGpuProgram(): GpuProgram {
  const root = resolveSharedOmniVoiceRoot()
  const python = resolveOmniVoicePythonExecutable()
  const script = getOmniVoiceWorkerScriptPath()
  if (!root || !python) throw new SpeechError(SPEECH_MESSAGES.noGpuEngine)
  if (!isFile(script)) throw new SpeechError(SPEECH_MESSAGES.noGpuWorkerFile)
  return {
    program: python,
    args: [script],
    cwd: root,
    env: {
      ...process.env,
      PYTHONUTF8: '1',
      OMNIVOICE_RUNTIME_ROOT: root,
      OMNIVOICE_ROOT: root,
      OMNIVOICE_HOME: root,
      OMNIVOICE_MODEL_DIR: join(root, 'models', 'omnivoice'),
      LUMETRA_OMNIVOICE_DATA_DIR: join(getVoiceDataRoot(), 'omnivoice'),
      HF_HUB_OFFLINE: '1',
      TRANSFORMERS_OFFLINE: '1',
    },
  }
}
