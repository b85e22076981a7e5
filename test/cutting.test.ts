import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Locator, Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { Scene } from '../src/shared/index.ts'
import { makeClip, makePhoto, makeScene } from './render/material.ts'
import { openStudioForEachTest } from './studio-page.ts'

/** Cutting and the monitor by mouse and keys, on a prepared back end. */

let page: Page
let folder: string
let photo: string
let clip: string

beforeAll(async () => {
  folder = mkdtempSync(join(tmpdir(), 'lumetra-cutting-'))
  photo = await makePhoto(join(folder, 'photo.png'), 1080, 1920, ['0x1D4ED8', '0x1D4ED8'])
  clip = await makeClip(join(folder, 'clip.mp4'), '640x360', 9)
})
afterAll(() => rmSync(folder, { recursive: true }))
openStudioForEachTest(
  { width: 1480, height: 920 },
  (opened) => {
    page = opened
  },
  '?mode=video',
)

const studio = <Answer = unknown>(expression: string) =>
  page.evaluate<Answer>(`studio.getState().${expression}`)
const asset = { id: 'clip', kind: 'video', name: 'clip', width: 640, height: 360, duration: 9 }

async function open(scenes: Partial<Scene>[], more: object = {}): Promise<void> {
  const full = scenes.map((scene, index) => makeScene({ id: `s${index + 1}`, mediaPath: photo, ...scene }))
  const state = { scenes: full, selectedSceneId: 's1', isDemoProject: false, ...more }
  await page.evaluate(`studio.setState(${JSON.stringify({ assets: [{ ...asset, path: clip }], ...state })})`)
}
const lengths = () => studio<number[]>('scenes.map(({ inSec, outSec }) => [inSec, outSec])')
const ids = () => studio<string>(`scenes.map(({ id }) => id).join(' ')`)

async function dragBy(what: Locator, x: number, y = 0): Promise<void> {
  const box = (await what.boundingBox())!
  const [fromX, fromY] = [box.x + box.width / 2, box.y + box.height / 2]
  await page.mouse.move(fromX, fromY)
  await page.mouse.down()
  await page.mouse.move(fromX + x / 2, fromY + y / 2)
  await page.mouse.move(fromX + x, fromY + y)
  await page.mouse.up()
}

test('a clip is cut by its edges; one undo takes back a drag', async () => {
  await open([{ mediaPath: clip, inSec: 0, outSec: 9, userTrimmed: true }])
  await page.getByRole('radio', { name: 'Thước Cắt' }).click()
  const edges = page.locator('.clip-edge')
  await dragBy(edges.first(), 56)
  expect(await lengths()).toEqual([[2, 9]])
  await page.locator('.clip', { hasText: '7.0s' }).waitFor()
  await page.keyboard.press('Control+z')
  expect(await lengths()).toEqual([[0, 9]])
  await dragBy(edges.last(), 280)
  expect(await lengths()).toEqual([[0, 9]])
})

test('a clip that is cut shorter than its line says on the ruler how much is not heard', async () => {
  await open([{ audioWavPath: '/1.wav', measuredAudioSec: 6 }])
  await page.getByRole('radio', { name: 'Thước Cắt' }).click()
  await studio('setPlayTimeSec(2)')
  await page.keyboard.press('[')
  await page.locator('.clip', { hasText: 'Mất 2.0s lời' }).waitFor()
})

test('a held Delete removes one scene, and none while something is selected on the stage', async () => {
  await open([{}, {}, {}, {}])
  await page.getByRole('button', { name: /^#3/ }).click()
  await page.keyboard.down('Delete')
  await page.keyboard.down('Delete')
  await page.keyboard.up('Delete')
  expect([await ids(), await studio('selectedSceneId')]).toEqual(['s1 s2 s4', 's4'])
  const stage = (await page.locator('.stage').boundingBox())!
  await page.mouse.click(stage.x + 60, stage.y + 160)
  await page.keyboard.press('Delete')
  expect(await ids()).toBe('s1 s2 s4')
  await page.getByText('Muốn xóa cả cảnh').waitFor()
  await page.getByRole('button', { name: /^#1/ }).click()
  await page.keyboard.press('Delete')
  expect(await ids()).toBe('s2 s4')
})

test('cards change places by the mouse and by their buttons', async () => {
  await open([{}, {}, {}])
  const cards = page.locator('.scene')
  // On a busy computer the browser now and then loses a drag; nothing has moved then.
  const moved = async () => {
    if ((await ids()) === 's1 s2 s3') await cards.nth(0).dragTo(cards.nth(2))
    return ids()
  }
  await expect.poll(moved).toBe('s2 s3 s1')
  // The cards follow a moment later.
  await cards.nth(2).and(page.locator('.is-selected')).waitFor()
  // By the keyboard: the row of cards may still be moving.
  await page.getByRole('button', { name: 'Chuyển cảnh sang trái' }).nth(2).press('Enter')
  expect(await ids()).toBe('s2 s1 s3')
  expect(await studio('selectedSceneId')).toBe('s1')
})

test('an enlarged stage stands in the middle and is moved by wheel and mouse, but never away', async () => {
  await open([{}])
  const room = (await page.locator('.stage-wrap').boundingBox())!
  const middle = async () => {
    const stage = (await page.locator('.stage').boundingBox())!
    return [
      Math.round(stage.x + stage.width / 2 - room.x - room.width / 2),
      Math.round(stage.y + stage.height / 2 - room.y - room.height / 2),
    ]
  }
  await page.mouse.move(room.x + room.width / 2, room.y + 40)
  await page.keyboard.down('Control')
  await page.mouse.wheel(0, -100)
  await page.keyboard.up('Control')
  await expect.poll(() => studio('stageZoomPercent')).toBe(110)
  await studio('setStageZoomPercent(200)')
  expect(await middle()).toEqual([0, 0])
  await page.mouse.wheel(0, 50)
  await expect.poll(middle).toEqual([0, -50])
  await page.mouse.down({ button: 'middle' })
  await page.mouse.move(room.x + room.width / 2, room.y + 120)
  await page.mouse.up({ button: 'middle' })
  expect(await middle()).toEqual([0, 30])
  await page.mouse.wheel(0, 5000)
  const stage = (await page.locator('.stage').boundingBox())!
  await expect.poll(middle).toEqual([0, -Math.round((stage.height - room.height) / 2 + 80)])
  await page.keyboard.press('Control+0')
  expect([await studio('stageZoomPercent'), await middle()]).toEqual([100, [0, 0]])
})

test('while the demo covers the stage, keys and the play button rest; a click on a card ends it', async () => {
  await open([{}, {}], { demoVideoOpen: true })
  await page.keyboard.press('s')
  await page.keyboard.press('Delete')
  await page.keyboard.press('Space')
  expect([await ids(), await studio('isPlaying')]).toEqual(['s1 s2', false])
  expect(await page.locator('.dock-play').isDisabled()).toBe(true)
  await page.getByRole('button', { name: /^#2/ }).click()
  expect([await studio('demoVideoOpen'), await studio('selectedSceneId')]).toEqual([false, 's2'])
})
