import { chmodSync, existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { delimiter, join } from 'node:path'
import { afterEach, expect, test, vi } from 'vitest'
import { PowerSaveBlocker } from './power-save.ts'

afterEach(() => vi.unstubAllEnvs())

const isRunning = (pid: number) => {
  try {
    return process.kill(pid, 0)
  } catch {
    return false
  }
}

test.runIf(process.platform === 'linux')(
  'the computer is kept awake for as long as a block is held',
  async () => {
    const folder = mkdtempSync(join(tmpdir(), 'lumetra-awake-'))
    const note = join(folder, 'pid')
    writeFileSync(join(folder, 'systemd-inhibit'), `#!/bin/sh\necho $$ > '${note}'\nexec cat\n`)
    chmodSync(join(folder, 'systemd-inhibit'), 0o755)
    vi.stubEnv('PATH', `${folder}${delimiter}${process.env.PATH}`)
    const blocker = new PowerSaveBlocker()
    const id = blocker.start()
    await expect.poll(() => existsSync(note) && readFileSync(note, 'utf8')).toMatch(/\d/)
    const pid = Number(readFileSync(note, 'utf8'))
    expect(isRunning(pid)).toBe(true)
    blocker.stop(id)
    await expect.poll(() => isRunning(pid)).toBe(false)

    // Where the system offers nothing, the render goes on without.
    vi.stubEnv('PATH', folder)
    rmSync(join(folder, 'systemd-inhibit'))
    const missing = blocker.start()
    await new Promise((resolve) => setTimeout(resolve, 50))
    blocker.stop(missing)
    rmSync(folder, { recursive: true })
  },
)
