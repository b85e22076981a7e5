/**
 * Measures how long a script waits for its pictures, with services that answer after half a second. Twelve scenes
 * take at most five times as long as one. Without a network the run takes at most 2 s longer than one that searches
 * nothing. Reading and scoring a result page of 36 tiles takes less than one fingerprint of a photo, and one of ten
 * times the length, with quotes that never close, at most twenty times as long. Ten runs at once send the services at
 * most six requests at a time. After each run its folder holds only pictures that the answer names.
 */
import { copyFileSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { basename, join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { setInstallation, setNetworkSteps } from '../../src/host/index.ts'
import { createScenePictures } from '../../src/intake/index.ts'
import { computeImageFingerprint } from '../../src/intake/pictures/image-fingerprint.ts'
import { scoreWebImageCandidate } from '../../src/intake/scene-pictures/candidate-score.ts'
import { parseBingImageCandidatesFromHtml } from '../../src/intake/scene-pictures/image-services.ts'
import type { Scene } from '../../src/shared/index.ts'
import { drawPhoto } from '../../test/fakes/news-media.ts'
import { startNewsSite } from '../../test/fakes/news-site.ts'
import { answerSearches, imagePage } from '../../test/fakes/picture-search.ts'

const SERVICES = /^(?:www\.bing\.com|news\.google\.com|api\.openverse\.org|commons\.wikimedia\.org)$/
const SUBJECTS = 'boat bridge school market hospital road forest station river village harbour factory'.split(
  ' ',
)
const folder = mkdtempSync(join(tmpdir(), 'lumetra-bench-'))
setInstallation({ packaged: false, appPath: '', resourcesPath: '', appDataDir: folder, userDataDir: folder })
process.env.GEMINI_API_KEY = ''
// Services without a network would fill the screen.
console.error = () => {}

const show = (name: string, value: number, unit: string) =>
  console.log(`${value.toFixed(2).padStart(9)} ${unit.padEnd(3)} ${name}`)
async function timed(work: () => unknown): Promise<number> {
  const start = performance.now()
  await work()
  return performance.now() - start
}
async function median(times: number, work: (turn: number) => unknown): Promise<number> {
  const all: number[] = []
  for (let turn = 0; turn < times; turn += 1) all.push(await timed(() => work(turn)))
  return all.sort((one, other) => one - other)[Math.floor(times / 2)]!
}

/** Photos are drawn before the clock runs. */
const drawn = await Promise.all(SUBJECTS.map((subject) => drawPhoto(subject, '1280x720')))
let atOnce = 0
let most = 0
const site = await startNewsSite(async (address) => {
  const photo = SUBJECTS.findIndex((subject) => address.pathname.includes(subject))
  if (address.pathname.startsWith('/photos/') && photo >= 0)
    return { body: drawn[photo]!, headers: { 'content-type': 'image/jpeg' } }
  if (!SERVICES.test(address.hostname)) return undefined
  atOnce += 1
  most = Math.max(most, atOnce)
  await wait(500)
  atOnce -= 1
  // The feeds of the news are empty.
  return address.pathname === '/images/search' ? answerSearches(address) : { body: '<rss></rss>' }
})
setNetworkSteps(site.network)

const { enrichScenesWithDistinctWebImages: enrich } = createScenePictures()
const scenes = (count: number) =>
  SUBJECTS.slice(0, count).map((subject, index) => ({
    id: subject,
    index,
    ttsSpokenText: 'Nước lũ dâng nhanh trong đêm.',
    imageSearchQuery: `flood ${subject}`,
    estimatedDurationSec: 5,
  })) as Scene[]

async function run(count: number, seedKey = 'bench', limitMs?: number) {
  const known = new Set(readdirSync(join(folder, 'harvested'), { recursive: true }).map(String))
  const request = { scenes: scenes(count), articleTitle: 'Lũ lớn trong đêm', seedKey }
  const result = await enrich(request, limitMs)
  const named = new Set(result.enrichedAssets.map(({ name }) => name))
  const files = readdirSync(join(folder, 'harvested'), { recursive: true }).map(String)
  const strange = files.filter(
    (file) => file.endsWith('.jpg') && !known.has(file) && !named.has(basename(file)),
  )
  return { found: named.size, strange: strange.length }
}

try {
  writeFileSync(join(folder, 'photo.jpg'), drawn[0]!)
  await enrich({ scenes: [], articleTitle: '', seedKey: 'warm' })
  let twelve = { found: 0, strange: 0 }
  // The faster of two, so that other programs on the machine count little.
  const one = Math.min(await timed(() => run(1)), await timed(() => run(1)))
  const runTwelve = async () => {
    twelve = await run(12)
  }
  const all = Math.min(await timed(runTwelve), await timed(runTwelve))
  show('one scene', one / 1000, 's')
  show('twelve scenes', all / 1000, 's')
  show('longer for twelve scenes, at most 5', all / one, '×')
  show('pictures found for them', twelve.found, '')
  show('files that the answer does not name, at most 0', twelve.strange, '')

  most = 0
  const busy = await timed(() =>
    Promise.all(
      SUBJECTS.slice(0, 10).map((subject) =>
        enrich({ scenes: scenes(3), articleTitle: 'Lũ lớn trong đêm', seedKey: subject }),
      ),
    ),
  )
  show('ten runs at once', busy / 1000, 's')
  show('requests to services at a time, at most 6', most, '')

  const withoutSearch = await timed(() => run(12, 'none', 0))
  setNetworkSteps({
    lookup: (_name, _options, callback) =>
      callback(Object.assign(new Error('none'), { code: 'ENOTFOUND' }), []),
  })
  const offline = await timed(() => run(12))
  show('longer without a network, at most 2', (offline - withoutSearch) / 1000, 's')

  const fingerprint = await median(9, (turn) => {
    const copy = join(folder, `${turn}.jpg`)
    copyFileSync(join(folder, 'photo.jpg'), copy)
    return computeImageFingerprint(copy)
  })
  const address = new URL('https://www.bing.com/images/search')
  const tiles = Array.from({ length: 36 }, (_, place) => ({
    murl: `https://anh.example/${place}.jpg`,
    purl: `https://bao.example/bai-${place}`,
    t: `Lũ lớn trong đêm ở xã ${place}`,
    desc: 'Nước dâng nhanh, người dân chạy lên đồi cao trong đêm tối.',
  }))
  const page = String(imagePage(tiles).body)
  const read = (html: string) => {
    for (const candidate of parseBingImageCandidatesFromHtml(html, address))
      scoreWebImageCandidate(candidate, { query: 'lũ lớn', articleTitle: 'Lũ lớn trong đêm' })
  }
  const usual = await median(15, () => read(page))
  const broken = page.replaceAll('}"', '}').replaceAll('" ', ' ').repeat(10)
  const long = await median(15, () => read(broken))
  show('one fingerprint of a photo', fingerprint, 'ms')
  show('a result page read and scored, less than that', usual, 'ms')
  show('longer for a broken page ten times as long, at most 20', long / usual, '×')
} finally {
  await site.stop()
  rmSync(folder, { recursive: true, force: true })
}
