/*
 * Checks what can be told about a picture before it is decoded, first from its address and then
 * from its first bytes. Long address lists are filtered down to the wrongly judged ones, which
 * must be none, so a failure prints the culprits. The tests share no state and touch no files, so
 * they can run in any order.
 */
import { expect, test } from 'vitest'
import { isWrittenText } from '../../host/index.ts'
import { getImageFormatFromMagicBytes } from '../files/file-signatures.ts'
import {
  canonicalizeEditorialImageKey,
  isBannerStampedOgDomain,
  isCleanEditorialImageUrl,
  isTinyThumbnailOrAvatarUrl,
} from './picture-addresses.ts'

test('refuses pictures that are no photos of an article', () => {
  const refused = [
    '',
    ' data:image/png;base64,AAAA',
    '/logo/a.jpg',
    '/anh/logos/a.jpg',
    '/logos-archive/a.jpg',
    'site-logo.png',
    '/favicon-32.png',
    '/a/1x1.gif',
    '/placeholder.jpg',
    '/a/no-image.png',
    '/a/default_thumb.png',
    '/bao-cao.pdf?trang=1',
    '/hinh.svg?v=2',
    '/anh/ggr2-nut-theo-doi.png',
    'https://pixel.example.com/a.jpg',
    'https://a.example/pixel.gif?id=1',
    'https://a.example/bo-cong-thuong.png',
    'https://a.example/anh/shutterstock_12345.jpg',
    'https://media.canva.com/a.jpg',
    'https://static.vnexpress.net/a.jpg',
    'https://www.bing.com/th?id=1',
  ]
  // Near misses of the refusal rules: "pixel" and "bo-cong-thuong" count only as the whole file
  // name, canva.com only as a host, and the "1x1" inside 801x1200 is ruled out by the digits
  // around it.
  const kept = [
    '/2026/anh-bien.jpg',
    'https://a.example/google-pixel-10-ra-mat.jpg',
    'https://a.example/bo-truong-bo-cong-thuong-tra-loi.jpg',
    'https://a.example/lay-phieu-tin-nhiem.jpg',
    'https://a.example/canvas.community/ve-tranh.jpg',
    'https://a.example/cau-801x1200.jpg',
    'https://static-images.vnncdn.net/a.jpg',
    'https://statictuoitre.mediacdn.vn/a.jpg',
  ]
  expect(refused.filter(isCleanEditorialImageUrl)).toEqual([])
  expect(kept.filter((address) => !isCleanEditorialImageUrl(address))).toEqual([])
})

test('reads small sizes and stamped portals out of addresses', () => {
  const small = ['', '/zoom/300_200/a.jpg', '/zoom/320_179/a.jpg', '/a.jpg?w=239', '/a.jpg?x=1&w=1&h=5']
  // 320 × 180 and w=240 are the first sizes that no longer count as small. A width of 0 announces
  // nothing, and "100px" doesn't match because the digits must end the parameter.
  const large = ['/zoom/320_180/a.jpg', '/a.jpg?w=240', '/a.jpg?w=0', '/a.jpg?w=100px', '/a.jpg']
  expect(small.filter((address) => !isTinyThumbnailOrAvatarUrl(address))).toEqual([])
  expect(large.filter(isTinyThumbnailOrAvatarUrl)).toEqual([])
  expect(
    ['https://m.kenh14.vn/a.jpg', 'kenh14.vn', 'xkenh14.vn', 'https://'].map(isBannerStampedOgDomain),
  ).toEqual([true, true, false, false])
})

test('sizes and crops of one picture share a key, different pictures do not', () => {
  // The first group comes down to "a.example|cau-1": folders, query, crop numbers and one or two
  // endings fall away. In the second the last segment has no picture ending, so the query stays,
  // without w and q. The third can't be parsed as URLs and is only trimmed and lower-cased.
  const same = [
    [
      'https://A.example/zoom/680_420/cau-1.jpg',
      'https://a.example/cau-1.jpg?w=680&s=x',
      'https://a.example/thumb_x/500x300/2026/Cau-1.jpg.webp',
      'https://a.example/w1200/cau-1-12-0-512-800-crop-17123.jpg',
      'https://a.example/cau-1-crop-17123.png',
    ],
    [
      'https://a.example/_next/image?url=%2F1.jpg&w=640&q=75',
      'https://a.example/_next/image?url=%2F1.jpg&w=1920',
    ],
    ['/Anh/1.jpg', ' /anh/1.JPG '],
  ]
  const others = [
    'https://b.example/cau-1.jpg',
    'https://a.example/cau-2.jpg',
    'https://a.example/_next/image?url=%2F2.jpg&w=640&q=75',
    'https://a.example/photo.ashx?id=7',
    'https://a.example/photo.ashx?id=8',
  ]
  const keys = same.map((addresses) => new Set(addresses.map(canonicalizeEditorialImageKey)))
  expect(keys.map((group) => group.size)).toEqual([1, 1, 1])
  // One key from each of the three groups and five others must make eight different keys.
  const all = [...keys.flatMap((group) => [...group]), ...others.map(canonicalizeEditorialImageKey)]
  expect(new Set(all).size).toBe(same.length + others.length)
})

test('knows formats by their first bytes', () => {
  // Latin-1 turns each character into one byte, so "\xff" is the byte 255; zeros fill up to 16
  // bytes.
  const of = (start: string) => Buffer.from(start.padEnd(16, '\0'), 'latin1')
  const cases: [start: string, ending: string | undefined][] = [
    ['\xff\xd8\xff\xe0', '.jpg'],
    ['\x89PNG\r\n', '.png'],
    ['RIFF\x10\0\0\0WEBP', '.webp'],
    ['RIFF\x10\0\0\0WAVE', undefined],
    ['\0\0\0\x1cftypAVIF', '.avif'],
    ['\0\0\0\x1cftypmif1', '.avif'],
    ['\0\0\0\x1cftypisom', undefined],
    ['GIF89a', '.gif'],
  ]
  for (const [start, ending] of cases) expect(getImageFormatFromMagicBytes(of(start)), start).toBe(ending)
  expect(getImageFormatFromMagicBytes(of('\xff\xd8\xff').subarray(0, 11))).toBeUndefined()
  expect(
    ['#EXTM3U\n#EXT-X-VERSION:3', 'ffconcat version 1.0', '\ufeff<svg>'].map((text) =>
      isWrittenText(Buffer.from(text)),
    ),
  ).toEqual([true, true, true])
  expect(isWrittenText(of('BM6\x10\0'))).toBe(false)
})
