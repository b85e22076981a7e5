import { errorText, type Scene } from '../../../shared/index.ts'
import { findActiveScene, type StudioState, tell, useLumetraStore } from '../../store/index.ts'
import { markedAsRunning } from '../../workflows/index.ts'

const LONGEST_QUERY = 64

/** What to search for a scene: its own words for that, else its headline. */
export function photoQueryOf({ imageSearchQuery, displayHeadline }: Scene): string {
  const headline = displayHeadline.replace(/<[^>]*>/g, '').trim()
  return imageSearchQuery?.trim() || headline.slice(0, LONGEST_QUERY)
}

async function findPhotos(asked: StudioState, scene: Scene, query: string, projectId: string): Promise<void> {
  const shown = asked.scenes.flatMap(({ mediaPath }) => (mediaPath?.trim() ? [mediaPath] : []))
  const ofArticle = asked.assets.find(
    ({ kind, path }) => kind === 'image' && /(?:^|[\\/])article_/i.test(path),
  )
  const found = await window.lumetraApi.searchWebBroll({
    query,
    maxImages: 5,
    articleTitle: asked.projectTitle,
    ...(asked.sourceUrl && { sourceUrl: asked.sourceUrl }),
    excludePaths: [...new Set(shown)],
    sceneSpokenText: scene.ttsSpokenText,
    sceneHeadline: scene.displayHeadline,
    referenceImagePaths: ofArticle ? [ofArticle.path] : [],
    selectBestOne: true,
  })
  const [best] = found
  if (!best) {
    tell('info', `Không tìm thấy ảnh mới cho "${query}".`, `No new photos found for "${query}".`)
    return
  }
  const { getState, runOnProject } = useLumetraStore
  // Whoever removed the item wants no photos for it.
  if (!runOnProject(projectId, 'addAssets', found, { autoAttachEmptyScenes: false })) return
  // The preview of an article is rebuilt by its new photos, and the user may have deleted the scene.
  const live = getState()
    .getProject(projectId)
    ?.scenes.find(({ id }) => id === scene.id)
  if (live) {
    const { id: mediaAssetId, path: mediaPath } = best
    runOnProject(projectId, 'updateScene', live.id, { mediaAssetId, mediaPath, delogoRegions: undefined })
  }
  const count = found.length
  if (!live) return tell('success', `Đã thêm ${count} ảnh vào kho.`, `Added ${count} photos to the bin.`)
  const number = live.index + 1
  tell(
    'success',
    `Đã gán ảnh mới từ web cho Cảnh #${number} (+${count} vào kho).`,
    `Assigned new web photo to Scene #${number} (+${count} to bin).`,
  )
}

/** Searches the web for a photo that fits the selected scene, and shows it there. */
export async function handleFindSceneWebImage(): Promise<void> {
  const studio = useLumetraStore.getState()
  const scene = findActiveScene(studio)
  const query = scene && photoQueryOf(scene)
  if (!query) return
  await markedAsRunning('picture', scene.id, (projectId) =>
    findPhotos(studio, scene, query, projectId).catch((error: unknown) => {
      const reason = errorText(error)
      tell('error', `Lỗi tìm ảnh cảnh: ${reason}`, `Scene photo search error: ${reason}`)
    }),
  )
}
