import { enableCompileCache } from 'node:module'
import { fileURLToPath } from 'node:url'
import { completeSearchPath } from '../host/places/installer-folders.mjs'

// Reading several hundred source files takes a second; their compiled form is kept for the next start.
enableCompileCache(fileURLToPath(new URL('../../.setup/compiled', import.meta.url)))
completeSearchPath()
const { installBrokenPipeShield, logStrayErrors } = await import('./stray-errors.ts')
const { startStudio } = await import('./start.ts')

installBrokenPipeShield()
logStrayErrors()
try {
  await startStudio({ live: process.argv.includes('--live') })
} catch (error) {
  console.error(error instanceof Error ? error.message : error)
  process.exit(1)
}
