import type { MediaAsset } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'

/** Puts clips into the queue, and photos that came with them into the first new one; answers how many clips are new. */
export function queueClips(clips: MediaAsset[], photos: MediaAsset[]): number {
  const studio = useLumetraStore.getState()
  const { addedCount, firstJobId } = studio.addBatchVideoFiles(clips)
  if (photos.length && firstJobId) useLumetraStore.runOnProject(firstJobId, 'addAssets', photos)
  else if (photos.length) studio.addAssets(photos)
  return addedCount
}
