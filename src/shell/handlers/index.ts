import { waitForDrives } from '../../host/index.ts'
import { type BridgeOperation, type BridgeOperations, OPERATION_CHANNELS } from '../../shared/index.ts'
import type { BridgeHandlers, RequestOrigin } from './contract.ts'

const NOT_BUILT = 'Phiên bản này chưa có chức năng này.'

/** Operations whose answer itself says that they failed; the others reject. */
const ANSWERS_WITH_FAILURE: ReadonlySet<BridgeOperation> = new Set([
  'auditionVoice',
  'prefetchVoiceAudition',
  'synthesizeSceneTts',
  'synthesizeScenesBatchTts',
  'processCloneAudio',
  'saveCloneVoice',
  'deleteCloneVoice',
  'harvestSourceFromUrl',
  'detectSubtitlesOcr',
  'enrichScenesWebImages',
  'generateDirectorScript',
  'discoverWebsiteArticles',
  'batchHarvestArticles',
  'exportStudioProject',
  'exportScriptAndSrt',
])

function answerWithoutHandler(operation: BridgeOperation): unknown {
  if (ANSWERS_WITH_FAILURE.has(operation)) return { ok: false, errorMessage: NOT_BUILT }
  throw new Error(NOT_BUILT)
}

/** These only write down what they are given, or look after each file themselves. */
const ASKS_NO_DRIVE: ReadonlySet<BridgeOperation> = new Set([
  'saveWorkspaceSession',
  'saveProjectFile',
  'probeMediaFiles',
  // It takes its place before any drive answers, or a stop pressed at once would miss it.
  'runBatchQueue',
])

/** Puts the families together and answers requests by their channel. */
export function createAnswerer(...families: BridgeHandlers[]) {
  const handlers: BridgeHandlers = Object.assign({}, ...families)
  const operations = new Map(
    Object.entries(OPERATION_CHANNELS).map(([operation, channel]) => [channel, operation as BridgeOperation]),
  )
  return async (channel: string, origin: RequestOrigin, args: unknown[]): Promise<unknown> => {
    const operation = operations.get(channel)
    if (!operation) throw new Error(NOT_BUILT)
    const handler = handlers[operation] as
      | ((origin: RequestOrigin, ...args: unknown[]) => ReturnType<BridgeOperations[BridgeOperation]>)
      | undefined
    if (!handler) return answerWithoutHandler(operation)
    // A file on a dead drive would stop the whole program.
    if (!ASKS_NO_DRIVE.has(operation)) await waitForDrives(args)
    return handler(origin, ...args)
  }
}
