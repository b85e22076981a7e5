import { clamp } from '../../../shared/index.ts'
import { useLumetraStore } from '../../store/index.ts'
import { announceSound, onSoundStart, type SoundSource } from './sound-turns.ts'

/** What a screen marks: the clip that plays and the one that is awaited. */
export interface PlayerSnapshot {
  activeKey: string | null
  loadingKey: string | null
}

const IDLE: PlayerSnapshot = { activeKey: null, loadingKey: null }
const SLOWEST = 0.65
const FASTEST = 1.6

/**
 * Plays one short clip at a time and takes turns with every other player of the page. Whoever wants to play or
 * fetch something takes a turn first; with the next turn, or a stop, everything that the former one does late
 * counts no more.
 */
export class SinglePlayer {
  readonly #source: SoundSource
  readonly #volume: number
  readonly #listeners = new Set<() => void>()
  #element: HTMLAudioElement | undefined
  #listens = false
  #turn = 0
  #snapshot = IDLE

  constructor(source: SoundSource, volume = 1) {
    this.#source = source
    this.#volume = volume
  }

  readonly snapshot = (): PlayerSnapshot => this.#snapshot

  /** Calls back at every change of the snapshot; gives its end. */
  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }

  /** Ends every other sound of the page and what this player still waited for; answers the new turn. */
  takeTurn(): number {
    if (!this.#listens) {
      this.#listens = true
      onSoundStart((source) => {
        if (source !== this.#source) this.stop()
      })
    }
    const { isPlaying, setIsPlaying } = useLumetraStore.getState()
    if (isPlaying) setIsPlaying(false)
    announceSound(this.#source)
    this.#turn += 1
    return this.#turn
  }

  holds(turn: number): boolean {
    return turn === this.#turn
  }

  /** Marks a clip as awaited, and nothing as playing. */
  awaits(key: string | null): void {
    this.#element?.pause()
    this.#show({ activeKey: null, loadingKey: key })
  }

  /** Plays an address from its start; rejects when it can't be played and its turn still holds. */
  async play(key: string, address: string, speed: number, turn: number): Promise<void> {
    if (!this.holds(turn)) return
    const element = this.#ready()
    element.pause()
    element.src = address
    element.currentTime = 0
    element.playbackRate = clamp(speed || 1, SLOWEST, FASTEST)
    this.#show({ activeKey: key, loadingKey: null })
    try {
      await element.play()
    } catch (error) {
      // A pause makes a start fail that is still under way: that is no fault of the clip.
      if (!this.holds(turn)) return
      this.#show(IDLE)
      throw error
    }
  }

  setRate(speed: number): void {
    if (this.#element && speed >= 0.5 && speed <= 2) this.#element.playbackRate = speed
  }

  readonly stop = (): void => {
    this.#turn += 1
    if (this.#element) {
      this.#element.pause()
      this.#element.currentTime = 0
    }
    if (this.#snapshot !== IDLE) this.#show(IDLE)
  }

  #ready(): HTMLAudioElement {
    if (this.#element) return this.#element
    const element = new Audio()
    element.preload = 'auto'
    element.volume = this.#volume
    const end = () => this.#snapshot.activeKey && this.#show({ ...this.#snapshot, activeKey: null })
    element.addEventListener('ended', end)
    element.addEventListener('error', end)
    this.#element = element
    return element
  }

  #show(next: PlayerSnapshot): void {
    this.#snapshot = next
    for (const listener of this.#listeners) listener()
  }
}
