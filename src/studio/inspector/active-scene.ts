import type { Scene } from '../../shared/index.ts'
import { type StudioState, useLumetraStore } from '../store/index.ts'

const findActiveScene = ({ scenes, selectedSceneId }: StudioState): Scene | undefined =>
  scenes.find(({ id }) => id === selectedSceneId) ?? scenes[0]

/** The scene that the inspector edits: the selected one, else the first. */
export const useActiveScene = (): Scene | undefined => useLumetraStore(findActiveScene)
