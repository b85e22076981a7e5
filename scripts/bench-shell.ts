/**
 * Measures what the user feels of the program around the studio. Expected on a machine at rest: 3 s from
 * `npm start` to a page that has drawn; under 5 ms for a small request, also while a film plays; under 50 ms to
 * save a session of 50 jobs and 300 ms to load it; memory that stays flat and a handful of open files while
 * somebody seeks through a film of 1 GB.
 */
import { type ChildProcess, execFileSync, spawn } from 'node:child_process'
import {
  copyFileSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  readlinkSync,
  rmSync,
  writeFileSync,
} from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { chromium } from 'playwright-core'
import type { WorkspaceSession } from '../src/shared/index.ts'
import { importMediaFiles } from '../src/shell/files/media-import.ts'
import { SessionFile } from '../src/shell/stores/workspace-session.ts'
import { EdgeRuntime } from '../test/fakes/edge-runtime.ts'
import { startLockedKeyStore } from '../test/fakes/key-store.ts'
import { startNewStudio } from '../test/program.ts'

/**
 * The optional first argument sets the length of the seeking. Without it 60 s are used, which
 * become 600 jumps, one each 100 ms.
 */
const SEEK_SECONDS = Number(process.argv[2] ?? 60)
const PORT = 9377
/**
 * Everything the bench writes itself goes below this folder: material, sessions, homes and user
 * data. The finally block at the end can therefore clear up with one removal.
 */
const folder = mkdtempSync(join(tmpdir(), 'lumetra-bench-'))
const film = join(folder, 'film.mp4')
const photo = join(folder, 'photo.jpg')

const print = (value: number, unit: string, name: string) =>
  console.log(`${value.toFixed(1).padStart(9)} ${unit.padEnd(3)} ${name}`)
const ffmpeg = (...args: string[]) =>
  execFileSync('ffmpeg', ['-v', 'error', '-y', ...args], { stdio: 'inherit' })

/**
 * Prints only when the work succeeds. A rejection passes through to the caller, so a failed step
 * never shows up as a quick one.
 */
async function timed(name: string, work: () => Promise<unknown>): Promise<void> {
  const start = performance.now()
  await work()
  print(performance.now() - start, 'ms', name)
}

/**
 * Makes the photo and the film that the later steps share. Only ten seconds of video are encoded;
 * the rest is copied, which saves encoding the whole gigabyte. The noise is hard to compress, so
 * the encoder has a use for its high bit rate.
 */
function makeMaterial(): void {
  ffmpeg('-f', 'lavfi', '-i', 'testsrc2=s=4000x3000', '-frames:v', '1', photo)
  const piece = join(folder, 'piece.mp4')
  const noise = ['-f', 'lavfi', '-i', 'testsrc2=s=1920x1080:d=10', '-vf', 'noise=alls=60:allf=t']
  ffmpeg(
    ...noise,
    '-c:v',
    'libx264',
    '-preset',
    'ultrafast',
    '-b:v',
    '110M',
    '-g',
    '25',
    '-pix_fmt',
    'yuv420p',
    piece,
  )
  // A loop count of 8 means eight repeats after the first pass, so nine pieces and 90 s. At 110
  // Mbit/s a piece of 10 s has about 137 MB, and nine make about 1.2 GB. The faststart flag puts
  // the index at the front of the file.
  ffmpeg('-stream_loop', '8', '-i', piece, '-c', 'copy', '-movflags', '+faststart', film)
  rmSync(piece)
}

/**
 * The jobs share one array of assets and one of scenes in memory, but JSON writes them out again
 * for each job, so the file grows with the number of jobs. The cast is needed because only some
 * fields of a session are filled in.
 */
function bigSession(jobs = 50): WorkspaceSession {
  const assets = Array.from({ length: 10 }, (_, index) => ({
    id: `a${index}`,
    path: photo,
    name: 'photo.jpg',
  }))
  const scenes = Array.from({ length: 12 }, (_, index) => ({
    id: `s${index}`,
    mediaPath: photo,
    mediaAssetId: 'a0',
    ttsSpokenText: 'Giá vàng trong nước sáng nay tăng mạnh. '.repeat(6),
  }))
  const queue = Array.from({ length: jobs }, (_, index) => ({
    id: `j${index}`,
    status: 'idle',
    harvestedBundle: { assets, cleanBodyText: 'Theo khảo sát tại các doanh nghiệp lớn. '.repeat(150) },
    snapshot: { scenes },
  }))
  return { version: 1, scenes, assets, queue, isDemoProject: false } as unknown as WorkspaceSession
}

/**
 * Tries again every 50 ms and without a limit, since the port refuses connections until the
 * program has opened it. The pause also bounds the error: the page may be found up to about 50 ms
 * late, which does not matter for the paint time, as the page itself reports that.
 */
async function attach(): Promise<Page> {
  for (;;) {
    try {
      const browser = await chromium.connectOverCDP(`http://127.0.0.1:${PORT}`)
      return browser.contexts()[0]!.pages()[0]!
    } catch {
      await new Promise((resolve) => setTimeout(resolve, 50))
    }
  }
}

interface StartTimes {
  /** From the start of the program to the user's own work on the screen, in milliseconds. */
  open: number
  /** From the wish to quit to the end of the program. */
  close: number
}

/**
 * Measures one start and one quit. The caller's variables are spread last, so they win over the
 * defaults set here. The closing time counts from the moment the first job is visible, not from
 * the start.
 */
async function timeStart(home: string, env: Record<string, string>): Promise<StartTimes> {
  const start = performance.now()
  // The system's key store only guards a folder of the user's own.
  const own = { LUMETRA_USER_DATA: '', XDG_CONFIG_HOME: home, HOME: home, GEMINI_API_KEY: '' }
  const studio = await startNewStudio(join(home, 'lumetra'), { ...own, ...env })
  // A timeout of 0 switches Playwright's limit off, so a very slow start gives a large number
  // instead of an error.
  await studio.page.locator('.job').first().waitFor({ timeout: 0 })
  const opened = performance.now()
  await studio.quit()
  return { open: opened - start, close: performance.now() - opened }
}

/** Starts by turns as it is, with a key store that asks for its password, and with the package of online voices. */
async function compareStarts(): Promise<void> {
  const store = await startLockedKeyStore()
  try {
    const session = JSON.stringify(bigSession(500))
    const homes = ['open', 'locked'].map((name) => join(folder, name))
    // Both homes get the same session and the same left-over files, so that the key file written
    // below is the only difference on disk. The lumetra folder must match the one timeStart opens.
    for (const home of homes) {
      mkdirSync(join(home, 'lumetra'), { recursive: true })
      const drafts = join(home, 'lumetra', 'speech-cache')
      mkdirSync(drafts)
      for (let index = 0; index < 100; index += 1)
        copyFileSync(photo, join(drafts, `lm_tts_${index}.wav.tmp`))
      writeFileSync(join(home, 'lumetra', 'workspace-session.json'), session)
    }
    const [open, locked] = homes as [string, string]
    writeFileSync(join(locked, 'lumetra', 'gemini-keys.json'), '{"encryptedKeys":["dpapi:AAAA"]}')
    const voices = new EdgeRuntime(join(folder, 'voices'))
    const times: [StartTimes, StartTimes, StartTimes][] = []
    // The three kinds of start take turns in each round, so a machine that grows slower or warmer
    // affects them alike. They run one after the other, never at the same time.
    for (let round = 0; round < 3; round += 1) {
      times.push([
        await timeStart(open, {}),
        await timeStart(locked, store.env),
        await timeStart(open, voices.env),
      ])
    }
    // Picks the fastest of the three rounds for one kind of start: 0 is the plain one, 1 the
    // locked key store, 2 the online voices. The opening and closing times are chosen separately
    // and may come from different rounds.
    const best = (which: 0 | 1 | 2, what: keyof StartTimes = 'open') =>
      Math.min(...times.map((round) => round[which][what]))
    print(best(0), 'ms', 'start to restored work of 500 jobs, with 100 left-over files')
    print(best(1), 'ms', 'the same while the key store asks for its password')
    print(best(1, 'close'), 'ms', 'from the wish to quit to the end, with that key store; under 3300')
    print(best(2), 'ms', 'the same with online voices, whose newest are then asked for')
  } finally {
    store.stop()
  }
}

/**
 * Gives the median: of 201 sorted times, index 100 has a hundred on either side. The clock runs
 * inside the page, so the trip from this script to the browser is not counted, and neither is the
 * pause of 5 ms between requests.
 */
const roundTrip = (page: Page) =>
  page.evaluate(`(async () => {
    const times = []
    for (let index = 0; index < 201; index += 1) {
      const start = performance.now()
      await lumetraApi.getAppVersion()
      times.push(performance.now() - start)
      await new Promise((resolve) => setTimeout(resolve, 5))
    }
    return times.sort((a, b) => a - b)[100]
  })()`) as Promise<number>

/**
 * Reads Linux's /proc, so it works only there. VmRSS is given in kB, hence the division by 1024. A
 * film opened twice counts twice, because each descriptor has its own link.
 */
function backEndState(pid: number): { megabytes: number; openFilms: number } {
  const memory = /VmRSS:\s+(\d+)/.exec(readFileSync(`/proc/${pid}/status`, 'utf8'))?.[1]
  const links = readdirSync(`/proc/${pid}/fd`).map((fd) => {
    try {
      return readlinkSync(`/proc/${pid}/fd/${fd}`)
    } catch {
      return '' // Closed in the meantime.
    }
  })
  return { megabytes: Number(memory) / 1024, openFilms: links.filter((link) => link === film).length }
}

/**
 * Both are declared outside the try block so that the finally block can see how far the run came.
 */
let program: ChildProcess | undefined
let pid: number | undefined
try {
  makeMaterial()
  const sessions = new SessionFile(folder)
  const session = bigSession()
  // Saved once without the clock, so the timed save below meets a session already on disk and code
  // that has run before.
  await sessions.saveWorkspaceSessionToDisk(session)
  await timed('session of 50 jobs saved', () => sessions.saveWorkspaceSessionToDisk(session))
  await timed('the same session loaded and compared with the disk', () =>
    sessions.loadWorkspaceSessionFromDisk(),
  )

  const photos = join(folder, 'photos')
  mkdirSync(photos)
  for (let index = 0; index < 500; index += 1) copyFileSync(photo, join(photos, `${index}.jpg`))
  await timed('500 photos measured', () => importMediaFiles([photos]))

  await compareStarts()

  // Wall-clock time, unlike the other measurements, because it is compared with a time from
  // another process. The zero points of performance.now differ between processes.
  const start = Date.now()
  const userData = join(folder, 'user data')
  program = spawn('npm', ['start'], {
    env: {
      ...process.env,
      LUMETRA_HEADLESS: '1',
      LUMETRA_DEVTOOLS_PORT: String(PORT),
      LUMETRA_USER_DATA: userData,
    },
    stdio: 'ignore',
    detached: true,
  })
  const page = await attach()
  // The paint has often happened before this script is attached. With buffered set, the observer
  // still receives it; otherwise the promise might never resolve. Adding timeOrigin turns the
  // page's relative time into wall-clock time, to match the start above.
  const drawnAt = (await page.evaluate(`new Promise((resolve) => {
    new PerformanceObserver((list) => {
      const [paint] = list.getEntriesByName('first-contentful-paint')
      if (paint) resolve(performance.timeOrigin + paint.startTime)
    }).observe({ type: 'paint', buffered: true })
  })`)) as number
  print(drawnAt - start, 'ms', 'npm start to a page that has drawn')
  // The page can draw before the bridge is there, and roundTrip calls the bridge at once.
  await page.waitForFunction('"lumetraApi" in window')
  // The process started above is npm, so its own pid would give the wrong memory and the wrong
  // open files. The program's pid is read from the file in its user data.
  pid = JSON.parse(readFileSync(join(userData, 'instance.json'), 'utf8')).pid as number
  print(await roundTrip(page), 'ms', 'small request over the bridge')

  const address = `/media-local/file?path=${encodeURIComponent(film)}`
  // The path is encoded for the query, then the whole address is turned into a quoted string
  // literal, because it is pasted into script text.
  await page.evaluate(`document.body.insertAdjacentHTML('beforeend', '<video id="bench" muted autoplay loop style="position:fixed;inset:0"></video>')
    document.getElementById('bench').src = ${JSON.stringify(address)}`)
  // Waits until the film has really moved on, so that the next figure is not taken while it is
  // still loading.
  await page.waitForFunction('document.getElementById("bench").currentTime > 0.5')
  print(await roundTrip(page), 'ms', 'the same while a film plays')

  // Taken with the film already playing, so the difference shows what the seeking adds and not
  // what opening the film costs. It can be negative when memory is given back.
  const before = backEndState(pid)
  const seek = page.evaluate(`(async () => {
    const film = document.getElementById('bench')
    for (let index = 0; index < ${SEEK_SECONDS * 10}; index += 1) {
      film.currentTime = Math.random() * film.duration
      await new Promise((resolve) => setTimeout(resolve, 100))
    }
  })()`)
  await seek
  const after = backEndState(pid)
  print(
    after.megabytes - before.megabytes,
    'MB',
    `more memory after ${SEEK_SECONDS} s of seeking in a film of 1 GB`,
  )
  print(after.openFilms, '', 'open files of that film')
} finally {
  // The order matters: ask the program to end, wait until it has, and only then delete the folder
  // that holds its user data and the film.
  if (pid) process.kill(pid, 'SIGTERM')
  if (program) await new Promise((resolve) => program!.once('exit', resolve))
  rmSync(folder, { recursive: true, force: true })
}
// The connection made in attach is never closed and could keep Node running, so the end is forced.
process.exit()
