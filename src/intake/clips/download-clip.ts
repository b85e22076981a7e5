import { createHash } from 'node:crypto'
import { mkdir, open, rm } from 'node:fs/promises'
import { join } from 'node:path'
import {
  BodyLimitError,
  isWrittenText,
  probeMediaFile,
  SIGNATURE_BYTES,
  saveBody,
  validateSafeRemoteUrl,
} from '../../host/index.ts'
import { diskErrorOf, leaveOut } from '../files/disk-error.ts'
import { getVideoFormatFromMagicBytes } from '../files/file-signatures.ts'
import { draftPath, settleFile } from '../files/settled-file.ts'
import { MESSAGES } from '../page/harvest-messages.ts'
import { askLikeBrowser } from '../page/page-request.ts'
import { AD_OR_TRACKING_VIDEO_REGEX } from './clip-addresses.ts'
import { captureHlsStreamToMp4 } from './stream-capture.ts'

const HEAD_TIMEOUT_MS = 18_000
const MIN_BYTES = 32 * 1024
const MAX_BYTES = 65 * 1024 * 1024
const USUAL_MS = 120_000
const ACCEPT = 'video/mp4,video/webm;q=0.9,video/*;q=0.9,*/*;q=0.5'
const STREAM = /\.m3u8(?=[?#]|$)/i
const MIN_SEC = 1.5
const MIN_WIDTH = 320

async function firstBytes(file: string): Promise<Buffer> {
  const opened = await open(file)
  try {
    const { buffer, bytesRead } = await opened.read(Buffer.alloc(SIGNATURE_BYTES), 0, SIGNATURE_BYTES, 0)
    return buffer.subarray(0, bytesRead)
  } finally {
    await opened.close()
  }
}

/** How a clip is waited for. */
interface ClipWishes {
  /** For all of it. */
  timeoutMs?: number
  /** Ends the download. */
  signal?: AbortSignal
  /** Told how many bytes are there, and how many there will be; 0 when the server doesn't say. */
  onLoaded?: (loaded: number, total: number) => void
}

/** Saves the file behind an address; answers the ending of its format, or nothing when it is no clip. */
async function saveClip(
  address: URL,
  page: URL,
  draft: string,
  { timeoutMs = USUAL_MS, signal, onLoaded }: ClipWishes,
): Promise<'.mp4' | '.webm' | undefined> {
  const headers = { Referer: page.href, Accept: ACCEPT }
  const response = await askLikeBrowser(address, HEAD_TIMEOUT_MS, headers, signal)
  const type = (response.headers.get('content-type') ?? '').toLowerCase()
  const announced = Number(response.headers.get('content-length') ?? 0)
  if (!response.ok || /^image\/|html|json/.test(type) || announced > MAX_BYTES) {
    await response.body?.cancel()
    return undefined
  }
  let loaded = 0
  const look = (chunk: Uint8Array) => {
    loaded += chunk.byteLength
    onLoaded?.(loaded, announced)
  }
  try {
    if ((await saveBody(response, draft, { maxBytes: MAX_BYTES, timeoutMs }, look)) < MIN_BYTES)
      return undefined
  } catch (error) {
    if (error instanceof BodyLimitError && error.reason === 'too-large') return undefined
    throw diskErrorOf(error) ?? new Error(MESSAGES.brokenVideo, { cause: error })
  }
  const start = await firstBytes(draft)
  const format = getVideoFormatFromMagicBytes(start)
  if (format) return format
  if (!type.startsWith('video/') || isWrittenText(start)) return undefined
  return type.includes('webm') ? '.webm' : '.mp4'
}

async function isUsable(clip: string, address: URL): Promise<boolean> {
  const info = await probeMediaFile(clip).catch((error) => leaveOut(address.href, error))
  return info !== undefined && info.duration >= MIN_SEC && info.width >= MIN_WIDTH
}

/**
 * Fetches a clip, or the beginning of a recorded stream, into a folder. Answers its path, or nothing when there is no
 * usable clip; rejects when it did not arrive. A file that was there before is never lost.
 */
export async function fetchClip(
  address: URL,
  pageUrl: URL,
  outDir: string,
  namePrefix: string,
  wishes: ClipWishes = {},
): Promise<string | undefined> {
  if (AD_OR_TRACKING_VIDEO_REGEX.test(address.href)) return undefined
  const draft = draftPath(outDir, '.mp4')
  try {
    await mkdir(outDir, { recursive: true })
    let format: string | undefined
    if (STREAM.test(address.pathname + address.search))
      format = (await captureHlsStreamToMp4(address, draft, pageUrl)) ? '.mp4' : undefined
    else format = await saveClip(address, pageUrl, draft, wishes)
    if (!format || !(await isUsable(draft, address))) return undefined
    const tag = createHash('md5').update(address.href).digest('hex').slice(0, 6)
    return await settleFile(draft, join(outDir, `${namePrefix}_${tag}${format}`))
  } finally {
    await rm(draft, { force: true })
  }
}

/** The same for a clip of a page, with nothing also for one that did not arrive. */
export async function downloadRemoteVideoClip(
  videoUrl: string,
  pageUrl: URL,
  outDir: string,
  namePrefix: string,
): Promise<string | undefined> {
  const address = validateSafeRemoteUrl(URL.parse(videoUrl, pageUrl.href)?.href)
  if (!address) return undefined
  // Sites remove and lock their clips; the article is worth having without.
  return fetchClip(address, pageUrl, outDir, namePrefix).catch((error) => leaveOut(address.href, error))
}
