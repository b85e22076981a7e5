import type { WorkspaceSession } from '../../shared/index.ts'
import type { Change } from './action-row.ts'
import type { StudioEnvironment } from './environment.ts'
import { pathKey } from './scenes/assets.ts'
import type { StudioState } from './state.ts'
import type { StudioStore } from './studio-store.ts'

const MAX_PICTURES = 28

/** Where a project or a saved session names the painter's pictures. */
export type PaintedLook = Partial<Pick<WorkspaceSession, 'brandKit' | 'customOverlay'>>

/** The pictures that the overlay painter draws; cards and stage load theirs by page address. */
function painterPicturePaths({ brandKit, customOverlay }: PaintedLook): string[] {
  const background = customOverlay?.background
  const isOwnPicture = background?.mode === 'custom_media' && background.customMediaKind !== 'video'
  const paths = [
    brandKit?.logoPath,
    brandKit?.stickerLeftPath,
    brandKit?.stickerRightPath,
    customOverlay?.staticLogo?.logoPath,
    isOwnPicture ? background.customMediaPath : undefined,
  ].filter((path) => /\.(?:png|jpe?g|webp|gif|bmp)$/i.test(path ?? '')) as string[]
  return [...new Map(paths.map((path) => [pathKey(path), path])).values()]
}

/** The pictures with one more. Of all the backdrops that the user has tried, only the present one keeps its data. */
export function keepPicture(state: StudioState, path: string, dataUrl: string): Change {
  const backdrops = new Set(state.customBackgroundLibrary.map((item) => item.path))
  const present = painterPicturePaths(state)
  const kept = Object.entries(state.imageDataUrlCache).filter(
    ([known]) => !backdrops.has(known) || present.includes(known),
  )
  return { imageDataUrlCache: { ...Object.fromEntries(kept), [path]: dataUrl } }
}

/** Reads the painter's pictures of a session or of the studio ahead, so that the next drawing has them. */
export async function readPainterPictures(
  store: StudioStore,
  environment: StudioEnvironment,
  look: PaintedLook,
): Promise<void> {
  const readImageDataUrl = environment.backEnd()?.readImageDataUrl
  if (!readImageDataUrl) return
  const { imageDataUrlCache } = store.getState()
  const missing = painterPicturePaths(look).filter((path) => !imageDataUrlCache[path])
  await Promise.all(
    missing.slice(0, MAX_PICTURES).map(async (path) => {
      // A picture that cannot be read now is read again when it is drawn.
      const dataUrl = await readImageDataUrl(path).catch(() => null)
      if (dataUrl) store.getState().setImageDataUrl(path, dataUrl)
    }),
  )
}
