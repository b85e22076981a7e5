import { existingMediaPath } from '../../host/index.ts'
import {
  isDualStackTemplate,
  type MediaAsset,
  type MotionStyle,
  type Scene,
  showing,
} from '../../shared/index.ts'
import { isThere, keyOf } from './picture-library.ts'
import type { PictureRun } from './picture-run.ts'

const SHORTEST_CLIP_SEC = 0.25
const SPLIT_MOTIONS: readonly MotionStyle[] = ['split_vertical_collage', 'split_horizontal_async']

/** The part of a medium that a scene plays from its beginning; nothing for a clip of unknown length. */
function playedPart({ kind, duration }: MediaAsset, { estimatedDurationSec }: Scene) {
  if (kind === 'image') return { inSec: 0, outSec: estimatedDurationSec }
  return duration > SHORTEST_CLIP_SEC ? { inSec: 0, outSec: Math.min(duration, estimatedDurationSec) } : {}
}

/** Shares out what is there among the scenes without a picture, so that neighbours differ. */
export function reusePictures(run: PictureRun): void {
  const { scenes, strictClaims } = run
  const free = run.allAssets.filter((asset) => !run.isFlat(asset) && isThere(asset))
  const pictures = free.filter(({ kind }) => kind === 'image')
  const general = pictures.filter(({ path }) => !strictClaims.has(keyOf(path)))
  const pool = [general, pictures, free].find((list) => list.length > 0) ?? []
  const ofArticle = new Set(run.referencePaths.map(keyOf))
  const uses = new Map<string, number>()
  const use = (path: string | undefined) => uses.set(keyOf(path), (uses.get(keyOf(path)) ?? 0) + 1)
  for (const { mediaPath } of scenes) if (mediaPath) use(mediaPath)

  for (const [index, scene] of scenes.entries()) {
    if (existingMediaPath(scene.mediaPath) || pool.length === 0) continue
    const rankOf = ({ path }: MediaAsset): number[] => {
      const key = keyOf(path)
      const isAt = (place: number) => Number(keyOf(scenes[place]?.mediaPath) === key)
      return [2 * isAt(index - 1) + isAt(index + 1), uses.get(key) ?? 0, ofArticle.has(key) ? 0 : 1]
    }
    const chosen = pool.reduce((best, asset) => (isLower(rankOf(asset), rankOf(best)) ? asset : best))
    Object.assign(scene, showing(chosen), playedPart(chosen, scene))
    use(chosen.path)
  }
}

/** Whether the first difference of two lists of numbers is in favour of the lower one. */
function isLower(one: readonly number[], other: readonly number[]): boolean {
  const place = one.findIndex((value, index) => value !== other[index])
  return place >= 0 && one[place]! < other[place]!
}

/** Gives a second picture to the scenes that show two, and takes it from all others. */
export function settleSecondPictures(run: PictureRun): void {
  const { scenes, allAssets, library } = run
  const { templateId = '' } = run.request
  if (allAssets.length <= 1) return
  const isTemplateOfTwo = templateId === 'sales_split_shin' || isDualStackTemplate(templateId)
  for (const [index, scene] of scenes.entries()) {
    const showSecond = (asset: MediaAsset | undefined) => {
      scene.secondaryMediaAssetId = asset?.id
      scene.secondaryMediaPath = asset?.path
    }
    if (!isTemplateOfTwo && !SPLIT_MOTIONS.includes(scene.motionStyle)) {
      showSecond(undefined)
      continue
    }
    const isOther = (path: string | undefined) => keyOf(path) !== '' && keyOf(path) !== keyOf(scene.mediaPath)
    const copy = library.copyFor(scene.secondaryMediaPath)
    if (isOther(copy?.path ?? scene.secondaryMediaPath)) {
      if (copy) showSecond(copy)
      continue
    }
    const inTurn = allAssets.map((_, step) => allAssets[(index + 1 + step) % allAssets.length]!)
    const next = inTurn.find((asset) => isOther(asset.path) && !run.isFlat(asset))
    if (next) showSecond(next)
  }
}
