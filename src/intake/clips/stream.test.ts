import { existsSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { type NewsSite, startNewsSite } from '../../../test/fakes/news-site.ts'
import { getFfmpegPath, probeMediaFile, runChild, setNetworkSteps } from '../../host/index.ts'
import { captureHlsStreamToMp4 } from './stream-capture.ts'
import { chooseVariant, readPieces } from './stream-playlist.ts'

vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 })
const folder = mkdtempSync(join(tmpdir(), 'lumetra-streams-'))
const base = new URL('https://truyen-hinh.example/kenh/list.m3u8')
let site: NewsSite

const picture = ['-f', 'lavfi', '-i', 'testsrc2=s=320x180:r=10']
const sound = ['-f', 'lavfi', '-i', 'sine=f=330']
const encoding = ['-c:v', 'libx264', '-preset', 'ultrafast', '-g', '20', '-c:a', 'aac']

/** Draws a stream and puts all its files on the site. */
async function publish(
  name: string,
  inputs: string[],
  seconds: number,
  options: string[] = [],
): Promise<void> {
  const pieces = [
    ...encoding,
    ...options,
    '-t',
    String(seconds),
    '-f',
    'hls',
    '-hls_time',
    '2',
    '-hls_playlist_type',
    'vod',
  ]
  const names = ['-hls_segment_filename', `${name}%d.bin`, `${name}.m3u8`]
  const result = await runChild(getFfmpegPath(), ['-v', 'error', ...inputs, ...pieces, ...names], {
    cwd: folder,
  })
  if (result.code !== 0) throw new Error(result.errorTail)
  for (const file of readdirSync(folder))
    if (file.startsWith(name)) serve(file, readFileSync(join(folder, file)))
}

const serve = (name: string, html: string | Buffer) =>
  site.serve({ address: new URL(name, base).href, html, contentType: 'application/octet-stream' })

beforeAll(async () => {
  site = await startNewsSite()
  vi.stubEnv('TMPDIR', folder)
  setNetworkSteps(site.network)
  await publish('dai', [...picture, ...sound], 46)
  writeFileSync(join(folder, 'khoa'), Buffer.alloc(16, 7))
  writeFileSync(join(folder, 'khoa.txt'), `khoa\n${join(folder, 'khoa')}\n`)
  serve('khoa', Buffer.alloc(16, 7))
  await publish('kin', [...picture, ...sound], 4, ['-hls_key_info_file', 'khoa.txt'])
  const whole = ['-hls_segment_type', 'fmp4', '-hls_flags', 'single_file']
  await publish('hinh', picture, 4, whole)
  await publish('tieng', sound, 4, whole)
})
afterAll(async () => {
  vi.unstubAllEnvs()
  setNetworkSteps({})
  await site.stop()
  rmSync(folder, { recursive: true })
})

async function capture(name: string) {
  const path = join(folder, 'clip.mp4')
  rmSync(path, { force: true })
  const isDone = await captureHlsStreamToMp4(new URL(name, base), path, base).catch(() => false)
  return isDone && existsSync(path) ? await probeMediaFile(path) : undefined
}

test('records the beginning of a stream: plain, locked, and with sound of its own', async () => {
  const long = await capture('dai.m3u8')
  expect(long?.duration).toBeCloseTo(40, 0)
  expect(site.requests.filter(({ address }) => address.pathname.endsWith('.bin'))).toHaveLength(20)

  serve(
    'chon.m3u8',
    `#EXTM3U\n#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID="a",NAME="x",DEFAULT=YES,URI="tieng.m3u8"
#EXT-X-STREAM-INF:BANDWIDTH=900000,RESOLUTION=320x180,CODECS="avc1.4d401f,mp4a.40.2",AUDIO="a"\nhinh.m3u8\n`,
  )
  for (const name of ['kin.m3u8', 'chon.m3u8']) {
    const clip = await capture(name)
    expect(clip, name).toMatchObject({ width: 320, hasAudio: true })
    expect(clip?.duration).toBeCloseTo(4, 0)
  }
})

test('gives up on live streams, missing pieces and addresses in the own network', async () => {
  const list = readFileSync(join(folder, 'dai.m3u8'), 'utf8')
  serve('truc-tiep.m3u8', list.replace('#EXT-X-ENDLIST', ''))
  serve('thieu.m3u8', list.replace('dai3.bin', 'mat.bin'))
  serve('la.m3u8', list.replace('dai0.bin', 'http://192.168.1.1/dai0.bin'))
  serve('trong.m3u8', '#EXTM3U\n#EXTINF:2,\ntruc.ts\n#EXT-X-ENDLIST')
  // ffmpeg would open what such a piece names.
  serve('truc.ts', `#EXTM3U\n#EXTINF:2,\nhttp://127.0.0.1:${site.port}/lo\n#EXT-X-ENDLIST`)
  site.requests.length = 0
  for (const name of ['truc-tiep', 'thieu', 'la', 'trong'])
    expect(await capture(`${name}.m3u8`), name).toBeUndefined()
  const asked = site.requests.map(({ address }) => address.pathname)
  expect(asked[0]).toBe('/kenh/truc-tiep.m3u8')
  expect(asked[1]).toBe('/kenh/thieu.m3u8')
  expect(asked).not.toContain('/lo')
  expect(readdirSync(folder).filter((name) => name.startsWith('lumetra-stream-'))).toEqual([])
})

test('chooses the best picture up to 1080 lines, in any shape', () => {
  const choose = (...sizes: string[]) => {
    const variants = sizes.map((size, index) => {
      const [resolution, rate] = size.split(' ')
      return `#EXT-X-STREAM-INF:BANDWIDTH=${rate},${resolution ? `RESOLUTION=${resolution}` : 'CODECS="a,b"'}\n${index}.m3u8`
    })
    return chooseVariant(['#EXTM3U', ...variants].join('\n'), base)?.picture.pathname.replace('/kenh/', '')
  }
  expect(choose('640x360 5', '1920x1080 4', '1920x1080 9', '3840x2160 99')).toBe('2.m3u8')
  expect(choose('1080x1920 9', '720x1280 4')).toBe('0.m3u8')
  expect(choose('3840x2160 9', '2560x1440 8')).toBe('1.m3u8')
  expect(choose(' 3', ' 7')).toBe('1.m3u8')
  expect(choose()).toBeUndefined()
})

test('knows which bytes of a file a piece is', () => {
  const lines = [
    '#EXTINF:2,',
    '#EXT-X-BYTERANGE:100@50',
    'a.mp4',
    '#EXTINF:2,',
    '#EXT-X-BYTERANGE:30',
    'a.mp4',
  ]
  const found = readPieces(['#EXTM3U', ...lines, '#EXT-X-ENDLIST'].join('\n'), base, 40)
  expect(found?.pieces.map(({ range }) => range)).toEqual([
    { length: 100, offset: 50 },
    { length: 30, offset: 150 },
  ])
})
