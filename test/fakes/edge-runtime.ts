import { cpSync, existsSync, mkdirSync, readFileSync, symlinkSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

type Trouble = 'offline' | 'refused' | 'hang' | 'silent' | 'cut' | 'crash'

/** What the stand-in for the online voices is to do; its module tells what each wish means. */
export interface EdgePlan {
  takes?: number
  sound?: string[]
  trouble?: Trouble | (Trouble | null)[]
  silent_voices?: string[]
  neutral_only?: boolean
  voices?: Record<string, string>[] | 'hang'
}

interface EdgeLogLine {
  pid: number
  at: number
  start?: boolean
  list?: boolean
  text?: string
  voice?: string
  rate?: string
}

/** A Python of its own in which the package of the online voices is a stand-in. */
export class EdgeRuntime {
  readonly folder: string
  /** What makes the program use it. */
  readonly env: { LUMETRA_PYTHON_EXE: string; FAKE_EDGE_DIR: string }

  constructor(folder: string, plan: EdgePlan = {}) {
    this.folder = folder
    const python = join(folder, 'runtime/bin/python3.11')
    const packages = join(folder, 'runtime/lib/python3.11/site-packages')
    mkdirSync(join(folder, 'runtime/bin'), { recursive: true })
    symlinkSync('/usr/bin/python3', python)
    writeFileSync(join(folder, 'runtime/pyvenv.cfg'), 'home = /usr/bin\n')
    cpSync(join(import.meta.dirname, 'edge-tts'), packages, { recursive: true })
    this.env = { LUMETRA_PYTHON_EXE: python, FAKE_EDGE_DIR: folder }
    this.plan(plan)
  }

  /** Changes what happens from the next request on. */
  plan(plan: EdgePlan): void {
    writeFileSync(join(this.folder, 'plan.json'), JSON.stringify(plan))
  }

  /** What the service was asked, and which workers were started. */
  log(): EdgeLogLine[] {
    const file = join(this.folder, 'log.jsonl')
    const lines = existsSync(file) ? readFileSync(file, 'utf8').trim().split('\n') : []
    return lines.map((line) => JSON.parse(line))
  }
}
