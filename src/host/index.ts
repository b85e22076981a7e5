export { getAsciiSafeStageDir, NON_ASCII_OR_APOSTROPHE_RE } from './ascii-staging.ts'
export { putAsideAsBad, renameWithRetry, writeFileAtomic, writeFileAtomicSync } from './atomic-file.ts'
export { computeBatchExecutionPlan } from './batch-plan.ts'
export {
  hasEnded,
  killAllChildren,
  killProcessTree,
  launchProgram,
  runChild,
  startChild,
} from './child-runner.ts'
export { resolveContainedChild } from './contained-path.ts'
export { CredentialService, getCredentialService, initCredentialService } from './credential-service.ts'
export { resolveDemoVideoPaths } from './demo-videos.ts'
export { getEcosystemUserDataDir, standardOutputDir } from './ecosystem-folders.ts'
export { fileNameFromTitle } from './file-names.ts'
export { getBundledFontPaths, getEscapedWindowsFontPath, resolveMultilingualFontForText } from './fonts.ts'
export { createGeminiClient, type GeminiClient } from './gemini-client.ts'
export { detectHardwareEncoders } from './hardware.ts'
export { readImageDimensionsFast } from './image-header.ts'
export { getAppIconPath, getResourcesRoot } from './install-roots.ts'
export { getInstallation, setInstallation } from './installation.ts'
export {
  JsonLinesWorker,
  nextCommandId,
  WorkerEndedError,
  type WorkerLine,
  WorkerTimeoutError,
} from './json-lines-worker.ts'
export type { KeyCodec } from './key-file.ts'
export { existingMediaPath, resolveRealMediaPath, sanitizeLocalMediaPath } from './media-paths.ts'
export { inferMediaKind, NoFfprobeError, probeMediaFile } from './media-probe.ts'
export { getFfmpegPath, getFfprobePath, getYtdlpPath } from './media-tools.ts'
export { getBgmFilePath, listBundledBgms } from './music-library.ts'
export { assignBatchBgmPlaylists, buildPlaylistSequenceForDuration } from './music-playlists.ts'
export { orSay } from './or-say.ts'
export {
  resolveEdgeTtsPythonExecutable,
  resolveOmniVoicePythonExecutable,
  resolvePythonExecutable,
} from './python-runtimes.ts'
export { randomText } from './random-text.ts'
export { validateSafeRemoteUrl } from './remote-address.ts'
export { inspectResourceHealth, listLocalVieNeuVoices } from './resource-health.ts'
export { BodyLimitError, readBody, saveBody } from './response-body.ts'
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
  resolveSharedOmniVoiceRoot,
  resolveSharedVieNeuRoot,
} from './speech-places.ts'
export { fileSize } from './system.ts'
export { resolveBundledVoicePreview, slugifyVoiceName } from './voice-previews.ts'
