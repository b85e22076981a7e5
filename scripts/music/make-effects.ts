import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type Note, type Part, QUARTER, writeMidi } from './midi.ts'
import { AUDIO, analyse, run, SOUND_FONT } from './sound-tools.ts'

/* Makes the two opening stings and the sound between hook and body. Needs what the music needs. */

const EFFECTS = join(AUDIO, 'sfx')
const BPM = 120

/** Notes given as [quarter, pitch, velocity, length in quarters]. */
const part = (
  channel: number,
  program: number,
  pan: number,
  notes: [number, number, number, number][],
): Part => ({
  channel,
  program,
  volume: 100,
  pan,
  room: 50,
  notes: notes.map(
    ([at, pitch, velocity, length]): Note => ({
      at: at * QUARTER,
      pitch,
      velocity,
      length: length * QUARTER,
    }),
  ),
})

/** Rising fifth in strings and horns over a drum: a bulletin begins. */
const NEWS: Part[] = [
  part(0, 48, 50, [
    [0, 50, 100, 0.3],
    [0.33, 57, 104, 0.3],
    [0.66, 62, 112, 2],
    [0.66, 57, 100, 2],
    [0.66, 66, 96, 2],
  ]),
  part(1, 61, 78, [
    [0.66, 50, 100, 1.6],
    [0.66, 57, 92, 1.6],
  ]),
  part(2, 14, 64, [[0.66, 74, 70, 2]]),
  part(9, 48, 64, [
    [0, 41, 96, 0.5],
    [0.33, 41, 90, 0.5],
    [0.66, 36, 118, 1],
    [0.66, 41, 118, 1],
    [0.66, 57, 74, 2],
  ]),
]

/** A quick run of marimba and a clap: something nice to see. */
const SALES: Part[] = [
  part(0, 12, 40, [
    [0, 67, 92, 0.3],
    [0.25, 71, 96, 0.3],
    [0.5, 74, 100, 0.3],
    [0.75, 79, 112, 1],
  ]),
  part(1, 4, 86, [
    [0.75, 59, 90, 1.4],
    [0.75, 62, 86, 1.4],
    [0.75, 67, 90, 1.4],
  ]),
  part(2, 33, 64, [[0.75, 43, 104, 1]]),
  part(9, 8, 64, [
    [0, 42, 70, 0.2],
    [0.25, 42, 76, 0.2],
    [0.5, 42, 82, 0.2],
    [0.75, 36, 110, 0.5],
    [0.75, 39, 100, 0.5],
  ]),
]

async function sting(name: string, parts: Part[], seconds: number, work: string): Promise<void> {
  const notes = join(work, `${name}.mid`)
  const raw = join(work, `${name}.wav`)
  await writeFile(notes, writeMidi(BPM, parts))
  await run('fluidsynth', [
    '-ni',
    '-q',
    '-r',
    '48000',
    '-g',
    '0.6',
    '-C',
    '0',
    '-R',
    '1',
    '-F',
    raw,
    SOUND_FONT,
    notes,
  ])
  const shape = `atrim=end=${seconds},afade=t=out:st=${seconds - 0.6}:d=0.6:curve=qsin`
  await finish(['-i', raw], shape, name, work)
}

/** A breath of filtered noise that swells and lands on a soft low beat. */
async function whoosh(name: string, work: string): Promise<void> {
  const air = 'anoisesrc=d=0.9:r=48000:c=pink:seed=7'
  const beat = "aevalsrc='0.3*sin(2*PI*(58+60*exp(-t*30))*t)*exp(-t*9)':d=0.6:s=48000"
  const graph = [
    "[0]highpass=f=350,lowpass=f=4200,volume='6*if(lt(t,0.5),pow(t/0.5,1.8),exp(-(t-0.5)*8))':eval=frame,aformat=channel_layouts=stereo[air]",
    '[1]adelay=480:all=1,aformat=channel_layouts=stereo[beat]',
    '[air][beat]amix=inputs=2:normalize=0,afade=t=out:st=0.8:d=0.25,atrim=end=1.05',
  ].join(';')
  await finish(
    ['-f', 'lavfi', '-i', air, '-f', 'lavfi', '-i', beat, '-filter_complex', graph],
    undefined,
    name,
    work,
  )
}

/** Brings an effect's peak to -3 dB; the mix lowers it from there. */
async function finish(input: string[], shape: string | undefined, name: string, work: string): Promise<void> {
  const plain = join(work, `${name}-plain.wav`)
  await run('ffmpeg', [
    '-v',
    'error',
    '-y',
    ...input,
    ...(shape ? ['-af', shape] : []),
    '-ar',
    '48000',
    '-ac',
    '2',
    plain,
  ])
  const peak = Number(/max_volume: (-?[\d.]+) dB/.exec(await analyse(plain, 'volumedetect'))?.[1])
  const gain = `volume=${(-3 - peak).toFixed(2)}dB`
  const output = join(EFFECTS, `${name}.wav`)
  await run('ffmpeg', [
    '-v',
    'error',
    '-y',
    '-i',
    plain,
    '-af',
    gain,
    '-c:a',
    'pcm_s16le',
    '-fflags',
    '+bitexact',
    output,
  ])
}

await mkdir(EFFECTS, { recursive: true })
const work = await mkdtemp(join(tmpdir(), 'lumetra-effects-'))
try {
  await sting('intro-news', NEWS, 1.9, work)
  await sting('intro-sales', SALES, 1.5, work)
  await whoosh('transition', work)
} finally {
  await rm(work, { recursive: true, force: true })
}
