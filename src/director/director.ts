import type { DirectorRequest, DirectorResult } from '../shared/index.ts'
import { cleanRequest } from './clean-request.ts'
import { buildOfflineDirectorScript } from './offline-director.ts'
import { sceneMediaOf } from './scene-media.ts'
import { WARNINGS } from './warnings.ts'

export interface Director {
  /** Turns a source into a titled list of scenes. */
  generateDirectorScript(request: DirectorRequest): Promise<DirectorResult>
}

/** Makes the program's one director. */
export function createDirector(): Director {
  return {
    async generateDirectorScript(given) {
      const request = cleanRequest(given)
      return buildOfflineDirectorScript(
        { ...request, assets: sceneMediaOf(request), enrichWebImages: false },
        request.modelChoice === 'offline_local' ? undefined : WARNINGS.noFurtherKey,
      )
    },
  }
}
