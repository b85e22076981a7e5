import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { temporaryDiskFolder } from '../src/render/runner/work-folder.ts'
import { TEN_ARTICLES } from '../test/fakes/ten-articles.ts'
import { startStudio } from '../test/program.ts'

/*
 * Ten articles become films in the real program, with two render places and with four. At least 85 % of the places
 * are in use from the first film's begin to the last one's end, 95 % of the window's frames come within 100 ms, and
 * the back end takes at most 50 MB more after the tenth film than after the second. Linux only: the memory is read
 * from /proc. Words behind the command choose the numbers of places.
 */

const LEAST_USE = 0.85
const LEAST_SMOOTH = 0.95
const MOST_GROWTH_MB = 50
const LONGEST_MS = 30 * 60_000

/** A film from when its render had a place. */
interface Film {
  from: number
  to: number
}

interface Figures {
  films: Record<string, Film>
  /** Times between two frames, in milliseconds. */
  frames: number[]
}

/** Notes in the page when each film renders, and how long each frame takes. */
const WATCH_PAGE = `
  window.figures = { films: {}, frames: [] }
  lumetraApi.onBatchJobUpdate(({ jobId, status }) => {
    const now = performance.now()
    if (status === 'rendering') figures.films[jobId] ??= { from: now, to: now }
    else if (figures.films[jobId] && status === 'done') figures.films[jobId].to = now
  })
  let last = performance.now()
  const tick = () => {
    const now = performance.now()
    figures.frames.push(now - last)
    last = now
    requestAnimationFrame(tick)
  }
  requestAnimationFrame(tick)`

const megabytesOf = (pid: number): number =>
  Number(/VmRSS:\s+(\d+)/.exec(readFileSync(`/proc/${pid}/status`, 'utf8'))![1]) / 1024

async function bench(places: number): Promise<void> {
  const userData = mkdtempSync(join(temporaryDiskFolder(), 'lumetra-bench-'))
  const studio = await startStudio(userData, { HOME: userData }, 'test/studio-with-articles.ts')
  const { page } = studio
  try {
    await page.getByLabel('Thêm từ nguồn khác').fill(TEN_ARTICLES.map(({ address }) => address).join('\n'))
    await page.getByRole('button', { name: 'Chỉ Nạp Link' }).click()
    await page.getByLabel('Số luồng').selectOption(String(places))
    await page.evaluate(WATCH_PAGE)
    const started = performance.now()
    await page.getByRole('button', { name: 'Xuất tất cả (10)' }).click()

    const memory: number[] = []
    const finished = page.locator('.job .badge', { hasText: 'XONG' })
    for (const count of [2, 10]) {
      await finished.nth(count - 1).waitFor({ timeout: LONGEST_MS })
      memory.push(megabytesOf(studio.process.pid!))
    }
    const seconds = (performance.now() - started) / 1000
    const { films, frames } = await page.evaluate<Figures>('figures')
    const all = Object.values(films)
    const span = Math.max(...all.map(({ to }) => to)) - Math.min(...all.map(({ from }) => from))
    const use = all.reduce((sum, { from, to }) => sum + to - from, 0) / (span * places)
    const smooth = frames.filter((ms) => ms <= 100).length / frames.length
    const growth = memory[1]! - memory[0]!
    const isGood = use >= LEAST_USE && smooth >= LEAST_SMOOTH && growth <= MOST_GROWTH_MB
    const percent = (share: number) => `${(share * 100).toFixed(0)} %`
    const figures = [
      `${places} places in use ${percent(use)}`,
      `frames within 100 ms ${percent(smooth)}`,
      `memory ${memory.map((mb) => mb.toFixed(0)).join(' → ')} MB`,
      `${seconds.toFixed(0)} s`,
    ]
    console.log(`${isGood ? 'ok  ' : 'SLOW'} ${figures.join(', ')}`)
    if (!isGood) process.exitCode = 1
  } finally {
    await studio.quit()
    rmSync(userData, { recursive: true, force: true })
  }
}

const wanted = process.argv.slice(2).map(Number)
for (const places of wanted.length > 0 ? wanted : [2, 4]) await bench(places)
