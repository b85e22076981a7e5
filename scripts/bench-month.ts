/**
 * Measures the whole studio on the folder that a month of daily work leaves, beside one with three items: its start,
 * typing, how soon a line is on the disk, and which films wait after a change of the dictionary.
 */
import { execFileSync } from 'node:child_process'
import { copyFileSync, existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, statSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { performance } from 'node:perf_hooks'
import type { Locator, Page } from 'playwright-core'
import type { QueueJob, Scene, WorkspaceSession } from '../src/shared/index.ts'
import { SessionFile } from '../src/shell/stores/workspace-session.ts'
import { openTestStudio, testAsset, testJob, testScene } from '../src/studio/store/test-studio.ts'
import { startNewStudio, startStudio } from '../test/program.ts'
import { noteTypedKeys } from './typed-keys.ts'

const SCENES = 8
const LINES = [
  'Sáng nay, chính quyền địa phương đã thông báo kế hoạch sửa chữa cây cầu bắc qua sông Mẫu.',
  'Thành phố dự kiến hoàn thành công trình trước mùa mưa, với tổng vốn 250 tỷ đồng.',
  'Người dân cho biết họ đã chờ đợi con đường này từ nhiều năm qua.',
  'Theo ban quản lý dự án, xe cộ vẫn được lưu thông bình thường trong suốt thời gian thi công.',
]

const folder = mkdtempSync(join(tmpdir(), 'lumetra-tháng '))
const [photo, clip, voice] = ['a.jpg', 'a.mp4', 'a.wav'].map((name) => join(folder, name)) as [
  string,
  string,
  string,
]
const ffmpeg = (...args: string[]) => execFileSync('ffmpeg', ['-v', 'error', ...args])

/** An article as a day of work leaves it: read, written, spoken and mostly filmed. */
function makeItem(data: string, place: number, isFinished: boolean): QueueJob {
  const own = join(data, 'harvested', `${place}`)
  mkdirSync(own, { recursive: true })
  const photos = LINES.map((_, index) => join(own, `${index}.jpg`))
  for (const path of photos) copyFileSync(photo, path)
  const scenes: Scene[] = Array.from({ length: SCENES }, (_, index) => {
    const audioWavPath = join(data, 'speech-cache', `lm_tts_${place * SCENES + index}.wav`)
    copyFileSync(voice, audioWavPath)
    return testScene(`${place}-${index}`, `${LINES[(place + index) % LINES.length]}`, {
      ...{ index, audioWavPath, measuredAudioSec: 1, mediaPath: photos[index % photos.length] },
    })
  })
  const outputPath = join(data, 'films', `${place}.mp4`)
  copyFileSync(clip, outputPath)
  return testJob(`bai-${place}`, {
    title: `Bài số ${place}`,
    snapshot: { scenes },
    harvestedBundle: {
      ...{ ok: true, sourceUrl: `https://bao.example/${place}`, sourceKind: 'article' },
      ...{ title: `Bài số ${place}`, siteName: 'Báo', publishedDateText: '05/03/2026' },
      cleanBodyText: LINES.join('\n').repeat(20),
      assets: photos.map((path) => testAsset(path)),
    },
    ...(isFinished && { status: 'done', progress: 100, outputPath, durationSec: 40 }),
  })
}

async function fillFolder(items: number): Promise<string> {
  const data = join(folder, `${items}`)
  for (const name of ['speech-cache', 'films']) mkdirSync(join(data, name), { recursive: true })
  const studio = openTestStudio()
  for (let place = 0; place < items; place++)
    studio.now.enqueueJob(makeItem(data, place, place < (items * 2) / 3))
  studio.now.selectQueueJobForEditing(`bai-${items - 1}`)
  await new SessionFile(data).saveWorkspaceSessionToDisk(studio.now.buildWorkspaceSessionSnapshot())
  return data
}

const sessionFile = (data: string) => join(data, 'workspace-session.json')
const readSession = (data: string): WorkspaceSession => JSON.parse(readFileSync(sessionFile(data), 'utf8'))

/** The times in which the page painted each key of a line that is typed as a person types, in milliseconds. */
async function type(line: Locator, text: string): Promise<number[]> {
  const page = line.page()
  await line.fill('')
  await noteTypedKeys(page)
  await line.pressSequentially(text, { delay: 70 })
  return (await page.evaluate<number[]>('window.keys')).toSorted((one, other) => one - other)
}

/** Milliseconds until the saved session says this. */
async function untilSaved(data: string, text: string): Promise<number> {
  const start = performance.now()
  // Between two generations there is no file for a moment.
  while (!existsSync(sessionFile(data)) || !readFileSync(sessionFile(data), 'utf8').includes(text))
    await new Promise((resolve) => setTimeout(resolve, 20))
  return performance.now() - start
}

/** Milliseconds from a click on a dialog's button to its message. Searched by the page: a driver needs seconds for it. */
const clickUntilTold = (page: Page, button: string, message: string): Promise<number> =>
  page.evaluate(`new Promise((resolve) => {
    const find = (where, text) => [...document.querySelectorAll(where)].find((one) => one.textContent.includes(text))
    const start = performance.now()
    find('[role=dialog] button', ${JSON.stringify(button)}).click()
    const look = () =>
      find('.toast', ${JSON.stringify(message)}) ? resolve(performance.now() - start) : requestAnimationFrame(look)
    look()
  })`)

async function timeStart(data: string): Promise<number> {
  const start = performance.now()
  const studio = await startNewStudio(data)
  await studio.page.locator('.job').first().waitFor({ timeout: 0 })
  const started = performance.now() - start
  await studio.quit()
  return started
}

async function measure(items: number): Promise<void> {
  const data = await fillFolder(items)
  const print = (what: string, value: number | string) =>
    console.log(what.padEnd(56), typeof value === 'number' ? `${value.toFixed(0).padStart(6)} ms` : value)
  print(`\n${items} items`, `${(statSync(sessionFile(data)).size / 1e6).toFixed(1)} MB`)
  const studio = await startStudio(data)
  const { page } = studio
  try {
    // Its own time, whatever else the computer does.
    const driver = await page.context().newCDPSession(page)
    await driver.send('Performance.enable', { timeDomain: 'threadTicks' })
    const pageTime = async () => {
      const { metrics } = await driver.send('Performance.getMetrics')
      return 1000 * metrics.find(({ name }) => name === 'TaskDuration')!.value
    }
    const openScript = () => page.locator('.job.is-active .job-actions button').first().click()
    const script = page.locator('[role=dialog]')
    const line = script.locator('.script-line textarea').first()
    await openScript()
    await line.waitFor()
    let before = await pageTime()
    const keys = await type(line, 'Mây phủ kín thung lũng từ sáng sớm, du khách chờ trên đỉnh đèo.')
    print('A typed key until it is painted, the median', keys[keys.length >> 1]!)
    print('The slowest', keys.at(-1)!)
    print("The page's own time for each key, with the saves", ((await pageTime()) - before) / keys.length)
    print('The line is on the disk, after its last key', await untilSaved(data, 'chờ trên đỉnh đèo.'))
    await page.keyboard.press('Escape')

    await page.evaluate('document.querySelector("[aria-label=\'Từ điển phát âm\']").click()')
    await script.getByPlaceholder('Từ gốc').fill('TH')
    await script.getByPlaceholder('Cách đọc').fill('trường hợp')
    before = await pageTime()
    print('A new word is saved', await clickUntilTold(page, 'Lưu từ điển', 'Đã lưu Từ điển phát âm'))
    print("The page's own time for that", (await pageTime()) - before)
    await new Promise((resolve) => setTimeout(resolve, 3000))
    const films = readSession(data).queue.filter(({ outputPath }) => outputPath)
    const waiting = films.filter(({ status }) => status !== 'done').length
    print('Films that wait again, though none says the word', `${waiting} of ${films.length}`)

    await page.locator('.panel-right .btn-lg', { hasText: 'Xuất đang chọn' }).click()
    await openScript()
    await line.fill('Câu này được gõ khi phim bắt đầu xuất.')
    print('A line typed while an export begins is on the disk', await untilSaved(data, 'phim bắt đầu xuất.'))
  } finally {
    await studio.quit()
  }
  const starts = [await timeStart(data), await timeStart(data), await timeStart(data)]
  print('From the start to the restored list, the best of three', Math.min(...starts))
}

try {
  ffmpeg('-f', 'lavfi', '-i', 'testsrc2=s=320x180', '-frames:v', '1', photo)
  ffmpeg('-f', 'lavfi', '-i', 'testsrc2=s=64x64:d=1', clip)
  ffmpeg('-f', 'lavfi', '-i', 'sine=d=0.1', '-ar', '48000', voice)
  for (const items of [3, 300]) await measure(items)
} finally {
  rmSync(folder, { recursive: true, force: true })
}
