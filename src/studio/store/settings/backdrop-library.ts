import { type CustomBackgroundItem, isSameFile, patched } from '../../../shared/index.ts'
import type { Change, Moment } from '../action-row.ts'
import { fileName } from '../scenes/assets.ts'
import type { StudioState } from '../state.ts'

const MAX_BACKDROPS = 30

/** Puts a file first among the user's own backdrops. */
export function addCustomBackgroundItem(
  state: StudioState,
  { now, randomText }: Moment,
  item: Pick<CustomBackgroundItem, 'path' | 'kind'> & { name?: string },
): Change {
  const path = item.path.trim()
  if (!path) return null
  const others = state.customBackgroundLibrary.filter((other) => !isSameFile(other.path, path))
  const added: CustomBackgroundItem = {
    id: `cbg-${now}-${randomText(4)}`,
    name: item.name || fileName(path) || 'Custom BG',
    path,
    kind: item.kind,
    addedAt: now,
  }
  return { customBackgroundLibrary: [added, ...others].slice(0, MAX_BACKDROPS) }
}

/** Takes a file from the user's own backdrops; where it was in use, the newest other one takes its place. */
export function removeCustomBackgroundItem(state: StudioState, id: string): Change {
  const removed = state.customBackgroundLibrary.find((item) => item.id === id)
  if (!removed) return {}
  const customBackgroundLibrary = state.customBackgroundLibrary.filter((item) => item !== removed)
  const { background } = state.customOverlay
  if (!isSameFile(background.customMediaPath, removed.path)) return { customBackgroundLibrary }
  const [next] = customBackgroundLibrary
  const replaced = patched(background, { customMediaPath: next?.path ?? '', customMediaKind: next?.kind })
  return {
    customBackgroundLibrary,
    customOverlay: patched(state.customOverlay, { background: replaced }),
  }
}
