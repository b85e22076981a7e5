import { getCredentialService } from '../host/index.ts'
import type { DirectorRequest, DirectorResult } from '../shared/index.ts'
import { QuotaWait } from './gemini/quota-wait.ts'
import { type Patience, writeScriptWithGemini } from './gemini-script.ts'
import { buildOfflineDirectorScript } from './offline/offline-director.ts'
import { type PreparedRun, prepareRun } from './preparation.ts'
import type { DirectorServices } from './services.ts'
import { WARNINGS } from './warnings.ts'
import { maybeEnrichDirectorResult } from './web-pictures.ts'

/** How long a script waits for the user to unlock the system's key store. */
const KEY_STORE_MS = 20_000

export interface Director {
  /**
   * Turns a source into a titled list of scenes. Whatever fails on the way, the answer is a script. With a signal it
   * waits for a key that has used up its minute, until the signal ends that.
   */
  generateDirectorScript(request: DirectorRequest, signal?: AbortSignal): Promise<DirectorResult>
}

/** Makes the program's one director. */
export function createDirector(services: DirectorServices = {}): Director {
  const quotaWait = new QuotaWait()
  return {
    async generateDirectorScript(request, signal) {
      const run = await prepareRun(request, services)
      const result = await writeScript(run, { quotaWait, signal })
      return maybeEnrichDirectorResult(result, run, services)
    },
  }
}

async function writeScript(run: PreparedRun, patience: Patience): Promise<DirectorResult> {
  if (run.request.modelChoice === 'offline_local') return buildOfflineDirectorScript(run.request)
  const keys = getCredentialService()
  if (await keys.waitForStoredKeys(KEY_STORE_MS))
    return {
      ...buildOfflineDirectorScript(run.request, WARNINGS.keysLocked),
      modelFailure: 'kho khóa của máy đang khóa',
    }
  if (!keys.getPoolStatus().hasActiveKey) return buildOfflineDirectorScript(run.request, WARNINGS.noKey)
  return writeScriptWithGemini(run, patience)
}
