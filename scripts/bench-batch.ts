import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { RUN_TEXTS } from '../src/render/batch/run-texts.ts'
import { temporaryDiskFolder } from '../src/render/runner/work-folder.ts'
import { TEN_ARTICLES } from '../test/fakes/ten-articles.ts'
import { startStudio } from '../test/program.ts'

/*
 * Ten articles become films in the real program, with two render places and with four. At least 85 % of the places
 * are in use from the first film's begin to the last one's end, 95 % of the window's frames come within 100 ms, and
 * the back end takes at most 50 MB more after the tenth film than after the second. Linux only: the memory is read
 * from /proc. Numbers behind the command choose the places. A computer that is busy with other work voices late; then
 * the places that stand empty beside a voiced item tell more.
 */

const LEAST_USE = 0.85
const LEAST_SMOOTH = 0.95
const MOST_GROWTH_MB = 50
const LONGEST_MS = 30 * 60_000

interface Figures {
  /** Ten times a second: how many films render, and how many have their voices and wait for a place. */
  samples: { rendering: number; ready: number }[]
  /** Times between two frames, in milliseconds. */
  frames: number[]
}

/** Notes in the page what the items do, and how long each frame takes. */
const WATCH_PAGE = `
  window.figures = { samples: [], frames: [] }
  const stages = {}
  lumetraApi.onBatchJobUpdate(({ jobId, status, progressMessage }) => {
    stages[jobId] = progressMessage === '${RUN_TEXTS.awaitingRender}' ? 'ready' : status
  })
  setInterval(() => {
    const count = (stage) => Object.values(stages).filter((one) => one === stage).length
    figures.samples.push({ rendering: count('rendering'), ready: count('ready') })
  }, 100)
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
    const { samples, frames } = await page.evaluate<Figures>('figures')
    const isRendering = ({ rendering }: Figures['samples'][0]) => rendering > 0
    const run = samples.slice(samples.findIndex(isRendering), samples.findLastIndex(isRendering) + 1)
    const share = (count: (sample: Figures['samples'][0]) => number) =>
      run.reduce((sum, sample) => sum + count(sample), 0) / (run.length * places)
    const use = share(({ rendering }) => rendering)
    const wasted = share(({ rendering, ready }) => Math.min(places - rendering, ready))
    const smooth = frames.filter((ms) => ms <= 100).length / frames.length
    const growth = memory[1]! - memory[0]!
    const isGood = use >= LEAST_USE && smooth >= LEAST_SMOOTH && growth <= MOST_GROWTH_MB
    const percent = (part: number) => `${(part * 100).toFixed(0)} %`
    const figures = [
      `${places} places in use ${percent(use)}, empty beside a voiced item ${percent(wasted)}`,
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
