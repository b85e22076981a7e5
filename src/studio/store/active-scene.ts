import type { Scene } from '../../shared/index.ts'
import type { StudioState } from './state.ts'
import { useLumetraStore } from './use-lumetra-store.ts'

/** The scene that is shown and edited: the selected one, else the first. */
export const findActiveScene = ({
  scenes,
  selectedSceneId,
}: Pick<StudioState, 'scenes' | 'selectedSceneId'>): Scene | undefined =>
  scenes.find(({ id }) => id === selectedSceneId) ?? scenes[0]

export const useActiveScene = (): Scene | undefined => useLumetraStore(findActiveScene)
