/*
 * Starts the program once, keeps its page open for all tests and quits it after the last, so the
 * tests share one page, one data folder and one session cookie. Some tests call lumetraApi from
 * inside the page. Others knock at the same port from outside with curl and a bare WebSocket, or
 * look around as a different user. The last test lays a link over the whole window and leaves it
 * there, so a test that clicks in the page belongs before it.
 */
import { execFileSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import WebSocket from 'ws'
import type { StudioExportResult } from '../../src/shared/index.ts'
import { type Studio, startStudio } from '../program.ts'
import { ffmpeg, makePhoto, makeScene } from '../render/material.ts'

/**
 * The name also holds spaces, so paths that go through a shell have to be quoted, as in the find
 * command below.
 */
const userData = mkdtempSync(join(tmpdir(), 'lumetra-của tôi '))
let studio: Studio
beforeAll(async () => {
  // As in a container: the Vietnamese letters of the folder must work all the same.
  studio = await startStudio(userData, { LANG: '', LC_ALL: '', LC_CTYPE: '' })
})
// Quits before it deletes, because a running program may still use the folder.
afterAll(async () => {
  await studio.quit()
  rmSync(userData, { recursive: true, force: true })
})

const NOBODY = 65_534
/** What lets the page in. */
async function secret(): Promise<string> {
  // Asks for the cookies that the browser would send to this address and takes the first one.
  const [cookie] = await studio.page.context().cookies('http://studio.localhost/')
  return cookie!.value
}

test('the page talks to the back end, hears its events and learns where dropped files lie', async () => {
  const { page } = studio
  expect(await page.evaluate('lumetraApi.getAppVersion()')).toBe('1.0.2')
  expect(await page.evaluate('lumetraApi.updaterCheck()')).toMatchObject({
    success: false,
    latestVersion: '1.0.2',
  })
  // Both calls of stop() come before the second batch, so the second call must do no harm and
  // scene b must leave no trace. The ids are compared as sets because one scene may report more
  // than once.
  const heard = await page.evaluate(`(async () => {
    const heard = []
    const stop = lumetraApi.onTtsProgress((event) => heard.push(event.sceneId))
    const scene = (id) => ({ id, ttsSpokenText: 'Xin chào ' + id })
    await lumetraApi.synthesizeScenesBatchTts({ scenes: [scene('a')], voiceId: 'Nhật Minh', speed: 1 })
    stop()
    stop()
    await lumetraApi.synthesizeScenesBatchTts({ scenes: [scene('b')], voiceId: 'Nhật Minh', speed: 1 })
    return heard
  })()`)
  expect(new Set(heard as string[])).toEqual(new Set(['a']))

  mkdirSync(join(userData, 'ảnh'))
  writeFileSync(join(userData, 'ảnh', '1.jpg'), 'x')
  // A browser fires no drop event unless dragover was cancelled, hence the first listener.
  await page.evaluate(`addEventListener('dragover', (event) => event.preventDefault(), true)
    addEventListener('drop', ({ dataTransfer }) => {
      globalThis.dropped = lumetraApi.extractDroppedFilePaths([...dataTransfer.files])
    }, true)`)
  // One file and one folder: both must come back with their full paths, in this order.
  const files = [join(userData, 'ảnh', '1.jpg'), join(userData, 'ảnh')]
  const driver = await page.context().newCDPSession(page)
  // The browser has to see the drag enter and move before it takes a drop, so the order of the
  // three counts.
  for (const type of ['dragEnter', 'dragOver', 'drop'] as const)
    await driver.send('Input.dispatchDragEvent', {
      type,
      x: 700,
      y: 400,
      data: { items: [], files, dragOperationsMask: 1 },
    })
  await expect.poll(() => page.evaluate('globalThis.dropped')).toEqual(files)
  expect(await page.evaluate('lumetraApi.extractDroppedFilePaths("no list")')).toEqual([])
})

test('the pictures that the page draws reach the film', async () => {
  const photo = await makePhoto(join(userData, 'xanh.png'), 640, 360, ['0x0000FF', '0xFFFFFF'])
  const scenes = ['a', 'b'].map((id) => makeScene({ id, mediaPath: photo, estimatedDurationSec: 5 }))
  const request = { projectTitle: 'hình', outputDir: userData, exportQuality: '720p', bgmId: 'none', scenes }
  // The overlay is green in its upper 1500 of 1920 rows and transparent below. The photo beneath
  // is blue and white, so a film without the overlay would show a lot of blue.
  const film = await studio.page.evaluate<StudioExportResult>(`(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 1080, height: 1920 })
    const pen = canvas.getContext('2d')
    pen.fillStyle = 'lime'
    pen.fillRect(0, 0, 1080, 1500)
    const overlayPngs = ['a', 'b'].map((sceneId) => ({ sceneId, pngDataUrl: canvas.toDataURL() }))
    return lumetraApi.exportStudioProject({ ...${JSON.stringify(request)}, overlayPngs })
  })()`)
  expect(film.errorMessage).toBeUndefined()
  // Cuts out the upper half of one frame and shrinks it to a single pixel, which leaves three
  // bytes. The half is 960 rows high and so lies wholly within the 1500 green ones.
  const shape = [
    '-frames:v',
    '1',
    '-vf',
    'crop=iw:ih/2:0:0,scale=1:1',
    '-f',
    'rawvideo',
    '-pix_fmt',
    'rgb24',
    '-',
  ]
  // Half a second before the end the film is in its last scene, so the picture of scene b is the
  // one looked at.
  const [red, green, blue] = await ffmpeg(['-sseof', '-0.5', '-i', film.outputPath!, ...shape])
  expect(green).toBeGreaterThan(200)
  expect(Math.max(red!, blue!)).toBeLessThan(60)
})

test('nobody but the page gets an answer', async () => {
  const { port } = JSON.parse(readFileSync(join(userData, 'instance.json'), 'utf8'))
  const cookie = `lumetra=${await secret()}`
  // `fetch` doesn't let its caller choose the host.
  const status = (host: string, key: string, path = '') =>
    execFileSync(
      'curl',
      [
        '-so',
        '/dev/null',
        '-w',
        '%{http_code}',
        '-H',
        `Host: ${host}`,
        '-b',
        key,
        `http://127.0.0.1:${port}/${path}`,
      ],
      { encoding: 'utf8' },
    )
  // The first row is the only one with the right host, key and path. A wrong key or a foreign host
  // gives 403. The last two ask for // and //evil.example/, which could be read as the address of
  // another host, and get 400.
  expect([
    status('studio.localhost', cookie),
    status('studio.localhost', 'lumetra=x'),
    status('evil.example', cookie),
    status('studio.localhost', cookie, '/'),
    status('studio.localhost', cookie, '/evil.example/'),
  ]).toEqual(['200', '403', '403', '400', '400'])
  // Host and cookie are right in both attempts, so the origin alone decides. A refused handshake
  // arrives as an error event and counts as false.
  const connects = (origin: string) =>
    new Promise((resolve) => {
      const socket = new WebSocket(`ws://127.0.0.1:${port}/bridge`, {
        origin,
        headers: { Host: 'studio.localhost', Cookie: cookie },
      })
      socket.on('open', () => resolve(true))
      socket.on('error', () => resolve(false))
    })
  expect([await connects('http://studio.localhost'), await connects('http://evil.example')]).toEqual([
    true,
    false,
  ])
})

// Only root may start a process in another's name.
test.runIf(process.getuid?.() === 0)('another user of the computer finds no way in', async () => {
  const cookie = await secret()
  // What a stranger can read: every command line, and every file that lies open.
  const read = (script: string) =>
    execFileSync('sh', ['-c', script], { encoding: 'utf8', uid: NOBODY, gid: NOBODY, cwd: '/' })
  // Proves that the change of user took effect; the checks below mean nothing without it.
  expect(read('id -u')).toBe(`${NOBODY}\n`)
  // The arguments in cmdline are parted by null bytes, which become line breaks here. The closing
  // true keeps a failing cat from making execFileSync throw.
  const words = read('cat /proc/[0-9]*/cmdline 2>/dev/null | tr "\\0" "\\n"; true')
  // Shows that the browser's command line is among those read, so the missing cookie on the next
  // line says something.
  expect(words).toContain(join(userData, 'browser'))
  expect(words).not.toContain(cookie)
  // Lists the files that this user can read and names those that contain the cookie. Empty output
  // is the good result, and grep reports it as a failure, hence the true at the end.
  const open = read(
    `find '${userData}' -type f -readable 2>/dev/null | xargs -r -d '\\n' grep -l '${cookie}'; true`,
  )
  expect(open).toBe('')
})

test('the page stays where it is, whatever keys, links and scripts want', async () => {
  const { page, browser } = studio
  // The mark lives in the globals of this document and would be lost with a reload or a move to
  // another address.
  await page.evaluate(`globalThis.mark = 1
    document.body.insertAdjacentHTML('beforeend', '<a id="out" style="position:fixed;inset:0;z-index:9999" href="http://192.168.1.1/">out</a>')`)
  for (const key of ['F5', 'Control+r', 'Control+w', 'Alt+ArrowLeft']) await page.keyboard.press(key)
  await page.locator('#out').click()
  await page.evaluate('location.href = "http://tin-thu.example/"')
  expect(await page.evaluate('open("http://192.168.1.1/")')).toBeNull()
  // Gives a navigation that starts late the time to show itself.
  await new Promise((resolve) => setTimeout(resolve, 300))
  // The mark proves that the document is still the same, the count that no second page was opened.
  expect([await page.evaluate('globalThis.mark'), browser.contexts()[0]!.pages().length]).toEqual([1, 1])
})
