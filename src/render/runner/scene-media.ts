import { existsSync } from 'node:fs'
import { probeMediaFile } from '../../host/index.ts'
import type { MediaProbeInfo, OverlayBackgroundConfig, Scene } from '../../shared/index.ts'
import type { SceneRenderInput, TimelineRenderJob } from '../job.ts'

/** The facts of a file that can be shown; nothing for a sound and for a file that can't be read. */
async function probePicture(path: string): Promise<MediaProbeInfo | undefined> {
  try {
    const facts = await probeMediaFile(path)
    const isVisible = facts.kind !== 'audio' && (facts.width > 0 || facts.height > 0)
    return isVisible ? facts : undefined
  } catch {
    // A damaged file costs the scene its picture, not the user her video.
    return undefined
  }
}

/** Measures what a scene shows. A file that can't be shown is left out; one that is gone stays named. */
export async function measureScene(given: Scene): Promise<Omit<SceneRenderInput, 'overlayPngPath'>> {
  const scene = { ...given }
  const input: Omit<SceneRenderInput, 'overlayPngPath'> = { scene, primaryHasAudio: false }
  if (scene.mediaPath && existsSync(scene.mediaPath)) {
    const facts = await probePicture(scene.mediaPath)
    if (!facts) scene.mediaPath = undefined
    input.primaryKind = facts?.kind
    input.primaryCodec = facts?.codec
    input.primaryHasAudio = facts?.hasAudio ?? false
    input.primaryWidth = facts?.width
    input.primaryHeight = facts?.height
    input.primaryDuration = facts?.duration
  }
  if (scene.secondaryMediaPath && existsSync(scene.secondaryMediaPath)) {
    const facts = await probePicture(scene.secondaryMediaPath)
    if (!facts) scene.secondaryMediaPath = undefined
    input.secondaryKind = facts?.kind
    input.secondaryDuration = facts?.duration
  }
  return input
}

/** What the user's own backdrop is; nothing when there is none or when it can't be read. */
export async function measureBackdrop(
  background: OverlayBackgroundConfig | undefined,
): Promise<Pick<TimelineRenderJob, 'customBgKind' | 'customBgDuration'>> {
  const path = background?.mode === 'custom_media' ? background.customMediaPath : ''
  if (!path || !existsSync(path)) return {}
  try {
    const { kind, duration } = await probeMediaFile(path)
    return { customBgKind: kind === 'video' ? 'video' : 'image', customBgDuration: duration }
  } catch {
    // The file's ending then tells what it is.
    return {}
  }
}
