export { getAsciiSafeStageDir, NON_ASCII_OR_APOSTROPHE_RE, stageAsciiSafeFile } from './ascii-staging.ts'
export { putAsideAsBad, renameWithRetry, writeFileAtomic, writeFileAtomicSync } from './atomic-file.ts'
export { type BatchExecutionPlan, type BatchPlanOptions, computeBatchExecutionPlan } from './batch-plan.ts'
export {
  type ChildOptions,
  type ChildResult,
  hasEnded,
  killAllChildren,
  killProcessTree,
  launchProgram,
  runChild,
  startChild,
  trackChildProcess,
} from './child-runner.ts'
export { resolveContainedChild } from './contained-path.ts'
export {
  CredentialService,
  getCredentialService,
  initCredentialService,
  type KeyFailureKind,
} from './credential-service.ts'
export { resolveDemoVideoPaths } from './demo-videos.ts'
export {
  getEcosystemUserDataDir,
  resolveSharedEcosystemHubRoot,
  standardOutputDir,
} from './ecosystem-folders.ts'
export { fileNameFromTitle } from './file-names.ts'
export {
  getBundledFontPaths,
  getEscapedWindowsFontPath,
  type MultilingualFontChoice,
  resolveMultilingualFontForText,
} from './fonts.ts'
export { createGeminiClient, type GeminiClient } from './gemini-client.ts'
export { detectHardwareEncoders } from './hardware.ts'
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
export type { KeyCodec } from './key-file.ts'
export {
  ALLOWED_MEDIA_EXTENSIONS,
  isAllowedMediaProtocolFile,
  resolveRealMediaPath,
  sanitizeLocalMediaPath,
} from './media-paths.ts'
export { AUDIO_EXT_REGEX, IMAGE_EXT_REGEX, inferMediaKind, probeMediaFile } from './media-probe.ts'
export { getFfmpegPath, getFfprobePath, getYtdlpPath } from './media-tools.ts'
export { getBgmFilePath, getMusicDir, listBundledBgms } from './music-library.ts'
export {
  assignBatchBgmPlaylists,
  buildPlaylistSequenceForDuration,
  type RandomSource,
  shuffleArray,
} from './music-playlists.ts'
export {
  getValidatedPy311Candidates,
  hasPythonSitePackage,
  resolveEdgeTtsPythonExecutable,
  resolveOmniVoicePythonExecutable,
  resolvePythonExecutable,
} from './python-runtimes.ts'
export { isBlockedIpv4Tuple, isPrivateOrBlockedHost, validateSafeRemoteUrl } from './remote-address.ts'
export { inspectResourceHealth, listLocalVieNeuVoices } from './resource-health.ts'
export { BodyLimitError, type BodyLimits, readBody, saveBody } from './response-body.ts'
export { type NetworkSteps, networkFailure, safeFetchWithRedirects, setNetworkSteps } from './safe-fetch.ts'
export { Semaphore, shortRuns } from './semaphore.ts'
export { SharedEcosystem } from './shared-ecosystem.ts'
export { getSfxFilePath } from './sound-effects.ts'
export {
  getEdgeTtsWorkerScriptPath,
  getLocalVieNeuModelCache,
  getLocalVieNeuRoot,
  getOmniVoiceWorkerScriptPath,
  getVieNeuWorkerScriptPath,
  getVoiceDataRoot,
  getVoiceLibraryRoot,
  getVoicePreviewsRoot,
  isEdgeTtsAvailable,
  resolveSharedOmniVoiceRoot,
  resolveSharedVieNeuRoot,
} from './speech-places.ts'
export { fileSize } from './system.ts'
export {
  loadBundledVoicePreviewManifest,
  resolveBundledVoicePreview,
  resolveSafePreviewFile,
  slugifyVoiceName,
} from './voice-previews.ts'
