/*
 * Renders films with ffmpeg and checks that cutting them into parts leaves no trace. Both tests
 * draw media into a shared temporary folder, build a job, and pass the plan from planFilm to
 * planParts; compileFilmPart then turns each part into an ffmpeg run of its own. The first test
 * compares frame hashes of lossless parts with those of a single run. The second encodes as usual
 * and measures how far the quality jumps at each seam.
 */
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import {
  compileFilmPart,
  compileLumetraTimelineJob,
  planFilm,
  planParts,
} from '../../src/render/compiler/compile.ts'
import type { CompiledFfmpegJob, TimelineRenderJob } from '../../src/render/job.ts'
import { resolveEffectiveNewsVisual, type Scene } from '../../src/shared/index.ts'
import { ffmpeg, makeClip, makeInput, makeJob, makeOverlay, makePhoto } from './material.ts'

let work: string
const file = (name: string) => join(work, name)

beforeAll(() => {
  work = mkdtempSync(join(tmpdir(), 'lumetra-parts-'))
})
afterAll(() => rmSync(work, { recursive: true, force: true }))

/** Runs a job without any loss, so that its frames can be compared. */
async function renderLossless({ args }: CompiledFfmpegJob, job: TimelineRenderJob): Promise<void> {
  // Each value is judged by the option before it, so '-crf', '20' would become '-crf', '0', which
  // makes x264 lossless. The quicker preset costs file size, not exactness.
  await ffmpeg(
    args.map((value, at) =>
      args[at - 1] === '-crf' ? '0' : args[at - 1] === '-preset' ? 'ultrafast' : value,
    ),
    job.workDir,
  )
}

/** A hash of each frame's brightness, and the time stamps. */
async function framesOf(path: string): Promise<{ hashes: string[]; times: number[] }> {
  const text = await ffmpeg(['-i', path, '-an', '-vf', 'extractplanes=y', '-f', 'framemd5', '-'])
  // Header lines of framemd5 start with '#', so the filter keeps the frame rows. In these, index 2
  // is the presentation time and the last field the hash.
  const rows = text
    .toString()
    .split('\n')
    .filter((line) => /^\d/.test(line))
    .map((line) => line.split(/,\s*/))
  return { hashes: rows.map((row) => row.at(-1)!), times: rows.map((row) => Number(row[2])) }
}

test('a film in parts has the same frames as one from a single run', async () => {
  const workDir = file('work')
  mkdirSync(workDir)
  const overlay = await makeOverlay(work, '1:1')
  const photo = await makePhoto(file('photo.png'), 1600, 900, ['0x2563EB', '0xF59E0B'])
  const clip = await makeClip(file('clip.mp4'), '640x360', 14)
  const look: Partial<Scene> = { phase: 'body' }
  // Lengths such as 1.37 s, which is 41.1 frames at 30 a second, force rounding; if parts rounded
  // differently from the whole, frames would shift.
  const scenes = await Promise.all(
    (
      [
        { mediaPath: photo, motionStyle: 'punch_in', estimatedDurationSec: 1.37 },
        {
          mediaPath: clip,
          inSec: 1.234,
          outSec: 12.5,
          motionStyle: 'horizontal_pan',
          estimatedDurationSec: 11.26,
        },
        { mediaPath: photo, motionStyle: 'split_horizontal_async', estimatedDurationSec: 0.83 },
        { mediaPath: clip, isSoundbite: true, inSec: 0.4, outSec: 2.511 },
        { mediaPath: photo, motionStyle: 'full_bleed_kenburns', estimatedDurationSec: 10.4 },
      ] as const
    ).map((scene) => makeInput({ ...look, ...scene }, overlay)),
  )
  const job = makeJob({
    scenes,
    workDir,
    aspectRatio: '1:1',
    outputPath: file('whole.mkv'),
    newsVisualConfig: resolveEffectiveNewsVisual('news_60giay', {
      bottomTickerEnabled: true,
      bottomTickerText: 'Tin',
    }),
  })
  const plan = planFilm(job)
  const parts = planParts(plan, 7)
  // Without several parts that skip something, the comparison below could pass without touching
  // that case.
  expect(parts.filter(({ skipped }) => skipped > 0).length).toBeGreaterThan(2)
  await renderLossless(compileLumetraTimelineJob(job), job)
  const together = { hashes: [] as string[], times: [] as number[] }
  for (const [at, part] of parts.entries()) {
    const path = file(`part${at}.mkv`)
    await renderLossless(compileFilmPart(plan, part, path), job)
    const { hashes, times } = await framesOf(path)
    // The stamps of each part must start at zero and rise by one: 0, 1, 2 and so on.
    expect(times).toEqual(times.map((_, frame) => frame))
    together.hashes.push(...hashes)
  }
  const whole = await framesOf(job.outputPath)
  // Collects the indexes of frames that differ, so a failure tells where. Missing frames at the
  // end count as different, but surplus ones go unnoticed here; the length check below catches
  // those.
  const different = whole.hashes.flatMap((hash, at) => (hash === together.hashes[at] ? [] : at))
  expect(different).toEqual([])
  expect(together.hashes).toHaveLength(whole.hashes.length)
})

/** How like each frame of a film is to that of another one, from 0 to 1. */
async function likenessOfFrames(film: string, original: string): Promise<number[]> {
  const filter = '[0][1]ssim=stats_file=-'
  const text = await ffmpeg(['-i', film, '-i', original, '-filter_complex', filter, '-f', 'null', '-'])
  return [...text.toString().matchAll(/All:([\d.]+)/g)].map(([, value]) => Number(value))
}

test('the picture is as sharp behind a seam as before it', async () => {
  const overlay = await makeOverlay(work, '1:1')
  const clip = await makeClip(file('long.mp4'), '640x640', 11)
  const soundbite = { mediaPath: clip, isSoundbite: true, outSec: 10.2 }
  const scenes = [await makeInput({ phase: 'body', ...soundbite }, overlay)]
  const job = makeJob({ scenes, aspectRatio: '1:1', outputPath: file('sharp.mkv') })
  const plan = planFilm(job)
  const parts: number[][] = []
  for (const [at, part] of planParts(plan, 3).entries()) {
    const [usual, lossless] = [file(`usual${at}.mkv`), file(`lossless${at}.mkv`)]
    await ffmpeg(compileFilmPart(plan, part, usual).args)
    await renderLossless(compileFilmPart(plan, part, lossless), job)
    parts.push(await likenessOfFrames(usual, lossless))
  }
  // 10.2 s at 30 frames a second are 306 frames, or 102 for each of three parts.
  expect(parts.map(({ length }) => length)).toEqual([102, 102, 102])
  // The slice shifts the index by one, so parts[at] is the part before: its last frame is compared
  // with the first of the next.
  const changes = parts.slice(1).map((part, at) => Math.abs(part[0]! - parts[at]!.at(-1)!))
  expect(Math.max(...changes)).toBeLessThan(0.003)
})
