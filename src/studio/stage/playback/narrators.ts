import type { SceneMetric } from '../scene-times.ts'
import { findNarrationPath } from './scene-sound.ts'

/** The clock may be ahead of the voice by so much: less would make it stop all the time. */
const AHEAD_SEC = 0.05

export type Narrator = Pick<HTMLAudioElement, 'currentTime' | 'duration' | 'ended' | 'error' | 'paused'>

/** The players of the narrations. The clock waits for them: a busy computer starts a voice seconds late. */
export class Narrators {
  readonly #players = new Map<string, Narrator>()
  readonly #refused = new WeakSet<Narrator>()

  /** Makes the player of a scene known; answers how to forget it. */
  add(sceneId: string, player: Narrator): () => void {
    this.#players.set(sceneId, player)
    return () => void (this.#players.get(sceneId) === player && this.#players.delete(sceneId))
  }

  /** The browser refuses to play this one, so nobody waits for it. */
  giveUp(player: Narrator): void {
    this.#refused.add(player)
  }

  /** How far the play time may run in the scene that plays at `timeSec`. */
  limitAt({ scene, startSec }: SceneMetric, timeSec: number): number {
    if (!findNarrationPath(scene)) return Number.POSITIVE_INFINITY
    const player = this.#players.get(scene.id)
    if (!player) return startSec
    const isOver = player.ended || timeSec - startSec >= player.duration
    const isSilent = player.error || (player.paused && this.#refused.has(player))
    if (isOver || isSilent) return Number.POSITIVE_INFINITY
    return startSec + player.currentTime + AHEAD_SEC
  }
}
