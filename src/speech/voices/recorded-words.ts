import { statSync } from 'node:fs'
import type { VoiceRecord } from '../../shared/index.ts'
import { transcribeAudioWithGeminiPool } from './transcript.ts'
import { changeUserClonedVoices } from './voice-store.ts'

/** After a recording could not be written down, the next scenes don't wait for the same answer. */
const FAILURE_HOLDS_MS = 60_000

/** The words of recordings that came without them; each is written down once. */
export class RecordedWords {
  readonly #known = new Map<string, Promise<string>>()

  /** What is said in a recording; "" when nobody could write it down. */
  of(audioPath: string, voice?: VoiceRecord): Promise<string> {
    const key = `${statSync(audioPath).mtimeMs} ${audioPath}`
    const known = this.#known.get(key)
    if (known) return known
    const words = transcribeAudioWithGeminiPool(audioPath).catch(() => '')
    this.#known.set(key, words)
    void words.then((text) => {
      if (!text) setTimeout(() => this.#known.delete(key), FAILURE_HOLDS_MS).unref()
      else if (voice?.scope === 'user') return keepWords(voice.id, text)
    })
    return words
  }
}

/** Stores the words with the clone, so that it sounds the same after the next start. */
async function keepWords(id: string, refText: string): Promise<void> {
  try {
    await changeUserClonedVoices((voices) =>
      voices.map((voice) => (voice.id === id ? { ...voice, refText } : voice)),
    )
  } catch (error) {
    console.error('[lumetra] words of a clone were not stored:', error) // They are written down again.
  }
}
