import { execFileSync } from 'node:child_process'
import { copyFileSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { runChild } from '../programs/child-runner.ts'
import { readImageDimensionsFast } from './image-header.ts'
import { describeProbe, type ProbeOutput, probeMediaFile } from './media-probe.ts'

const folder = mkdtempSync(join(tmpdir(), 'lumetra-probe-'))
const at = (name: string) => join(folder, name)
afterAll(() => rmSync(folder, { recursive: true }))

async function ffmpeg(...args: string[]): Promise<void> {
  const result = await runChild('ffmpeg', ['-v', 'error', '-y', ...args])
  expect(result.errorTail).toBe('')
}

/** A JPEG segment: marker, length, content. */
const segment = (marker: number, content: Buffer) =>
  Buffer.concat([Buffer.from([0xff, marker, (content.length + 2) >> 8, (content.length + 2) & 255]), content])
const orientation = (value: number) =>
  segment(
    0xe1,
    Buffer.from(
      `457869660000 4d4d002a00000008 0001 0112 0003 00000001 000${value}0000 00000000`.replaceAll(' ', ''),
      'hex',
    ),
  )

beforeAll(async () => {
  const sound = ['-f', 'lavfi', '-i', 'sine=duration=1']
  const picture = (size: string, rate = '25') => ['-f', 'lavfi', '-i', `testsrc2=s=${size}:r=${rate}:d=0.4`]
  await Promise.all([
    ffmpeg(...picture('4000x3000'), '-frames:v', '1', at('plain.jpg')),
    ffmpeg(...picture('1920x1080', '30000/1001'), '-preset', 'ultrafast', at('wide.mp4')),
    ffmpeg(...sound, at('speech.opus')),
    ffmpeg(...sound, at('sound-only.mp4')),
    ffmpeg(...picture('300x300'), '-frames:v', '1', at('cover.png')),
  ])
  await ffmpeg('-i', at('wide.mp4'), '-c', 'copy', '-metadata:s:v', 'rotate=90', at('phone.mp4'))
  const cover = ['-i', at('cover.png'), '-map', '0', '-map', '1', '-disposition:v', 'attached_pic']
  await ffmpeg(...sound, ...cover, at('song.mp3'))

  const jpeg = readFileSync(at('plain.jpg'))
  const withSegments = (...segments: Buffer[]) =>
    Buffer.concat([jpeg.subarray(0, 2), ...segments, jpeg.subarray(2)])
  const caption = segment(0xed, Buffer.alloc(50_000, 'Ảnh: '))
  writeFileSync(at('upright.jpg'), withSegments(orientation(6)))
  writeFileSync(at('press.jpg'), withSegments(caption, caption, orientation(6)))
  writeFileSync(at('upside-down.jpg'), withSegments(orientation(3)))
  writeFileSync(at('clip.mp4'), '')
  writeFileSync(at('notes.jpg'), 'Giá vàng hôm nay tăng mạnh.')
  writeFileSync(at('logo.png'), '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>')
  writeFileSync(
    at('list.mp4'),
    `#EXTM3U\n#EXT-X-TARGETDURATION:9\n#EXTINF:9,\n${at('wide.mp4')}\n#EXT-X-ENDLIST\n`,
  )
  // The byte 1 keeps it from being taken for a text.
  writeFileSync(at('list.jpg'), readFileSync(at('list.mp4'), 'latin1').replace('\n', '\n\x01\n'))
  copyFileSync(at('list.jpg'), at('list.mp3'))
  writeFileSync(at('half.jpg'), jpeg.subarray(0, jpeg.length / 2))
  writeFileSync(at('endless.jpg'), jpeg.subarray(0, -2))
  writeFileSync(at('half.png'), readFileSync(at('cover.png')).subarray(0, 900))
  writeFileSync(at('half.mp4'), readFileSync(at('wide.mp4')).subarray(0, 9000))
  const huge = Buffer.from(readFileSync(at('cover.png')))
  huge.writeUInt32BE(30_000, 16)
  huge.writeUInt32BE(30_000, 20)
  writeFileSync(at('huge.png'), huge)
  execFileSync('mkfifo', [at('pipe.jpg')])
  copyFileSync(at('cover.png'), at('wrongly-named.jpg'))
  copyFileSync(at('speech.opus'), at('sound.jpg'))
}, 60_000)

test.each([
  ['upright.jpg', { kind: 'image', width: 3000, height: 4000, duration: 0 }],
  ['press.jpg', { kind: 'image', width: 3000, height: 4000, duration: 0 }],
  ['endless.jpg', { kind: 'image', width: 4000, height: 3000 }],
  ['upside-down.jpg', { kind: 'image', width: 4000, height: 3000 }],
  ['wrongly-named.jpg', { kind: 'image', width: 300, height: 300, codec: 'png' }],
  ['wide.mp4', { kind: 'video', width: 1920, height: 1080, fps: 29.97, hasAudio: false }],
  ['phone.mp4', { kind: 'video', width: 1080, height: 1920 }],
  ['song.mp3', { kind: 'audio', width: 0, height: 0, hasAudio: true }],
  ['speech.opus', { kind: 'audio', width: 0, height: 0, sampleRate: 48_000 }],
  ['sound-only.mp4', { kind: 'audio', width: 0, height: 0 }],
  ['sound.jpg', { kind: 'audio', width: 0, height: 0 }],
])('measures %s', async (name, facts) => {
  const first = probeMediaFile(at(name))
  const second = probeMediaFile(at(name))
  expect(await first).toMatchObject({ ...facts, name, path: at(name) })
  expect(await second).toBe(await first)
})

test.each([
  ['clip.mp4', 'empty', 'File này trống, không có nội dung.'],
  ['notes.jpg', 'text', 'File này là văn bản, không phải ảnh, video hay âm thanh.'],
  ['logo.png', 'text', 'File này là văn bản'],
  ['list.mp4', 'text', 'File này là văn bản'],
  ['list.jpg', 'damaged', 'Không đọc được file'],
  ['list.mp3', 'damaged', 'Không đọc được file'],
  ['half.jpg', 'damaged', 'File này bị hỏng hoặc chưa tải xong.'],
  ['half.png', 'damaged', 'File này bị hỏng hoặc chưa tải xong.'],
  ['half.mp4', 'damaged', 'Không đọc được file (mã 1): '],
  ['huge.png', 'tooLarge', 'Ảnh này quá lớn. Hãy thu nhỏ nó rồi thử lại.'],
  ['pipe.jpg', 'format', 'Định dạng của file này chưa được hỗ trợ.'],
])('refuses %s and says why', async (name, reason, sentence) => {
  await expect(probeMediaFile(at(name))).rejects.toMatchObject({
    reason,
    message: expect.stringContaining(sentence),
  })
})

test.each(['png', 'jpg', 'webp', 'gif', 'bmp'])(
  'takes a whole %s whatever follows it, and no half',
  async (ending) => {
    const whole = at(`whole.${ending}`)
    await ffmpeg('-i', at('cover.png'), '-frames:v', '1', whole)
    const bytes = readFileSync(whole)
    for (const more of [Buffer.from('\n'), Buffer.alloc(5000), bytes]) {
      writeFileSync(at(`more-${more.length}.${ending}`), Buffer.concat([bytes, more]))
      expect(await probeMediaFile(at(`more-${more.length}.${ending}`))).toMatchObject({
        kind: 'image',
        width: 300,
      })
    }
    writeFileSync(at(`cut.${ending}`), bytes.subarray(0, bytes.length / 2))
    await expect(probeMediaFile(at(`cut.${ending}`))).rejects.toMatchObject({ reason: 'damaged' })
  },
)

test('says in Vietnamese what is missing', async () => {
  vi.stubEnv('PATH', '')
  vi.doMock('../programs/media-tools.ts', () => ({ getFfprobePath: () => 'ffprobe' }))
  vi.resetModules()
  const { probeMediaFile: probeWithoutTools } = await import('./media-probe.ts')
  await expect(probeWithoutTools(at('wide.mp4'))).rejects.toThrow(
    'Không tìm thấy ffprobe. Hãy cài ffmpeg rồi mở lại chương trình.',
  )
  vi.unstubAllEnvs()
})

const video = { codec_type: 'video', width: 640, height: 360 }
test.each<[string, ProbeOutput, object]>([
  ['a.mp4', { streams: [{ ...video, avg_frame_rate: '0/0', r_frame_rate: '25/1' }] }, { fps: 25 }],
  ['a.mp4', { streams: [{ ...video, avg_frame_rate: '1000/1' }] }, { fps: 30 }],
  ['a.mp4', { streams: [{ ...video, avg_frame_rate: '150/1' }] }, { fps: 60 }],
  ['a.mp4', { streams: [{ ...video, avg_frame_rate: '1/2' }] }, { fps: 30 }],
  ['a.mp4', { streams: [{ ...video, avg_frame_rate: '50' }] }, { fps: 30 }],
  [
    'a.mov',
    { streams: [{ ...video, side_data_list: [null, { rotation: -90 }] }] },
    { width: 360, height: 640 },
  ],
  ['a.mov', { streams: [{ ...video, tags: { rotate: '180' } }] }, { width: 640, height: 360 }],
  ['a.jpg', { streams: [video], format: { duration: '0.04' } }, { kind: 'image', duration: 0 }],
  ['a.gif', { streams: [video], format: { duration: '2.5' } }, { kind: 'video', duration: 2.5 }],
  ['a.m4a', { streams: [video, { codec_type: 'audio' }] }, { kind: 'audio', width: 0, height: 0 }],
])('reads what ffprobe says of %s (%#)', (path, output, facts) => {
  expect(describeProbe({ path, name: path, sizeBytes: 1 }, output)).toMatchObject(facts)
})

test.each([
  ['89504e470d0a1a0a 0000000d 49484452 00009c40 00000064', undefined],
  ['474946383961 ffff ffff 0000', { width: 65_535, height: 65_535, codec: 'gif' }],
  ['424d 00000000 00000000 00000000 28000000 80020000 98feffff', { width: 640, height: 360, codec: 'bmp' }],
  [
    '52494646 00000000 57454250 56503858 0a000000 00000000 1f4e00 1f4e00',
    { width: 20_000, height: 20_000, codec: 'webp' },
  ],
  [
    '52494646 00000000 57454250 5650384c 00000000 2f 7f c2 59 00 0000000000',
    { width: 640, height: 360, codec: 'webp' },
  ],
  ['ffd8 ffe0 0004 0000 ffd9 0000 0000', undefined],
  ['ffd8 ff', undefined],
])('reads the header %s', (hex, size) => {
  writeFileSync(at('header'), Buffer.from(hex.replaceAll(' ', ''), 'hex'))
  expect(readImageDimensionsFast(at('header'))).toEqual(size)
})
