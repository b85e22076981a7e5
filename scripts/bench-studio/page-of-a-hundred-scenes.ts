/**
 * Measures the studio's page in a browser: medians on a project of 100 scenes with photographs and a queue of 50
 * jobs. The page is built as it ships; the back end is a fake that answers at once. The limits hold for a machine
 * at rest with a graphics card: without one the page's own thread fills the canvas of the stage, some 8 ms for each
 * typed key.
 */
import { execFileSync } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { CDPSession, Page } from 'playwright-core'
import { launchPageBrowser } from '../../test/page-browser.ts'
import { startBuiltPage } from '../../test/page-server.ts'
import { noteTypedKeys } from '../typed-keys.ts'

const SCENES = 100
const JOBS = 50
const PHOTOS = 20
const PLAYED_MS = 4000

const folder = mkdtempSync(join(tmpdir(), 'lumetra-bench-'))
const clip = join(folder, 'clip.mp4')
const photo = (index: number): string => join(folder, `${index % PHOTOS}.jpg`)

const print = (what: string, value: number, limit: string): void =>
  console.log(`${what.padEnd(58)} ${value.toFixed(1).padStart(8)} ms   ${limit}`)
const median = (values: number[]): number =>
  values.toSorted((a, b) => a - b)[values.length >> 1] ?? Number.NaN

function makePhotos(): void {
  for (let index = 0; index < PHOTOS; index++) {
    const look = `testsrc2=s=1920x1080,hue=h=${index * 18},noise=alls=30`
    execFileSync('ffmpeg', ['-v', 'error', '-f', 'lavfi', '-i', look, '-frames:v', '1', photo(index)])
  }
  execFileSync('ffmpeg', ['-v', 'error', '-f', 'lavfi', '-i', 'testsrc2=s=640x360:d=6', clip])
}

/** Fills the studio by its own actions and answers the session that it would save. */
const fillStudio = (photos: string[]): string => `(() => {
  const studio = window.studio.getState
  const photos = ${JSON.stringify(photos)}
  const demo = studio().scenes[0]
  const text = 'Lực lượng chức năng đã có mặt tại hiện trường và đang làm rõ nguyên nhân của vụ việc.'
  const asset = (path, index) => ({ id: 'harvest-' + index, kind: 'image', path, name: path, width: 1920, height: 1080, duration: 0 })
  const scenes = (job, count) => Array.from({ length: count }, (_, index) => ({
    ...demo, id: job + '-' + index, index, phase: index ? 'body' : 'hook',
    displayHeadline: 'Y TÝ KÍN PHÒNG <hl>MÙA BIỂN MÂY</hl> ' + index, ttsSpokenText: text + index,
    mediaPath: photos[index % photos.length], estimatedDurationSec: 5.2, outSec: 5.2,
  }))
  studio().addBatchUrlsFromMultiline(Array.from({ length: ${JOBS} }, (_, index) => 'https://bao.example/' + index).join('\\n'))
  for (const [index, job] of studio().queue.entries()) studio().updateQueueJobHarvestedBundle(job.id, {
    ok: true, sourceUrl: job.sourceInput, sourceKind: 'article', title: 'Bài ' + index, siteName: 'Báo',
    publishedDateText: '', cleanBodyText: text.repeat(60), assets: photos.slice(0, 10).map(asset),
  })
  studio().selectQueueJobForEditing(studio().queue[0].id)
  studio().setScenes(scenes('open', ${SCENES}))
  return studio().buildWorkspaceSessionSnapshot()
})()`

/** Runs a task in the page several times; it answers how long it took, in milliseconds. */
const timesOf = (page: Page, runs: number, task: string): Promise<number[]> =>
  page.evaluate(`(async () => {
    const painted = () => new Promise((done) => requestAnimationFrame(() => {
      const { port1, port2 } = new MessageChannel()
      port1.onmessage = done
      port2.postMessage(0)
    }))
    const task = ${task}
    const times = []
    for (let run = 0; run < ${runs}; run++) {
      times.push(await task(run, painted))
      await painted()
    }
    return times
  })()`)

async function pageSeconds(driver: CDPSession, what: 'ScriptDuration' | 'TaskDuration'): Promise<number> {
  const { metrics } = await driver.send('Performance.getMetrics')
  return metrics.find(({ name }) => name === what)?.value ?? Number.NaN
}

async function measureStart(page: Page): Promise<void> {
  const starts: number[] = []
  for (let run = 0; run < 5; run++) {
    await page.reload()
    await page.waitForFunction('window.restoredAt > 0')
    starts.push(
      await page.evaluate<number>(
        `window.restoredAt - performance.getEntriesByName('first-contentful-paint')[0].startTime`,
      ),
    )
  }
  print('From the first paint to the restored session', median(starts), 'under 1000')
}

async function measurePlaying(page: Page): Promise<void> {
  const driver = await page.context().newCDPSession(page)
  // The page's own processor time: what else the machine does must not count.
  await driver.send('Performance.enable', { timeDomain: 'threadTicks' })
  await page.evaluate(`(() => {
    window.frames_ = 0
    const count = () => { window.frames_++; requestAnimationFrame(count) }
    count()
  })()`)
  await page.getByRole('button', { name: 'Phát', exact: true }).first().click()
  await page.waitForTimeout(500)
  const [script, frames] = [
    await pageSeconds(driver, 'ScriptDuration'),
    await page.evaluate<number>('window.frames_'),
  ]
  await page.waitForTimeout(PLAYED_MS)
  const spent = ((await pageSeconds(driver, 'ScriptDuration')) - script) * 1000
  const drawn = (await page.evaluate<number>('window.frames_')) - frames
  print(`Script for each of ${drawn} frames while playing`, spent / drawn, 'under 4')
  await page.evaluate('studio.getState().setIsPlaying(false)')
}

async function measureTyping(page: Page): Promise<void> {
  await page.evaluate('studio.getState().selectStageTarget("scene_headline")')
  await page.waitForTimeout(2000)
  await noteTypedKeys(page)
  const typed = async (): Promise<number> => {
    await page.evaluate('window.keys = []')
    await page.keyboard.type('MÙA MÂY ĐẸP NHẤT MƯỜI NĂM', { delay: 70 })
    return median(await page.evaluate('window.keys'))
  }
  const headline = await typed()
  await page.evaluate(`(() => {
    const field = document.body.appendChild(document.createElement('input'))
    field.style = 'position: fixed; inset: 0 auto auto 0; z-index: 9999'
    field.focus()
  })()`)
  const plain = await typed()
  print('A typed key of the headline until it is painted', headline, `under ${(2 * plain).toFixed(1)}`)
  print('The same in a field that changes nothing else', plain, '')
  await page.evaluate('document.activeElement.remove()')
}

/** Steps of dragging a clip's edge on the ruler, with few scenes and with all: the page's own time, with the drawing. */
async function measureTrimming(page: Page): Promise<void> {
  const driver = await page.context().newCDPSession(page)
  await driver.send('Performance.enable', { timeDomain: 'threadTicks' })
  await page.evaluate(`window.allScenes = studio.getState().scenes`)
  await page.getByRole('radio', { name: 'Thước Cắt' }).click()
  const step = `async (run, painted) => {
    const { scenes, trimSceneClip } = studio.getState()
    trimSceneClip(scenes[1].id, 0, 3 + (run % 20) / 10)
    await painted()
  }`
  let few = 0
  for (const count of [5, SCENES]) {
    await page.evaluate(`studio.getState().setScenes(window.allScenes.slice(0, ${count}))`)
    await page.waitForTimeout(500)
    const before = await pageSeconds(driver, 'TaskDuration')
    await timesOf(page, 60, step)
    const ms = ((await pageSeconds(driver, 'TaskDuration')) - before) * (1000 / 60)
    few ||= ms
    const limit = count === SCENES ? `under ${(2 * few).toFixed(1)}` : ''
    print(`A step of dragging a clip's edge, ${count} scenes`, ms, limit)
  }
  await page.getByRole('radio', { name: 'Thẻ Cảnh' }).click()
}

/** Players must not pile up when a clip at the beginning is played again and again. */
async function countPlayers(page: Page): Promise<void> {
  await page.evaluate(`(() => {
    const [first, ...others] = window.allScenes.slice(0, 3)
    studio.getState().setScenes([{ ...first, mediaPath: ${JSON.stringify(clip)} }, ...others])
  })()`)
  const count = () => page.evaluate<number>(`document.querySelectorAll('.stage video').length`)
  const counts: number[] = []
  for (let run = 0; run <= 20; run++) {
    await page.locator('.scene-pick').nth(1).click()
    await page.getByRole('button', { name: /^Về đầu video/ }).click()
    await page.evaluate('studio.getState().setIsPlaying(true)')
    await page.waitForTimeout(150)
    counts.push(await count())
    await page.evaluate('studio.getState().setIsPlaying(false)')
  }
  console.log(`Video players after the first replay and after twenty: ${counts[0]}, ${counts.at(-1)}`)
}

async function measureProgress(page: Page): Promise<void> {
  // What React draws for an event is done when the promises of the moment are.
  const after = `const start = performance.now(); send(); await 0; await 0; document.body.offsetHeight; return performance.now() - start`
  const render = `async (run) => { const send = () => fakeBridge.send('onRenderProgress',
    { itemId: 'x', status: 'processing', progress: run, activeEncoder: 'libx264' }); ${after} }`
  print('A progress event of the export', median(await timesOf(page, 60, render)), 'under 5')
  const batch = `async (run) => { const send = () => studio.getState().updateQueueJobProgress(
    { jobId: studio.getState().queue[3].id, status: 'rendering', progress: run }); ${after} }`
  print('A progress event of one queue row', median(await timesOf(page, 60, batch)), 'under 5')
}

async function measureExport(page: Page): Promise<void> {
  await page.evaluate(`(() => {
    const { queue, activeQueueJobId } = studio.getState()
    studio.setState({ sourceUrl: '', renderProgress: null, isRendering: false })
    fakeBridge.answer('exportStudioProject', () => {
      window.sent.push(performance.now())
      return { ok: false, errorMessage: 'Đo xong.' }
    })
  })()`)
  const draw = `async () => { const now = studio.getState(); const start = performance.now()
    await drawProjectOverlays({ ...now, templateId: now.selectedTemplateId }); return performance.now() - start }`
  await timesOf(page, 1, draw)
  const drawing = median(await timesOf(page, 3, draw))
  /** One export with something else going on until its request is sent; it answers how long that took. */
  const exportOnce = async (meanwhile: () => Promise<unknown>): Promise<number> => {
    const start = await page.evaluate<number>(`(() => {
      window.sent = []
      const now = performance.now()
      const isExport = ({ textContent }) => textContent.includes('Xuất đang chọn')
      ;[...document.querySelectorAll('.panel-right .btn-lg')].find(isExport).click()
      return now
    })()`)
    while ((await page.evaluate<number>('window.sent.length')) === 0) await meanwhile()
    await page.waitForFunction('!studio.getState().isRendering')
    return (await page.evaluate<number>('window.sent[0]')) - start
  }
  const roads: number[] = []
  for (let run = 0; run < 3; run++) roads.push(await exportOnce(() => page.waitForTimeout(100)))
  await page.evaluate(`addEventListener('click', (event) => requestAnimationFrame(() => {
    if (event.target.closest('.panel-right [role=tab]')) window.clicks.push(performance.now() - event.timeStamp)
  }), true); window.clicks = []`)
  const tabs = page.locator('.panel-right [role=tab]')
  let clicked = 0
  for (let run = 0; run < 3; run++) await exportOnce(() => tabs.nth(clicked++ % 3).click())
  print(`Drawing the overlays of ${SCENES} scenes`, drawing, '')
  print('From the export button to the request', median(roads), `under ${(drawing * 1.1).toFixed(0)}`)
  const answered = await page.evaluate<number[]>('window.clicks')
  print(`The slowest of ${answered.length} clicks meanwhile`, Math.max(...answered), 'under 100')
}

makePhotos()
const [server, browser] = await Promise.all([startBuiltPage(), launchPageBrowser()])
try {
  const page = await browser.newPage({ viewport: { width: 1480, height: 920 } })
  const address = `${server.address}/test/page/studio.html`
  await page.goto(address)
  await page.waitForFunction('window.studio?.getState().workspaceHydrated')
  const photos = Array.from({ length: PHOTOS }, (_, index) => photo(index))
  const session = await page.evaluate(fillStudio(photos))
  await page.addInitScript(`window.savedSession = ${JSON.stringify(session)}
    const look = () => {
      const rows = document.querySelectorAll('.job').length
      if (rows > 0 && document.querySelectorAll('.scenes .scene').length > 1) window.restoredAt = performance.now()
      else requestAnimationFrame(look)
    }
    requestAnimationFrame(look)`)
  await measureStart(page)
  await measurePlaying(page)
  await measureTyping(page)
  await measureProgress(page)
  await measureExport(page)
  await measureTrimming(page)
  await countPlayers(page)
} finally {
  await browser.close()
  await server.stop()
  rmSync(folder, { recursive: true, force: true })
}
