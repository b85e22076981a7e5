import { readFileSync } from 'node:fs'

/** The running version, from the one place that holds it. */
export function getCurrentVersion(): string {
  const manifest = readFileSync(new URL('../../package.json', import.meta.url), 'utf8')
  return (JSON.parse(manifest) as { version: string }).version
}
