import { roundToDecimals } from '../numbers.ts'
import type { Scene } from '../records/index.ts'
import { computeScenePlaybackDurationSec } from './scene-time.ts'

/** The stretch of a clip that one scene shows; without an end the clip plays on. */
export interface ClipSlice {
  inSec: number
  outSec?: number
}

interface ClipUser {
  scene: Scene
  index: number
  playSec: number
  clipSec: number
}

const toMs = (seconds: number) => roundToDecimals(seconds, 3)

/** The scenes' own positions, when all of them fit the clip and follow each other. */
function ownSlices(users: readonly ClipUser[], clipSec: number): ClipSlice[] | undefined {
  const own = users.map(({ scene }): [number, number] => [scene.inSec, scene.outSec])
  const fits = own.every(([start, end], index) => {
    if (!Number.isFinite(start) || !Number.isFinite(end)) return false
    if (start < 0 || end <= start + 0.5 || end > clipSec + 0.25) return false
    const before = own[index - 1]
    return before === undefined || (start >= before[0] + 0.25 && start >= before[1] - 0.15)
  })
  if (!fits) return undefined
  return own.map(([start, end]) => {
    const from = Math.max(0, Math.min(clipSec - 0.25, start))
    return { inSec: toMs(from), outSec: toMs(Math.max(from + 0.25, Math.min(clipSec, end))) }
  })
}

function shareClip(users: readonly ClipUser[], clipSec: number): ClipSlice[] {
  const own = ownSlices(users, clipSec)
  if (own) return own
  const wanted = users.reduce((sum, { playSec }) => sum + playSec, 0)
  if (wanted > 1.35 * clipSec) {
    // More than the clip holds: play on through it and begin again.
    const round = Math.max(0.25, clipSec - 0.5)
    let offset = 0
    return users.map(({ playSec }) => {
      const inSec = toMs(offset % round)
      offset += playSec
      return { inSec }
    })
  }
  let cursor = 0
  return users.map(({ playSec }, index) => {
    const isLast = index === users.length - 1
    const target = isLast ? clipSec : cursor + (playSec / wanted) * clipSec
    const inSec = toMs(cursor)
    const outSec = toMs(Math.max(inSec + 0.25, Math.min(clipSec, target)))
    cursor = Math.min(clipSec - 0.25, outSec)
    return { inSec, outSec }
  })
}

/** The stretch that a scene keeps since a scene beside it was cut. */
const heldSlice = ({ sliceInSec: inSec, sliceOutSec: outSec }: Scene): ClipSlice | undefined =>
  inSec === undefined ? undefined : { inSec, ...(outSec !== undefined && { outSec }) }

/**
 * What each scene shows of a clip that several of them draw on, in the order of the scenes; nothing for a scene that
 * has its medium for itself. `clipSecOf` answers the length of a scene's clip, 0 for a picture or an unknown length.
 */
export function shareClips(
  scenes: readonly Scene[],
  clipSecOf: (scene: Scene, index: number) => number,
): (ClipSlice | undefined)[] {
  const users = scenes
    .map((scene, index): ClipUser => {
      const clipSec = clipSecOf(scene, index)
      return { scene, index, clipSec, playSec: computeScenePlaybackDurationSec(scene) }
    })
    .filter(
      ({ scene, clipSec }) => !scene.isSoundbite && !scene.userTrimmed && scene.mediaPath && clipSec > 1.5,
    )
  const slices: (ClipSlice | undefined)[] = scenes.map(() => undefined)
  for (const { scene, index } of users) slices[index] = heldSlice(scene)
  const free = users.filter(({ index }) => !slices[index])
  for (const group of Map.groupBy(free, ({ scene }) => scene.mediaPath!.toLowerCase()).values()) {
    if (group.length < 2) continue
    const shared = shareClip(group, Math.max(...group.map(({ clipSec }) => clipSec)))
    group.forEach(({ index }, place) => {
      slices[index] = shared[place]
    })
  }
  return slices
}
