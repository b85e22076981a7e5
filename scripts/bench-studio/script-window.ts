/**
 * Measures the script window of an article: what a typed letter costs the page with 100 lines and with five, what
 * fifty openings leave behind, and which photos of a full bin it loads.
 */
import type { CDPSession, Page } from 'playwright-core'
import { launchPageBrowser } from '../../test/page-browser.ts'
import { startBuiltPage } from '../../test/page-server.ts'

const TYPED = 'mùa biển mây đẹp nhất mười năm qua ở vùng cao'
const OPENINGS = 50
const PHOTOS = 100

const print = (what: string, value: string, limit: string): void =>
  console.log(`${what.padEnd(58)} ${value.padStart(8)}   ${limit}`)

async function taskMs(driver: CDPSession): Promise<number> {
  const { metrics } = await driver.send('Performance.getMetrics')
  return 1000 * (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN)
}

async function heapMb(driver: CDPSession): Promise<number> {
  // Twice: what the first one frees may hold more.
  for (const _time of [1, 2]) await driver.send('HeapProfiler.collectGarbage')
  return (await driver.send('Runtime.getHeapUsage')).usedSize / 2 ** 20
}

/** Opens an article with so many lines, each with a voice and a photo. */
const openScript = (page: Page, lines: number) =>
  page.evaluate(`{
    const [demo] = studio.getState().scenes
    const scenes = Array.from({ length: ${lines} }, (_, index) => ({
      ...demo, id: 'line-' + index, index, ttsSpokenText: 'Sáng nay chợ phiên đông nghịt người ' + index,
      mediaPath: '/photo-' + index + '.jpg', audioWavPath: '/a.wav',
    }))
    studio.setState({ scenes, selectedSceneId: 'line-0', isDemoProject: false })
    studio.getState().setScriptModalOpen(true)
  }`)

const [server, browser] = await Promise.all([startBuiltPage(), launchPageBrowser()])
try {
  const page = await browser.newPage({ viewport: { width: 1480, height: 920 } })
  await page.goto(`${server.address}/test/page/studio.html`)
  await page.waitForFunction('window.studio?.getState().workspaceHydrated')
  const driver = await page.context().newCDPSession(page)
  // The page's own processor time: what else the machine does must not count.
  await driver.send('Performance.enable', { timeDomain: 'threadTicks' })
  await page.evaluate(`{
    const actions = studio.getState()
    actions.addBatchUrlsFromMultiline('https://bao.example/cho')
    const photo = (_, index) => ({ id: 'p' + index, path: '/bin-' + index + '.jpg', name: 'p', kind: 'image', duration: 0 })
    actions.updateQueueJobHarvestedBundle(studio.getState().queue[0].id, {
      ok: true, title: 'Chợ phiên', cleanBodyText: 'Chợ họp từ sáng sớm.', assets: Array.from({ length: ${PHOTOS} }, photo),
    })
  }`)

  const costs: number[] = []
  for (const lines of [5, 100]) {
    await openScript(page, lines)
    const field = page.getByRole('textbox', { name: 'Lời đọc' }).first()
    await field.click()
    await page.keyboard.type(TYPED, { delay: 30 })
    await page.waitForTimeout(1500)
    const before = await taskMs(driver)
    await page.keyboard.type(TYPED, { delay: 60 })
    await page.waitForTimeout(300)
    const cost = ((await taskMs(driver)) - before) / TYPED.length
    const limit = costs.length ? `under ${(2 * costs[0]!).toFixed(1)}` : ''
    costs.push(cost)
    print(`A letter typed into a script of ${lines} lines`, `${cost.toFixed(1)} ms`, limit)
  }

  const loaded = await page.evaluate<number>(
    `new Set(performance.getEntriesByType('resource').map(({ name }) => name).filter((name) => name.includes('bin-'))).size`,
  )
  const inView = await page.evaluate<number>(`{
    const list = document.querySelector('.bin-pictures').getBoundingClientRect()
    ;[...document.querySelectorAll('.bin-picture')].filter((one) => one.getBoundingClientRect().top < list.bottom).length
  }`)
  print(`Photos loaded of a bin of ${PHOTOS}`, String(loaded), `at most ${inView}, which are in view`)

  const close = () => page.evaluate('studio.getState().setScriptModalOpen(false)')
  const open = () => page.evaluate('studio.getState().setScriptModalOpen(true)')
  const cycle = async () => {
    await close()
    await open()
    await page.waitForTimeout(20)
  }
  for (let warm = 0; warm < 5; warm++) await cycle()
  await close()
  const before = await heapMb(driver)
  for (let turn = 0; turn < OPENINGS; turn++) await cycle()
  await close()
  print(
    `What ${OPENINGS} openings leave in memory`,
    `${((await heapMb(driver)) - before).toFixed(2)} MB`,
    'under 2',
  )
} finally {
  await browser.close()
  await server.stop()
}
