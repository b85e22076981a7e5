import { createHash } from 'node:crypto'
import { rm, writeFile } from 'node:fs/promises'
import { basename, extname, join } from 'node:path'
import { type BodyLimits, isWrittenText, readBody, validateSafeRemoteUrl } from '../../host/index.ts'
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
export interface Patience extends Pick<BodyLimits, 'idleBytes'> {
  headMs: number
  bodyMs: number
}

export interface PictureWishes {
  minBytes?: number
  /** Ends the download. */
  signal?: AbortSignal
  patience?: Patience
  /** What asks the server. */
  ask?: typeof askLikeBrowser
  /** Sees each piece as it comes. */
  look?: (chunk: Uint8Array) => void
}

/** A picture as its server sent it. */
export interface SentPicture {
  address: URL
  bytes: Buffer
  /** That of its format. */
  ending: string
}

/**
 * Fetches a page's picture. Nothing when there is no usable one; rejects when it did not arrive, so that it can be
 * asked for again.
 */
export async function askForPicture(
  imageUrl: string,
  pageUrl: URL,
  { minBytes = MIN_BYTES, signal, patience = USUAL_PATIENCE, look, ask = askLikeBrowser }: PictureWishes,
): Promise<SentPicture | undefined> {
  const address = validateSafeRemoteUrl(URL.parse(imageUrl, pageUrl.href)?.href)
  if (!address || !isCleanEditorialImageUrl(address.href) || isTinyThumbnailOrAvatarUrl(address.href))
    return undefined
  const headers = { Referer: `${pageUrl.origin}/`, Accept: ACCEPT }
  const response = await ask(address, patience.headMs, headers, signal)
  const type = (response.headers.get('content-type') ?? '').toLowerCase()
  if (!response.ok || /^text\/|svg|html/.test(type)) {
    await response.body?.cancel()
    if (isPassing(response.status)) throw new Error(`status ${response.status}`)
    return undefined
  }
  const { bodyMs: timeoutMs, idleBytes } = patience
  const bytes = await readBody(response, { maxBytes: MAX_BYTES, timeoutMs, idleBytes }, look)
  const format = getImageFormatFromMagicBytes(bytes)
  const isPicture = format ? format !== '.gif' : type.startsWith('image/') && !isWrittenText(bytes)
  return isPicture && bytes.length >= minBytes
    ? { address, bytes, ending: format ?? UNKNOWN_FORMAT }
    : undefined
}

/** A picture in a folder, as JPEG or PNG, that nobody has accepted yet. */
export interface PictureDraft {
  path: string
  /** Where it belongs once it is accepted: `settleFile` moves it there. */
  place: string
}

/**
 * Writes a picture into a folder under a name of its own. Whoever gets it settles or removes it; nothing when it can't
 * be read.
 */
export async function draftPicture(
  { address, bytes, ending }: SentPicture,
  outDir: string,
  namePrefix: string,
): Promise<PictureDraft | undefined> {
  const draft = draftPath(outDir, ending)
  try {
    await writeFile(draft, bytes, { flag: 'wx' })
    const path = await normalizeImageToJpegIfNeeded(draft)
    const tag = createHash('sha256').update(address.href).digest('hex').slice(0, 6)
    return path === undefined
      ? undefined
      : { path, place: join(outDir, `${namePrefix}_${tag}${extname(path)}`) }
  } catch (error) {
    await rm(draft, { force: true })
    throw error
  }
}

/** Fetches a picture into a folder; nothing also for one that did not arrive: there are others. */
export async function fetchPictureDraft(
  imageUrl: string,
  pageUrl: URL,
  outDir: string,
  namePrefix: string,
  wishes: PictureWishes = {},
): Promise<PictureDraft | undefined> {
  try {
    const picture = await askForPicture(imageUrl, pageUrl, wishes)
    return picture && (await draftPicture(picture, outDir, namePrefix))
  } catch (error) {
    return leaveOut(imageUrl, error)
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
