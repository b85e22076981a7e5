import {
  type ClipPoints,
  findSceneAsset,
  isVideoPath,
  listClipPoints,
  type MediaAsset,
  roundToDecimals,
  type Scene,
} from '../../shared/index.ts'
import { buildSceneMetrics, findActiveMetric, type SceneMetric } from '../stage/index.ts'
import { tell, useLumetraStore } from '../store/index.ts'
import { pickScene } from './seek.ts'

export type ClipEdge = 'in' | 'out'

/** A clip of less than this can't be cut out. */
const SHORTEST_CUT_SEC = 0.6
/** Two pieces of the shortest length that a scene can have. */
const SHORTEST_SPLIT_SEC = 1.6
/** So close to an end of its scene the playhead means the middle. */
const SPLIT_MARGIN_SEC = 0.35
const TRIM_MARGIN_SEC = 0.05

/** The last moment to which a scene can be drawn out: the end of its clip; a photo has none. */
export function resolveLatestOut(scene: Scene, assets: readonly MediaAsset[]): number {
  const clipSec = isVideoPath(scene.mediaPath) ? (findSceneAsset(scene, assets)?.duration ?? 0) : 0
  return clipSec > 0.8 ? clipSec : Math.max(120, (scene.outSec || 0) + 30)
}

/** The clip points after one of its edges was drawn by so many seconds. */
export function moveClipEdge(
  edge: ClipEdge,
  { inSec, outSec }: ClipPoints,
  latestOutSec: number,
  bySec: number,
): ClipPoints {
  return edge === 'in'
    ? { inSec: Math.max(0, Math.min(inSec + bySec, outSec - SHORTEST_CUT_SEC)), outSec }
    : { inSec, outSec: Math.max(inSec + SHORTEST_CUT_SEC, Math.min(outSec + bySec, latestOutSec)) }
}

/** How much of a scene's narration isn't heard because the scene ends before it, in seconds. */
export function resolveLostVoiceSec(scene: Scene, durationSec: number): number {
  if (scene.isSoundbite || !scene.audioWavPath) return 0
  const lostSec = roundToDecimals((scene.measuredAudioSec ?? 0) - durationSec, 1)
  return Math.max(0, lostSec)
}

function findActive(): SceneMetric | undefined {
  const { scenes, selectedSceneId } = useLumetraStore.getState()
  return findActiveMetric(buildSceneMetrics(scenes), selectedSceneId)
}

/** Makes two scenes of the active one at the playhead, or in its middle when the playhead stands elsewhere. */
export function splitAtPlayhead(): void {
  const active = findActive()
  if (!active) return
  const { scene, startSec, durationSec, endSec } = active
  if (durationSec < SHORTEST_SPLIT_SEC) {
    tell(
      'info',
      'Cảnh quá ngắn (< 1.6s), không thể cắt đôi tiếp.',
      'Scene is too short (< 1.6s) to split further.',
    )
    return
  }
  const { playTimeSec, splitScene } = useLumetraStore.getState()
  const isInside = playTimeSec > startSec + SPLIT_MARGIN_SEC && playTimeSec < endSec - SPLIT_MARGIN_SEC
  splitScene(scene.id, roundToDecimals(isInside ? playTimeSec - startSec : durationSec / 2, 2))
}

/** Cuts off what the active scene shows before the playhead, or after it. */
export function trimEdgeToPlayhead(edge: ClipEdge): void {
  const active = findActive()
  if (!active) return
  const { playTimeSec, scenes, assets, trimSceneClip } = useLumetraStore.getState()
  const { scene, index, startSec, endSec } = active
  if (playTimeSec <= startSec + TRIM_MARGIN_SEC || playTimeSec >= endSec - TRIM_MARGIN_SEC) {
    tell(
      'info',
      'Hãy kéo thanh Playhead đỏ vào bên trong clip đang chọn để gọt đầu/cuối.',
      'Move the red playhead inside the selected clip to trim its edges.',
    )
    return
  }
  const { inSec, outSec } = listClipPoints(scenes, assets)[index]!
  const cutSec = inSec + playTimeSec - startSec
  const [from, to] = edge === 'in' ? [cutSec, outSec] : [inSec, cutSec]
  if (to - from < SHORTEST_CUT_SEC) {
    tell('info', 'Độ dài tối thiểu của clip sau gọt là 0.6s.', 'Minimum trimmed clip duration is 0.6s.')
    return
  }
  trimSceneClip(scene.id, from, to)
}

/** Removes the active scene; the one that takes its place is selected. The last one stays. */
export function deleteActiveScene(): void {
  const active = findActive()
  const { scenes, removeScene } = useLumetraStore.getState()
  if (!active || scenes.length < 2) return
  removeScene(active.scene.id)
  const left = useLumetraStore.getState().scenes
  pickScene((left[active.index] ?? left.at(-1)!).id)
}
