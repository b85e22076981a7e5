import { basename } from 'node:path'
import type { Scene } from '../../shared/index.ts'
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
