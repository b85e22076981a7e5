import { type MediaAsset, roundToDecimals, type Scene, showing } from '../../shared/index.ts'
import { usableClips } from './scene-media.ts'

/** Times within a clip as the model suggests them; anything may stand there. */
export interface SuggestedTimes {
  inSec?: unknown
  outSec?: unknown
}

interface ClipScene {
  scene: Scene
  position: number
  wantSec: number
}

type Times = Pick<Scene, 'inSec' | 'outSec'>

const SHORTEST_REST_SEC = 0.5
const round = (seconds: number) => roundToDecimals(seconds, 2)
const keyOf = (path: string | undefined) => path?.toLowerCase() ?? ''

/**
 * Gives every scene that shows a clip its part of it. When all scenes landed on one of several clips, they
 * are spread over all of them first. Pictures and soundbites keep their times.
 */
export function normalizeVideoSceneTimestamps(
  scenes: readonly Scene[],
  assets: readonly MediaAsset[],
  suggestions?: readonly (SuggestedTimes | null | undefined)[],
): Scene[] {
  const assetByPath = new Map(assets.filter(({ path }) => path).map((asset) => [keyOf(asset.path), asset]))
  const spread = spreadOverClips(scenes, assetByPath, usableClips(assets))
  const timed = spread ?? [...scenes]

  const groups = new Map<string, ClipScene[]>()
  for (const [position, scene] of timed.entries()) {
    const key = keyOf(scene.mediaPath)
    const clip = assetByPath.get(key)
    if (scene.isSoundbite || clip?.kind !== 'video' || !(clip.duration > 0)) continue
    const wantSec = Math.max(2, scene.estimatedDurationSec || 4.5)
    groups.set(key, [...(groups.get(key) ?? []), { scene, position, wantSec }])
  }
  for (const [key, group] of groups) {
    const { duration } = assetByPath.get(key)!
    const wished = spread ? undefined : suggestedTimes(group, duration, suggestions)
    const times = wished ?? sharedTimes(group, duration)
    for (const [index, { scene, position }] of group.entries())
      timed[position] = { ...scene, ...times[index]! }
  }
  return timed
}

/** The scenes laid evenly over the length of all clips, or nothing when they already use several. */
function spreadOverClips(
  scenes: readonly Scene[],
  assetByPath: ReadonlyMap<string, MediaAsset>,
  clips: readonly MediaAsset[],
): Scene[] | undefined {
  const kindOf = (scene: Scene) => assetByPath.get(keyOf(scene.mediaPath))?.kind
  const usedClips = new Set(
    scenes.filter((scene) => kindOf(scene) === 'video').map((s) => keyOf(s.mediaPath)),
  )
  if (clips.length < 2 || usedClips.size !== 1) return undefined
  const movable = scenes.filter((scene) => !scene.isSoundbite && kindOf(scene) !== 'image')
  if (movable.length < 2) return undefined

  const totalSec = clips.reduce((total, clip) => total + clip.duration, 0)
  return scenes.map((scene) => {
    const index = movable.indexOf(scene)
    if (index < 0) return scene
    let reachedSec = 0
    const clip = clips.find((candidate) => {
      reachedSec += candidate.duration
      return reachedSec >= ((index + 0.5) / movable.length) * totalSec
    })
    return { ...scene, ...showing(clip ?? clips.at(-1)) }
  })
}

/** The model's own times, when they can be trusted for every scene of this clip. */
function suggestedTimes(
  group: readonly ClipScene[],
  clipSec: number,
  suggestions: readonly (SuggestedTimes | null | undefined)[] = [],
): Times[] | undefined {
  const wishes = group.map(({ position }) => {
    const { inSec, outSec } = suggestions[position] ?? {}
    return { inSec: secondsOf(inSec), outSec: secondsOf(outSec) }
  })
  if (wishes.every(({ outSec }) => outSec === undefined)) return undefined
  const isForward = wishes.every(
    (wish, index) =>
      isSound(wish) &&
      // An end behind the clip's is held to it, as long as the scene has something to show.
      (wish.outSec <= clipSec + 0.4 || wish.inSec <= clipSec - 1) &&
      (index === 0 || wish.inSec >= (wishes[index - 1]!.inSec ?? 0) - 0.1),
  )
  if (group.length > 1 && !isForward) return undefined
  return wishes.map((wish, index) => {
    if (!isSound(wish)) return { inSec: 0, outSec: round(Math.min(clipSec, group[index]!.wantSec)) }
    const inSec = round(Math.max(0, Math.min(clipSec - 1, wish.inSec)))
    return { inSec, outSec: round(Math.min(clipSec, Math.max(inSec + 1, wish.outSec))) }
  })
}

/** Long narration loops through the clip; otherwise each scene gets a share as long as its text asks for. */
function sharedTimes(group: readonly ClipScene[], clipSec: number): Times[] {
  const totalSec = group.reduce((total, { wantSec }) => total + wantSec, 0)
  if (totalSec > 1.35 * clipSec) {
    let playedSec = 0
    return group.map(({ wantSec }) => {
      if (clipSec - (playedSec % clipSec) < SHORTEST_REST_SEC) playedSec = 0
      const inSec = round(playedSec % Math.max(0.5, clipSec))
      playedSec += wantSec
      return { inSec, outSec: round(Math.min(clipSec, inSec + wantSec)) }
    })
  }
  let reachedSec = 0
  return group.map(({ wantSec }, index) => {
    const inSec = round(Math.min(Math.max(0, clipSec - 0.5), reachedSec))
    const endSec = index === group.length - 1 ? clipSec : inSec + (wantSec / totalSec) * clipSec
    reachedSec = round(Math.max(inSec + 0.4, Math.min(clipSec, endSec)))
    return { inSec, outSec: reachedSec }
  })
}

function isSound(wish: { inSec?: number; outSec?: number }): wish is Times {
  return (
    wish.inSec !== undefined && wish.inSec >= 0 && wish.outSec !== undefined && wish.outSec > wish.inSec + 0.8
  )
}

function secondsOf(value: unknown): number | undefined {
  return typeof value === 'number' && Number.isFinite(value) ? value : undefined
}
