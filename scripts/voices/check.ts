import { spawnSync } from 'node:child_process'
import { mkdirSync, rmSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { getFfmpegPath, getVieNeuWorkerScriptPath, JsonLinesWorker, runChild } from '../../src/host/index.ts'
import { VIENEU_BASE_VOICES } from '../../src/shared/index.ts'
import { findCpuProgram, findNaturalVoices, measureWavPcmDuration } from '../../src/speech/index.ts'
import { SetupError, say, TEXTS } from './texts.ts'

/*
 * Tries the real speech model, which no test of this program can: all voices and a clone say a sentence, and the files
 * stay for listening.
 */

const SENTENCE = 'Hà Nội sáng nay có mưa nhỏ, nhiệt độ khoảng hai mươi hai độ.'
const LIMIT_MS = 300_000

/** Loudness of a file in LUFS. */
async function loudnessOf(path: string): Promise<number> {
  const filter = 'loudnorm=print_format=json'
  const { errorTail } = await runChild(getFfmpegPath(), ['-i', path, '-af', filter, '-f', 'null', '-'])
  return Number(/"input_i" : "([^"]+)"/.exec(errorTail)?.[1])
}

/** Memory of all children in MB; nothing where the system has no such tool. */
function memoryOfChildren(): number | undefined {
  const { stdout } = spawnSync('ps', ['--ppid', String(process.pid), '-o', 'rss='], { encoding: 'utf8' })
  const sizes = (stdout ?? '').trim().split(/\s+/).map(Number)
  return sizes.some((size) => size > 0) ? Math.round(Math.max(...sizes) / 1024) : undefined
}

/** Speaks with every natural voice, and prints what the model needs. */
export async function checkNaturalVoices(): Promise<void> {
  const script = getVieNeuWorkerScriptPath()
  const release = findNaturalVoices(script)
  if (!release) throw new SetupError(TEXTS.notInstalled)
  const folder = resolve('voices-check')
  rmSync(folder, { recursive: true, force: true })
  mkdirSync(folder)

  const { program, args, env } = await findCpuProgram(script, 1, 0, true)
  const begin = performance.now()
  const worker = new JsonLinesWorker(program, args, { env })
  const { lacking } = await worker.whenReady(LIMIT_MS)
  say(`vieneu ${release}: ready after ${((performance.now() - begin) / 1000).toFixed(1)} s`)
  say(`voices that the package lacks: ${[lacking].flat().join(', ') || 'none'}`)

  let [work, speech] = [0, 0]
  const speak = async (name: string, more: object) => {
    const output = join(folder, `${name}.wav`)
    const start = performance.now()
    const command = { id: name, text: SENTENCE, output_path: output, tail_pad_sec: 0, ...more }
    const reply = await worker.request(command, LIMIT_MS)
    if (reply.status !== 'ok') {
      process.exitCode = 1
      return say(`${name.padEnd(14)} ${reply.message}`)
    }
    const [took, length] = [(performance.now() - start) / 1000, measureWavPcmDuration(output) ?? 0]
    work += took
    speech += length
    const loudness = (await loudnessOf(output)).toFixed(1)
    say(`${name.padEnd(14)} ${length.toFixed(1)} s of speech in ${took.toFixed(1)} s, ${loudness} LUFS`)
  }
  for (const { id } of VIENEU_BASE_VOICES) await speak(id, { voice: id })
  await speak('clone', { ref_audio: join(folder, `${VIENEU_BASE_VOICES[0]!.id}.wav`) })
  say(
    `${(work / speech).toFixed(2)} s of work for each second of speech, ${memoryOfChildren() ?? '?'} MB of memory`,
  )
  say(`listen: ${folder}`)
  worker.stop()
}
