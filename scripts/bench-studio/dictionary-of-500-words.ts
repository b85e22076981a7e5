/** Measures how a typed letter feels in the pronunciation dictionary: with 500 words it may take twice as long as with 6. */
import { DEFAULT_PRONUNCIATION_CONFIG } from '../../src/shared/index.ts'
import { launchPageBrowser } from '../../test/page-browser.ts'
import { startBuiltPage } from '../../test/page-server.ts'

const FIELDS = { 'Câu thử': 'the test sentence', 'Từ gốc': 'a new word' }
const median = (values: number[]): number =>
  values.toSorted((a, b) => a - b)[values.length >> 1] ?? Number.NaN

const [server, browser] = await Promise.all([startBuiltPage(), launchPageBrowser()])
try {
  const page = await browser.newPage({ viewport: { width: 1480, height: 920 } })
  await page.goto(`${server.address}/test/page/studio.html`)
  await page.waitForFunction('window.studio?.getState().workspaceHydrated')
  await page.evaluate(`addEventListener('keydown', (event) => requestAnimationFrame(() => {
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = () => window.keys.push(performance.now() - event.timeStamp)
    port2.postMessage(0)
  }), true)`)
  const first: Record<string, number> = {}
  for (const count of [6, 500]) {
    const entries = Array.from({ length: count }, (_, index) => ({
      ...DEFAULT_PRONUNCIATION_CONFIG.entries[index % 6]!,
      id: `word-${index}`,
      from: `từ ${index}`,
    }))
    await page.evaluate(`fakeBridge.answer('getPronunciationDict', () =>
      ({ ok: true, config: ${JSON.stringify({ ...DEFAULT_PRONUNCIATION_CONFIG, entries })} }))
      fakeBridge.answer('previewPronunciationDict', ({ text }) => ({ ok: true, input: text, output: text }))
      studio.getState().setPronunciationDictOpen(true)`)
    for (const [field, name] of Object.entries(FIELDS)) {
      await page.getByLabel(field).click()
      await page.evaluate('window.keys = []')
      await page.keyboard.type('mùa biển mây đẹp nhất mười năm', { delay: 60 })
      const ms = median(await page.evaluate('window.keys'))
      first[name] ??= ms
      const limit = count === 6 ? '' : `under ${(2 * first[name]).toFixed(1)}`
      console.log(
        `${`A letter in ${name}, ${count} words`.padEnd(58)} ${ms.toFixed(1).padStart(8)} ms   ${limit}`,
      )
    }
    await page.evaluate('studio.getState().setPronunciationDictOpen(false)')
  }
} finally {
  await browser.close()
  await server.stop()
}
