/*
 * Watches the program's window from two sides: wmctrl lists, moves and closes it through the
 * window manager, while a DevTools session asks the browser for its state and size. The first test
 * uses the shared screen and folder. The second brings a smaller screen and a folder of its own
 * and starts the program three times on that folder, so that each later start shows what the one
 * before it left behind.
 */
import { mkdirSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { runProgram, startStudio } from '../program.ts'
import { type Screen, startScreen } from '../screen.ts'

let screen: Screen
const userData = mkdtempSync(join(tmpdir(), 'lumetra-cửa sổ '))
beforeAll(async () => {
  screen = await startScreen()
})
afterAll(() => {
  screen.stop()
  rmSync(userData, { recursive: true, force: true })
})

const TITLE = 'Lumetra — Studio'
/**
 * wmctrl prints one line for each window, so the length of this list is the number of program
 * windows.
 */
const windows = () =>
  screen
    .run('wmctrl', '-l')
    .split('\n')
    .filter((line) => line.includes(TITLE))

test('a second start brings the window forward, and closing it by its X saves first', async () => {
  const env = { ...screen.env, LUMETRA_HEADLESS: '' }
  const studio = await startStudio(userData, env)
  await expect.poll(() => windows().length).toBe(1)
  const browser = await studio.page.context().newCDPSession(studio.page)
  const state = async () => (await browser.send('Browser.getWindowForTarget')).bounds.windowState
  // The call toggles: true means that the window is now maximized, and the second call, which
  // restores it, answers false.
  expect(await studio.page.evaluate('lumetraApi.maximizeWindow()')).toBe(true)
  await expect.poll(state).toBe('maximized')
  expect(await studio.page.evaluate('lumetraApi.maximizeWindow()')).toBe(false)
  await studio.page.evaluate('lumetraApi.minimizeWindow()')
  await expect.poll(state).toBe('minimized')

  // Started on the same folder while the window is minimized. This process has to end by itself
  // with 0, and the first window has to return to normal without a second one beside it.
  const second = runProgram(userData, env)
  expect(await second.ended).toBe(0)
  await expect.poll(state).toBe('normal')
  expect(windows()).toHaveLength(1)

  // Pages inside the page come and go without a word from it.
  await studio.page.getByRole('button', { name: 'Cửa hàng hệ sinh thái Vantorelisk' }).click()
  await studio.page.keyboard.press('Escape')
  // A folder with something in it, placed where the temporary session file goes, makes saving
  // fail. The first close must then keep the window open and show the warning.
  const obstacle = join(userData, 'workspace-session.json.tmp')
  mkdirSync(join(obstacle, 'full'), { recursive: true })
  await studio.page.getByText('60s', { exact: true }).click()
  screen.run('wmctrl', '-c', TITLE)
  await studio.page.getByText('Đóng lần nữa để thoát mà không lưu.').waitFor()
  // With the obstacle gone the second close can save, which the 60 seconds read from the session
  // file confirm.
  rmSync(obstacle, { recursive: true })
  screen.run('wmctrl', '-c', TITLE)
  expect(await studio.ended).toBe(0)
  expect(windows()).toEqual([])
  const session = JSON.parse(readFileSync(join(userData, 'workspace-session.json'), 'utf8'))
  expect(session.customDurationSec).toBe(60)
})

test('a window larger than the screen fills it, and one of her own size comes back in it', async () => {
  const laptop = await startScreen('1366x768')
  const folder = mkdtempSync(join(tmpdir(), 'lumetra-máy nhỏ '))
  const open = async () => {
    const studio = await startStudio(folder, { ...laptop.env, LUMETRA_HEADLESS: '' })
    const browser = await studio.page.context().newCDPSession(studio.page)
    return { studio, bounds: async () => (await browser.send('Browser.getWindowForTarget')).bounds }
  }
  // This screen and folder belong to this test alone, and afterAll knows nothing of them.
  try {
    const first = await open()
    expect(await first.bounds()).toMatchObject({ windowState: 'maximized', width: 1366 })
    await first.studio.page.evaluate('lumetraApi.maximizeWindow()')
    // The numbers after the gravity 0 are x, y, width and height. The window has to leave its
    // maximized state first to take them.
    laptop.run('wmctrl', '-r', TITLE, '-e', '0,20,40,1200,650')
    await expect.poll(first.bounds).toMatchObject({ width: 1200 })
    // Each run has to end before the next begins, since a second start on the same folder only
    // brings the running window forward.
    await first.studio.quit()

    const second = await open()
    expect(await second.bounds()).toMatchObject({ windowState: 'normal', width: 1200, height: 650 })
    // Maximized by the window manager this time, not by the program's own call, and it must be
    // remembered all the same.
    laptop.run('wmctrl', '-r', TITLE, '-b', 'add,maximized_vert,maximized_horz')
    await expect.poll(second.bounds).toMatchObject({ windowState: 'maximized' })
    await second.studio.quit()

    const third = await open()
    expect(await third.bounds()).toMatchObject({ windowState: 'maximized' })
    // Restoring must lead back to 1200 × 650, so the size from before the maximizing has to
    // survive the restart too.
    await third.studio.page.evaluate('lumetraApi.maximizeWindow()')
    await expect.poll(third.bounds).toMatchObject({ windowState: 'normal', width: 1200, height: 650 })
    await third.studio.quit()
  } finally {
    laptop.stop()
    rmSync(folder, { recursive: true, force: true })
  }
})
