/*
 * How one scene gives way to the next. The render names the change to ffmpeg's cross-fade; the stage draws the same
 * change with the shares here, which follow the formulas of that filter.
 */

/** The changes between scenes, used in turn; ffmpeg's names. */
export const BROADCAST_XFADE_TRANSITIONS = Object.freeze([
  'fade',
  'zoomin',
  'smoothleft',
  'smoothup',
  'smoothdown',
  'fadeblack',
  'smoothright',
  'diagbr',
  'circleopen',
  'diagtr',
  'circleclose',
  'diagtl',
] as const)

export type SceneChange = (typeof BROADCAST_XFADE_TRANSITIONS)[number]

/** The change behind a scene, whether or not earlier ones were hard cuts. */
export const changeBehind = (sceneIndex: number): SceneChange =>
  BROADCAST_XFADE_TRANSITIONS[sceneIndex % BROADCAST_XFADE_TRANSITIONS.length]!

/** How long two neighbours melt into each other, in seconds: short scenes get less, down to a hard cut. */
export function computeCutTransitionSec(durA: number, durB: number): number {
  const limit = Math.min(0.32, 0.24 * durA, 0.24 * durB)
  return [0.3, 0.2, 0.1].find((seconds) => limit >= seconds) ?? 0
}

function smoothstep(from: number, to: number, value: number): number {
  const t = Math.min(1, Math.max(0, (value - from) / (to - from)))
  return t * t * (3 - 2 * t)
}

/** How far a place lies on the way of the edge that wipes the former scene away; x and y from 0 to 1. */
const WIPES: Partial<Record<SceneChange, (x: number, y: number) => number>> = {
  smoothleft: (x) => x,
  smoothright: (x) => 1 - x,
  smoothup: (_x, y) => y,
  smoothdown: (_x, y) => 1 - y,
  diagtl: (x, y) => x * y,
  diagtr: (x, y) => (1 - x) * y,
  diagbr: (x, y) => (1 - x) * (1 - y),
}

/**
 * How much of the former scene is still seen at a place; `left` is the part of the change that is still to come, from
 * 1 to 0. Undefined for a change that is the same everywhere.
 */
export function formerShareAt(
  change: SceneChange,
  left: number,
  x: number,
  y: number,
  aspect: number,
): number | undefined {
  const wipe = WIPES[change]
  if (wipe) return 1 - smoothstep(0, 1, 1 + wipe(x, y) - 2 * left)
  const fromMiddle = Math.hypot((x - 0.5) * aspect, y - 0.5) / Math.hypot(0.5 * aspect, 0.5)
  if (change === 'circleopen') return smoothstep(0, 1, fromMiddle + 3 * (left - 0.5))
  if (change === 'circleclose') return 1 - smoothstep(0, 1, fromMiddle + 3 * (0.5 - left))
  return undefined
}

/** In the middle of a zoom one spot fills the stage; pages can't enlarge a picture without end. */
const CLOSEST = 300

/** How the former scene lies over the new one in a change that is the same everywhere. */
export function formerLayer(
  change: SceneChange,
  left: number,
): { opacity: number; zoom: number; black: number } {
  if (change === 'zoomin') {
    const zoom = Math.min(CLOSEST, 1 / smoothstep(0.5, 1, left))
    return { opacity: smoothstep(0, 0.5, left), zoom, black: 0 }
  }
  if (change !== 'fadeblack') return { opacity: left, zoom: 1, black: 0 }
  const opacity = left * smoothstep(0.8, 1, left)
  const newShare = (1 - left) * (1 - smoothstep(0.2, 1, left))
  return { opacity, zoom: 1, black: opacity < 1 ? 1 - newShare / (1 - opacity) : 0 }
}
