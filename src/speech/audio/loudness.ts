import { rm } from 'node:fs/promises'
import { getFfmpegPath, renameWithRetry, runChild, shortRuns } from '../../host/index.ts'
import { isFinishedAudio, temporaryName } from './speech-files.ts'
import { readStart } from './wav.ts'

/*
 * Every narration is equally loud, whoever speaks it. It gets its loudness once; stage and film play it as it is.
 */

/** The loudness that video platforms expect, in LUFS, and the highest peak in dB. */
const TARGET = -16
const HIGHEST_PEAK = -1.5
/** What no voice needs more of; beyond it there is only noise. */
const MOST_GAIN = 40
/** Stands in the head of each file that has its loudness. */
const MARK = `loudness ${TARGET} LUFS`
const LIMIT_MS = 60_000

async function measure(path: string): Promise<{ loudness: number; peak: number } | undefined> {
  const filter = `loudnorm=I=${TARGET}:TP=${HIGHEST_PEAK}:print_format=json`
  const args = ['-hide_banner', '-nostats', '-i', path, '-af', filter, '-f', 'null', '-']
  const { errorTail } = await shortRuns.run(() => runChild(getFfmpegPath(), args, { timeoutMs: LIMIT_MS }))
  const read = (name: string) => Number(new RegExp(`"${name}"\\s*:\\s*"([^"]+)"`).exec(errorTail)?.[1])
  const [loudness, peak] = [read('input_i'), read('input_tp')]
  return Number.isFinite(loudness) && Number.isFinite(peak) ? { loudness, peak } : undefined
}

/** Gives a narration its loudness, unless it has it already. Its length stays the same. */
export async function evenLoudness(path: string): Promise<void> {
  if (readStart(path)?.bytes.includes(MARK) !== false) return
  const measured = await measure(path)
  // Silence has no loudness, and a voice that can't be measured is better than none.
  if (!measured) return
  const gain = Math.min(MOST_GAIN, TARGET - measured.loudness)
  const isTooHigh = measured.peak + gain > HIGHEST_PEAK
  const filters = [
    `volume=${gain.toFixed(2)}dB`,
    ...(isTooHigh ? ['alimiter=limit=0.84:level=disabled'] : []),
  ]
  const temporary = temporaryName(path)
  const output = ['-c:a', 'pcm_s16le', '-metadata', `comment=${MARK}`, '-f', 'wav', temporary]
  const args = ['-v', 'error', '-y', '-i', path, '-af', filters.join(','), ...output]
  try {
    const { code } = await shortRuns.run(() => runChild(getFfmpegPath(), args, { timeoutMs: LIMIT_MS }))
    if (code === 0 && isFinishedAudio(temporary)) await renameWithRetry(temporary, path)
  } finally {
    await rm(temporary, { force: true })
  }
}
