import { basename, dirname, join } from 'node:path'
import type { SceneTtsRequest, TtsSceneResult } from '../../shared/index.ts'
import { withEvenLoudness } from '../audio/loudness.ts'
import { isFinishedAudio, speechFileName } from '../audio/speech-files.ts'
import { getAccurateAudioDuration, joinAudio } from '../audio/wav.ts'
import type { SpeechEngine } from '../engines.ts'
import { chunkTextForOmniVoice } from './text-chunks.ts'

/**
 * Speaks a text of any length: what is too long for one call of the engine is spoken in pieces, each with the
 * pause of its own ending, and joined into one file. The pieces get their loudness first: one that was spoken before
 * as a narration of its own has it already.
 */
export async function speakInPieces(
  engine: SpeechEngine,
  request: SceneTtsRequest,
  text: string,
): Promise<TtsSceneResult> {
  const pieces = chunkTextForOmniVoice(text, engine.maxChars ?? Number.POSITIVE_INFINITY)
  if (pieces.length <= 1) return engine.speak(request, text)

  const results = await Promise.all(
    pieces.map(async (piece) => {
      const say = () => engine.speak(request, piece)
      return withEvenLoudness(await say(), say)
    }),
  )
  const failed = results.find((result) => !result.ok)
  if (failed) return failed
  const parts = results.map((result) => result.wavPath!)
  // Named after its pieces, it is found again only as long as each of them is.
  const whole = join(dirname(parts[0]!), speechFileName({ evenly: parts.map((part) => basename(part)) }))
  const cached = isFinishedAudio(whole)
  if (!cached) await joinAudio(parts, whole)
  const usedVoice = results.find((result) => result.usedVoice)?.usedVoice
  return {
    ok: true,
    sceneId: request.sceneId,
    wavPath: whole,
    durationSec: await getAccurateAudioDuration(whole),
    cached,
    ...(usedVoice && { usedVoice }),
    ...(results.some((result) => result.incomplete) && { incomplete: true }),
  }
}
