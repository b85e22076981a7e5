/** Measures the list of voices: what a typed letter costs with 300 voices, and how much the page keeps of samples. */
import { launchPageBrowser } from '../../test/page-browser.ts'
import { startBuiltPage } from '../../test/page-server.ts'

const FEW = 25
const MANY = 300
const SAMPLES = 240
const TYPED = 'thoi su nam bac review'
const MB = 1024 * 1024

const print = (what: string, value: string, limit = ''): void =>
  console.log(`${what.padEnd(58)} ${value.padStart(10)}   ${limit}`)

const [server, browser] = await Promise.all([startBuiltPage(), launchPageBrowser()])
try {
  const page = await browser.newPage({ viewport: { width: 1480, height: 920 } })
  // Counts the memory behind the addresses of clips.
  await page.addInitScript(`{
    const clips = new Map(), { createObjectURL, revokeObjectURL } = URL
    URL.createObjectURL = (clip) => { const address = createObjectURL(clip); clips.set(address, clip.size); return address }
    URL.revokeObjectURL = (address) => { clips.delete(address); revokeObjectURL(address) }
    window.clipBytes = () => [...clips.values()].reduce((sum, size) => sum + size, 0)
  }`)
  await page.goto(`${server.address}/test/page/studio.html`)
  await page.waitForFunction('window.studio?.getState().workspaceHydrated')
  const metrics = await page.context().newCDPSession(page)
  await metrics.send('Performance.enable', { timeDomain: 'threadTicks' })
  const busyMs = async () => {
    const { metrics: all } = await metrics.send('Performance.getMetrics')
    return 1000 * (all.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN)
  }
  const listVoices = (count: number) =>
    page.evaluate(`{
      const catalogue = studio.getState().voiceCatalogBundle
      const known = catalogue.vieneuVoices.slice(0, ${FEW})
      const vieneuVoices = Array.from({ length: ${count} }, (_, index) => {
        const voice = known[index % known.length]
        return index < known.length ? voice : { ...voice, id: voice.id + ' ' + index }
      })
      studio.setState({ voiceCatalogBundle: { ...catalogue, vieneuVoices } })
    }`)

  let first = Number.NaN
  for (const count of [FEW, MANY]) {
    await listVoices(count)
    await page.getByRole('button', { name: /^Giọng đọc:/ }).click()
    const search = page.getByPlaceholder(/^Tìm nhanh/)
    const rounds: number[] = []
    for (let round = 0; round < 5; round++) {
      await search.fill('')
      const before = await busyMs()
      await page.keyboard.type(TYPED, { delay: 40 })
      rounds.push(((await busyMs()) - before) / TYPED.length)
    }
    const ms = rounds.toSorted((a, b) => a - b)[2]!
    if (count === FEW) first = ms
    const limit = count === MANY ? `under ${(2 * first).toFixed(1)}` : ''
    print(`A letter in the search of ${count} voices, processor time`, `${ms.toFixed(1)} ms`, limit)
    await page.keyboard.press('Escape')
  }

  await page.evaluate(`fakeBridge.answer('auditionVoice', () =>
    ({ ok: true, dataUrl: 'data:audio/wav;base64,' + 'A'.repeat(${Math.ceil((MB * 4) / 3 / 4) * 4}) }))`)
  const heard = await page.evaluate(`(async () => {
    const rest = () => new Promise((resolve) => setTimeout(resolve, 8))
    for (const { id } of studio.getState().voiceCatalogBundle.vieneuVoices.slice(0, ${SAMPLES})) {
      studio.getState().setVoiceId(id, 'vieneu')
      await rest()
      const asked = fakeBridge.argumentsOf('auditionVoice').length
      while (fakeBridge.argumentsOf('auditionVoice').length === asked) {
        document.querySelector('[aria-label="Nghe thử giọng đang chọn"]')?.click()
        await rest()
      }
    }
    return new Set(fakeBridge.argumentsOf('auditionVoice').map(([request]) => request.voiceId)).size
  })()`)
  const kept = Number(await page.evaluate('window.clipBytes()')) / MB
  print(`Clips kept after ${heard} samples of 1 MB`, `${kept.toFixed(0)} MB`, 'at most 64')
} finally {
  await browser.close()
  await server.stop()
}
