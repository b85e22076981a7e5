import {
  chmodSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs'
import { tmpdir } from 'node:os'
import { delimiter, join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { probeMediaFile } from '../src/host/index.ts'
import { NEWS_PAGES } from './fakes/news-pages.ts'
import { type NewsSite, startNewsSite } from './fakes/news-site.ts'
import { type Studio, startStudio } from './program.ts'
import { makeClip, makePhoto } from './render/material.ts'
import { brightnessOfFrames, samplesOf, toneLevel } from './render/measure.ts'

/** From an article or clips to an MP4 in the running studio, with real speech and real ffmpeg, by its buttons alone. */

const TONE_HZ = 1000
const folder = mkdtempSync(join(tmpdir(), 'lumetra-của tôi '))
let news: NewsSite
let studio: Studio

beforeAll(async () => {
  mkdirSync(join(folder, 'data'))
  news = await startNewsSite()
  // The desktop's file dialog "chooses" this photo.
  await makePhoto(join(folder, 'trắng.png'), 1280, 720, ['white', 'white'])
  mkdirSync(join(folder, 'bin'))
  writeFileSync(join(folder, 'bin', 'zenity'), `#!/bin/sh\necho '${join(folder, 'trắng.png')}'\n`)
  chmodSync(join(folder, 'bin', 'zenity'), 0o755)
  const env = {
    TEST_NEWS_PORT: String(news.port),
    PATH: `${join(folder, 'bin')}${delimiter}${process.env.PATH}`,
  }
  studio = await startStudio(join(folder, 'data'), env, 'test/studio-with-news.ts')
})
afterAll(async () => {
  await studio?.quit()
  await news?.stop()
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
async function exportMovie(): Promise<string> {
  const { page } = studio
  // Some click everything twice: the second click must not stop what the first one began.
  await page.getByRole('button', { name: 'Xuất đang chọn' }).dblclick()
  await page.getByText('Đã xuất xong').waitFor({ timeout: 170_000 })
  const outputDir = await page.getByRole('textbox', { name: 'Lưu:' }).inputValue()
  const movies = readdirSync(outputDir).filter((name) => name.endsWith('.mp4'))
  const ages = movies.map((name) => ({
    path: join(outputDir, name),
    at: statSync(join(outputDir, name)).mtimeMs,
  }))
  return ages.toSorted((one, other) => other.at - one.at)[0]!.path
}

/** Half-way up, where the scenes show their pictures. */
const PICTURE = 'iw:ih/4:0:ih*0.35'

test('an address and three buttons make a video with subtitles', { timeout: 240_000 }, async () => {
  const { page } = studio
  await page.getByRole('textbox', { name: 'Thêm từ nguồn khác' }).fill(NEWS_PAGES.largeSite.address)
  await page.getByRole('button', { name: 'Tải & Thêm Bài' }).click()
  await page.getByText('Đã tải bài gốc').waitFor()
  await page.getByRole('checkbox', { name: /^Tự tìm đủ ảnh/ }).uncheck()
  await page.getByRole('button', { name: 'Tạo Kịch Bản & Voice' }).click()
  const script = page.getByRole('dialog', { name: 'KỊCH BẢN BÀI BÁO' })
  await script.waitFor({ timeout: 60_000 })
  const lines = await script.getByText('Có giọng').count()
  expect(lines).toBeGreaterThan(3)
  await page.keyboard.press('Escape')
  // The keyboard goes on where it was.
  await page.locator('button:focus', { hasText: 'Tạo Kịch Bản & Voice' }).waitFor()
  const movie = await exportMovie()

  const facts = await probeMediaFile(movie)
  expect(facts).toMatchObject({ width: 1080, height: 1920, codec: 'h264', hasAudio: true })
  expect(facts.duration).toBeGreaterThan(12)
  expect(facts.duration).toBeLessThan(70)
  expect(readFileSync(movie.replace('.mp4', '.srt'), 'utf8')).toMatch(/sông Mẫu/i)
  const lightness = await brightnessOfFrames(movie, PICTURE)
  expect(Math.min(...lightness.slice(10, -10))).toBeGreaterThan(20)
})

test('the film says and shows what the script window showed', { timeout: 240_000 }, async () => {
  const { page } = studio
  await page.getByRole('textbox', { name: 'Thêm từ nguồn khác' }).fill(NEWS_PAGES.modernSite.address)
  await page.getByRole('button', { name: 'Tải & Thêm Bài' }).click()
  const row = page.getByRole('article').filter({ hasText: 'Sinh viên làm tàu' })
  await row.getByRole('button', { name: 'Kịch bản' }).click()
  const script = page.getByRole('dialog', { name: 'KỊCH BẢN BÀI BÁO' })
  await script.getByRole('checkbox', { name: 'Tự gán đủ ảnh' }).setChecked(false)
  await script.getByRole('button', { name: 'Tạo Kịch Bản', exact: true }).click()
  await script.getByText('Có giọng').nth(1).waitFor({ timeout: 90_000 })

  const line = (place: number) => script.locator('.script-line').nth(place)
  await line(0).getByRole('textbox', { name: 'Lời đọc' }).fill('Nước sông Mẫu sáng nay trong trở lại.')
  await line(0).getByRole('button', { name: 'Tạo giọng' }).click()
  await line(0).getByText('Có giọng').waitFor({ timeout: 60_000 })
  await line(0).getByRole('button', { name: 'Dừng' }).waitFor()
  await line(1).getByRole('button', { name: 'Ảnh có sẵn' }).click()
  await line(1).getByRole('button', { name: 'Chọn từ máy tính...' }).click()
  await script.getByText('Đã gán “trắng.png” cho Câu #2.').waitFor()
  await script.getByRole('button', { name: 'Thêm câu mới vào kịch bản' }).click()
  await page.keyboard.type('Hẹn gặp lại bà con ở phiên chợ sau.')
  await script.getByRole('button', { name: 'Tạo giọng câu sửa (1)' }).click()
  await script.getByText('Chưa giọng').waitFor({ state: 'detached', timeout: 60_000 })
  await script.getByRole('button', { name: 'Xuất .TXT / .SRT' }).click()
  const told = await script.getByText(/^Đã xuất Kịch bản \(\.txt\) & Phụ đề/).textContent()
  const subtitles = readFileSync(told!.split('(.srt): ')[1]!, 'utf8')
  await script.getByRole('button', { name: 'Lưu & Đóng', exact: true }).click()

  const movie = await exportMovie()
  expect(readFileSync(movie.replace('.mp4', '.srt'), 'utf8')).toBe(subtitles)
  expect(subtitles).toMatch(/trong trở lại[\s\S]+phiên chợ sau/)
  const lightness = await brightnessOfFrames(movie, PICTURE)
  expect(Math.max(...lightness)).toBeGreaterThan(200)
})

test('a typed text is spoken over a clip', async () => {
  await studio.page.getByRole('tab', { name: 'Video' }).click()
  await studio.page.getByRole('combobox', { name: 'Chất lượng xuất' }).selectOption('720p')
  const clip = await makeClip(join(folder, 'cho-phien.mp4'), '640x360', 12, TONE_HZ)
  await drop(clip)
  await narrate('cho-phien', 'Chợ phiên họp từ sáng sớm.\nNgười bán ngô, người bán rượu.')
  const movie = await exportMovie()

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
  const [first] = await brightnessOfFrames(movie, PICTURE)
  expect(first).toBeGreaterThan(40)
})

test('one spoken hook, then the clip with its own sound', async () => {
  const clip = await makeClip(join(folder, 'lu-quet.mp4'), '640x360', 6, TONE_HZ)
  await drop(clip)
  const { page } = studio
  await page.getByRole('article').filter({ hasText: 'lu-quet' }).getByRole('button').first().click()
  await page.getByRole('radio', { name: '2. Dẫn 1 câu + Phát gốc' }).click()
  await narrate('lu-quet', 'Hãy xem trọn vẹn khoảnh khắc này.')
  const movie = await exportMovie()

  const { duration } = await probeMediaFile(movie)
  const hookSec = duration - 6
  expect(hookSec).toBeGreaterThan(1.5)
  expect(hookSec).toBeLessThan(5)
  const samples = await samplesOf(movie)
  expect(toneLevel(samples, TONE_HZ, 0.2, hookSec - 0.5)).toBeLessThan(-40)
  expect(toneLevel(samples, TONE_HZ, hookSec + 0.5, duration - 0.5)).toBeGreaterThan(-30)
})
