/**
 * Measures what the user waits for when an address is read, on sites on this machine. One unit is the fingerprint
 * of one photo of 1920 × 1080: an article with 16 of them takes at most 10 units, and at most 2 when nothing has
 * changed. Text and pictures of a page of 500 KB with 15 nested containers take under 150 ms, and at most 2.5
 * times as long for twice the page. A clip of 60 MB raises the memory of a program that has worked for a while
 * by less than 25 MB.
 */
import { copyFileSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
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
import { extractArticleContentAndImagesFromHtml } from '../../src/intake/article/article-pictures.ts'
import { createIntake } from '../../src/intake/index.ts'
import { computeImageFingerprint } from '../../src/intake/pictures/image-fingerprint.ts'
import { drawPhoto } from '../../test/fakes/news-media.ts'
import { networkTo, startNewsSite } from '../../test/fakes/news-site.ts'

const folder = mkdtempSync(join(tmpdir(), 'lumetra-bench-'))
const site = await startNewsSite()
const show = (name: string, value: number, unit: string) =>
  console.log(`${value.toFixed(1).padStart(9)} ${unit.padEnd(6)} ${name}`)

async function timed(work: () => unknown): Promise<number> {
  const start = performance.now()
  await work()
  return performance.now() - start
}
const median = (times: number[]) => times.sort((a, b) => a - b)[Math.floor(times.length / 2)]!

/** A page with this many paragraphs, all of them inside 15 containers. */
function bigPage(paragraphs: number): string {
  const text = 'Sáng nay, người dân hai bờ sông đã đi qua cây cầu mới trong niềm vui chung. '
  const part = (place: number) =>
    `<p class="Normal">${text.repeat(3)}</p><div class="box"><a href="/${place}"><span>${place}</span></a></div>` +
    (place % 40 === 0 ? `<figure><img src="/photos/${place}.jpg"><figcaption>Ảnh</figcaption></figure>` : '')
  const inside = Array.from({ length: paragraphs }, (_, place) => part(place)).join('\n')
  return `<body>${'<div class="detail-content">'.repeat(15)}${inside}${'</div>'.repeat(15)}</body>`
}

/** Sends a file to everybody, from a process of its own: only the reader's memory counts. */
const SENDER = `
const { createReadStream, statSync } = require('node:fs')
const [file] = process.argv.slice(1)
const server = require('node:http').createServer((_, response) => {
  response.writeHead(200, { 'content-type': 'video/mp4', 'content-length': statSync(file).size })
  createReadStream(file).pipe(response)
})
server.listen(0, '127.0.0.1', () => console.log(server.address().port))`

/** How much the memory grows while a clip comes in. */
async function measureClip(clip: string): Promise<void> {
  const sender = startChild(process.execPath, ['-e', SENDER, clip])
  const port = await new Promise<number>((resolve) =>
    sender.stdout?.once('data', (line) => resolve(Number(line))),
  )
  setNetworkSteps(networkTo(port))
  const { harvestSourceFromUrl } = createIntake()
  const before = process.memoryUsage().rss
  let most = before
  const watch = setInterval(() => {
    most = Math.max(most, process.memoryUsage().rss)
  }, 5)
  const { ok, assets } = await harvestSourceFromUrl('https://bao.example/1.mp4')
  clearInterval(watch)
  killProcessTree(sender)
  if (!ok) throw new Error('The clip did not come in')
  show(`more memory for a clip of ${Math.round(assets[0]!.sizeBytes / 1e6)} MB`, (most - before) / 1e6, 'MB')
}

try {
  const photos: Buffer[] = []
  for (let place = 0; place < 16; place += 1) photos.push(await drawPhoto(`bench ${place}`, '1920x1080'))
  for (const [place, html] of photos.entries())
    site.serve({ address: `https://bao.example/${place}.jpg`, html, contentType: 'image/jpeg' })

  const units: number[] = []
  const photo = join(folder, 'photo.jpg')
  writeFileSync(photo, photos[0]!)
  for (let run = 0; run < 9; run += 1) {
    const copy = join(folder, `${run}.jpg`)
    copyFileSync(photo, copy)
    units.push(await timed(() => computeImageFingerprint(copy)))
  }
  const unit = median(units)
  show('one fingerprint of a photo: one unit', unit, 'ms')

  setNetworkSteps(site.network)
  const { harvestSourceFromUrl } = createIntake()
  const images = photos.map((_, place) => `<img src="/${place}.jpg">`).join('')
  const first: number[] = []
  const again: number[] = []
  for (let run = 0; run < 5; run += 1) {
    const appDataDir = join(folder, `data-${run}`)
    setInstallation({ packaged: false, appPath: '', resourcesPath: '', appDataDir, userDataDir: appDataDir })
    const address = `https://bao.example/bai-${run}`
    site.serve({ address, html: `<article><p>${'Tin. '.repeat(20)}</p>${images}</article>` })
    const read = async () => {
      const { assets } = await harvestSourceFromUrl(address)
      if (assets.length !== photos.length) throw new Error(`${assets.length} photos came in`)
    }
    first.push(await timed(read))
    again.push(await timed(read))
  }
  show('an article with 16 photos', median(first) / unit, 'units')
  show('the same again', median(again) / unit, 'units')

  const pageTimes = [1, 2].map((size) => {
    const page = bigPage(1370 * size)
    const times = Array.from({ length: 9 }, () => {
      const start = performance.now()
      extractArticleContentAndImagesFromHtml(page)
      return performance.now() - start
    })
    show(
      `text and pictures of a page of ${Math.round(Buffer.byteLength(page) / 1000)} KB`,
      median(times),
      'ms',
    )
    return median(times)
  })
  show('longer for twice the page', pageTimes[1]! / pageTimes[0]!, '×')

  const clip = join(folder, 'clip.mp4')
  const noise = ['-f', 'lavfi', '-i', 'color=gray:s=1280x720:r=25,noise=alls=60:allf=t', '-t', '13']
  const encoding = [
    '-c:v',
    'libx264',
    '-preset',
    'ultrafast',
    '-b:v',
    '40M',
    '-minrate',
    '40M',
    '-maxrate',
    '40M',
  ]
  await runChild(getFfmpegPath(), ['-v', 'error', ...noise, ...encoding, '-bufsize', '10M', clip])
  await measureClip(clip)
} finally {
  await site.stop()
  rmSync(folder, { recursive: true, force: true })
}
