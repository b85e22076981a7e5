import { spawn } from 'node:child_process'
import { copyFileSync, mkdirSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { getFfmpegPath } from '../src/host/index.ts'
import { compileLumetraTimelineJob, prepareSubtitleAssetsForRender } from '../src/render/index.ts'
import { resolveEffectiveNewsVisual, type Scene } from '../src/shared/index.ts'
import { ffmpeg, makeInput, makeJob, makeOverlay, makePhoto } from '../test/render/material.ts'

/*
 * How much slower a whole render is than the encoder alone, and what a long project needs before its first frame.
 * The limits: six times the encoder; ten scenes in 1.5 GB; a hundred in 9 GB with a first frame within 30 s.
 * Linux only, because the memory is read from /proc.
 */

interface Measured {
  seconds: number
  /** Processor seconds of all threads; steadier than the clock on a busy machine. */
  cpuSeconds: number
  firstFrameSec: number
  peakGb: number
}

const work = mkdtempSync(join(tmpdir(), 'lumetra-bench-'))
try {
  const film = join(work, 'ten.mp4')
  const render = await measure(await compile(10, 6, film))
  const encoder = ['-c:v', 'libx264', '-preset', 'superfast', '-crf', '20', '-pix_fmt', 'yuv420p', '-an']
  const encode = await measure(['-y', '-stats', '-i', film, ...encoder, join(work, 'again.mp4')])
  report('ten stills of 6 s', render)
  report('the same frames, encoder alone', encode)
  const [clock, cpu] = [render.seconds / encode.seconds, render.cpuSeconds / encode.cpuSeconds]
  console.log(`render / encoder: ${clock.toFixed(1)} by the clock, ${cpu.toFixed(1)} in processor time`)
  // To the end, because every scene keeps some memory.
  report('a hundred scenes of 5 s', await measure(await compile(100, 5, join(work, 'long.mp4'))))
} finally {
  rmSync(work, { recursive: true, force: true })
}

function report(name: string, { seconds, cpuSeconds, firstFrameSec, peakGb }: Measured): void {
  const times = `${seconds.toFixed(1)} s (${cpuSeconds.toFixed(1)} s of processors)`
  console.log(`${name}: ${times}, first frame after ${firstFrameSec.toFixed(1)} s, ${peakGb.toFixed(2)} GB`)
}

/** A project with everything that a usual export has. */
async function compile(count: number, seconds: number, outputPath: string): Promise<string[]> {
  const folder = join(work, `scenes-${count}`)
  mkdirSync(folder)
  const overlay = await makeOverlay(folder, '9:16')
  const voice = join(folder, 'voice.wav')
  await ffmpeg(['-f', 'lavfi', '-i', `sine=f=220:r=24000:d=${seconds - 0.5}`, voice])
  const wide = await makePhoto(join(folder, 'wide.jpg'), 1920, 1080, ['0x2563EB', '0xF59E0B'])
  const upright = await makePhoto(join(folder, 'upright.jpg'), 1080, 1620, ['0x16A34A', '0x7C3AED'])
  const scenes = await Promise.all(
    Array.from({ length: count }, (_, index) => {
      // Each scene has files of its own, as in a real project.
      const [mediaPath, overlayPath] = [
        join(folder, `photo-${index}.jpg`),
        join(folder, `overlay-${index}.png`),
      ]
      copyFileSync(index % 2 ? upright : wide, mediaPath)
      copyFileSync(overlay, overlayPath)
      const text = { ttsSpokenText: 'Bản tin sáng nay có nhiều điểm đáng chú ý.', phase: 'body' as const }
      const sound = { audioWavPath: voice, measuredAudioSec: seconds }
      return makeInput(
        { id: `s${index}`, index, mediaPath, ...text, ...sound } satisfies Partial<Scene>,
        overlayPath,
      )
    }),
  )
  const newsVisualConfig = resolveEffectiveNewsVisual('news_60giay', { bottomTickerEnabled: true })
  const subtitles = await prepareSubtitleAssetsForRender({
    scenes: scenes.map(({ scene }) => scene),
    subtitleConfig: {},
    newsVisualConfig,
    templateId: 'news_60giay',
    aspectRatio: '9:16',
    tempWorkDir: folder,
  })
  const started = performance.now()
  const job = compileLumetraTimelineJob(
    makeJob({
      scenes,
      outputPath,
      exportQuality: '1080p',
      bgmId: undefined,
      sfxEnabled: true,
      newsVisualConfig,
      assSubtitlePath: subtitles.assSubtitlePath,
      assFontsDir: subtitles.assFontsDir,
    }),
  )
  console.log(`${count} scenes compiled in ${Math.round(performance.now() - started)} ms`)
  return job.args
}

/** Runs ffmpeg to its end. */
function measure(args: string[]): Promise<Measured> {
  return new Promise((resolve, reject) => {
    const started = performance.now()
    const child = spawn(getFfmpegPath(), args, { stdio: ['ignore', 'ignore', 'pipe'] })
    const seconds = () => (performance.now() - started) / 1000
    let firstFrameSec = 0
    let peakKb = 0
    let ticks = 0
    const watch = setInterval(() => {
      try {
        const status = readFileSync(`/proc/${child.pid}/status`, 'utf8')
        peakKb = Number(/VmHWM:\s+(\d+)/.exec(status)?.[1] ?? peakKb)
        const fields = readFileSync(`/proc/${child.pid}/stat`, 'utf8').split(') ')[1]!.split(' ')
        ticks = Number(fields[11]) + Number(fields[12])
      } catch {
        // The child has just ended; the last figures stand.
      }
    }, 100)
    let errors = ''
    child.stderr.on('data', (chunk) => {
      errors = (errors + chunk).slice(-600)
      if (firstFrameSec === 0 && /frame=\s*[1-9]/.test(String(chunk))) firstFrameSec = seconds()
    })
    child.once('close', (code) => {
      clearInterval(watch)
      if (code !== 0) return reject(new Error(errors))
      resolve({ seconds: seconds(), cpuSeconds: ticks / 100, firstFrameSec, peakGb: peakKb / 1024 ** 2 })
    })
  })
}
