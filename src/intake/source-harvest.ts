import { validateSafeRemoteUrl } from '../host/index.ts'
import type { HarvestOptions, SourceBundle, SourceKind } from '../shared/index.ts'
import { harvestArticle } from './article-harvest.ts'
import { explainFailure, HarvestError, hostLabel, MESSAGES } from './harvest-messages.ts'
import type { HarvestServices } from './harvest-services.ts'
import { anyOf } from './word-pattern.ts'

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
export const VIDEO_PLATFORM_REGEX = new RegExp(`(?:^|\\.)${anyOf(PLATFORMS)}$`, 'i')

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

function roadOf(address: URL): SourceKind {
  if (DIRECT_MEDIA.test(address.pathname)) return 'direct_video'
  return VIDEO_PLATFORM_REGEX.test(address.hostname) ? 'video_platform' : 'article'
}

/** Turns an address into text, pictures and clips on disk; a failure is an answer that says what to do next. */
export async function harvestSource(
  _services: HarvestServices,
  typed: string,
  _options: HarvestOptions = {},
): Promise<SourceBundle> {
  const address = validateSafeRemoteUrl(typed)
  if (!address) return failedBundle({ sourceUrl: typed, errorMessage: MESSAGES.refused })
  const sourceKind = roadOf(address)
  try {
    if (sourceKind === 'direct_video') throw new HarvestError(MESSAGES.directVideo)
    if (sourceKind === 'video_platform') throw new HarvestError(MESSAGES.videoPlatform(hostLabel(address)))
    return await harvestArticle(address)
  } catch (error) {
    console.error(`[intake] ${address.href}:`, error)
    return failedBundle({
      sourceUrl: address.href,
      sourceKind,
      siteName: address.hostname,
      errorMessage: explainFailure(error, address),
    })
  }
}
