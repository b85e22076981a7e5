import { createHash } from 'node:crypto'
import { rm, writeFile } from 'node:fs/promises'
import { basename, extname, join } from 'node:path'
import { isWrittenText, probeMediaFile, readBody, validateSafeRemoteUrl } from '../../host/index.ts'
import type { MediaAsset, MediaProbeInfo } from '../../shared/index.ts'
import { leaveOut } from '../files/disk-error.ts'
import { getImageFormatFromMagicBytes } from '../files/file-signatures.ts'
import { draftPath, settleFile } from '../files/settled-file.ts'
import { askLikeBrowser } from '../page/page-request.ts'
import { isCleanEditorialImageUrl, isTinyThumbnailOrAvatarUrl } from './picture-addresses.ts'
import { normalizeImageToJpegIfNeeded } from './picture-files.ts'

const HEAD_TIMEOUT_MS = 6000
const BODY_LIMITS = { maxBytes: 25 * 1024 * 1024, timeoutMs: 30_000 }
/** AVIF is not named, so that servers with a choice send JPEG. */
const ACCEPT = 'image/jpeg,image/png,image/*;q=0.8,*/*;q=0.5'
/** The conversion has to prove that these are pictures. */
const UNKNOWN_FORMAT = '.img'

async function fetchPicture(address: URL, page: URL, minBytes: number, signal?: AbortSignal) {
  const headers = { Referer: `${page.origin}/`, Accept: ACCEPT }
  const response = await askLikeBrowser(address, HEAD_TIMEOUT_MS, headers, signal)
  const type = (response.headers.get('content-type') ?? '').toLowerCase()
  if (!response.ok || /^text\/|svg|html/.test(type)) {
    await response.body?.cancel()
    return undefined
  }
  const bytes = await readBody(response, BODY_LIMITS)
  const format = getImageFormatFromMagicBytes(bytes)
  const isPicture = format ? format !== '.gif' : type.startsWith('image/') && !isWrittenText(bytes)
  return isPicture && bytes.length >= minBytes ? { bytes, ending: format ?? UNKNOWN_FORMAT } : undefined
}

/** A picture that was fetched and that nobody has accepted yet. */
export interface PictureDraft {
  path: string
  /** Where it belongs once it is accepted: `settleFile` moves it there. */
  place: string
}

export interface PictureWishes {
  minBytes?: number
  /** Ends the download. */
  signal?: AbortSignal
}

/**
 * Fetches a page's picture into a folder, as JPEG or PNG, under a name of its own. Whoever gets it settles or
 * removes it. Nothing when there is no usable picture.
 */
export async function fetchPictureDraft(
  imageUrl: string,
  pageUrl: URL,
  outDir: string,
  namePrefix: string,
  { minBytes = 8192, signal }: PictureWishes = {},
): Promise<PictureDraft | undefined> {
  const address = validateSafeRemoteUrl(URL.parse(imageUrl, pageUrl.href)?.href)
  if (!address || !isCleanEditorialImageUrl(address.href) || isTinyThumbnailOrAvatarUrl(address.href))
    return undefined
  let draft: string | undefined
  try {
    const picture = await fetchPicture(address, pageUrl, minBytes, signal)
    if (!picture) return undefined
    draft = draftPath(outDir, picture.ending)
    await writeFile(draft, picture.bytes, { flag: 'wx' })
    const path = await normalizeImageToJpegIfNeeded(draft)
    const tag = createHash('sha256').update(address.href).digest('hex').slice(0, 6)
    return path === undefined
      ? undefined
      : { path, place: join(outDir, `${namePrefix}_${tag}${extname(path)}`) }
  } catch (error) {
    if (draft) await rm(draft, { force: true })
    // Pictures break all the time; an article has others.
    return leaveOut(address.href, error)
  }
}

/** Moves an accepted picture to its place. */
export async function settlePicture(draft: PictureDraft, asset: MediaAsset): Promise<MediaAsset> {
  const path = await settleFile(draft.path, draft.place)
  return { ...asset, path, name: basename(path) }
}

/** Removes pictures that nobody accepted; an accepted one has left its draft's name. */
export async function discardDrafts(drafts: readonly PictureDraft[]): Promise<void> {
  await Promise.all(drafts.map(({ path }) => rm(path, { force: true })))
}

/**
 * Fetches a page's picture into a folder, as JPEG or PNG. Answers its path, or nothing when there is no usable
 * picture; a file that was there before is never lost.
 */
export async function downloadRemoteImage(
  imageUrl: string,
  pageUrl: URL,
  outDir: string,
  namePrefix: string,
  minBytes?: number,
  isWanted: (picture: MediaProbeInfo) => boolean = () => true,
): Promise<string | undefined> {
  const draft = await fetchPictureDraft(imageUrl, pageUrl, outDir, namePrefix, { minBytes })
  if (!draft) return undefined
  try {
    return isWanted(await probeMediaFile(draft.path)) ? await settleFile(draft.path, draft.place) : undefined
  } catch (error) {
    // A picture that can't be read is none.
    return leaveOut(imageUrl, error)
  } finally {
    await rm(draft.path, { force: true })
  }
}
