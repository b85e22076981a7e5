import { useStore } from 'zustand'
import type { StudioActions } from './actions.ts'
import { pageEnvironment } from './page-environment.ts'
import { type PaintedLook, readPainterPictures } from './painter-pictures.ts'
import { createBrandKitSaver } from './session/brand-kit-saver.ts'
import { createSessionSaver } from './session/session-saver.ts'
import type { StudioState } from './state.ts'
import { createStudioStore } from './studio-store.ts'

const environment = pageEnvironment()
const studioStore = createStudioStore(environment)

/**
 * The page's store. In a component `useLumetraStore((state) => state.scenes)` draws it anew when the picked
 * value is replaced; a selector that builds a new record needs `useShallow`. Elsewhere read
 * `useLumetraStore.getState()`, again after every wait.
 */
export const useLumetraStore = Object.assign(
  <Picked>(pick: (state: StudioState & StudioActions) => Picked): Picked => useStore(studioStore, pick),
  studioStore,
)

export const { startWorkspaceAutoSave, flushWorkspaceSessionAsync, flushWorkspaceSessionSync } =
  createSessionSaver(studioStore, environment)

export const { startBrandKitKeeping, flushBrandKits } = createBrandKitSaver(studioStore, environment)

/** Reads the pictures that the overlay painter needs for a session, or for the studio as it is. */
export const warmRestoredSessionThumbnails = (look: PaintedLook): Promise<void> =>
  readPainterPictures(studioStore, environment, look)
