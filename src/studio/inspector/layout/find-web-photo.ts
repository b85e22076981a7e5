import { errorText, type Scene } from '../../../shared/index.ts'
import { findActiveScene, tell, useLumetraStore } from '../../store/index.ts'
import { findScenePhoto, markedAsRunning, tellPhotoTrouble } from '../../workflows/index.ts'

const LONGEST_QUERY = 64

/** What to search for a scene: its own words for that, else its headline. */
export function photoQueryOf({ imageSearchQuery, displayHeadline }: Scene): string {
  const headline = displayHeadline.replace(/<[^>]*>/g, '').trim()
  return imageSearchQuery?.trim() || headline.slice(0, LONGEST_QUERY)
}

async function findPhoto(projectId: string, sceneId: string): Promise<void> {
  const search = await findScenePhoto(projectId, sceneId, photoQueryOf)
  // Whoever removed the item wants no photos for it.
  if (!search?.project) return
  const { query, photos, scene } = search
  const count = photos.length
  if (!count)
    return tell('info', `Không tìm thấy ảnh mới cho "${query}".`, `No new photos found for "${query}".`)
  if (!scene) return tell('success', `Đã thêm ${count} ảnh vào kho.`, `Added ${count} photos to the bin.`)
  const number = scene.index + 1
  tell(
    'success',
    `Đã gán ảnh mới từ web cho Cảnh #${number} (+${count} vào kho).`,
    `Assigned new web photo to Scene #${number} (+${count} to bin).`,
  )
}

/** Searches the web for a photo that fits the selected scene, and shows it there. */
export async function handleFindSceneWebImage(): Promise<void> {
  const scene = findActiveScene(useLumetraStore.getState())
  if (!scene || !photoQueryOf(scene)) return
  await markedAsRunning('picture', scene.id, (projectId) =>
    findPhoto(projectId, scene.id).catch((error: unknown) =>
      tellPhotoTrouble(errorText(error), 'Lỗi tìm ảnh cảnh: ', 'Scene photo search error: '),
    ),
  )
}
