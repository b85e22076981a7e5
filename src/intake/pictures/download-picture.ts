import { createHash } from 'node:crypto'
import { rm, writeFile } from 'node:fs/promises'
import { basename, extname, join } from 'node:path'
import { isWrittenText, readBody, validateSafeRemoteUrl } from '../../host/index.ts'
import type { MediaAsset } from '../../shared/index.ts'
import { leaveOut } from '../files/disk-error.ts'
import { getImageFormatFromMagicBytes } from '../files/file-signatures.ts'
import { draftPath, settleFile } from '../files/settled-file.ts'
import { askLikeBrowser } from '../page/page-request.ts'
import { isCleanEditorialImageUrl, isTinyThumbnailOrAvatarUrl } from './picture-addresses.ts'
import { normalizeImageToJpegIfNeeded } from './picture-files.ts'

const MIN_BYTES = 8192
const MAX_BYTES = 25 * 1024 * 1024
const USUAL_PATIENCE: Patience = { headMs: 6000, bodyMs: 30_000 }
/** A server that is busy or in trouble; all other refusals are for good. */
const isPassing = (status: number) => status === 408 || status === 429 || status >= 500
/** AVIF is not named, so that servers with a choice send JPEG. */
const ACCEPT = 'image/jpeg,image/png,image/*;q=0.8,*/*;q=0.5'
/** The conversion has to prove that these are pictures. */
const UNKNOWN_FORMAT = '.img'

/** How long a server may take to answer, and to send the picture. */
export interface Patience {
  headMs: number
  bodyMs: number
}

async function fetchPicture(
  address: URL,
  page: URL,
  { minBytes = MIN_BYTES, signal, patience = USUAL_PATIENCE }: PictureWishes,
) {
  const headers = { Referer: `${page.origin}/`, Accept: ACCEPT }
  const response = await askLikeBrowser(address, patience.headMs, headers, signal)
  const type = (response.headers.get('content-type') ?? '').toLowerCase()
  if (!response.ok || /^text\/|svg|html/.test(type)) {
    await response.body?.cancel()
    if (isPassing(response.status)) throw new Error(`status ${response.status}`)
    return undefined
  }
  const bytes = await readBody(response, { maxBytes: MAX_BYTES, timeoutMs: patience.bodyMs })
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
  patience?: Patience
}

/**
 * Fetches a page's picture into a folder, as JPEG or PNG, under a name of its own. Whoever gets it settles or
 * removes it. Nothing when there is no usable picture; rejects when it did not arrive, so that it can be asked for
 * again.
 */
export async function askForPicture(
  imageUrl: string,
  pageUrl: URL,
  outDir: string,
  namePrefix: string,
  wishes: PictureWishes,
): Promise<PictureDraft | undefined> {
  const address = validateSafeRemoteUrl(URL.parse(imageUrl, pageUrl.href)?.href)
  if (!address || !isCleanEditorialImageUrl(address.href) || isTinyThumbnailOrAvatarUrl(address.href))
    return undefined
  let draft: string | undefined
  try {
    const picture = await fetchPicture(address, pageUrl, wishes)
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
    throw error
  }
}

/** The same, with nothing also for a picture that did not arrive: there are others. */
export const fetchPictureDraft = (
  imageUrl: string,
  pageUrl: URL,
  outDir: string,
  namePrefix: string,
  wishes: PictureWishes = {},
): Promise<PictureDraft | undefined> =>
  askForPicture(imageUrl, pageUrl, outDir, namePrefix, wishes).catch((error) => leaveOut(imageUrl, error))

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
 * Fetches a page's picture into a folder, as JPEG or PNG. Its path, or nothing when there is none to be had. A file
 * that was there before is never lost.
 */
export async function downloadRemoteImage(
  imageUrl: string,
  pageUrl: URL,
  outDir: string,
  namePrefix: string,
  minBytes = MIN_BYTES,
): Promise<string | undefined> {
  const draft = await fetchPictureDraft(imageUrl, pageUrl, outDir, namePrefix, { minBytes })
  return draft && settleFile(draft.path, draft.place).catch((error) => leaveOut(imageUrl, error))
}
