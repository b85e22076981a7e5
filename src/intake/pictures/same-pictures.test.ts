/*
 * Checks picture fingerprints and the search for copies that rests on them, from plain arithmetic
 * up to real files. The first tests compute fingerprints from 32 × 32 pixels in memory or override
 * single fields, so that limits can be met exactly. The later ones save drawn pictures in one
 * temporary folder and read them back through ffmpeg. Saving under a name already used overwrites
 * the file, so an asset describes its file only until the next save of that name.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test, vi } from 'vitest'
import { drawPhoto } from '../../../test/fakes/news-media.ts'
import { getFfmpegPath, probeMediaFile, runChild } from '../../host/index.ts'
import type { MediaAsset } from '../../shared/index.ts'
import {
  areFingerprintsVisuallyDuplicate,
  deduplicateMediaAssets,
  getAssetResolutionScore,
  probeAndAcceptUniqueImage,
} from './duplicate-pictures.ts'
import {
  computeColorHistogramSimilarity,
  computeImageFingerprint,
  fingerprintOfPixels,
  hammingDistance64,
  type ImageFingerprint,
  isLikelyDocumentOrClipart,
} from './image-fingerprint.ts'

vi.setConfig({ testTimeout: 60_000 })
/**
 * With a "%" in the path, ffmpeg would look for a numbered series of pictures unless its arguments
 * turn patterns off, so the pictures read from here exercise that too.
 */
const folder = mkdtempSync(join(tmpdir(), 'lumetra-50% ảnh-'))
afterAll(() => rmSync(folder, { recursive: true }))

const ALL = 2n ** 64n - 1n
/** 32 × 32 pixels, each made from its row and column. */
const pixels = (color: (row: number, column: number) => [number, number, number]) =>
  fingerprintOfPixels(
    Uint8Array.from({ length: 1024 }, (_, pixel) => pixel).reduce((bytes, _, pixel) => {
      // The position comes from the index, not from the element: the elements are bytes and wrap
      // around after 255.
      bytes.set(color(pixel >> 5, pixel & 31), pixel * 3)
      return bytes
    }, new Uint8Array(3072)),
  )
const grey = (light: number): [number, number, number] => [light, light, light]

test('a fingerprint tells light, colour and paper', () => {
  // Equal neighbours set no bit, since a cell must be strictly brighter than the one to its right.
  const flat = pixels(() => grey(120))
  expect(flat).toMatchObject({
    fullHash: 0n,
    center16x9Hash: 0n,
    centerCropHash: 0n,
    stdDev: 0,
    meanChroma: 0,
  })
  // Light falls from 255 to 7 from left to right, so in all three windows each cell is brighter
  // than its right neighbour and all 64 bits are set.
  const darkening = pixels((_, column) => grey(255 - 8 * column))
  expect([darkening.fullHash, darkening.center16x9Hash, darkening.centerCropHash]).toEqual([ALL, ALL, ALL])
  // Only the uppermost of the eight bands, four rows high, has a brighter left edge: columns 0 to 2.
  expect(pixels((row, column) => grey(row < 4 && column < 3 ? 200 : 100)).fullHash).toBe(1n)

  // The ink covers 8 rows of 24 columns, 192 of 1024 pixels, which leaves 0.8125 white. Ink of 65
  // and a darkest paper channel of 230 lie exactly on their limits, and no ink reaches the
  // outermost pixels.
  const page = pixels((row, column) =>
    row % 4 === 2 && column > 3 && column < 28 ? grey(65) : [230, 255, 240],
  )
  expect(page).toMatchObject({ whiteRatio: 1 - (8 * 24) / 1024, borderWhiteRatio: 1, bimodalPaperRatio: 1 })
  // The coloured quarter has a chroma of 255 - 31 = 224. Its green 31 still falls into the first
  // share of green, together with the black, while its blue 32 already falls into the second share
  // of blue.
  const red = pixels((row) => (row < 8 ? [255, 31, 32] : [0, 0, 0]))
  expect(red.meanChroma).toBe(224 / 4)
  expect([0, 7, 8, 15, 16, 17].map((bin) => red.colorHist[bin])).toEqual([0.75, 0.25, 1, 0, 0.75, 0.25])
})

/**
 * Grey 90 is neither paper nor ink and has no chroma, so only the fields given can make it a
 * document.
 */
const fingerprint = (fields: Partial<ImageFingerprint>): ImageFingerprint => ({
  ...pixels(() => grey(90)),
  ...fields,
})

test('documents and clip art are told from photos', () => {
  // The values sit on the limits or just beside them: 0.44 white passes with a chroma of 16, while
  // 0.59 with 17 misses both the rule for white alone and the one for pale colours.
  const cases: [white: number, border: number, chroma: number, paper: number, isDocument: boolean][] = [
    [0.6, 0, 200, 0, true],
    [0.59, 0, 17, 0, false],
    [0.44, 0, 16, 0, true],
    [0.4, 0, 20, 0.76, true],
    [0.39, 0, 20, 0.76, false],
    [0.22, 0.72, 12, 0, true],
    [0.22, 0.72, 13, 0, false],
    [0.34, 0.78, 22, 0, true],
    [0.34, 0.77, 22, 0, false],
  ]
  for (const [whiteRatio, borderWhiteRatio, meanChroma, bimodalPaperRatio, isDocument] of cases) {
    const fields = { whiteRatio, borderWhiteRatio, meanChroma, bimodalPaperRatio }
    expect(isLikelyDocumentOrClipart(fingerprint(fields)), JSON.stringify(fields)).toBe(isDocument)
  }
})

test('near copies differ in few comparisons, or in a few more with the same colours', () => {
  const bits = (count: number) => 2n ** BigInt(count) - 1n
  // Each channel has its pixels in two shares, so compared with histogram(1) it has exactly
  // "common" in common; three channels divided by 3 give that number again.
  const histogram = (common: number) =>
    Array.from({ length: 24 }, (_, bin) => (bin % 8 === 0 ? common : bin % 8 === 1 ? 1 - common : 0))
  const first = fingerprint({ colorHist: histogram(1) })
  const second = (distance: number, similarity: number) => {
    // The first picture's hashes are 0, so setting the lowest bits makes the full hashes differ by
    // exactly this distance. The centre hashes differ in all 64 bits and can't be what makes the
    // two alike.
    const hash = bits(distance)
    return fingerprint({
      fullHash: hash,
      center16x9Hash: ALL,
      centerCropHash: ALL,
      colorHist: histogram(similarity),
    })
  }
  const cases: [distance: number, similarity: number, isSame: boolean][] = [
    [12, 0, true],
    [15, 0.87, true],
    [15, 0.86, false],
    [18, 0.9, true],
    [19, 1, false],
  ]
  for (const [distance, similarity, isSame] of cases)
    expect(areFingerprintsVisuallyDuplicate(first, second(distance, similarity)), `${distance}`).toBe(isSame)
  expect(hammingDistance64(ALL, 1n << 40n)).toBe(63)
  expect(
    [histogram(1).slice(1), undefined].map((one) => computeColorHistogramSimilarity(one, histogram(1))),
  ).toEqual([0, 0])
})

async function save(name: string, bytes: Promise<Buffer> | Buffer): Promise<MediaAsset> {
  const path = join(folder, name)
  writeFileSync(path, await bytes)
  // A broken file can't be probed; the made-up size still lets it into the list as an asset.
  const info = await probeMediaFile(path).catch(() => ({ path, width: 900, height: 600, sizeBytes: 9 }))
  return { ...info, kind: 'image', id: name, createdAt: 0 } as MediaAsset
}

/** A picture of one colour. */
const plain = async (color: string) => {
  const source = ['-f', 'lavfi', '-i', `color=${color}:s=800x600`, '-frames:v', '1']
  return (await runChild(getFfmpegPath(), [...source, '-c:v', 'png', '-f', 'image2pipe', '-'])).stdout
}

test('of the copies of a photo the largest stays, at the place of the first', async () => {
  const small = await save('Nhỏ.jpg', drawPhoto('cầu', '640x360'))
  const large = await save('lớn.webp', drawPhoto('cầu', '1280x720', '.webp'))
  const other = await save('khác.jpg', drawPhoto('phà', '1280x720'))
  const flat = await save('phẳng.png', plain('teal'))
  const broken = await save('hỏng.jpg', Buffer.from('not a picture'))
  const video = { ...other, kind: 'video' as const, id: 'video' }
  const again = { ...small, id: 'again', path: small.path.toUpperCase() }
  // The upper-case path stands for the same file as the small picture, and the broken picture
  // comes twice under one path.
  const list = [video, small, flat, other, again, large, broken, { ...broken, id: 'broken again' }]
  const result = await deduplicateMediaAssets(list)
  // The large copy takes the small one's place, ahead of the other photo. The flat picture is
  // dropped without a winner, the broken one stays once, and the video stays although it shares
  // its path with a picture.
  expect(result.uniqueAssets.map(({ id }) => id)).toEqual(['video', large.id, other.id, broken.id])
  const winnerOf = ({ path }: MediaAsset) => result.duplicatePathToWinner.get(path.toLowerCase())?.id
  expect([small, again, large, flat].map(winnerOf)).toEqual([large.id, large.id, large.id, undefined])
  expect(await deduplicateMediaAssets([])).toMatchObject({ uniqueAssets: [] })

  const score = (width: number, sizeBytes: number) =>
    getAssetResolutionScore({ ...small, width, height: 9, sizeBytes })
  // One byte more decides between equal sizes in pixels, but no number of bytes outweighs one more
  // column.
  expect(score(100, 2048)).toBeGreaterThan(score(100, 2047))
  expect(score(101, 0)).toBeGreaterThan(score(100, 1e12))
})

test('a new picture is accepted when it is large, a photo, and not held yet', async () => {
  // All calls below share this list, and an accepted picture's fingerprint enters it, so their
  // order matters.
  const held: ImageFingerprint[] = []
  const accept = async (name: string, bytes: Promise<Buffer> | Buffer, ...limits: number[]) =>
    (await probeAndAcceptUniqueImage((await save(name, bytes)).path, held, ...limits))?.id ?? null
  const first = await accept('mới.jpg', drawPhoto('chợ', '1280x720'))
  expect(first).toMatch(/^web-\d+-[a-z0-9]{5}$/)
  expect(await accept('lại.jpg', drawPhoto('chợ', '900x506'))).toBeNull()
  expect(await accept('rộng.jpg', drawPhoto('a', '1920x600'))).toBeNull()
  expect(await accept('đứng.jpg', drawPhoto('b', '700x1000'))).toBeNull()
  // The same picture passes once the limits are lower. Had its refusal left a fingerprint in the
  // list, it would now count as a copy of itself.
  expect(await accept('đứng.jpg', drawPhoto('b', '700x1000'), 680, 360)).not.toBeNull()
  expect(await accept('phẳng.png', plain('teal'))).toBeNull()
  expect(await accept('hỏng.jpg', Buffer.from('not a picture'))).toBeNull()
  expect(held).toHaveLength(2)
})

test('a fingerprint is remembered until the file changes', async () => {
  const { path } = await save('đổi.jpg', drawPhoto('một'))
  const first = await computeImageFingerprint(path)
  // The very same object must come back; a second decoding would make an equal but different one.
  expect(await computeImageFingerprint(path)).toBe(first)
  // The path stays the same, but the key is built from the file's identity, time of change and
  // size, so the new content is decoded afresh.
  await save('đổi.jpg', drawPhoto('hai'))
  expect((await computeImageFingerprint(path))?.fullHash).not.toBe(first?.fullHash)
  // Neither an empty path nor a folder is a file to decode.
  expect([await computeImageFingerprint(''), await computeImageFingerprint(folder)]).toEqual([null, null])
})
