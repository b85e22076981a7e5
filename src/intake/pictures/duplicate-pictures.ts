import { probeMediaFile, randomText } from '../../host/index.ts'
import type { MediaAsset } from '../../shared/index.ts'
import {
  computeColorHistogramSimilarity,
  computeImageFingerprint,
  hammingDistance64,
  type ImageFingerprint,
  isLikelyDocumentOrClipart,
} from './image-fingerprint.ts'

/* News pages repeat a photo at several sizes and crops, and articles share photos. One copy of each stays. */

interface MediaDeduplicationResult {
  uniqueAssets: MediaAsset[]
  /** By the lower-case path of each picture that was not dropped as flat. */
  fingerprints: Map<string, ImageFingerprint>
  /** From the lower-case path of each picture to the copy that stays. */
  duplicatePathToWinner: Map<string, MediaAsset>
}

interface DuplicateGroup {
  firstIndex: number
  winner: MediaAsset
  fp: ImageFingerprint | null
  members: MediaAsset[]
}

const SAME_DISTANCE = 12
const SIMILAR_DISTANCE = 18
const SIMILAR_COLORS = 0.87
const FINGERPRINTS_AT_ONCE = 6
/** The least spread of light in a picture that shows anything: in a list, and to be accepted anew. */
const FLAT_IN_LIST = 4
const FLAT_WHEN_NEW = 5

const hashesOf = (picture: ImageFingerprint) => [
  picture.fullHash,
  picture.center16x9Hash,
  picture.centerCropHash,
]

/** Whether two pictures show the same; the whole of one may be the middle of the other. */
export function areFingerprintsVisuallyDuplicate(
  one: ImageFingerprint,
  other: ImageFingerprint,
  limit = SAME_DISTANCE,
): boolean {
  const distance = Math.min(
    ...hashesOf(one).flatMap((hash) => hashesOf(other).map((second) => hammingDistance64(hash, second))),
  )
  if (distance <= limit) return true
  return (
    distance <= SIMILAR_DISTANCE &&
    computeColorHistogramSimilarity(one.colorHist, other.colorHist) >= SIMILAR_COLORS
  )
}

/** Orders copies of a picture: the most pixels win, then the largest file. */
export function getAssetResolutionScore({ width, height, sizeBytes }: MediaAsset): number {
  const size = Math.min(999_999, Math.floor((sizeBytes || 0) / 1024))
  return (width || 0) * (height || 0) * 1_000_000 + size
}

const keyOf = ({ path }: MediaAsset) => path.toLowerCase()

async function fingerprintAll(assets: readonly MediaAsset[]): Promise<(ImageFingerprint | null)[]> {
  const results: (ImageFingerprint | null)[] = []
  for (let start = 0; start < assets.length; start += FINGERPRINTS_AT_ONCE) {
    const batch = assets.slice(start, start + FINGERPRINTS_AT_ONCE)
    results.push(
      ...(await Promise.all(
        batch.map(({ kind, path }) => (kind === 'image' ? computeImageFingerprint(path) : null)),
      )),
    )
  }
  return results
}

/** Leaves one copy of each picture in a list, the best one, at the place of the first. */
export async function deduplicateMediaAssets(
  assets: readonly MediaAsset[],
): Promise<MediaDeduplicationResult> {
  const found = await fingerprintAll(assets)
  const fingerprints = new Map<string, ImageFingerprint>()
  const groups: DuplicateGroup[] = []
  const groupByPath = new Map<string, DuplicateGroup>()
  const places: (MediaAsset | undefined)[] = []

  for (const [index, asset] of assets.entries()) {
    if (asset.kind !== 'image') {
      places[index] = asset
      continue
    }
    const fp = found[index] ?? null
    if (fp && fp.stdDev < FLAT_IN_LIST) continue
    const key = keyOf(asset)
    if (fp) fingerprints.set(key, fp)
    const known = groupByPath.get(key)
    const group =
      known ??
      (fp && groups.find((one) => one.fp !== null && areFingerprintsVisuallyDuplicate(one.fp, fp))) ??
      undefined
    if (!group) {
      const opened: DuplicateGroup = { firstIndex: index, winner: asset, fp, members: [asset] }
      groups.push(opened)
      groupByPath.set(key, opened)
      continue
    }
    group.members.push(asset)
    groupByPath.set(key, group)
    if (known || getAssetResolutionScore(asset) <= getAssetResolutionScore(group.winner)) continue
    group.winner = asset
    group.fp = fp
  }

  const duplicatePathToWinner = new Map<string, MediaAsset>()
  for (const { firstIndex, winner, members } of groups) {
    places[firstIndex] = winner
    for (const member of members) duplicatePathToWinner.set(keyOf(member), winner)
  }
  return {
    uniqueAssets: places.filter((asset) => asset !== undefined),
    fingerprints,
    duplicatePathToWinner,
  }
}

/**
 * Accepts a downloaded picture when it is large, a photo and not held already; its fingerprint then joins the
 * held ones. Null for all others, whose files the caller removes.
 */
export async function probeAndAcceptUniqueImage(
  path: string,
  held: ImageFingerprint[],
  minWidth = 720,
  minHeight = 380,
  refusesDocuments = true,
): Promise<MediaAsset | null> {
  const info = await probeMediaFile(path).catch(() => null)
  if (!info || info.width < minWidth || info.height < minHeight) return null
  const aspect = info.width > 0 && info.height > 0 ? info.width / info.height : 1.5
  if (aspect < 0.4 || aspect > 2.95) return null
  const fingerprint = await computeImageFingerprint(path)
  if (!fingerprint || fingerprint.stdDev < FLAT_WHEN_NEW) return null
  if (refusesDocuments && isLikelyDocumentOrClipart(fingerprint)) return null
  // Nothing may wait between this test and the push: another picture could be accepted in between.
  if (held.some((one) => areFingerprintsVisuallyDuplicate(one, fingerprint))) return null
  held.push(fingerprint)
  const createdAt = Date.now()
  return { ...info, kind: 'image', id: `web-${createdAt}-${randomText(5)}`, createdAt }
}
