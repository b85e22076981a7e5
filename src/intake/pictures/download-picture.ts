import { createHash } from 'node:crypto'
import { rm, writeFile } from 'node:fs/promises'
import { extname, join } from 'node:path'
import { probeMediaFile, readBody, validateSafeRemoteUrl } from '../../host/index.ts'
import type { MediaProbeInfo } from '../../shared/index.ts'
import { getImageFormatFromMagicBytes, isWrittenText } from '../files/file-signatures.ts'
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

async function fetchPicture(address: URL, page: URL, minBytes: number) {
  const headers = { Referer: `${page.origin}/`, Accept: ACCEPT }
  const response = await askLikeBrowser(address, HEAD_TIMEOUT_MS, headers)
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

/**
 * Fetches a page's picture into a folder, as JPEG or PNG. Answers its path, or nothing when there is no usable
 * picture; a file that was there before is never lost.
 */
export async function downloadRemoteImage(
  imageUrl: string,
  pageUrl: URL,
  outDir: string,
  namePrefix: string,
  minBytes = 8192,
  isWanted: (picture: MediaProbeInfo) => boolean = () => true,
): Promise<string | undefined> {
  const address = validateSafeRemoteUrl(URL.parse(imageUrl, pageUrl.href)?.href)
  if (!address || !isCleanEditorialImageUrl(address.href) || isTinyThumbnailOrAvatarUrl(address.href))
    return undefined
  let draft: string | undefined
  try {
    const picture = await fetchPicture(address, pageUrl, minBytes)
    if (!picture) return undefined
    draft = draftPath(outDir, picture.ending)
    await writeFile(draft, picture.bytes, { flag: 'wx' })
    draft = await normalizeImageToJpegIfNeeded(draft)
    if (!draft || !isWanted(await probeMediaFile(draft))) return undefined
    const tag = createHash('sha256').update(address.href).digest('hex').slice(0, 6)
    return await settleFile(draft, join(outDir, `${namePrefix}_${tag}${extname(draft)}`))
  } catch {
    // Pictures break all the time; an article has others.
    return undefined
  } finally {
    if (draft) await rm(draft, { force: true })
  }
}
