export { renameWithRetry, writeFileAtomic } from './atomic-file.ts'
export {
  type ChildOptions,
  type ChildResult,
  hasEnded,
  killAllChildren,
  killProcessTree,
  runChild,
  startChild,
  trackChildProcess,
} from './child-runner.ts'
export { getInstallation, type Installation, setInstallation } from './installation.ts'
export { Semaphore, shortRuns } from './semaphore.ts'
