import type { Scene } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'

/**
 * For a text field that shows whichever scene is selected. Its name tells the undo inside fields whose text it holds.
 * The video stops where she enters it, as the next scene would get what she types.
 */
export const fieldOfScene = ({ id }: Scene) => ({
  name: id,
  onFocus: () => useLumetraStore.getState().setIsPlaying(false),
})
