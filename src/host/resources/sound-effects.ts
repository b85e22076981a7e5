import { join } from 'node:path'
import { SOUND_EFFECTS, type SoundEffectPaths } from '../../shared/index.ts'
import { resolveContainedChild } from '../files/contained-path.ts'
import { getResourcesRoot } from '../places/install-roots.ts'
import { isFile } from '../places/system.ts'

/** The folder of the sound effects. */
export const getSfxDir = () => join(getResourcesRoot(), 'audio', 'sfx')

/** The file of a sound effect, named with or without its ending. */
export function getSfxFilePath(name: string): string | undefined {
  if (!name) return undefined
  return [name, `${name}.wav`]
    .map((file) => resolveContainedChild(getSfxDir(), file))
    .find((file) => file !== undefined && isFile(file))
}

/** The files of the sound effects that are there. */
export const getSoundEffectPaths = (): SoundEffectPaths =>
  Object.fromEntries(
    SOUND_EFFECTS.flatMap((name) => {
      const path = getSfxFilePath(name)
      return path ? [[name, path]] : []
    }),
  )
