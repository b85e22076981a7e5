import { clamp, type DualStackSpec, ensureEvenInt } from '../../shared/index.ts'
import { animate, cover, crop, fork, joinPair, type Picture } from './pictures.ts'
import { addSecondaryMediumStream } from './scene-source.ts'
import type { Shot } from './shot.ts'

/** Fills one of the two slots, enlarged by `zoom`, with the cut a third of the way down, where heads are. */
function fillSlot(shot: Shot, picture: Picture, zoom: number): Picture {
  const { slotW, slotH } = shot.stage.dualStack
  const slot = { w: slotW, h: slotH }
  const baseZoom = clamp(zoom, 1, 2.2)
  const bias = baseZoom > 1.05 ? 0.34 : 0.35
  if (picture.kind === 'photo') return animate(shot, picture, slot, { cropYBias: bias, baseZoom })
  const enlarged = { w: ensureEvenInt(slotW * baseZoom), h: ensureEvenInt(slotH * baseZoom) }
  return cover(shot, picture, enlarged, crop(slot, undefined, `(ih-oh)*${bias}`))
}

/** Fills the stage with two pictures in equal halves; a scene with one medium shows it in both. */
export function composeDualStack(shot: Shot, source: Picture, spec: DualStackSpec): Picture {
  const { scene, input, files, stage } = shot
  const secondPath = scene.secondaryMediaPath
  const isDistinct =
    files.exists(secondPath) && secondPath.toLowerCase() !== String(scene.mediaPath ?? '').toLowerCase()
  const [first, second] = isDistinct
    ? [
        source,
        addSecondaryMediumStream(shot, {
          path: secondPath,
          kind: input.secondaryKind,
          seekSec: shot.inSec,
          sourceDurationSec: input.secondaryDuration,
        }),
      ]
    : fork(shot, source)
  return joinPair(
    shot,
    fillSlot(shot, first, spec.topZoom),
    fillSlot(shot, second, spec.bottomZoom),
    stage.dualStack.orientation === 'horizontal' ? 'hstack' : 'vstack',
  )
}
