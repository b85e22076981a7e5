export { getHarvestDirForJob } from './harvest-folders.ts'
export type { HarvestServices } from './harvest-services.ts'
export { createIntake, type Intake } from './start.ts'
