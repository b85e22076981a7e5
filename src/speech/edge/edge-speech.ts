import { EdgeFailure } from './edge-failure.ts'

/** What an online voice is to say. */
export interface EdgeSpeechRequest {
  text: string
  voice: string
  /** As the service takes it, such as "+20%". */
  rate: string
  /** Of the asked voice, or an empty text. */
  gender: string
}

/** The speed that changes nothing. */
export const NEUTRAL_RATE = '+0%'

/** How a text was spoken. */
export interface EdgeSpeech {
  /** The voice that spoke. */
  usedVoice: string
  /** The speed that the service itself kept. */
  usedRate: string
  /** The service broke off before the end. */
  incomplete: boolean
}

/** One road from a text to an MP3 file. */
export type EdgeSpeaker = (request: EdgeSpeechRequest, outputMp3: string) => Promise<EdgeSpeech>

/** What the first road yields that leads to an end. Otherwise throws what explains most. */
export async function byFirstRoad<T>(
  speakers: readonly EdgeSpeaker[],
  attempt: (speaker: EdgeSpeaker) => Promise<T>,
): Promise<T> {
  let failure: unknown
  for (const speaker of speakers) {
    try {
      return await attempt(speaker)
    } catch (error) {
      // A road that isn't there says nothing about the one that is.
      const isMissing = error instanceof EdgeFailure && error.kind === 'missing'
      if (!isMissing || failure === undefined) failure = error
    }
  }
  throw failure
}
