import { LEGACY_BGM_ID_MAP } from '../catalog/music.ts'
import { normalizeBgmSelectionIds } from '../catalog/music-selection.ts'
import type { BgmPlayMode, BundledBgmTrack, Scene } from '../records/index.ts'
import { orderMusic } from './music-playlists.ts'

/** A file of a film's music. */
export interface MusicTrack {
  path: string
  durationSec?: number
}

/** The music settings of a film. */
export interface MusicChoice {
  bgmId?: string
  bgmIds?: readonly string[]
  bgmPlayMode?: BgmPlayMode
  customBgmPath?: string
  /** Plays where no track is chosen. */
  defaultBgmId: string
  scenes: readonly Pick<Scene, 'id'>[]
}

type Library = readonly Pick<BundledBgmTrack, 'id' | 'aliasId' | 'filePath' | 'durationSec'>[]

/** The track of a music id, also of one that an earlier version gave it. */
export function findBgmTrack<T extends Pick<BundledBgmTrack, 'id' | 'aliasId'>>(
  library: readonly T[],
  id: string,
): T | undefined {
  const find = (wanted: string) => library.find((track) => track.id === wanted || track.aliasId === wanted)
  return find(LEGACY_BGM_ID_MAP.get(id) ?? id) ?? find(id)
}

/** The file of a music id; one that is gone gives way to the first track. */
const findBgmPath = (library: Library, id: string): string | undefined =>
  findBgmTrack(library, id)?.filePath ?? library[0]?.filePath

/** The files that play one after another, on the stage as in the MP4; the user's own file plays alone. */
export function chooseMusic(
  { bgmId, bgmIds, bgmPlayMode, customBgmPath, defaultBgmId, scenes }: MusicChoice,
  library: Library,
  totalSec: number,
  pathOf = (id: string) => findBgmPath(library, id),
): MusicTrack[] {
  if (bgmId === 'none') return []
  if (customBgmPath) return [{ path: customBgmPath }]
  const tracks = new Map<string, MusicTrack>()
  for (const id of normalizeBgmSelectionIds(bgmIds, bgmId || defaultBgmId)) {
    const path = pathOf(id)
    const track = library.find(({ filePath }) => filePath === path)
    if (path) tracks.set(path.toLowerCase(), { path, durationSec: track?.durationSec })
  }
  return orderMusic([...tracks.values()], totalSec, bgmPlayMode, scenes)
}
