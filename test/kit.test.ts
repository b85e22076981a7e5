import type { Browser, Page } from 'playwright-core'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { pageServer } from './page-address.ts'
import { launchPageBrowser } from './page-browser.ts'

let browser: Browser
let page: Page

beforeAll(async () => {
  browser = await launchPageBrowser()
  page = await browser.newPage()
  page.setDefaultTimeout(30_000)
  page.setDefaultNavigationTimeout(0)
})
afterAll(async () => {
  await browser?.close()
})
beforeEach(async () => {
  await page.goto(`${pageServer()}/src/studio/ui/kit-page.html`)
  await page.getByRole('tablist').waitFor()
})

const focused = async () => (await page.locator(':focus').textContent())?.trim()

test('arrow keys move inside tabs and segments and pass over what is disabled', async () => {
  await page.getByRole('tab', { name: 'Giọng' }).focus()
  await page.keyboard.press('ArrowLeft')
  expect(await page.getByRole('tab', { selected: true }).textContent()).toContain('Chữ')
  await page.getByRole('radio', { name: '45s' }).focus()
  await page.keyboard.press('End')
  expect(await page.getByRole('radio', { checked: true }).textContent()).toBe('90s')
})

test('a dialog takes the focus, keeps it and gives it back; Escape closes only the topmost layer', async () => {
  const opener = page.getByRole('button', { name: 'Hộp thoại' })
  await opener.click()
  const dialog = page.getByRole('dialog')
  expect(await dialog.locator('textarea:focus').count()).toBe(1)
  for (let presses = 0; presses < 7; presses++) {
    await page.keyboard.press('Tab')
    expect(await dialog.locator(':focus').count()).toBe(1)
  }
  await dialog.getByRole('button', { name: 'Giọng đọc' }).click()
  await page.getByRole('listbox').waitFor()
  await page.keyboard.press('Escape')
  expect(await page.getByRole('listbox').count()).toBe(0)
  expect(await dialog.count()).toBe(1)
  await page.keyboard.press('Escape')
  expect(await dialog.count()).toBe(0)
  expect(await focused()).toBe('Hộp thoại')
})

test('a menu is walked with arrow keys and closes on a choice and on a press outside', async () => {
  const opener = page.getByRole('button', { name: 'Trình đơn' })
  await opener.click()
  expect(await focused()).toBe('Phát lần lượt')
  await page.keyboard.press('ArrowDown')
  expect(await focused()).toBe('Xóa cảnh')
  await page.keyboard.press('Enter')
  expect(await page.getByRole('menu').count()).toBe(0)
  expect(await focused()).toBe('Trình đơn')
  await opener.click()
  await page.mouse.click(5, 5)
  expect(await page.getByRole('menu').count()).toBe(0)
})

test('a picker finds a voice by its plain letters and takes it with Enter', async () => {
  const picker = page.getByRole('button', { name: 'Giọng đọc' })
  await picker.click()
  await page.keyboard.type('minh')
  await page.getByRole('button', { name: 'Xóa tìm kiếm' }).click()
  await page.keyboard.type('thuy duong')
  expect(await page.getByRole('listbox').getByRole('option').allTextContents()).toEqual([
    'Thùy Dương · Miền TrungĐời sống',
  ])
  await page.keyboard.press('Enter')
  expect(await picker.textContent()).toContain('Thùy Dương')
})

test("buttons in a picker's row leave the choice alone; the chosen entry can be chosen again", async () => {
  await page.getByRole('button', { name: 'Giọng đọc' }).click()
  await page.getByRole('button', { name: 'Yêu thích nam-minh' }).click()
  await page.keyboard.press('Enter')
  expect(await page.getByRole('button', { name: 'Yêu thích nam-minh', pressed: true }).count()).toBe(1)
  // By keyboard, the marked row's buttons come right after the search field.
  await page.getByRole('combobox', { name: 'Tìm nhanh...' }).focus()
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  expect(await page.getByRole('button', { name: 'Yêu thích nam-minh', pressed: true }).count()).toBe(0)
  await page.getByRole('option', { name: 'Hoài My' }).click()
  expect(await page.getByRole('listbox').count()).toBe(0)
  expect(await page.getByText('Đã chọn 1 lần').count()).toBe(1)
})

test('a dialog that takes no Escape closes on a press on its own backdrop, never on one on a toast', async () => {
  await page.getByRole('button', { name: 'Cửa sổ rộng' }).click()
  const dialog = page.getByRole('dialog')
  const box = (await dialog.boundingBox())!
  expect([box.width, box.height]).toEqual([900, 520])
  await page.keyboard.press('Escape')
  await page.evaluate(`document.body.insertAdjacentHTML('beforeend',
    '<div class="toast" id="said" style="position:fixed;left:0;bottom:0;z-index:var(--layer-toast)">Xong</div>')`)
  await page.locator('#said').click()
  expect(await dialog.count()).toBe(1)
  await page.mouse.click(10, 100)
  expect(await dialog.count()).toBe(0)
})

test('a number is taken over when the field is left, inside its limits, and only when something was typed', async () => {
  const field = page.getByRole('textbox', { name: 'Giây' })
  for (const [typed, key, shown] of [
    ['', 'Tab', '45'],
    ['abc', 'Tab', '45'],
    ['12,4', 'Enter', '12'],
    ['9999', 'Tab', '600'],
    ['30', 'Escape', '600'],
  ] as const) {
    await field.focus()
    if (typed) await page.keyboard.type(typed)
    await page.keyboard.press(key)
    expect(await field.inputValue(), typed).toBe(shown)
  }
})

test('an armed button acts at the second click only', async () => {
  const button = page.getByRole('button', { name: /Xóa\?|Bấm lần nữa/ })
  await button.click()
  expect(await button.textContent()).toBe('Bấm lần nữa')
  await button.click()
  expect(await button.textContent()).toContain('Xóa?')
})

test.each<[control: string, own: string[], free: string[]]>([
  ['input[type=range]', ['ArrowLeft', 'Home', 'PageUp'], ['Space', 'Delete', 'Control+z', 's']],
  ['input[type=checkbox]', ['Space'], ['Delete', 'Control+z', 'ArrowLeft']],
  ['.input', ['Space', 'Delete', 'Control+z', 's'], []],
  ['button', [], ['Delete', 'Control+z', 's']],
])('%s keeps the keys %j for itself and leaves %j to the window', async (control, own, free) => {
  await page.evaluate(`import('/src/studio/ui/shortcuts.ts').then(({ isShortcutBlocked }) => {
    window.blocked = []
    addEventListener('keydown', (event) => {
      if (event.key !== 'Control') window.blocked.push(isShortcutBlocked(event))
    }, true)
  })`)
  await page.locator(`${control}:enabled`).first().focus()
  for (const key of [...own, ...free]) await page.keyboard.press(key)
  expect(await page.evaluate('window.blocked')).toEqual([...own.map(() => true), ...free.map(() => false)])
})
