import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { AUDIO, analyse, measure } from './sound-tools.ts'

/* Prints length, loudness, peak and the share of energy between 1 and 4 kHz for every track. */

const VOICES_ONLY = 'highpass=f=1000:p=2,highpass=f=1000:p=2,lowpass=f=4000:p=2,lowpass=f=4000:p=2,'

async function level(file: string, filter: string): Promise<number> {
  const report = await analyse(file, `${filter}astats=measure_perchannel=none`)
  return Number(/RMS level dB: (-?[\d.]+)/.exec(report)?.[1])
}

const { bgms } = JSON.parse(await readFile(join(AUDIO, 'bgm.json'), 'utf8'))
const only = process.argv.slice(2)
for (const track of bgms) {
  if (only.length > 0 && !only.includes(track.id)) continue
  const file = join(AUDIO, 'bgm', track.fileName)
  const { loudness, range, peak } = await measure(file)
  const share = 10 ** (((await level(file, VOICES_ONLY)) - (await level(file, ''))) / 10)
  const facts = [
    track.id.padEnd(28),
    `${track.durationSec.toFixed(1)} s`,
    `${loudness} LUFS`,
    `range ${range}`,
    `peak ${peak}`,
    `1-4 kHz ${(share * 100).toFixed(1)} %`,
  ]
  console.log(facts.join('  '))
}
