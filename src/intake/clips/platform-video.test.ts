import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { type NewsSite, networkTo, startNewsSite } from '../../../test/fakes/news-site.ts'
import { setInstallation, setNetworkSteps } from '../../host/index.ts'
import { createIntake } from '../start.ts'
import { runYtdlpDownload } from './platform-video.ts'

vi.setConfig({ testTimeout: 120_000 })
const appDataDir = mkdtempSync(join(tmpdir(), 'lumetra-platform-'))
let site: NewsSite

beforeAll(async () => {
  site = await startNewsSite()
  setNetworkSteps(networkTo(site.port, ['fb.watch']))
  setInstallation({ packaged: false, appPath: '', resourcesPath: '', appDataDir, userDataDir: appDataDir })
})
afterAll(async () => {
  setNetworkSteps({})
  setInstallation(undefined)
  await site.stop()
  rmSync(appDataDir, { recursive: true })
})

const harvest = (address: string) => createIntake({ runYtdlpDownload }).harvestSourceFromUrl(address)
const serve = (path: string, html: string) => site.serve({ address: `http://fb.watch${path}`, html })

test('the video behind a platform page comes once, also when two ask for it, and brings its story', async () => {
  serve('/xem/1', '<title>Ngập ở phố cổ #tin</title><video src="http://fb.watch/video/clip.mp4"></video>')
  const [one, other] = await Promise.all([harvest('http://fb.watch/xem/1'), harvest('http://fb.watch/xem/1')])
  expect(one).toMatchObject({
    ok: true,
    sourceKind: 'video_platform',
    title: expect.stringContaining('Ngập ở phố cổ'),
  })
  expect(one.assets[0]).toMatchObject({ kind: 'video' })
  expect(other.assets[0]!.path).toBe(one.assets[0]!.path)
  expect(readdirSync(join(one.assets[0]!.path, '..')).sort()).toEqual(['video.info.json', 'video.mp4'])
})

test.each([
  [
    'a page that leads into the own network',
    '/noi-bo',
    'http://127.0.0.1:9/a.mp4',
    /không được phép truy cập/,
  ],
  ['a video that is too large', '/lon', 'http://fb.watch/lon.mp4', /^Video lớn hơn 500 MB/],
  [
    'a page that is gone',
    '/khong-co',
    undefined,
    /^Video này không còn trên fb\.watch.*yt-dlp không thành công \(1\): /s,
  ],
])('%s ends in a sentence for the user', async (_, path, video, sentence) => {
  const large = { 'content-type': 'video/mp4', 'content-length': '700000000' }
  site.services = ({ pathname }) => (pathname === '/lon.mp4' ? { headers: large, body: 'x' } : undefined)
  if (video) serve(path, `<title>x</title><video src="${video}"></video>`)
  const { ok, errorMessage } = await harvest(`http://fb.watch${path}`)
  expect(ok).toBe(false)
  expect(errorMessage).toMatch(sentence)
})
