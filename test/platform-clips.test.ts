import { globSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { runChild } from '../src/host/index.ts'
import { type Studio, startStudio } from './program.ts'
import { ffmpeg } from './render/material.ts'

/** From the link of a short video to a film without its old subtitles. */

let userData: string
let studio: Studio

beforeAll(async () => {
  userData = mkdtempSync(join(tmpdir(), 'lumetra-clips-'))
  studio = await startStudio(userData, {}, 'test/studio-with-clips.ts')
})
afterAll(async () => {
  await studio?.quit()
  rmSync(userData, { recursive: true, force: true })
})

const FIRST_SUBTITLE = 'mưa lớn suốt đêm qua ở nhiều quận'.split(' ')
const SUBTITLES = [...FIRST_SUBTITLE, ...'người dân lội nước đi làm từ sớm'.split(' ')]

/** The words of the clip's subtitles that can be read in the lower part of a film at a moment. */
async function readFilm(film: string, second: number): Promise<string[]> {
  const picture = join(userData, 'frame.png')
  const strip = "crop=iw:ih*0.3:0:ih*0.68,format=gray,lutyuv=y='if(gt(val,200),0,255)'"
  await ffmpeg(['-ss', String(second), '-i', film, '-vf', strip, '-frames:v', '1', picture])
  const { code, stdout } = await runChild('tesseract', [picture, 'stdout', '-l', 'vie', '--psm', '11'])
  expect(code).toBe(0)
  const words = stdout.toString().toLowerCase().split(/\s+/)
  return SUBTITLES.filter((word) => words.includes(word))
}

test('the link of a clip becomes a film in which nobody reads its old subtitles', async () => {
  const { page } = studio
  await page.getByRole('tab', { name: 'Video' }).click()
  await page.getByRole('textbox', { name: 'Link video' }).fill('http://fb.watch/xem/1')
  await page.getByTitle(/^AI phân tích/).click()
  // The new script opens by itself.
  const script = page.getByRole('dialog')
  await script.waitFor({ timeout: 120_000 })
  await page.keyboard.press('Escape')
  await script.waitFor({ state: 'hidden' })
  await page.getByRole('button', { name: 'Xuất đang chọn' }).click()
  await page.getByText('Đã xuất xong').waitFor({ timeout: 120_000 })

  const [clip] = globSync(join(userData, 'harvested/*/platform/video.mp4'))
  const [film] = globSync(join(userData, 'Lumetra_Exports/*.mp4'))
  // Text recognition mistakes a letter now and then.
  expect((await readFilm(clip!, 3)).length).toBeGreaterThan(FIRST_SUBTITLE.length / 2)
  for (const second of [6, 9, 14]) expect(await readFilm(film!, second)).toEqual([])
})
