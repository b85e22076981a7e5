import { cpSync, existsSync, mkdirSync, readFileSync, symlinkSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

/** What the stand-in for the speech model is to do; its module tells what each wish means. */
export interface NaturalPlan {
  takes?: number
  starts_in?: number
  missing?: string[]
  espeak?: boolean
  trouble?: 'start' | 'crash' | 'silent' | 'fail'
}

interface NaturalLogLine {
  pid: number
  start?: boolean
  backend?: string
  precision?: string
  offline?: string
  text?: string
  voice?: string
  encoded?: string
}

const MODEL_FILES = ['vieneu_prefill.onnx', 'vieneu_backbone_shared.data']

/** A Python in its place below the shared models, with these stand-ins for packages. */
export function installFakePython(runtime: string, ...packages: string[]): string {
  const python = join(runtime, 'bin/python3.11')
  const sitePackages = join(runtime, 'lib/python3.11/site-packages')
  mkdirSync(join(runtime, 'bin'), { recursive: true })
  symlinkSync('/usr/bin/python3', python)
  writeFileSync(join(runtime, 'pyvenv.cfg'), 'home = /usr/bin\ninclude-system-site-packages = true\n')
  for (const name of packages)
    cpSync(join(import.meta.dirname, name), sitePackages, {
      recursive: true,
      filter: (path) => !path.endsWith('__pycache__'),
    })
  return python
}

/** The natural voices, as the set-up would leave them in this folder for user data; the package is a stand-in. */
export class NaturalRuntime {
  readonly folder: string
  readonly python: string
  /** What makes the program use it. */
  readonly env: { LUMETRA_USER_DATA: string; FAKE_VIENEU_DIR: string }
  readonly models: string

  constructor(folder: string, plan: NaturalPlan = {}) {
    this.folder = folder
    this.models = join(folder, 'vantorelisk/shared_models')
    this.env = { LUMETRA_USER_DATA: folder, FAKE_VIENEU_DIR: folder }
    this.python = installFakePython(join(this.models, 'python_runtime'), 'vieneu')
    this.noteRelease('3.8.4')
    const model = join(this.models, 'vieneu/hub/models--pnnbao-ump--VieNeu-TTS-v3-Turbo')
    mkdirSync(join(model, 'refs'), { recursive: true })
    writeFileSync(join(model, 'refs/main'), 'c0ffee')
    mkdirSync(join(model, 'snapshots/c0ffee/onnx_update'), { recursive: true })
    for (const name of MODEL_FILES) writeFileSync(join(model, 'snapshots/c0ffee/onnx_update', name), name)
    this.plan(plan)
  }

  /** Changes what happens from the next text on. */
  plan(plan: NaturalPlan): void {
    writeFileSync(join(this.folder, 'plan.json'), JSON.stringify(plan))
  }

  /** Leaves the note of another release of the package. */
  noteRelease(release: string): void {
    mkdirSync(join(this.packages, `vieneu-${release}.dist-info`))
  }

  get packages(): string {
    return join(this.models, 'python_runtime/lib/python3.11/site-packages')
  }

  /** What the package was asked for, and which copies of the model were loaded. */
  log(): NaturalLogLine[] {
    const file = join(this.folder, 'log.jsonl')
    const lines = existsSync(file) ? readFileSync(file, 'utf8').trim().split('\n') : []
    return lines.map((line) => JSON.parse(line))
  }
}
