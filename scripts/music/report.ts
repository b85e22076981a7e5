import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { runChild } from '../../src/host/index.ts'

/* Prints length, loudness, peak and the share of energy between 1 and 4 kHz for every track. */

const AUDIO = join(import.meta.dirname, '../../resources/audio')

async function level(file: string, filter: string): Promise<number> {
  const result = await runChild('ffmpeg', [
    '-hide_banner',
    '-nostats',
    '-i',
    file,
    '-af',
    `${filter}astats=measure_perchannel=none`,
    '-f',
    'null',
    '-',
  ])
  return Number(/RMS level dB: (-?[\d.]+)/.exec(result.errorTail)?.[1])
}

const { bgms } = JSON.parse(await readFile(join(AUDIO, 'bgm.json'), 'utf8'))
const only = process.argv.slice(2)
for (const track of bgms) {
  if (only.length > 0 && !only.includes(track.id)) continue
  const file = join(AUDIO, 'bgm', track.fileName)
  const ebu = await runChild('ffmpeg', [
    '-hide_banner',
    '-nostats',
    '-i',
    file,
    '-af',
    'ebur128=peak=true:framelog=verbose',
    '-f',
    'null',
    '-',
  ])
  const summary = ebu.errorTail
  const all = await level(file, '')
  const voice = await level(
    file,
    'highpass=f=1000:p=2,highpass=f=1000:p=2,lowpass=f=4000:p=2,lowpass=f=4000:p=2,',
  )
  const share = 10 ** ((voice - all) / 10)
  const value = (pattern: RegExp) => pattern.exec(summary)?.[1] ?? '?'
  console.log(
    [
      track.id.padEnd(28),
      `${track.durationSec.toFixed(1)} s`,
      `${value(/I:\s+(-?[\d.]+) LUFS/)} LUFS`,
      `LRA ${value(/LRA:\s+([\d.]+)/)}`,
      `peak ${value(/Peak:\s+(-?[\d.]+)/)}`,
      `1-4 kHz ${(share * 100).toFixed(1)} %`,
    ].join('  '),
  )
}
