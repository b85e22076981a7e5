import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import { TEN_ARTICLES } from './fakes/ten-articles.ts'
import { type Studio, startStudio } from './program.ts'

/** Several films of one list, in the real program with real speech and ffmpeg. */

const userData = mkdtempSync(join(tmpdir(), 'lumetra-hàng loạt '))
const films = join(userData, 'Lumetra_Exports')
const PATIENCE = { timeout: 150_000 }
let studio: Studio | undefined
afterAll(async () => {
  await studio?.quit()
  rmSync(userData, { recursive: true, force: true })
})

const open = () => startStudio(userData, { HOME: userData }, 'test/studio-with-articles.ts')
const row = (place: number) => studio!.page.locator('.job').nth(place)
const inState = (place: number, state: string) => row(place).locator('.badge', { hasText: state })
const runAll = (count: number) => studio!.page.getByRole('button', { name: `Xuất tất cả (${count})` })

test('each item gets its own film; a dead link and a corrected headline wait', async () => {
  studio = await open()
  const { page } = studio
  const links = [TEN_ARTICLES[0]!.address, TEN_ARTICLES[3]!.address, 'https://bao-song.example/khong-co']
  await page.getByLabel('Thêm từ nguồn khác').fill(links.join('\n'))
  await page.getByRole('button', { name: 'Chỉ Nạp Link' }).click()
  await page.getByLabel('Chất lượng xuất').selectOption('720p')
  await runAll(3).click()

  // The first article is open. What is corrected while it renders stays, but isn't in its film.
  await inState(0, 'RENDER').waitFor(PATIENCE)
  await page.getByRole('tab', { name: /Chữ & Logo/ }).click()
  await page.locator('.headline-box').first().fill('TIÊU ĐỀ CỦA TÔI')
  await runAll(2).waitFor(PATIENCE)
  expect(await page.locator('.headline-box').first().inputValue()).toBe('TIÊU ĐỀ CỦA TÔI')
  await inState(0, 'CHỜ').waitFor()
  await row(0).getByText('Đã sửa sau lần xuất trước — chờ xuất lại').waitFor()
  await row(0).getByRole('button', { name: 'Mở MP4' }).waitFor()
  await inState(1, 'XONG').waitFor()
  await inState(2, 'LỖI').waitFor()
  expect(readdirSync(films).filter((name) => name.endsWith('.mp4'))).toHaveLength(2)
}, 300_000)

test('a program that is closed while it renders leaves nothing half done, and goes on with the rest', async () => {
  await runAll(2).click()
  await inState(0, 'RENDER').waitFor(PATIENCE)
  const started = performance.now()
  expect(await studio!.quit()).toBe(0)
  expect(performance.now() - started).toBeLessThan(10_000)
  expect(readdirSync(films).filter((name) => name.endsWith('.mp4'))).toHaveLength(2)
  expect(readFileSync(join(userData, 'workspace-session.json'), 'utf8')).not.toContain('data:image/png')

  studio = await open()
  await inState(0, 'CHỜ').waitFor()
  await row(0)
    .getByText(/KB: \d câu/)
    .waitFor()
  await inState(1, 'XONG').waitFor()
  await runAll(2).waitFor()
}, 300_000)
