/** The players of the page that are heard one at a time. */
export type SoundSource = 'stage' | 'timeline' | 'voice-audition' | 'music-audition' | 'demo'

const EVENT = 'lumetra:stop-aux-audio'

/** Tells the other players of the page that this one starts, so that they stop. */
export function announceSound(source: SoundSource): void {
  window.dispatchEvent(new CustomEvent(EVENT, { detail: { source } }))
}

/** Calls back whenever a player starts, with its name when it gives one; answers the end of listening. */
export function onSoundStart(react: (source: string | undefined) => void): () => void {
  const listen = (event: Event) => react((event as CustomEvent<{ source?: string } | null>).detail?.source)
  window.addEventListener(EVENT, listen)
  return () => window.removeEventListener(EVENT, listen)
}
