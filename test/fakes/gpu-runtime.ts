import { execFileSync } from 'node:child_process'
import { chmodSync, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { installFakePython } from './natural-runtime.ts'

/** What the stand-in for the GPU engine is to do; its module tells what each wish means. */
export interface GpuPlan {
  seconds?: Record<string, number>
  takes?: number
  memory?: number
  crash?: string[]
  trouble?: 'start'
}

interface GpuLogLine {
  pid: number
  start?: boolean
  prompt?: string
  words?: string
  texts?: string[]
  languages?: string[]
}

/** Puts a program of this name on the search path; answers the folder to search first. */
export function fakeNvidiaSmi(folder: string, name: string, totalMb: number, freeMb: number): string {
  const bin = join(folder, 'bin')
  mkdirSync(bin, { recursive: true })
  const script = `#!/bin/sh\ncase "$1" in\n*name*) echo "${name}, ${totalMb}, ${freeMb}" ;;\n*) echo ${freeMb} ;;\nesac\n`
  writeFileSync(join(bin, 'nvidia-smi'), script)
  chmodSync(join(bin, 'nvidia-smi'), 0o755)
  return bin
}

/** The GPU voices, as the set-up would leave them in this folder for user data; the packages are stand-ins. */
export class GpuRuntime {
  readonly folder: string
  readonly root: string
  readonly env: { LUMETRA_USER_DATA: string; FAKE_OMNIVOICE_DIR: string }

  constructor(folder: string, plan: GpuPlan = {}) {
    this.folder = folder
    this.root = join(folder, 'vantorelisk/shared_models/omnivoice')
    this.env = { LUMETRA_USER_DATA: folder, FAKE_OMNIVOICE_DIR: folder }
    installFakePython(join(this.root, 'python_runtime'), 'omnivoice')
    mkdirSync(join(this.root, 'models/omnivoice'), { recursive: true })
    writeFileSync(join(this.root, 'models/omnivoice/model.safetensors'), 'weights')
    this.plan(plan)
  }

  /** Changes what happens from the next call on. */
  plan(plan: GpuPlan): void {
    writeFileSync(join(this.folder, 'plan.json'), JSON.stringify(plan))
  }

  /** Adds a voice folder; without words the engine can't use it. */
  addVoice(language: string, name: string, words = 'Xin chào.'): string {
    const folder = join(this.root, 'voices', language, name)
    mkdirSync(folder, { recursive: true })
    const clip = join(folder, 'reference.wav')
    execFileSync('ffmpeg', ['-v', 'error', '-f', 'lavfi', '-i', 'sine=300:d=1', clip])
    writeFileSync(join(folder, 'transcript.txt'), words)
    return clip
  }

  /** What the package was asked for, and which processes have loaded it. */
  log(): GpuLogLine[] {
    const file = join(this.folder, 'log.jsonl')
    const lines = existsSync(file) ? readFileSync(file, 'utf8').trim().split('\n') : []
    return lines.map((line) => JSON.parse(line))
  }
}
