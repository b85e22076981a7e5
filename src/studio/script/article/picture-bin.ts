import { useMemo } from 'react'
import { type MediaAsset, mergeAssets } from '../../../shared/index.ts'
import { findOpenJob, type StudioState, useLumetraStore } from '../../store/index.ts'

const pictures = (assets: readonly MediaAsset[] = []) =>
  assets.filter((asset) => asset.kind === 'image' && asset.path)

/** The pictures of an article: those that came with it, then those of the project. */
function gatherPictures(harvested: readonly MediaAsset[] | undefined, assets: readonly MediaAsset[]) {
  const own = mergeAssets(pictures(harvested), [])
  // The harvest's own record of a file wins over the one in the project.
  return mergeAssets(mergeAssets(own, pictures(assets)), own)
}

export const readPictureBin = (studio: StudioState): MediaAsset[] =>
  gatherPictures(findOpenJob(studio)?.harvestedBundle?.assets, studio.assets)

/** The same for a screen that shows them. */
export function usePictureBin(): MediaAsset[] {
  const harvested = useLumetraStore((studio) => findOpenJob(studio)?.harvestedBundle?.assets)
  const assets = useLumetraStore((studio) => studio.assets)
  return useMemo(() => gatherPictures(harvested, assets), [harvested, assets])
}

export const isSameFile = (path: string | undefined, other: string | undefined): boolean =>
  Boolean(path) && path?.toLowerCase() === other?.toLowerCase()

/** The first line that shows each picture, counted from 1. */
export function usePictureLines(): (path: string) => number {
  const scenes = useLumetraStore((studio) => studio.scenes)
  return useMemo(() => {
    const lines = new Map<string, number>()
    for (const [index, { mediaPath }] of scenes.entries()) {
      const key = mediaPath?.toLowerCase()
      if (key && !lines.has(key)) lines.set(key, index + 1)
    }
    return (path) => lines.get(path.toLowerCase()) ?? 0
  }, [scenes])
}
