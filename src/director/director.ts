import { getCredentialService } from '../host/index.ts'
import type { DirectorRequest, DirectorResult } from '../shared/index.ts'
import { writeScriptWithGemini } from './gemini-script.ts'
import { buildOfflineDirectorScript } from './offline/offline-director.ts'
import { type PreparedRun, prepareRun } from './preparation.ts'
import type { DirectorServices } from './services.ts'
import { WARNINGS } from './warnings.ts'
import { maybeEnrichDirectorResult } from './web-pictures.ts'

/** How long a script waits for the user to unlock the system's key store. */
const KEY_STORE_MS = 20_000

export interface Director {
  /** Turns a source into a titled list of scenes. Whatever fails on the way, the answer is a script. */
  generateDirectorScript(request: DirectorRequest): Promise<DirectorResult>
}

/** Makes the program's one director. */
export function createDirector(services: DirectorServices = {}): Director {
  return {
    async generateDirectorScript(request) {
      const run = await prepareRun(request, services)
      return maybeEnrichDirectorResult(await writeScript(run), run, services)
    },
  }
}

async function writeScript(run: PreparedRun): Promise<DirectorResult> {
  if (run.request.modelChoice === 'offline_local') return buildOfflineDirectorScript(run.request)
  const keys = getCredentialService()
  if (await keys.waitForStoredKeys(KEY_STORE_MS))
    return buildOfflineDirectorScript(run.request, WARNINGS.keysLocked)
  if (!keys.getPoolStatus().hasActiveKey) return buildOfflineDirectorScript(run.request, WARNINGS.noKey)
  return writeScriptWithGemini(run)
}
