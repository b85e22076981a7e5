import { mkdirSync, mkdtempSync, realpathSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { onTestFinished, vi } from 'vitest'
import { setInstallation } from './installation.ts'

/** A temporary folder with these files; it goes when the test ends. */
export function folderWith(files: Record<string, string> = {}): string {
  const root = realpathSync(mkdtempSync(join(tmpdir(), 'lumetra-host-')))
  onTestFinished(() => rmSync(root, { recursive: true }))
  for (const [name, content] of Object.entries(files)) {
    mkdirSync(dirname(join(root, name)), { recursive: true })
    writeFileSync(join(root, name), content)
  }
  return root
}

/** An installation of its own for a test: program, resources, user data and shared folders in one place. */
export function installedIn(root: string): void {
  setInstallation({
    packaged: false,
    appPath: root,
    resourcesPath: join(root, 'resources'),
    appDataDir: join(root, 'data'),
    userDataDir: join(root, 'user'),
  })
  vi.stubEnv('LOCALAPPDATA', join(root, 'local'))
  vi.stubEnv('APPDATA', join(root, 'roaming'))
  onTestFinished(() => {
    setInstallation(undefined)
    vi.unstubAllEnvs()
  })
}
