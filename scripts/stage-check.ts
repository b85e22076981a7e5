import { mkdirSync, writeFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { parseArgs } from 'node:util'
import { getFfmpegPath, runChild } from '../src/host/index.ts'
import {
  type AspectRatioId,
  BROADCAST_XFADE_TRANSITIONS,
  BUILT_IN_TEMPLATES,
  resolveStageDimensions,
  type Scene,
} from '../src/shared/index.ts'
import { paintLandscape } from '../test/fakes/landscape.ts'
import { ffmpeg, makeScene } from '../test/render/material.ts'
import { drawFrame, openStageAndFilm } from './stage-and-film.ts'

/*
 * Measures how far the stage is from the MP4 at the same moments: the likeness of both pictures (SSIM) and how many
 * pixels their edges lie apart. First in the middle of every change between scenes, then within the scenes of every
 * template. Pairs beyond the limits are written to a folder, the stage on the left, and the script fails.
 *
 *   npm run stage-check -- [--out sheets] [--shape 9:16] [--template news_60giay]
 *     [--only changes|templates] [--all]
 */

const { values } = parseArgs({
  options: {
    out: { type: 'string', default: 'sheets' },
    shape: { type: 'string' },
    template: { type: 'string' },
    only: { type: 'string' },
    /** Writes the good pairs as well. */
    all: { type: 'boolean', default: false },
  },
})

const FPS = 30
const SCENE_SEC = 1.5
const LIKENESS = { scene: 0.95, change: 0.93 }
const APART_PX = 2
/** Shifts are looked for in squares of this size, up to so many pixels. */
const [BLOCK, REACH] = [64, 6]
const SHAPES = (['9:16', '16:9'] as const).filter((shape) => !values.shape || shape === values.shape)

const out = resolve(values.out)
mkdirSync(out, { recursive: true })
const both = await openStageAndFilm()
try {
  const photos = await Promise.all([
    makeLandscape('harbour', 1920, 1280),
    makeLandscape('valley', 1200, 1600),
    makeLandscape('coast', 1920, 1080),
  ])
  if (!values.template && values.only !== 'templates') {
    for (const shape of SHAPES) await checkChanges(shape, photos)
  }
  const templates = values.only === 'changes' ? [] : BUILT_IN_TEMPLATES
  for (const { id } of templates.filter((one) => !values.template || one.id === values.template)) {
    for (const shape of SHAPES) await checkTemplate(id, shape, photos)
  }
} finally {
  await both.close()
}

async function makeLandscape(name: string, width: number, height: number): Promise<string> {
  const path = join(both.folder, `${name}.png`)
  const raw = join(both.folder, `${name}.rgb`)
  writeFileSync(raw, paintLandscape(name, width, height))
  await ffmpeg(['-f', 'rawvideo', '-pix_fmt', 'rgb24', '-s', `${width}x${height}`, '-i', raw, path])
  return path
}

function makeScenes(photos: readonly string[], count: number): Scene[] {
  return Array.from({ length: count }, (_, index) =>
    makeScene({
      id: `scene-${index}`,
      index,
      phase: index === 0 ? 'hook' : 'body',
      mediaPath: photos[index % photos.length],
      displayHeadline: 'Mùa <hl>biển mây</hl> đẹp nhất mười năm ở Y Tý',
      ttsSpokenText: 'Từ bốn giờ sáng',
      estimatedDurationSec: SCENE_SEC,
      motionStyle: 'punch_in',
    }),
  )
}

async function checkChanges(aspectRatio: AspectRatioId, photos: readonly string[]): Promise<void> {
  const scenes = makeScenes(photos, BROADCAST_XFADE_TRANSITIONS.length + 1)
  const film = await both.open({ templateId: 'news_60giay', aspectRatio, scenes }, '1080p')
  for (const [index, change] of BROADCAST_XFADE_TRANSITIONS.entries()) {
    const frame = (index + 1) * SCENE_SEC * FPS + 4
    await compare(film, aspectRatio, `change ${change}`, scenes[index + 1]!.id, frame, LIKENESS.change)
  }
}

async function checkTemplate(templateId: string, aspectRatio: AspectRatioId, photos: readonly string[]) {
  const scenes = makeScenes(photos, 2).map((scene) => ({ ...scene, motionStyle: undefined as never }))
  const film = await both.open({ templateId, aspectRatio, scenes, hasTicker: true }, '1080p')
  for (const [index, { id }] of scenes.entries()) {
    const frame = (index * SCENE_SEC + 0.9) * FPS
    await compare(film, aspectRatio, `${templateId} ${index + 1}`, id, frame, LIKENESS.scene)
  }
}

async function compare(
  film: string,
  shape: AspectRatioId,
  name: string,
  sceneId: string,
  frame: number,
  limit: number,
): Promise<void> {
  const timeSec = frame / FPS
  const file = `${name} ${shape}`.replace(/\W+/g, '-')
  const stage = await both.drawStage(sceneId, timeSec, join(both.folder, 'stage.png'))
  const shown = await drawFrame(film, timeSec, join(both.folder, 'frame.png'))
  const likeness = await measureLikeness(stage, shown)
  const apartPx = measureShift(await readGrey(stage), await readGrey(shown), shape)
  const isGood = likeness >= limit && apartPx <= APART_PX
  console.log(`${isGood ? 'ok ' : 'BAD'} ${likeness.toFixed(3)} ${apartPx} px  ${shape} ${name}`)
  if (!isGood) process.exitCode = 1
  if (isGood && !values.all) return
  await ffmpeg(['-i', stage, '-i', shown, '-filter_complex', 'hstack', join(out, `check-${file}.png`)])
}

async function measureLikeness(one: string, other: string): Promise<number> {
  const filter = '[0]format=yuv420p[a];[1]format=yuv420p[b];[a][b]ssim'
  const args = ['-hide_banner', '-i', one, '-i', other, '-filter_complex', filter, '-f', 'null', '-']
  const { errorTail } = await runChild(getFfmpegPath(), args)
  return Number(/All:([\d.]+)/.exec(errorTail)?.[1])
}

function readGrey(path: string): Promise<Buffer> {
  return ffmpeg(['-i', path, '-f', 'rawvideo', '-pix_fmt', 'gray', '-'])
}

/** How far the edges of two pictures lie apart, in pixels: nearly all blocks with clear edges are at most so far. */
function measureShift(one: Buffer, other: Buffer, shape: AspectRatioId): number {
  const { width, height } = resolveStageDimensions(shape)
  const difference = (x: number, y: number, dx: number, dy: number) => {
    let sum = 0
    for (let row = y; row < y + BLOCK; row += 2) {
      const [from, to] = [row * width, (row + dy) * width + dx]
      for (let column = x; column < x + BLOCK; column += 2) {
        sum += Math.abs(one[from + column]! - other[to + column]!)
      }
    }
    return sum / (BLOCK / 2) ** 2
  }
  const shifts: number[] = []
  for (let y = REACH; y + BLOCK + REACH < height; y += BLOCK) {
    for (let x = REACH; x + BLOCK + REACH < width; x += BLOCK) {
      let best = { apart: 0, value: difference(x, y, 0, 0) }
      let clearest = Number.POSITIVE_INFINITY
      for (let dy = -REACH; dy <= REACH; dy += 1) {
        for (let dx = -REACH; dx <= REACH; dx += 1) {
          const value = difference(x, y, dx, dy)
          if (value < best.value) best = { apart: Math.max(Math.abs(dx), Math.abs(dy)), value }
          if (Math.max(Math.abs(dx), Math.abs(dy)) === REACH) clearest = Math.min(clearest, value)
        }
      }
      // Without edges in both directions a block looks the same wherever it lies.
      if (clearest > best.value + 3) shifts.push(best.apart)
    }
  }
  return shifts.sort((a, b) => a - b)[Math.floor(shifts.length * 0.95)] ?? 0
}
