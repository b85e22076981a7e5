import { join } from 'node:path'
import { runChild } from '../../src/host/index.ts'

export const SOUND_FONT = process.env.SOUND_FONT ?? '/usr/share/sounds/sf2/FluidR3_GM.sf2'
export const AUDIO = join(import.meta.dirname, '../../resources/audio')

/** Runs a program of the maker; answers what it reported, and stops the maker when it fails. */
export async function run(program: string, args: string[]): Promise<string> {
  const result = await runChild(program, args, { timeoutMs: 300_000 })
  if (result.code !== 0) throw new Error(`${program}: ${result.errorTail}`)
  return result.errorTail
}

/** Sends a sound through one of ffmpeg's measuring filters and answers the filter's report. */
export function analyse(file: string, filter: string): Promise<string> {
  return run('ffmpeg', ['-hide_banner', '-nostats', '-i', file, '-af', filter, '-f', 'null', '-'])
}

export interface Loudness {
  /** LUFS of the whole piece. */
  loudness: number
  /** How far quiet and loud stretches lie apart. */
  range: number
  /** True peak in dBFS. */
  peak: number
}

/** Measures a sound as broadcasters do. */
export async function measure(file: string): Promise<Loudness> {
  const log = await analyse(file, 'ebur128=peak=true:framelog=verbose')
  const summary = log.slice(log.lastIndexOf('Summary'))
  const value = (pattern: RegExp) => Number(pattern.exec(summary)?.[1])
  return {
    loudness: value(/I:\s+(-?[\d.]+) LUFS/),
    range: value(/LRA:\s+([\d.]+)/),
    peak: value(/Peak:\s+(-?[\d.]+) dBFS/),
  }
}
