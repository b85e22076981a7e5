import { setTimeout as pause } from 'node:timers/promises'
import { BodyLimitError, networkFailure, probeMediaFile, randomText } from '../../host/index.ts'
import { clamp, type MediaAsset, type MediaProbeInfo } from '../../shared/index.ts'
import type { ArticleFacts } from '../article/article-facts.ts'
import { leaveOut } from '../files/disk-error.ts'
import {
  askForPicture,
  discardDrafts,
  draftPicture,
  type SentPicture,
  settlePicture,
} from '../pictures/download-picture.ts'
import { computeImageFingerprint } from '../pictures/image-fingerprint.ts'
import { PhotoQueue } from './photo-queue.ts'
import { PhotoWait } from './photo-wait.ts'

const WANTED = { usual: 16, min: 2, max: 24 }
/** However long a photo is, it may come as slowly as this. */
const SLOWEST = { idleBytes: 8192, bodyMs: 180_000 }
/** A photo that doesn't arrive gets a second try, and a longer one while most are missing. */
const ANSWER_MS = { usual: 6000, longer: 20_000 }
/** The second try goes behind all first ones, unless one of those takes its time. */
const MOST_PAUSE_MS = 15_000

const queue = new PhotoQueue()

export interface ArticlePhotos {
  photos: MediaAsset[]
  /** How many did not arrive, though they may at another time. */
  missing: number
}

/** Whether a picture of this size can fill a scene. */
function isWantedSize({ width, height }: Pick<MediaProbeInfo, 'width' | 'height'>): boolean {
  const aspect = width > 0 && height > 0 ? width / height : 1.5
  return width >= 320 && height >= 180 && aspect <= 3.6 && aspect >= 0.35
}

/**
 * Fetches the photos of an article, in their order on the page, or the one for sharing when they are all too small.
 */
export async function fetchArticlePhotos(
  { pictures, sharedPicture }: Pick<ArticleFacts, 'pictures' | 'sharedPicture'>,
  page: URL,
  folder: string,
  maxImages: number | undefined,
  signal?: AbortSignal,
): Promise<ArticlePhotos> {
  const limit = clamp(Math.trunc(maxImages ?? WANTED.usual) || 0, WANTED.min, WANTED.max)
  const article = { page, folder, number: queue.join(), wait: new PhotoWait(signal) }
  try {
    const found = await fetchPhotos(article, pictures.slice(0, limit))
    const isEmpty = found.photos.length === 0 && found.missing === 0
    return isEmpty && sharedPicture ? await fetchPhotos(article, [sharedPicture]) : found
  } finally {
    article.wait.end()
  }
}

interface Article {
  page: URL
  folder: string
  /** Its place in the queue. */
  number: number
  wait: PhotoWait
}

async function fetchPhotos(article: Article, wanted: readonly URL[]): Promise<ArticlePhotos> {
  const { wait } = article
  const photos: (MediaAsset | undefined)[] = wanted.map(() => undefined)
  wait.expect(wanted.length)

  /** Whether the photo has to be asked for again. */
  const isLate = async (place: number, isSecond: boolean): Promise<boolean> => {
    const address = wanted[place]!.href
    try {
      const sent = await download(article, address, isSecond)
      wait.settle(sent !== undefined)
      const prefix = `article_img_${String(place + 1).padStart(2, '0')}`
      photos[place] = sent && (await keepPhoto(sent, article.folder, prefix))
      return false
    } catch (error) {
      leaveOut(address, error)
      const isForGood = error instanceof BodyLimitError && error.reason === 'too-large'
      return !isForGood && networkFailure(error) !== 'blocked'
    }
  }
  const first = wanted.map((_, place) => isLate(place, false))
  const all = Promise.allSettled(first)
  const late = await Promise.all(
    first.map(async (isFirstLate, place) => {
      if (!(await isFirstLate)) return false
      await Promise.race([all, pause(MOST_PAUSE_MS, undefined, { ref: false })])
      return isLate(place, true)
    }),
  )
  return {
    photos: photos.filter((photo) => photo !== undefined),
    missing: late.filter(Boolean).length,
  }
}

/** One photo as its server sends it, when its turn has come. */
function download(
  { page, number, wait }: Article,
  address: string,
  isSecond: boolean,
): Promise<SentPicture | undefined> {
  const { signal } = wait
  return queue.download(number, signal, (look) => {
    wait.begin()
    const headMs = isSecond && !wait.areMostThere ? ANSWER_MS.longer : ANSWER_MS.usual
    return askForPicture(address, page, { patience: { headMs, ...SLOWEST }, signal, look })
  })
}

/** The photo in its folder; nothing when it can't fill a scene. */
async function keepPhoto(sent: SentPicture, folder: string, prefix: string): Promise<MediaAsset | undefined> {
  const draft = await draftPicture(sent, folder, prefix)
  if (!draft) return undefined
  try {
    // A picture that can't be read is none.
    const info = await probeMediaFile(draft.path).catch((error) => leaveOut(sent.address.href, error))
    if (!info || !isWantedSize(info)) return undefined
    const createdAt = Date.now()
    const id = `harvest-${createdAt}-${randomText(4)}`
    const photo = await settlePicture(draft, { ...info, kind: 'image', id, createdAt })
    // Its answer is remembered for the search of duplicates, while other pictures still come in.
    void computeImageFingerprint(photo.path)
    return photo
  } finally {
    await discardDrafts([draft])
  }
}
