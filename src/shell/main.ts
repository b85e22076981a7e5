import { startStudio } from './start.ts'
import { installErrorShield } from './stray-errors.ts'

installErrorShield()
try {
  await startStudio({ live: process.argv.includes('--live') })
} catch (error) {
  console.error(error instanceof Error ? error.message : error)
  process.exit(1)
}
