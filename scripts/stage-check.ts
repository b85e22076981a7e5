import { mkdirSync, writeFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { parseArgs } from 'node:util'
import { getBundledFontPaths, getFfmpegPath, runChild } from '../src/host/index.ts'
import {
  type AspectRatioId,
  BROADCAST_XFADE_TRANSITIONS,
  BUILT_IN_TEMPLATES,
  resolveStageLayoutMetrics,
  type Scene,
  VIDEO_ASPECT_RATIO_ORDER,
} from '../src/shared/index.ts'
import { paintLandscape } from '../test/fakes/landscape.ts'
import { ffmpeg, makeClip, makeScene } from '../test/render/material.ts'
import { drawFrame, hearFilm, openStageAndFilm } from './stage-and-film.ts'

/*
 * Measures how far the stage is from the MP4 at the same moments: the likeness of both pictures (SSIM) and how many
 * pixels their edges lie apart. First how loud both are, then a test card with blur boxes and subtitles in another font
 * for each shape, the middle of every change between scenes, and the scenes of every template. Pairs beyond the limits
 * are written to a folder, the stage on the left, and the script fails.
 *
 *   npm run stage-check -- [--out sheets] [--shape 9:16] [--template news_60giay]
 *     [--only sound|cards|changes|templates] [--all]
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
const APART_DB = 0.5
/** Shifts are looked for in squares of this size, up to so many pixels. */
const [BLOCK, REACH] = [64, 6]
const SHAPES = VIDEO_ASPECT_RATIO_ORDER.filter((shape) => !values.shape || shape === values.shape)
const FONTS = ['Be Vietnam Pro', 'Inter', 'Lexend', 'Nunito', 'Roboto']
const includes = (part: string) =>
  values.only ? values.only === part : !values.template || part === 'templates'

const out = resolve(values.out)
mkdirSync(out, { recursive: true })
const both = await openStageAndFilm()
try {
  const photos = await Promise.all([
    makeLandscape('harbour', 1920, 1280),
    makeLandscape('valley', 1200, 1600),
    makeLandscape('coast', 1920, 1080),
  ])
  if (includes('sound')) await checkSound(photos[0]!)
  if (includes('cards')) for (const shape of SHAPES) await checkCard(shape)
  if (includes('changes')) for (const shape of SHAPES) await checkChanges(shape, photos)
  const templates = includes('templates') ? BUILT_IN_TEMPLATES : []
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

/** A voice, a clip and music, of which the last two have one channel only. */
async function checkSound(photo: string): Promise<void> {
  const [voice, music, clip] = ['voice.wav', 'music.wav', 'clip.mp4'].map((name) => join(both.folder, name))
  const tone = (hz: number) => ['-f', 'lavfi', '-i', `sine=f=${hz}:r=48000:d=8`]
  await ffmpeg([...tone(300), '-af', 'volume=3,pan=stereo|c0=c0|c1=c0', voice!])
  await ffmpeg([...tone(500), music!])
  await makeClip(clip!, '640x360', 8, 900)
  const scene = { estimatedDurationSec: 3, phase: 'body' } as const
  const sounds: [string, Partial<Scene>][] = [
    ['voice over music', { mediaPath: photo, audioWavPath: voice }],
    ['clip alone', { mediaPath: clip, bgVideoVolumePercent: 100 }],
    ['clip under voice and music', { mediaPath: clip, audioWavPath: voice, bgVideoVolumePercent: 60 }],
  ]
  const scenes = sounds.map(([id, fields], index) => makeScene({ ...scene, ...fields, id, index }))
  const project = { templateId: 'news_60giay', aspectRatio: '9:16', scenes, musicPath: music } as const
  const film = await both.open(project, '720p')
  for (const [index, { id }] of scenes.entries()) {
    const levels = [await both.hearStage(id, index * 3), await hearFilm(film, index * 3)] as const
    const isGood = Math.abs(levels[0] - levels[1]) <= APART_DB
    console.log(
      `${isGood ? 'ok ' : 'BAD'} ${levels.map((level) => level.toFixed(1)).join(' and ')} dB  ${id}`,
    )
    if (!isGood) process.exitCode = 1
  }
}

/** A grid with letters, in the second scene under blur boxes, with subtitles in one font for each shape. */
async function checkCard(aspectRatio: AspectRatioId): Promise<void> {
  const card = join(both.folder, 'card.png')
  const words = `drawtext=fontfile='${getBundledFontPaths().Roboto}':text='0912 345 678':fontsize=90:fontcolor=yellow`
  const rows = [0.15, 0.35, 0.55].map((y) => `${words}:x=(w-text_w)/2:y=h*${y}`)
  const grid = 'color=0x26547C:s=1920x1280,drawgrid=w=80:h=80:t=4:c=white'
  await ffmpeg(['-f', 'lavfi', '-i', [grid, ...rows].join(','), '-frames:v', '1', card])
  const fields = { mediaPath: card, phase: 'body', estimatedDurationSec: SCENE_SEC } as const
  const voiced = { ...fields, ttsSpokenText: 'Từ bốn giờ sáng', motionStyle: 'static_clean' } as const
  const box = (id: string, y: number) => ({ id, x: 0.2, y, w: 0.6, h: 0.1 })
  const scenes = [
    makeScene({ ...voiced, id: 'card' }),
    makeScene({
      ...voiced,
      id: 'boxes',
      delogoRegions: [box('own', 0.14)],
      stageDelogoRegions: [box('stage', 0.45)],
    }),
  ]
  const fontFamily = FONTS[VIDEO_ASPECT_RATIO_ORDER.indexOf(aspectRatio)]!
  const subtitleConfig = { fontFamily, mode: 'broadcast_box', bgBoxOpacity: 80 } as const
  const film = await both.open({ templateId: 'news_dantri', aspectRatio, scenes, subtitleConfig }, '1080p')
  for (const [index, { id }] of scenes.entries()) {
    const frame = (index * SCENE_SEC + 0.9) * FPS
    await compare(film, aspectRatio, `${id}, ${fontFamily}`, id, frame, LIKENESS.scene)
  }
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
  const { width, ticker } = resolveStageLayoutMetrics(shape)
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
  // Older ffmpegs put each letter of the ticker on a whole pixel, which makes its text 1 % narrower.
  for (let y = REACH; y + BLOCK + REACH < ticker.lineY; y += BLOCK) {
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
