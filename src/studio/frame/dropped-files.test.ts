import { beforeEach, expect, test } from 'vitest'
import type { InputSourceMode, MediaAsset, MediaKind } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { takeDroppedMedia } from './dropped-files.ts'

const opened = useLumetraStore.getState()
const studio = useLumetraStore.getState
beforeEach(() => useLumetraStore.setState({ ...opened }))

const media = (...kinds: MediaKind[]): MediaAsset[] =>
  kinds.map((kind, index) => ({
    id: `${kind}-${index}`,
    path: `/tu-lieu/${kind}-${index}`,
    name: `${kind}-${index}`,
    kind,
    sizeBytes: 1000,
    duration: kind === 'image' ? 0 : 8,
    width: 1280,
    height: 720,
    fps: 30,
    codec: '',
    pixFmt: '',
    bitrate: 0,
    hasAudio: false,
    audioCodec: '',
    sampleRate: 0,
    channels: 0,
    createdAt: 0,
  }))

test.each<[string, InputSourceMode, MediaKind[], string]>([
  ['photos of an article', 'article', ['image', 'image', 'image'], 'Đã thêm 3 ảnh vào Kho Tư Liệu bài báo.'],
  [
    'clips beside an article',
    'article',
    ['video', 'video', 'image'],
    'Đã chuyển sang tab Video để nạp 2 video (bài báo của bạn vẫn được giữ nguyên riêng ở tab Bài Báo).',
  ],
  ['clips', 'video', ['video', 'video', 'video'], 'Đã thêm 3 video vào danh sách Xử Lý Hàng Loạt bên trái.'],
  ['photos', 'video', ['image', 'image'], 'Đã thêm 2 ảnh nối tiếp vào Timeline.'],
  ['sounds', 'article', ['audio'], 'Timeline chỉ nhận video và ảnh. Đã bỏ qua 1 file âm thanh.'],
  [
    'photos with a sound',
    'video',
    ['image', 'audio'],
    'Đã thêm 1 ảnh nối tiếp vào Timeline. Timeline chỉ nhận video và ảnh. Đã bỏ qua 1 file âm thanh.',
  ],
])('%s', (_name, mode, kinds, message) => {
  studio().setInputSourceMode(mode)
  expect(takeDroppedMedia(media(...kinds))).toBe(message)
})

test('a clip that waits behind the open one is not said to be on the screen', () => {
  studio().setInputSourceMode('video')
  const [first, second] = media('video', 'video')
  expect(takeDroppedMedia([first!])).toBe('Đã nạp video vào danh sách & màn hình xem trước.')
  expect(takeDroppedMedia([{ ...second!, path: '/nồi.mp4' }])).toBe(
    'Đã thêm 1 video vào danh sách Xử Lý Hàng Loạt bên trái.',
  )
})

test('clips dropped on an article wait in the other tab; the article is untouched', () => {
  studio().setInputSourceMode('article')
  studio().setProjectTitle('Bài của tôi')
  const { scenes } = studio()
  takeDroppedMedia(media('video', 'video', 'image'))
  expect(studio().inputSourceMode).toBe('video')
  expect(studio().queue.map((job) => job.status)).toEqual(['idle', 'idle'])
  expect(studio().assets.some((asset) => asset.kind === 'image')).toBe(true)
  studio().setInputSourceMode('article')
  expect(studio()).toMatchObject({ projectTitle: 'Bài của tôi', scenes })
})

test('photos dropped on a video project become scenes of 4.5 s; a sound does not', () => {
  studio().setInputSourceMode('video')
  const before = studio().scenes.length
  takeDroppedMedia(media('image', 'image', 'audio'))
  const scenes = studio().scenes.filter((scene) => scene.mediaPath?.startsWith('/tu-lieu'))
  expect(scenes.map((scene) => scene.outSec - scene.inSec)).toEqual([4.5, 4.5])
  expect(studio().scenes.length).toBeLessThanOrEqual(before + 2)
})

test('photos stand behind the lines of a text that had nothing to show, and those left over follow it', () => {
  studio().setInputSourceMode('video')
  studio().applyManualVideoScript({ scriptText: 'Trà sữa đồng giá 19 nghìn.\nMời bạn ghé quán.' })
  takeDroppedMedia(media('image', 'image', 'image'))
  const shown = studio().scenes.map(({ ttsSpokenText, mediaPath }) => [ttsSpokenText !== '', mediaPath])
  expect(shown).toEqual([
    [true, '/tu-lieu/image-0'],
    [true, '/tu-lieu/image-1'],
    [false, '/tu-lieu/image-2'],
  ])
  expect(studio().scenes.map((scene) => scene.displayHeadline !== '')).toEqual([true, true, false])
  studio().undo()
  expect(studio().scenes.some((scene) => scene.mediaPath)).toBe(false)
})
