import { mkdtempSync, renameSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { setInstallation } from '../src/host/index.ts'
import { createOverlayDrawer } from '../src/render/overlay/draw-overlay.ts'
import { mergeCustomOverlayWithDefaults, type PartialOverlayConfig } from '../src/shared/index.ts'
import { ffmpeg, makeScene } from './render/material.ts'

/** Colours and transparency of the overlays that ffmpeg draws. */

const PROJECT = join(import.meta.dirname, '..')
let folder: string

beforeAll(() => {
  folder = mkdtempSync(join(tmpdir(), 'lumetra-overlay-'))
  const resourcesPath = join(PROJECT, 'resources')
  setInstallation({
    packaged: false,
    appPath: PROJECT,
    resourcesPath,
    appDataDir: folder,
    userDataDir: folder,
  })
})
afterAll(() => {
  setInstallation(undefined)
  rmSync(folder, { recursive: true })
})

/** Draws a scene and answers the colour at a place as red, green, blue and opacity. */
async function draw(templateId: string, overlay: PartialOverlayConfig, name: string) {
  const generateHeadlessSceneOverlayPng = createOverlayDrawer({ jobId: 'test', workDir: folder })
  const path = await generateHeadlessSceneOverlayPng(
    {
      scene: makeScene({ displayHeadline: 'Tin' }),
      templateId,
      brandKit: { primaryColorHex: '#DC2626' },
      customOverlay: mergeCustomOverlayWithDefaults(overlay),
      aspectRatio: '9:16',
    },
    join(folder, `${name}.png`),
  )
  const pixels = await ffmpeg(['-i', path, '-f', 'rawvideo', '-pix_fmt', 'rgba', '-'])
  expect(pixels).toHaveLength(1080 * 1920 * 4)
  return (x: number, y: number) => [...pixels.subarray((y * 1080 + x) * 4, (y * 1080 + x) * 4 + 4)]
}

const near = (color: number[]) => color.map((value) => expect.toSatisfy((got) => Math.abs(got - value) <= 2))

test('boxes have their colour and opacity, also over each other', async () => {
  const at = await draw('news_dual_stack_equal', {}, 'card')
  expect(at(540, 600)[3]).toBe(0)
  // Near-black at 78 %, and on its edge a white line at 22 %.
  expect(at(100, 1200)).toEqual(near([11, 16, 28, 199]))
  const edge = 0.22 + 0.78 * 0.78
  const mixed = [11, 16, 28].map((value) => (255 * 0.22 + value * 0.78 * 0.78) / edge)
  expect(at(65, 1200)).toEqual(near([...mixed, 255 * (1 - 0.22 * 0.78)].map(Math.round)))
})

test('a backdrop of the user lies under the texts and fades out upwards; her logo lies on top', async () => {
  const plain = join(folder, 'green.png')
  const picture = join(folder, '50%d nền.png')
  await ffmpeg(['-f', 'lavfi', '-i', 'color=c=0x00FF00:s=64x64,format=rgb24', '-frames:v', '1', plain])
  renameSync(plain, picture)
  const overlay: PartialOverlayConfig = {
    background: { mode: 'custom_media', customMediaPath: picture, dimPercent: 100 },
    staticLogo: {
      enabled: true,
      logoPath: picture,
      positionPreset: 'center_top',
      scalePercent: 1,
      opacity: 100,
    },
  }
  const at = await draw('news_60giay', overlay, 'deck')
  // Darkened by 0.85 * 0.55.
  expect(at(20, 1900)).toEqual(near([0, 136, 0, 255]))
  expect(at(20, 300)[3]).toBe(0)
  expect(at(540, 163)).toEqual(near([0, 255, 0, 255]))
  expect(at(540 + 22, 163)[3]).toBe(0)
})

test('without anything to paint the overlay is empty', async () => {
  const at = await draw('news_vireo28', { showTemplateChrome: false, showSceneHeadlines: false }, 'empty')
  expect([at(0, 0), at(540, 1300), at(1079, 1919)].map((color) => color[3])).toEqual([0, 0, 0])
})
