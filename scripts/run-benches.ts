import { spawnSync } from 'node:child_process'
import { readdirSync } from 'node:fs'
import { join } from 'node:path'

/** Runs every benchmark of a folder beside this file, one after the other: `node scripts/run-benches.ts bench-studio [part of a name]`. */
const [folder = '', wanted = ''] = process.argv.slice(2)
const place = join(import.meta.dirname, folder)
for (const name of readdirSync(place).sort()) {
  if (!name.endsWith('.ts') || !name.includes(wanted)) continue
  console.log(`\n${name}`)
  const { status } = spawnSync(process.execPath, [join(place, name)], { stdio: 'inherit' })
  if (status !== 0) process.exitCode = 1
}
