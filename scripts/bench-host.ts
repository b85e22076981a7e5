/**
 * Measures what the studio waits for when it opens and when media come in: medians in milliseconds. A photo's
 * header takes less than a hundredth of an ffprobe run, the first hardware detection little longer than its
 * slowest single probe, a stored one under 10 ms, and all answers at the start under 100 ms together.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import {
  readDiskGpuCache,
  runFreshHardwareDetection,
  testSingleEncoder,
} from '../src/host/hardware/hardware.ts'
import {
  getBundledFontPaths,
  getCredentialService,
  getFfprobePath,
  inspectResourceHealth,
  listBundledBgms,
  listLocalVieNeuVoices,
  readImageDimensionsFast,
  resolveDemoVideoPaths,
  runChild,
} from '../src/host/index.ts'

const folder = mkdtempSync(join(tmpdir(), 'lumetra-bench-'))
process.env.LUMETRA_USER_DATA = folder

async function median(name: string, runs: number, work: () => unknown): Promise<number> {
  const times: number[] = []
  for (let run = 0; run < runs; run += 1) {
    const start = performance.now()
    await work()
    times.push(performance.now() - start)
  }
  const middle = times.sort((a, b) => a - b)[Math.floor(runs / 2)]!
  console.log(`${middle.toFixed(2).padStart(9)} ms  ${name}`)
  return middle
}

try {
  const photo = join(folder, 'photo.jpg')
  const source = ['-f', 'lavfi', '-i', 'testsrc2=s=4000x3000', '-frames:v', '1', photo]
  await runChild('ffmpeg', ['-v', 'error', ...source])
  const header = await median('photo measured from its header', 101, () => readImageDimensionsFast(photo))
  const probe = await median('the same photo by ffprobe', 5, () =>
    runChild(getFfprobePath(), ['-v', 'error', '-show_streams', photo]),
  )
  console.log(`${(probe / header).toFixed(0).padStart(9)} ×   faster`)

  const encoders = ['libx264', 'h264_nvenc', 'h264_qsv', 'h264_amf']
  const single: number[] = []
  for (const encoder of encoders)
    single.push(await median(`${encoder} tried alone`, 3, () => testSingleEncoder(encoder)))
  const whole = await median('first hardware detection', 3, () => runFreshHardwareDetection())
  console.log(`${(whole / Math.max(...single)).toFixed(2).padStart(9)} ×   its slowest probe`)
  await median('stored hardware record', 101, readDiskGpuCache)

  await median('all other answers at the start', 21, async () => {
    await inspectResourceHealth(7)
    listBundledBgms()
    listLocalVieNeuVoices()
    getBundledFontPaths()
    resolveDemoVideoPaths()
    getCredentialService().getPoolStatus()
  })
} finally {
  rmSync(folder, { recursive: true })
}
