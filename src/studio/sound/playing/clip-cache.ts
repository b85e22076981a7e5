/** Most bytes that all kept clips may hold together. */
const MOST_BYTES = 64 * 1024 * 1024

interface KeptClip {
  address: string
  /** 0 for addresses of files, which hold no memory of the page. */
  bytes: number
}

/** A clip in memory under an address that every player of the page can play. */
export function clipFromDataUrl(dataUrl: string): { address: string; bytes: number } | undefined {
  const [, type, payload] = /^data:([^,]*?);base64,(.*)$/s.exec(dataUrl) ?? []
  if (payload === undefined) return undefined
  try {
    const bytes = Uint8Array.from(atob(payload), (letter) => letter.charCodeAt(0))
    return { address: URL.createObjectURL(new Blob([bytes], { type })), bytes: bytes.length }
  } catch {
    return undefined // Damaged text, or a page without clips in memory: the caller plays the text itself.
  }
}

/** Gives the memory of a clip back; addresses of files have none. */
export function releaseClip(address: string): void {
  if (address.startsWith('blob:')) URL.revokeObjectURL(address)
}

/** Sounds that start at once when they are played again. The oldest go first, by number and by memory. */
export class ClipCache {
  readonly #clips = new Map<string, KeptClip>()
  #bytes = 0

  get(key: string): string | undefined {
    return this.#clips.get(key)?.address
  }

  /** Makes a kept clip the newest. */
  touch(key: string): void {
    const clip = this.#clips.get(key)
    if (!clip) return
    this.#clips.delete(key)
    this.#clips.set(key, clip)
  }

  /** Keeps a clip under a key like "voice:…"; of each kind, the word before the colon, at most `mostOfKind`. */
  keep(key: string, clip: KeptClip, mostOfKind: number): void {
    this.drop(key)
    this.#clips.set(key, clip)
    this.#bytes += clip.bytes
    const kind = `${key.split(':', 1)[0]}:`
    const ofKind = [...this.#clips.keys()].filter((one) => one.startsWith(kind))
    for (const old of ofKind.slice(0, Math.max(0, ofKind.length - mostOfKind))) this.drop(old)
    for (const old of this.#clips.keys()) {
      if (this.#bytes <= MOST_BYTES || old === key) break
      this.drop(old)
    }
  }

  drop(key: string): void {
    const clip = this.#clips.get(key)
    if (!clip) return
    this.#clips.delete(key)
    this.#bytes -= clip.bytes
    releaseClip(clip.address)
  }
}

/** The kept clips of the whole page. */
export const keptClips = new ClipCache()
