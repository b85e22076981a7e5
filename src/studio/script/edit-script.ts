import type { Scene } from '../../shared/index.ts'
import { stopAuditionPlayback } from '../sound/index.ts'
import { useLumetraStore } from '../store/index.ts'

export const editScene = (sceneId: string, patch: Partial<Scene>): void =>
  useLumetraStore.getState().updateScene(sceneId, patch)

/** Adds a line that waits for its text; answers its id. The user's first line takes the place of the demo's. */
export function addLine(): string {
  useLumetraStore.getState().addScene({ replacesDemo: true })
  return useLumetraStore.getState().selectedSceneId
}

/** Leaves the script window; all of its texts are kept already. */
export function closeScript(): void {
  stopAuditionPlayback()
  useLumetraStore.getState().setScriptModalOpen(false)
}
