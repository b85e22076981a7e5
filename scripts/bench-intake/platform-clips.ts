/**
 * Measures the road from a video platform. A search for old subtitles takes at most twice as long in a clip of ten
 * minutes as in one of ten seconds. A download of 60 MB raises the memory of the back end by less than 25 MB.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import {
  getFfmpegPath,
  killProcessTree,
  runChild,
  setInstallation,
  setNetworkSteps,
  startChild,
} from '../../src/host/index.ts'
import { createIntake, runYtdlpDownload, SubtitleScan } from '../../src/intake/index.ts'
import { networkTo } from '../../test/fakes/news-site.ts'
import { drawSubtitledClip } from '../../test/fakes/subtitled-clips.ts'

const MB = 1e6
const folder = mkdtempSync(join(tmpdir(), 'lumetra-bench-'))
const show = (name: string, value: number, unit: string) =>
  console.log(`${value.toFixed(1).padStart(9)} ${unit.padEnd(6)} ${name}`)

/** A platform in a process of its own: only the reader's memory counts. */
const PLATFORM = `
const { createReadStream, statSync } = require('node:fs')
const [file] = process.argv.slice(1)
const server = require('node:http').createServer((request, response) => {
  if (!request.url.endsWith('.mp4')) {
    response.writeHead(200, { 'content-type': 'text/html' })
    return response.end('<title>Clip</title><video src="/clip.mp4"></video>')
  }
  response.writeHead(200, { 'content-type': 'video/mp4', 'content-length': statSync(file).size })
  createReadStream(file).pipe(response)
})
server.listen(0, '127.0.0.1', () => console.log(server.address().port))`

async function measureDownload(clip: string): Promise<void> {
  const platform = startChild(process.execPath, ['-e', PLATFORM, clip])
  const port = await new Promise<number>((resolve) =>
    platform.stdout?.once('data', (line) => resolve(Number(line))),
  )
  setNetworkSteps(networkTo(port, ['fb.watch']))
  const { harvestSourceFromUrl } = createIntake({ runYtdlpDownload })
  // What the first download of a program loads is no part of the clip.
  await harvestSourceFromUrl('http://fb.watch/xem/1')
  const before = process.memoryUsage().rss
  let most = before
  const watch = setInterval(() => {
    most = Math.max(most, process.memoryUsage().rss)
  }, 5)
  const { assets, errorMessage } = await harvestSourceFromUrl('http://fb.watch/xem/2')
  clearInterval(watch)
  killProcessTree(platform)
  if (!assets[0]) throw new Error(errorMessage)
  const size = Math.round(assets[0].sizeBytes / MB)
  show(`more memory for a platform's clip of ${size} MB`, (most - before) / MB, 'MB')
}

try {
  setInstallation({
    packaged: false,
    appPath: '',
    resourcesPath: '',
    appDataDir: folder,
    userDataDir: folder,
  })
  const texts = ['Mưa lớn suốt đêm qua ở nhiều quận', 'Người dân lội nước đi làm từ sớm']
  const short = join(folder, 'short.mp4')
  await drawSubtitledClip(short, { size: '1280x720', texts, fontSize: 18, margin: 10 })
  const long = join(folder, 'long.mp4')
  const repeated = ['-v', 'error', '-stream_loop', '59', '-i', short, '-c', 'copy', long]
  await runChild(getFfmpegPath(), repeated)

  const scan = new SubtitleScan()
  const read = async (clip: string) => {
    const start = performance.now()
    const { regions } = await scan.detectSubtitleRegionsFromVideo(clip, { forceRescan: true })
    if (regions.length !== 1) throw new Error('The subtitles were not found')
    return performance.now() - start
  }
  await read(short) // Starts the worker.
  const times: [number, number][] = []
  for (let run = 0; run < 3; run += 1) times.push([await read(short), await read(long)])
  scan.shutdownOcrDaemon()
  const best = (column: 0 | 1) => Math.min(...times.map((pair) => pair[column]))
  show('old subtitles in a clip of ten seconds', best(0), 'ms')
  show('as long for ten minutes', best(1) / best(0), 'times')

  // Players pass over what stands behind the film.
  const large = join(folder, 'large.mp4')
  await runChild(getFfmpegPath(), ['-v', 'error', '-i', short, '-c', 'copy', large])
  const free = Buffer.alloc(60 * MB)
  free.writeUInt32BE(free.length)
  free.write('free', 4)
  writeFileSync(large, free, { flag: 'a' })
  await measureDownload(large)
} finally {
  rmSync(folder, { recursive: true, force: true })
}
