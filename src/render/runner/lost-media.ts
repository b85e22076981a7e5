import { basename } from 'node:path'
import { externalPaths, readCarefully } from '../../host/index.ts'
import type { CustomOverlayConfig, Scene } from '../../shared/index.ts'
import type { SceneRenderInput, TimelineRenderJob } from '../job.ts'

/** Which scenes show a plain colour because their file is gone or damaged; nothing when all have their picture. */
export function nameLostMedia(
  wanted: readonly Scene[],
  shown: readonly Pick<SceneRenderInput, 'primaryKind'>[],
): string | undefined {
  const lost = wanted.flatMap(({ mediaPath }, index) =>
    mediaPath && !shown[index]?.primaryKind ? index + 1 : [],
  )
  if (lost.length === 0) return undefined
  return `Cảnh ${lost.join(', ')} không có hình vì file ảnh hoặc video đã bị xóa, di chuyển hay hỏng.`
}

/** Whether nothing is there any more. A drive that is only slow to answer costs nobody a film. */
export const isGone = (path: string): Promise<boolean> =>
  readCarefully('look', path).then(
    (found) => found === null,
    () => false,
  )

/**
 * Waits for ffmpeg to read the media of a film; answers the path of a file that went on the way and spoiled it. ffmpeg
 * takes an unplugged drive for the end of a clip, whose picture then stands still; a file that was only deleted is read on.
 */
export async function findSpoilt(
  shown: readonly Pick<SceneRenderInput, 'scene' | 'primaryKind' | 'secondaryKind'>[],
  reading: Promise<unknown>,
): Promise<string | undefined> {
  const isRead = await reading.then(
    () => true,
    () => false,
  )
  const paths = shown.flatMap(({ scene, primaryKind, secondaryKind }) => [
    primaryKind && scene.mediaPath,
    secondaryKind && scene.secondaryMediaPath,
  ])
  const used = isRead ? externalPaths(paths) : new Set(paths)
  for (const path of used) if (path && (await isGone(path))) return path
  return undefined
}

type Music = Pick<TimelineRenderJob, 'bgmId' | 'customBgmPath'>

/** Which music the film lacks because its file is gone or damaged; nothing when it has what was asked for. */
export function nameLostMusic(wanted: Music, heard: Music): string | undefined {
  if (!wanted.customBgmPath || wanted.bgmId === heard.bgmId) return undefined
  return `Video không có nhạc nền vì không dùng được file “${basename(wanted.customBgmPath)}”.`
}

type Overlay = Pick<CustomOverlayConfig, 'background' | 'staticLogo' | 'bouncingLogo'> | undefined

/** Which logos and backdrops the film lacks because their files are gone or damaged. */
export function nameLostLook(wanted: Overlay, shown: Overlay): string | undefined {
  if (!wanted || !shown) return undefined
  const isLogoLost = (['staticLogo', 'bouncingLogo'] as const).some(
    (logo) => wanted[logo].enabled && wanted[logo].logoPath && !shown[logo].logoPath,
  )
  const isBackdropLost = wanted.background.customMediaPath && !shown.background.customMediaPath
  const lost = [
    isLogoLost && 'Video không có logo vì file ảnh đã bị xóa, di chuyển hay hỏng.',
    isBackdropLost && 'Video không có nền riêng vì file ảnh hoặc video đã bị xóa, di chuyển hay hỏng.',
  ]
  return lost.filter(Boolean).join(' ') || undefined
}
