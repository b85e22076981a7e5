import {
  computeScenePlaybackDurationSec,
  type MediaKind,
  roundToDecimals,
  type Scene,
  type VideoTemplate,
} from '../../shared/index.ts'
import { numberOr } from '../filter-text.ts'
import type { SceneRenderInput } from '../job.ts'
import { isImageAsset } from './image-motion.ts'

/** When a scene plays, in seconds of the finished video. */
export interface SceneTime {
  startSec: number
  durSec: number
  /** How long the scene's picture runs on into the next one. */
  transitionSec: number
  /** The scene plays a sound of its own, so the music falls silent. */
  muteBgm: boolean
}

export interface Timeline {
  scenes: SceneTime[]
  totalSec: number
  /** Where the opening of a two-phase template gives way to the body; 0 without such a place. */
  hookEndSec: number
}

/** How long two neighbours melt into each other: short scenes get less, down to a hard cut. */
export function computeCutTransitionSec(durA: number, durB: number): number {
  const limit = Math.min(0.32, 0.24 * durA, 0.24 * durB)
  return [0.3, 0.2, 0.1].find((seconds) => limit >= seconds) ?? 0
}

/** Whether the music is silent while this scene plays. */
export function shouldMuteBgmForScene(scene: Scene, kind: MediaKind | undefined): boolean {
  if (!scene.mediaPath || isImageAsset(scene.mediaPath, kind)) return false
  if (scene.isSoundbite) return true
  const hasVoice = Boolean(scene.audioWavPath || scene.ttsSpokenText?.trim())
  return !hasVoice && numberOr(scene.bgVideoVolumePercent, 0) >= 50
}

/** Where to start reading a clip when the wanted moment lies beyond its end. */
export function wrapSeekSec(seek: number | undefined, length: number | undefined): number {
  const start = Math.max(0, numberOr(seek, 0))
  const clip = numberOr(length, 0)
  // The last 0.15 s of a file often decode to nothing.
  return clip <= 0.25 || start < clip - 0.15 ? start : start % Math.max(0.25, clip - 0.15)
}

/** Lays the scenes end to end. */
export function planTimeline(inputs: readonly SceneRenderInput[], template: VideoTemplate): Timeline {
  const lengths = inputs.map(({ scene }) => computeScenePlaybackDurationSec(scene))
  const scenes: SceneTime[] = []
  let totalSec = 0
  let hookEndSec = 0
  inputs.forEach(({ scene, primaryKind }, index) => {
    const durSec = lengths[index]!
    const next = lengths[index + 1]
    scenes.push({
      startSec: totalSec,
      durSec,
      transitionSec: next === undefined ? 0 : computeCutTransitionSec(durSec, next),
      muteBgm: shouldMuteBgmForScene(scene, primaryKind),
    })
    totalSec += durSec
    const opensBody = scene.phase === 'hook' && inputs[index + 1]?.scene.phase === 'body'
    if (template.phases === 2 && hookEndSec === 0 && opensBody) hookEndSec = totalSec
  })
  return { scenes, totalSec, hookEndSec }
}

interface SharedClipMember {
  input: SceneRenderInput
  playSec: number
}

const toMs = (seconds: number) => roundToDecimals(seconds, 3)

/** The scenes' own positions, when all of them fit the clip and follow each other. */
function ownSlices(members: readonly SharedClipMember[], clipSec: number): [number, number][] | undefined {
  const own = members.map(({ input }): [number, number] => [input.scene.inSec, input.scene.outSec])
  const fits = own.every(([start, end], index) => {
    if (!Number.isFinite(start) || !Number.isFinite(end)) return false
    if (start < 0 || end <= start + 0.5 || end > clipSec + 0.25) return false
    const before = own[index - 1]
    return before === undefined || (start >= before[0] + 0.25 && start >= before[1] - 0.15)
  })
  if (!fits) return undefined
  return own.map(([start, end]) => {
    const from = Math.max(0, Math.min(clipSec - 0.25, start))
    return [from, Math.max(from + 0.25, Math.min(clipSec, end))]
  })
}

function shareClip(members: readonly SharedClipMember[], clipSec: number): void {
  const own = ownSlices(members, clipSec)
  if (own) {
    members.forEach(({ input }, index) => {
      const [from, to] = own[index]!
      input.sliceInSec = toMs(from)
      input.sliceOutSec = toMs(to)
    })
    return
  }
  const wanted = members.reduce((sum, { playSec }) => sum + playSec, 0)
  if (wanted > 1.35 * clipSec) {
    // More than the clip holds: play on through it and begin again.
    const round = Math.max(0.25, clipSec - 0.5)
    let offset = 0
    for (const { input, playSec } of members) {
      input.sliceInSec = toMs(offset % round)
      delete input.sliceOutSec
      offset += playSec
    }
    return
  }
  let cursor = 0
  members.forEach(({ input, playSec }, index) => {
    const isLast = index === members.length - 1
    const target = isLast ? clipSec : cursor + (playSec / wanted) * clipSec
    input.sliceInSec = toMs(cursor)
    input.sliceOutSec = toMs(Math.max(input.sliceInSec + 0.25, Math.min(clipSec, target)))
    cursor = Math.min(clipSec - 0.25, input.sliceOutSec)
  })
}

/** The scenes, those that draw on the same clip with a stretch of it each. */
export function alignSequentialVideoSceneSlices(entries: readonly SceneRenderInput[]): SceneRenderInput[] {
  const copies = entries.map((entry) => ({ ...entry }))
  const shares = copies.filter(
    ({ scene, primaryKind, primaryDuration }) =>
      !scene.isSoundbite &&
      !scene.userTrimmed &&
      scene.mediaPath &&
      !isImageAsset(scene.mediaPath, primaryKind) &&
      numberOr(primaryDuration, 0) > 1.5,
  )
  const groups = Map.groupBy(shares, ({ scene }) => scene.mediaPath!.toLowerCase())
  for (const group of groups.values()) {
    if (group.length < 2) continue
    const clipSec = Math.max(...group.map(({ primaryDuration }) => primaryDuration ?? 0))
    const members = group.map((input) => ({ input, playSec: computeScenePlaybackDurationSec(input.scene) }))
    shareClip(members, clipSec)
  }
  return copies
}
