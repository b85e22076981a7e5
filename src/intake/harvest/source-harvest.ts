import { validateSafeRemoteUrl } from '../../host/index.ts'
import { anyOf, errorText, type HarvestOptions, type SourceBundle } from '../../shared/index.ts'
import { getHarvestDirForJob } from '../files/harvest-folders.ts'
import { removeStaleDrafts } from '../files/settled-file.ts'
import type { HarvestAsker, HarvestServices } from '../harvest-services.ts'
import { explainFailure, MESSAGES } from '../page/harvest-messages.ts'
import { harvestArticle } from './article-harvest.ts'
import { harvestDirectVideo, harvestPlatformVideo } from './video-harvest.ts'

const DIRECT_MEDIA = /\.(?:mp4|webm|mov|mkv|m3u8)$/i
const PLATFORMS = [
  'tiktok.com',
  'douyin.com',
  'youtube.com',
  'youtu.be',
  'facebook.com',
  'fb.watch',
  'instagram.com',
  'x.com',
  'twitter.com',
]
/** The host of a site whose videos no page gives away. */
const VIDEO_PLATFORM_REGEX = new RegExp(`(?:^|\\.)${anyOf(PLATFORMS)}$`, 'i')

function failedBundle(fields: Partial<SourceBundle> & { errorMessage: string }): SourceBundle {
  return {
    ok: false,
    sourceUrl: '',
    sourceKind: 'article',
    title: '',
    siteName: '',
    publishedDateText: '',
    cleanBodyText: '',
    assets: [],
    ...fields,
  }
}

/** Whether an address is that of a video itself. */
export const isDirectVideo = (address: string): boolean =>
  DIRECT_MEDIA.test(URL.parse(address)?.pathname ?? '')

const ROADS = {
  article: harvestArticle,
  direct_video: harvestDirectVideo,
  video_platform: harvestPlatformVideo,
}

function roadOf(address: URL): keyof typeof ROADS {
  if (DIRECT_MEDIA.test(address.pathname)) return 'direct_video'
  return VIDEO_PLATFORM_REGEX.test(address.hostname) ? 'video_platform' : 'article'
}

/** Turns an address into text, pictures and clips on disk; a failure is an answer that says what to do next. */
export async function harvestSource(
  services: HarvestServices,
  typed: string,
  options: HarvestOptions = {},
  asker: HarvestAsker = {},
): Promise<SourceBundle> {
  const address = validateSafeRemoteUrl(typed)
  if (!address) return failedBundle({ sourceUrl: typed, errorMessage: MESSAGES.refused })
  const sourceKind = roadOf(address)
  try {
    const folder = await getHarvestDirForJob(address.href)
    await removeStaleDrafts(folder)
    return await ROADS[sourceKind](services, address, folder, options, asker)
  } catch (error) {
    const errorMessage = asker.signal?.aborted ? MESSAGES.stopped : explainFailure(error, address)
    if (errorMessage !== errorText(error) && !asker.signal?.aborted)
      console.error(`[intake] ${address.href}:`, error)
    return failedBundle({
      sourceUrl: address.href,
      sourceKind,
      siteName: address.hostname,
      errorMessage,
    })
  }
}
