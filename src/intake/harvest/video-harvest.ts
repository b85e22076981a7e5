import { probeMediaFile } from '../../host/index.ts'
import {
  type HarvestOptions,
  type MediaAsset,
  type SourceBundle,
  titleOfFileName,
  UNTITLED,
} from '../../shared/index.ts'
import { formatVietnameseDateBadge } from '../article/date-badge.ts'
import { downloadRemoteVideoClip } from '../clips/download-clip.ts'
import { storyOfDescription, withoutHashtags } from '../clips/story-of-video.ts'
import { scanClip } from '../clips/subtitle-regions.ts'
import type { HarvestServices } from '../harvest-services.ts'
import { hostLabel, MESSAGES } from '../page/harvest-messages.ts'

/* Addresses that give one video: a media file itself, or the page of a video platform. */

/** The title in the name of the file behind an address. */
const titleOfFile = (address: URL) =>
  titleOfFileName(address.pathname.slice(address.pathname.lastIndexOf('/') + 1)) || UNTITLED.video

async function bundleOfVideo(
  services: HarvestServices,
  path: string,
  idPrefix: string,
  options: HarvestOptions,
  facts: Pick<SourceBundle, 'sourceUrl' | 'sourceKind' | 'title' | 'siteName' | 'cleanBodyText'>,
): Promise<SourceBundle> {
  const info = await probeMediaFile(path)
  const createdAt = Date.now()
  const { delogoRegions, scanErrorMessage } =
    options.autoScanOcr === false ? {} : await scanClip(services, info)
  const asset: MediaAsset = { ...info, id: `${idPrefix}${createdAt}`, createdAt }
  return {
    ok: true,
    ...facts,
    publishedDateText: formatVietnameseDateBadge(''),
    assets: [delogoRegions ? { ...asset, delogoRegions } : asset],
    ...(delogoRegions?.length && { autoDelogoRegions: delogoRegions }),
    ...(scanErrorMessage && { scanErrorMessage }),
  }
}

/** The video behind the address of a media file or a recorded stream. */
export async function harvestDirectVideo(
  services: HarvestServices,
  address: URL,
  folder: string,
  options: HarvestOptions,
): Promise<SourceBundle> {
  const path = await downloadRemoteVideoClip(address.href, address, folder, 'direct_video')
  if (!path) throw new Error(MESSAGES.directVideo)
  return bundleOfVideo(services, path, 'harvest-direct-', options, {
    sourceUrl: address.href,
    sourceKind: 'direct_video',
    title: titleOfFile(address),
    siteName: hostLabel(address).toUpperCase(),
    cleanBodyText: '',
  })
}

/** The video of a platform's page. */
export async function harvestPlatformVideo(
  services: HarvestServices,
  address: URL,
  folder: string,
  options: HarvestOptions,
): Promise<SourceBundle> {
  if (!services.runYtdlpDownload) throw new Error(MESSAGES.videoPlatform(hostLabel(address)))
  const video = await services.runYtdlpDownload(address.href, folder)
  const title = withoutHashtags(video.title)
  const bundle = await bundleOfVideo(services, video.videoPath, 'harvest-', options, {
    sourceUrl: address.href,
    sourceKind: 'video_platform',
    title: title || UNTITLED.video,
    siteName: video.uploader || hostLabel(address).toUpperCase(),
    cleanBodyText: storyOfDescription(video.description) || title,
  })
  // The files of all platforms have the same name.
  return { ...bundle, assets: bundle.assets.map((asset) => ({ ...asset, name: bundle.title })) }
}
