import { mkdirSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { probeMediaFile } from '../src/host/index.ts'
import { type Studio, startStudio } from './program.ts'
import { makeClip } from './render/material.ts'
import { brightnessOfFrames, samplesOf, toneLevel } from './render/measure.ts'

/** From clips to an MP4 in the running studio, with real speech and real ffmpeg, by its buttons alone. */

const TONE_HZ = 1000
const folder = mkdtempSync(join(tmpdir(), 'lumetra-của tôi '))
let studio: Studio

beforeAll(async () => {
  mkdirSync(join(folder, 'data'))
  studio = await startStudio(join(folder, 'data'))
  await studio.page.getByRole('tab', { name: 'Video' }).click()
  await studio.page.getByRole('combobox', { name: 'Chất lượng xuất' }).selectOption('720p')
})
afterAll(async () => {
  await studio?.quit()
  rmSync(folder, { recursive: true, force: true })
})

async function drop(...files: string[]): Promise<void> {
  const driver = await studio.page.context().newCDPSession(studio.page)
  const data = { items: [], files, dragOperationsMask: 1 }
  for (const type of ['dragEnter', 'dragOver', 'drop'] as const)
    await driver.send('Input.dispatchDragEvent', { type, x: 700, y: 400, data })
}

/** Types what is to be said over the open clip, and waits until it has been said. */
async function narrate(clip: string, text: string): Promise<void> {
  const { page } = studio
  const row = page.getByRole('article').filter({ hasText: clip })
  await row.getByRole('button', { name: 'Kịch bản' }).click()
  await page.getByRole('textbox', { name: /^Tự nhập/ }).fill(text)
  await page.getByRole('button', { name: 'Dùng kịch bản tự nhập' }).click()
  await page.getByText('Đã tạo xong giọng đọc').waitFor({ timeout: 60_000 })
  await page.getByRole('button', { name: 'Lưu & Đóng', exact: true }).click()
}

/** Exports the project on screen; answers the path of its MP4. */
async function exportMovie(name: string): Promise<string> {
  const { page } = studio
  await page.getByRole('button', { name: 'Xuất đang chọn' }).click()
  await page.getByText('Đã xuất xong').waitFor({ timeout: 150_000 })
  const outputDir = await page.getByRole('textbox', { name: 'Lưu:' }).inputValue()
  return join(outputDir, `${name}.mp4`)
}

test('a typed text is spoken over a clip', async () => {
  const clip = await makeClip(join(folder, 'cho-phien.mp4'), '640x360', 12, TONE_HZ)
  await drop(clip)
  await narrate('cho-phien', 'Chợ phiên họp từ sáng sớm.\nNgười bán ngô, người bán rượu.')
  const movie = await exportMovie('cho-phien')

  const facts = await probeMediaFile(movie)
  expect(facts).toMatchObject({ width: 720, height: 1280, fps: 30, codec: 'h264', sampleRate: 48_000 })
  expect(facts.duration).toBeGreaterThan(3)
  expect(facts.duration).toBeLessThan(8)
  const subtitles = readFileSync(movie.replace('.mp4', '.srt'), 'utf8')
  expect(subtitles).toContain('Chợ phiên')
  expect(subtitles).toContain('rượu')
  const samples = await samplesOf(movie)
  expect(Math.max(...samples)).toBeGreaterThan(0.1)
  expect(toneLevel(samples, TONE_HZ, 0, facts.duration)).toBeLessThan(-40)
  const [first] = await brightnessOfFrames(movie, 'iw:ih/4:0:ih*0.35')
  expect(first).toBeGreaterThan(40)
})

test('one spoken hook, then the clip with its own sound', async () => {
  const clip = await makeClip(join(folder, 'lu-quet.mp4'), '640x360', 6, TONE_HZ)
  await drop(clip)
  const { page } = studio
  await page.getByRole('article').filter({ hasText: 'lu-quet' }).getByRole('button').first().click()
  await page.getByRole('radio', { name: '2. Dẫn 1 câu + Phát gốc' }).click()
  await narrate('lu-quet', 'Hãy xem trọn vẹn khoảnh khắc này.')
  const movie = await exportMovie('lu-quet')

  const { duration } = await probeMediaFile(movie)
  const hookSec = duration - 6
  expect(hookSec).toBeGreaterThan(1.5)
  expect(hookSec).toBeLessThan(5)
  const samples = await samplesOf(movie)
  expect(toneLevel(samples, TONE_HZ, 0.2, hookSec - 0.5)).toBeLessThan(-40)
  expect(toneLevel(samples, TONE_HZ, hookSec + 0.5, duration - 0.5)).toBeGreaterThan(-30)
})
