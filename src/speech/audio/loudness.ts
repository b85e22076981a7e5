import { rm } from 'node:fs/promises'
import { getFfmpegPath, renameWithRetry, runChild, shortRuns } from '../../host/index.ts'
import type { TtsSceneResult } from '../../shared/index.ts'
import { isFinishedAudio, renewUse, temporaryName } from './speech-files.ts'
import { readStart } from './wav.ts'

/*
 * Every narration is equally loud, whoever speaks it. It gets its loudness once; stage and film play it as it is. It
 * has two channels, because a browser plays a single one louder than ffmpeg does.
 */

/** The loudness that video platforms expect, in LUFS, and the highest peak in dB. */
const TARGET = -16
const HIGHEST_PEAK = -1.5
/** What no voice needs more of; beyond it there is only noise. */
const MOST_GAIN = 40
/** Stands in the head of each file that has its loudness. */
const MARK = `stereo loudness ${TARGET} LUFS`
/** Files with this one have one channel, or were raised twice when two scenes shared them. */
const FORMER_MARK = `loudness ${TARGET} LUFS`
const RAISED_TWICE_DB = 1
/** What a sound without any loudness measures. */
const SILENCE = -70
const LIMIT_MS = 60_000
const STEREO = 'aformat=channel_layouts=stereo'

/** Loudness and highest peak of a sound behind these filters; nothing when it is silent or too short. */
async function measure(path: string, shape: string) {
  const filter = `${shape},ebur128=peak=true:framelog=verbose`
  const args = ['-hide_banner', '-nostats', '-i', path, '-af', filter, '-f', 'null', '-']
  const { errorTail } = await shortRuns.run(() => runChild(getFfmpegPath(), args, { timeoutMs: LIMIT_MS }))
  const [, loudness, peak] = /I:\s+(\S+) LUFS.*Peak:\s+(\S+) dBFS/s.exec(errorTail)?.map(Number) ?? []
  return loudness && peak !== undefined && loudness > SILENCE ? { loudness, peak } : undefined
}

/** Brings a sound to a level; peaks that would be too high are rounded off. */
const raise = (gain: number, isTooHigh: boolean) =>
  [STEREO, `volume=${gain.toFixed(2)}dB`, ...(isTooHigh ? ['alimiter=limit=0.84:level=disabled'] : [])].join(
    ',',
  )

/** Gives a narration its loudness, unless it has it already. Its length stays the same. False when it is spoilt. */
export async function evenLoudness(path: string): Promise<boolean> {
  const head = readStart(path)?.bytes
  if (!head || head.includes(MARK)) return true
  const measured = await measure(path, STEREO)
  // Silence has no loudness, and a voice that can't be measured is better than none.
  if (!measured) return true
  if (head.includes(FORMER_MARK) && measured.loudness > TARGET + RAISED_TWICE_DB) return false
  const gain = Math.min(MOST_GAIN, TARGET - measured.loudness)
  const isTooHigh = measured.peak + gain > HIGHEST_PEAK
  // Rounded peaks cost some loudness, which goes on top.
  const limited = isTooHigh ? await measure(path, raise(gain, true)) : undefined
  const filter = raise(gain + (limited ? TARGET - limited.loudness : 0), isTooHigh)
  const temporary = temporaryName(path)
  const output = ['-c:a', 'pcm_s16le', '-metadata', `comment=${MARK}`, '-f', 'wav', temporary]
  const args = ['-v', 'error', '-y', '-i', path, '-af', filter, ...output]
  try {
    const { code } = await shortRuns.run(() => runChild(getFfmpegPath(), args, { timeoutMs: LIMIT_MS }))
    if (code === 0 && isFinishedAudio(temporary)) await renameWithRetry(temporary, path)
  } finally {
    await rm(temporary, { force: true })
  }
  return true
}

type Spoken = TtsSceneResult & { wavPath: string }

async function finish(spoken: Spoken, speakAnew: () => Promise<TtsSceneResult>): Promise<TtsSceneResult> {
  const { wavPath } = spoken
  if (await evenLoudness(wavPath)) return spoken
  const aside = temporaryName(wavPath)
  await renameWithRetry(wavPath, aside)
  try {
    const fresh = await speakAnew()
    if (fresh.wavPath) await evenLoudness(fresh.wavPath)
    return fresh.ok ? fresh : spoken
  } finally {
    // Too loud is better than lost.
    if (!isFinishedAudio(wavPath)) await renameWithRetry(aside, wavPath)
    await rm(aside, { force: true })
  }
}

/** The narrations that are being finished, by path. */
const underWay = new Map<string, Promise<TtsSceneResult>>()

/** Gives what was spoken its loudness. Scenes that share a narration share this, too: it must not be raised twice. */
export async function withEvenLoudness(
  spoken: TtsSceneResult,
  speakAnew: () => Promise<TtsSceneResult>,
): Promise<TtsSceneResult> {
  const { wavPath, sceneId } = spoken
  if (!wavPath) return spoken
  await renewUse(wavPath)
  let run = underWay.get(wavPath)
  if (!run) {
    run = finish({ ...spoken, wavPath }, speakAnew).finally(() => underWay.delete(wavPath))
    underWay.set(wavPath, run)
  }
  return { ...(await run), sceneId }
}
