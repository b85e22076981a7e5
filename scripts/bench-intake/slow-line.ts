/**
 * Measures how the photos of articles come in. Over 400 and over 120 KB/s all those of six articles arrive, with 400 ms
 * before each answer and 3 % of the answers broken off. Over a good line one photo that never comes holds up its article
 * for 30 s at most, and the others not at all.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { createServer } from 'node:http'
import { type AddressInfo, connect } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type NetworkSteps, setInstallation, setNetworkSteps } from '../../src/host/index.ts'
import { createIntake } from '../../src/intake/index.ts'
import { drawPhoto } from '../../test/fakes/news-media.ts'
import { networkTo, startNewsSite } from '../../test/fakes/news-site.ts'
import { startSlowLine } from '../../test/fakes/slow-line.ts'

const folder = mkdtempSync(join(tmpdir(), 'lumetra-line-'))
const site = await startNewsSite()
/** A server that sends a byte each 14 s. */
const dripping = createServer((_, response) => {
  response.writeHead(200, { 'content-type': 'image/jpeg' }).flushHeaders()
  const drops = setInterval(() => response.write('x'), 14_000)
  response.on('close', () => clearInterval(drops))
})
await new Promise<void>((resolve) => dripping.listen(0, '127.0.0.1', resolve))
const DRIPPING_HOST = '203.0.113.50'
const network: NetworkSteps = {
  lookup: (name, options, callback) =>
    name === 'nho-giot.example'
      ? callback(null, [{ address: DRIPPING_HOST, family: 4 }])
      : site.network.lookup!(name, options, callback),
  connect: (target) =>
    target.host === DRIPPING_HOST
      ? connect((dripping.address() as AddressInfo).port, '127.0.0.1')
      : site.network.connect!(target),
}
const logged = console.error
console.error = () => {}

let runs = 0
/** Reads articles at once, each from a folder that knows nothing; tells how long it took and what came. */
async function read(name: string, articles: number, photos: readonly string[]): Promise<void> {
  runs += 1
  const appDataDir = join(folder, String(runs))
  setInstallation({ packaged: false, appPath: '', resourcesPath: '', appDataDir, userDataDir: appDataDir })
  const addresses = Array.from({ length: articles }, (_, place) => `https://bao.example/${runs}/${place}`)
  for (const [place, address] of addresses.entries()) {
    const images = photos.map((photo) => `<img src="${photo.replace('N', String(place))}">`).join('')
    site.serve({
      address,
      html: `<title>Tin</title><article><p>${'Tin. '.repeat(20)}</p>${images}</article>`,
    })
  }
  const start = performance.now()
  const { harvestSourceFromUrl } = createIntake()
  const seconds: string[] = []
  const found = await Promise.all(
    addresses.map(async (address) => {
      const bundle = await harvestSourceFromUrl(address, { preferVideo: false })
      seconds.push(((performance.now() - start) / 1000).toFixed(1))
      return bundle
    }),
  )
  const count = found.reduce((sum, { assets }) => sum + assets.length, 0)
  const all = ((performance.now() - start) / 1000).toFixed(1)
  console.log(
    `${all.padStart(7)} s  ${count}/${articles * photos.length} photos  ${name} (${seconds.join(' ')})`,
  )
}

try {
  const photos: string[] = []
  for (let article = 0; article < 10; article += 1)
    for (let place = 0; place < 14; place += 1) {
      const html = await drawPhoto(`line ${article} ${place}`, '1280x720')
      site.serve({ address: `https://bao.example/${article}-${place}.jpg`, html, contentType: 'image/jpeg' })
      if (article === 0) photos.push(`/N-${place}.jpg`)
    }
  setNetworkSteps(network)
  for (const articles of [1, 10]) {
    await read(`${articles} at once, a good line`, articles, photos)
    await read('one photo gets no answer', articles, [...photos.slice(1), 'https://cham.example/a.jpg'])
    await read('one brings a byte each 14 s', articles, [
      ...photos.slice(1),
      'https://nho-giot.example/a.jpg',
    ])
  }
  for (const kiloBytesPerSec of [400, 120]) {
    const line = await startSlowLine(site.port, { kiloBytesPerSec, delayMs: 400, brokenPart: 0.03 })
    setNetworkSteps(networkTo(line.port))
    await read(`6 at once, ${kiloBytesPerSec} KB/s`, 6, photos.slice(0, 5))
    line.stop()
  }
} finally {
  console.error = logged
  dripping.close()
  dripping.closeAllConnections()
  await site.stop()
  rmSync(folder, { recursive: true, force: true })
}
