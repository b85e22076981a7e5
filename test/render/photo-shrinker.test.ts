/*
 * Checks PhotoShrinker with one oversized photo that carries a turn in its metadata and one of
 * ordinary size. ffmpeg draws both, makeInput measures them, and planFilm supplies the plan that
 * the shrinker works from. No film is rendered; the shrunk file itself is read back.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import { planFilm } from '../../src/render/compiler/compile.ts'
import { PhotoShrinker } from '../../src/render/runner/photo-shrinker.ts'
import { ffmpeg, makeInput, makeJob } from './material.ts'

const folder = mkdtempSync(join(tmpdir(), 'lumetra-photos-'))
afterAll(() => rmSync(folder, { recursive: true }))

test('a large photo is made smaller and stays upright; a usual one is left alone', async () => {
  const file = (name: string) => join(folder, name)
  // Its upper half is white as it is stored, its right half once it is turned.
  const halves = 'color=black:s=6000x4000,drawbox=w=6000:h=2000:t=fill:color=white'
  await ffmpeg(['-f', 'lavfi', '-i', halves, '-frames:v', '1', file('stored.jpg')])
  await ffmpeg(['-f', 'lavfi', '-i', 'color=white:s=1920x1080', '-frames:v', '1', file('usual.jpg')])
  const turned = Buffer.from(
    'ffe100224578696600004d4d002a000000080001011200030000000100060000000000000000',
    'hex',
  )
  const stored = readFileSync(file('stored.jpg'))
  // A JPEG opens with a two-byte start marker, so the extra segment goes right behind it. The
  // pixels stay as stored.
  writeFileSync(file('large.jpg'), Buffer.concat([stored.subarray(0, 2), turned, stored.subarray(2)]))

  const scene = { mediaPath: file('large.jpg'), secondaryMediaPath: file('usual.jpg') }
  const input = await makeInput(scene, '')
  // The measured sides are already swapped: stored as 6000x4000, seen as 4000x6000.
  expect(input).toMatchObject({ primaryWidth: 4000, primaryHeight: 6000 })
  const plan = planFilm(makeJob({ scenes: [input], outputPath: '', workDir: folder }))
  const shrunk = await new PhotoShrinker(plan, folder).shrink(input, new AbortController().signal)
  // Both sides shrink by the same factor, 0.4, which keeps the 2:3 shape.
  expect(shrunk).toMatchObject({ primaryWidth: 1600, primaryHeight: 2400 })
  expect(shrunk.scene.secondaryMediaPath).toBe(scene.secondaryMediaPath)
  const shown = [
    '-i',
    shrunk.scene.mediaPath!,
    '-vf',
    'scale=2:2:flags=area,format=gray',
    '-f',
    'rawvideo',
    '-',
  ]
  // Four averaged pixels, row by row: dark left, white right in both rows. Had the turn been lost,
  // the result would be true, true, false, false.
  expect([...(await ffmpeg(shown))].map((grey) => grey > 128)).toEqual([false, true, false, true])
})
