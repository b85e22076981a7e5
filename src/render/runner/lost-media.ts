import { basename } from 'node:path'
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
