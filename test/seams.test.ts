import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { getFfprobePath, runChild } from '../src/host/index.ts'
import { startRender } from '../src/render/index.ts'
import type { HardwareInfo } from '../src/shared/index.ts'
import { pageServer } from './page-address.ts'
import { launchPageBrowser } from './page-browser.ts'
import { ffmpeg, makeScene } from './render/material.ts'

/** A finished film, joined from parts, as players show it. */

const SECONDS = 17
/** As many stripes as the number of a frame has digits; from one frame to the next a single one changes. */
const STRIPES = 9

let folder: string
beforeAll(() => {
  folder = mkdtempSync(join(tmpdir(), 'lumetra-seams-'))
})
afterAll(() => rmSync(folder, { recursive: true }))

/** The frames with which the parts begin: encoders put no other key frames so close to each other. */
async function findSeams(film: string): Promise<number[]> {
  const keys = ['-skip_frame', 'nokey', '-show_entries', 'frame=pts_time', '-of', 'csv=p=0']
  const { stdout } = await runChild(getFfprobePath(), ['-v', 'error', '-select_streams', 'v', ...keys, film])
  const times = stdout.toString().match(/^[\d.]+/gm) ?? []
  return times.map((time) => Math.round(Number(time) * 30)).filter((frame) => frame > 0)
}

/** The number that the stripes of a frame show; `row` has the brightness across the whole clip. */
function readNumber(row: readonly number[]): number {
  let number = 0
  let digit = 0
  for (let stripe = STRIPES - 1; stripe >= 0; stripe -= 1) {
    const isLight = row[Math.round(((stripe + 0.5) * row.length) / STRIPES)]! > 128
    if (isLight) digit = 1 - digit
    number = number * 2 + digit
  }
  return number
}

test('a browser that jumps to the frames around a seam shows these frames', async () => {
  const digit = `floor(N/pow(2\\,floor(X*${STRIPES}/W)))`
  const next = `floor(N/pow(2\\,floor(X*${STRIPES}/W)+1))`
  const picture = `color=s=360x360:r=30:d=${SECONDS},format=gray,geq=lum=60+130*mod(${digit}+${next}\\,2)`
  const clip = join(folder, 'numbered.mp4')
  await ffmpeg(['-f', 'lavfi', '-i', picture, '-pix_fmt', 'yuv420p', '-preset', 'ultrafast', clip])
  const render = startRender({
    synthesizeScenesBatch: () => Promise.reject(),
    detectHardwareEncoders: async () => ({ bestEncoder: 'libx264' }) as HardwareInfo,
  })
  const { outputPath, errorMessage } = await render.exportStudioProject({
    outputDir: folder,
    aspectRatio: '1:1',
    exportQuality: '720p',
    bgmId: 'none',
    scenes: [
      makeScene({
        phase: 'body',
        displayHeadline: '',
        mediaPath: clip,
        isSoundbite: true,
        outSec: SECONDS,
        motionStyle: 'static_clean',
      }),
    ],
  })
  if (!outputPath) throw new Error(errorMessage)
  const seams = await findSeams(outputPath)
  expect(seams.length).toBeGreaterThan(1)

  const browser = await launchPageBrowser()
  try {
    const page = await browser.newPage()
    await page.goto(`${pageServer()}/media-local/file?path=${encodeURIComponent(outputPath)}`)
    const frames = seams.flatMap((seam) => [seam, seam - 1, seam + 1])
    const shown = await page.evaluate(`(async () => {
      const player = document.querySelector('video')
      player.pause()
      const context = new OffscreenCanvas(player.videoWidth, player.videoHeight).getContext('2d')
      const shown = []
      for (const frame of ${JSON.stringify(frames)}) {
        const seeked = new Promise((done) => player.addEventListener('seeked', done, { once: true }))
        player.currentTime = (frame + 0.5) / 30
        await seeked
        const { width, height } = context.canvas
        let data
        // A busy browser shows the former frame for a moment longer.
        for (let looks = 0; looks < 20 && (!data || data.join() === shown.at(-1)?.join()); looks++) {
          if (data) await new Promise((done) => setTimeout(done, 50))
          context.drawImage(player, 0, 0)
          data = context.getImageData(0, height * 0.4, width, 1).data
        }
        shown.push(data)
      }
      return shown.map((row) => [...row].filter((_, at) => at % 4 === 0))
    })()`)
    expect((shown as number[][]).map(readNumber)).toEqual(frames)
  } finally {
    await browser.close()
  }
})
