import { useStore } from 'zustand'
import type { StudioActions } from './actions.ts'
import { pageEnvironment } from './environment.ts'
import type { StudioState } from './state.ts'
import { createStudioStore } from './studio-store.ts'

const studioStore = createStudioStore(pageEnvironment())

/**
 * The page's store. In a component `useLumetraStore((state) => state.scenes)` draws it anew when the picked
 * value is replaced; a selector that builds a new record needs `useShallow`. Elsewhere read
 * `useLumetraStore.getState()`, again after every wait.
 */
export const useLumetraStore = Object.assign(
  <Picked>(pick: (state: StudioState & StudioActions) => Picked): Picked => useStore(studioStore, pick),
  studioStore,
)
