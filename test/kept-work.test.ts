import { mkdirSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import { type Studio, startStudio } from './program.ts'

const userData = mkdtempSync(join(tmpdir(), 'lumetra-phiên '))
const sessionFile = join(userData, 'workspace-session.json')
let studio: Studio | undefined
afterAll(async () => {
  await studio?.quit()
  rmSync(userData, { recursive: true, force: true })
})

const clipAddress = () => studio!.page.getByLabel('Link video', { exact: true })
const secondArticle = () => studio!.page.getByText('bao.example/2', { exact: true })
const addressOnDisk = (): string => JSON.parse(readFileSync(sessionFile, 'utf8')).videoLinkDraft

test('the work of both modes is there again, also what was typed right before the end', async () => {
  studio = await startStudio(userData)
  await studio.page.locator('textarea').fill('https://bao.example/1\nhttps://bao.example/2')
  await studio.page.getByText('Chỉ Nạp Link').click()
  await secondArticle().waitFor()
  await studio.page.getByText('Video', { exact: true }).click()
  await clipAddress().pressSequentially('https://clip.example/1')
  await studio.quit()

  studio = await startStudio(userData)
  await clipAddress().waitFor()
  expect(await clipAddress().inputValue()).toBe('https://clip.example/1')
  await studio.page.getByText('Bài Báo', { exact: true }).click()
  await secondArticle().waitFor()
  await studio.page.getByText('Video', { exact: true }).click()
})

test('a text typed over a script is the script, also when she closes the studio instead of the window', async () => {
  const { page } = studio!
  const click = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const box = page.getByRole('textbox', { name: /^Tự nhập/ })
  await page.getByRole('tab', { name: 'Chữ & Logo' }).click()
  await click('Sửa lời đọc')
  await box.fill('Ấm mới về, giá 199 nghìn.')
  await page.getByText('Tự động tạo giọng đọc (Voice)').click()
  await click('Dùng kịch bản tự nhập')
  await click('Nhập lại toàn văn')
  await box.fill('Ấm mới về, giá 189 nghìn.')
  await studio!.quit()

  studio = await startStudio(userData)
  await studio.page.getByText('GIÁ 189 NGHÌN').first().waitFor()
})

const obstacle = `${sessionFile}.tmp`

/** Root may write everywhere, so a folder lies where the new file is to be written first. */
function fillDisk(): void {
  // The end of a program may have cut a last save short.
  rmSync(obstacle, { recursive: true, force: true })
  mkdirSync(join(obstacle, 'full'), { recursive: true })
}

test('a session that cannot be saved is reported, the old file stays whole, and the next try works', async () => {
  await expect.poll(addressOnDisk).toBe('https://clip.example/1')
  fillDisk()
  await clipAddress().fill('https://clip.example/2')
  await studio!.page.getByText('Chưa lưu được phiên làm việc.').waitFor()
  expect(addressOnDisk()).toBe('https://clip.example/1')
  rmSync(obstacle, { recursive: true })
  await expect.poll(addressOnDisk).toBe('https://clip.example/2')
})

test('a window with work that cannot be saved closes at the second try only', async () => {
  fillDisk()
  await clipAddress().fill('https://clip.example/3')
  const { page, ended } = studio!
  const close = page.getByRole('button', { name: 'Close', exact: true })
  const warning = page.getByText(
    'Chưa lưu được thay đổi mới nhất vì ổ đĩa đầy hoặc không cho ghi. Đóng lần nữa để thoát mà không lưu.',
  )
  await close.click()
  await warning.waitFor()
  // As soon as the work is safe again, the next close counts as the first.
  rmSync(obstacle, { recursive: true })
  await warning.waitFor({ state: 'detached' })
  expect(addressOnDisk()).toBe('https://clip.example/3')

  fillDisk()
  await clipAddress().fill('https://clip.example/4')
  await close.click()
  await warning.waitFor()
  await close.click()
  expect(await ended).toBe(0)
  studio = undefined
})

test('a sudden end amid typing costs the last moment of it only', async () => {
  rmSync(obstacle, { recursive: true, force: true })
  studio = await startStudio(userData)
  const typed = 'https://clip.example/ba-giay-go-lien-tuc'
  await clipAddress().fill('')
  await clipAddress().pressSequentially(typed, { delay: 100 })
  await studio.kill()
  const kept = addressOnDisk()
  expect(typed.startsWith(kept)).toBe(true)
  expect(kept.length).toBeGreaterThan(typed.length / 2)
  studio = undefined
})
