import type { Scene } from '../../shared/index.ts'
import { stopAuditionPlayback } from '../sound/index.ts'
import { type StudioActions, useLumetraStore } from '../store/index.ts'

/** Changes the project on screen, and with it the item of the queue that holds its script. */
export function edit(change: (studio: StudioActions) => void): void {
  change(useLumetraStore.getState())
  useLumetraStore.getState().syncActiveStudioToQueueJob()
}

export const editScene = (sceneId: string, patch: Partial<Scene>): void =>
  edit((studio) => studio.updateScene(sceneId, patch))

/** Adds a line that waits for its text; answers its id. The user's first line takes the place of the demo's. */
export function addLine(): string {
  edit((studio) => studio.addScene({ replacesDemo: true }))
  return useLumetraStore.getState().selectedSceneId
}

/** Leaves the script window; all of its texts are kept already. */
export function closeScript(): void {
  stopAuditionPlayback()
  edit((studio) => studio.setScriptModalOpen(false))
}
