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
export { standardOutputDir, standardUserDataDir } from './ecosystem-folders.ts'
export { fileNameFromTitle } from './file-names.ts'
export { hasRotatedExifOrientation, readImageDimensionsFast } from './image-header.ts'
export { getAppIconPath, getResourcesRoot, getWorkspaceRoot } from './install-roots.ts'
export { getInstallation, type Installation, setInstallation } from './installation.ts'
export {
  JsonLinesWorker,
  nextCommandId,
  WorkerEndedError,
  type WorkerLine,
  type WorkerOptions,
  WorkerTimeoutError,
} from './json-lines-worker.ts'
export {
  ALLOWED_MEDIA_EXTENSIONS,
  isAllowedMediaProtocolFile,
  resolveRealMediaPath,
  sanitizeLocalMediaPath,
} from './media-paths.ts'
export { AUDIO_EXT_REGEX, IMAGE_EXT_REGEX, inferMediaKind, probeMediaFile } from './media-probe.ts'
export { getFfmpegPath, getFfprobePath, getYtdlpPath } from './media-tools.ts'
export { isBlockedIpv4Tuple, isPrivateOrBlockedHost, validateSafeRemoteUrl } from './remote-address.ts'
export { BodyLimitError, type BodyLimits, readBody, saveBody } from './response-body.ts'
export { type NetworkSteps, networkFailure, safeFetchWithRedirects, setNetworkSteps } from './safe-fetch.ts'
export { Semaphore, shortRuns } from './semaphore.ts'
