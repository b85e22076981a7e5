import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { DelogoRect } from '../src/shared/index.ts'
import { ffmpeg, makeInput, makeJob, makeScene, renderOneFrameOfEach } from './render/material.ts'
import { openStudioForEachTest } from './studio-page.ts'

/** What is drawn on the stage is what the film blurs. */

const [WIDTH, HEIGHT] = [1080, 1920]
let page: Page
let folder: string
let photo: string

beforeAll(async () => {
  folder = mkdtempSync(join(tmpdir(), 'lumetra-blur-'))
  photo = join(folder, 'strokes.png')
  // As thick as those of large letters, which are the hardest to hide.
  const strokes = `color=black:s=${WIDTH}x${HEIGHT},format=gray,geq='if(mod(floor(X/40),2),220,40)'`
  await ffmpeg(['-f', 'lavfi', '-i', strokes, '-frames:v', '1', photo])
})
afterAll(() => rmSync(folder, { recursive: true }))
openStudioForEachTest({ width: 1480, height: 1378 }, (opened) => {
  page = opened
})

const studio = <Answer = unknown>(expression: string) =>
  page.evaluate<Answer>(`studio.getState().${expression}`)

/** Drags across the stage; places are fractions of it. */
async function drag(from: [number, number], to: [number, number]): Promise<void> {
  const stage = (await page.locator('.stage').boundingBox())!
  const at = ([x, y]: [number, number]) => [stage.x + stage.width * x, stage.y + stage.height * y] as const
  await page.mouse.move(...at(from))
  await page.mouse.down()
  await page.mouse.move(...at([(from[0] + to[0]) / 2, (from[1] + to[1]) / 2]))
  await page.mouse.move(...at(to))
  await page.mouse.up()
}

/** One frame of each of two scenes, in grey. */
async function film(projectDelogoRegions: DelogoRect[]): Promise<Buffer[]> {
  const overlay = join(folder, 'overlay.png')
  const nothing = `color=c=black@0.0:s=${WIDTH}x${HEIGHT},format=rgba`
  await ffmpeg(['-f', 'lavfi', '-i', nothing, '-frames:v', '1', overlay])
  const scene = { mediaPath: photo, motionStyle: 'static_clean' as const }
  const scenes = [
    await makeInput({ ...scene, phase: 'body' }, overlay),
    await makeInput({ ...scene, phase: 'body' }, overlay),
  ]
  const job = makeJob({ scenes, outputPath: join(folder, 'film.mp4'), workDir: folder, projectDelogoRegions })
  const frames = await renderOneFrameOfEach(job, 5, ['-f', 'rawvideo', '-pix_fmt', 'gray', 'pipe:1'])
  return [0, 1].map((place) => frames.subarray(place * WIDTH * HEIGHT, (place + 1) * WIDTH * HEIGHT))
}

/** How much neighbouring pixels of a part differ on average. */
function detail(frame: Buffer, left: number, top: number, right: number, bottom: number): number {
  let sum = 0
  for (let y = top; y < bottom; y += 1)
    for (let x = left; x < right; x += 1) sum += Math.abs(frame[y * WIDTH + x]! - frame[y * WIDTH + x + 1]!)
  return sum / ((right - left) * (bottom - top))
}

test('a box drawn for the whole video is blurred in every scene of the film, and nothing else is', async () => {
  await studio('setInputSourceMode("video")')
  const scenes = ['s1', 's2'].map((id) => makeScene({ id, mediaPath: photo }))
  await page.evaluate(
    `studio.setState(${JSON.stringify({ scenes, selectedSceneId: 's1', isDemoProject: false })})`,
  )
  const tab = await studio('activeInspectorTab')
  const tool = page.getByRole('button', { name: /^Làm mờ chữ cũ/ })
  await tool.click()
  await page.getByRole('radio', { name: 'Toàn video' }).click()

  await drag([0.5, 0.5], [0.53, 0.9])
  expect([await studio('projectDelogoRegions'), await studio('stageToolMode')]).toEqual([[], 'delogo'])
  await drag([0.9, 0.85], [0.1, 0.75])
  const boxes = await studio<DelogoRect[]>('projectDelogoRegions')
  expect(boxes).toHaveLength(1)
  const wanted = { x: 0.1, y: 0.75, w: 0.8, h: 0.1 }
  for (const [side, value] of Object.entries(wanted))
    expect(Math.abs(boxes[0]![side as keyof typeof wanted] - value)).toBeLessThanOrEqual(0.002)
  expect([
    await studio('stageToolMode'),
    await studio('selectedStageTarget'),
    await studio('activeInspectorTab'),
  ]).toEqual(['preview', null, tab])

  const [plain, blurred] = [await film([]), await film(boxes)]
  for (const [place, frame] of blurred.entries()) {
    expect(detail(plain[place]!, 120, 1452, 960, 1620)).toBeGreaterThan(3)
    expect(detail(frame, 120, 1452, 960, 1620)).toBeLessThan(0.3)
    // The rest is the same to the pixel.
    for (const [left, top, right, bottom] of [
      [0, 0, 1079, 1436],
      [0, 1636, 1079, 1920],
      [0, 1436, 104, 1636],
      [976, 1436, 1079, 1636],
    ] as const)
      expect(detail(frame, left, top, right, bottom)).toBe(detail(plain[place]!, left, top, right, bottom))
  }
})
