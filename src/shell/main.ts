import { startStudio } from './start.ts'

await startStudio()
