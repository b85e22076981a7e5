import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { type BundledBgmTrack, findBgmTrack, LEGACY_BGM_ID_MAP } from '../../shared/index.ts'
import { resolveContainedChild } from '../files/contained-path.ts'
import { getResourcesRoot } from '../places/install-roots.ts'
import { isFile } from '../places/system.ts'

/** The folder of the music that comes with the program. */
export const getMusicDir = () => join(getResourcesRoot(), 'audio', 'bgm')

/** All tracks of the manifest; a track whose file is missing has no `filePath`. */
export function listBundledBgms(): BundledBgmTrack[] {
  try {
    const manifest = JSON.parse(readFileSync(join(getResourcesRoot(), 'audio', 'bgm.json'), 'utf8'))
    if (!Array.isArray(manifest.bgms)) return []
    return manifest.bgms.map((track: BundledBgmTrack) => {
      const filePath = resolveContainedChild(getMusicDir(), track.fileName)
      return filePath && existsSync(filePath) ? { ...track, filePath } : track
    })
  } catch {
    // Without a readable manifest there is no music; videos are made all the same.
    return []
  }
}

/** The file to play for a music id; an id that leads nowhere plays the first track of the library. */
export function getBgmFilePath(id: string): string | undefined {
  if (!id || id === 'none') return undefined
  const tracks = listBundledBgms()
  const fileName = findBgmTrack(tracks, id)?.fileName ?? LEGACY_BGM_ID_MAP.get(id) ?? id
  const file = resolveContainedChild(getMusicDir(), fileName)
  if (file && isFile(file)) return file
  return tracks[0]?.filePath
}
