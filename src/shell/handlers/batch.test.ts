import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { OverlayPngReply, OverlayPngRequest, Scene } from '../../shared/index.ts'
import { batchHandlers, requestRendererOverlayPngs } from './batch.ts'
import type { RequestOrigin } from './contract.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** A page that answers when the test wants. */
class SlowPage implements RequestOrigin {
  gone = false
  requestId = ''
  readonly listeners = new Set<(reply: OverlayPngReply) => void>()
  push(_event: string, payload: unknown): void {
    this.requestId = (payload as OverlayPngRequest).requestId
  }
  onOverlayReply(listener: (reply: OverlayPngReply) => void) {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }
  answer(requestId: string, ...sceneIds: string[]): void {
    this.reply({ requestId, overlayPngs: sceneIds.map((sceneId) => ({ sceneId, pngDataUrl: '' })) })
  }
  reply(reply: OverlayPngReply): void {
    for (const listener of this.listeners) listener(reply)
  }
}

const wanted = { scenes: [{ id: 'a' }, { id: 'b' }] as Scene[] } as OverlayPngRequest

test.each<[string, (page: SlowPage, stop: AbortController) => void, string[] | undefined]>([
  ['answers in time', (page) => page.answer(page.requestId, 'a', 'b'), ['a', 'b']],
  ['draws only one', (page) => page.answer(page.requestId, 'a'), ['a']],
  ['can draw none', (page) => page.answer(page.requestId), undefined],
  ['answers another request', (page) => page.answer('overlays_1', 'a'), undefined],
  ['is not waited for any more', (_page, stop) => stop.abort(), undefined],
])('a page that %s', async (_case, act, drawn) => {
  const [page, stop] = [new SlowPage(), new AbortController()]
  const pictures = requestRendererOverlayPngs(page, wanted, stop.signal)
  act(page, stop)
  await vi.advanceTimersByTimeAsync(30_000)
  expect((await pictures)?.map(({ sceneId }) => sceneId)).toEqual(drawn)
  expect(page.listeners.size).toBe(0)
})

test('a page that draws slowly is waited for until it has drawn all', async () => {
  const page = new SlowPage()
  const pictures = requestRendererOverlayPngs(page, wanted, new AbortController().signal)
  for (let drawn = 0; drawn < 5; drawn += 1) {
    await vi.advanceTimersByTimeAsync(20_000)
    page.reply({ requestId: page.requestId })
  }
  await vi.advanceTimersByTimeAsync(20_000)
  page.answer(page.requestId, 'a', 'b')
  expect(await pictures).toHaveLength(2)
})

test('a page that is gone is not asked', async () => {
  const page = Object.assign(new SlowPage(), { gone: true })
  expect(await requestRendererOverlayPngs(page, wanted, new AbortController().signal)).toBeUndefined()
  expect(page.requestId).toBe('')
})

test('a run ends with its page', async () => {
  const page = new SlowPage()
  const run = batchHandlers(async (_request, { signal }) => {
    await new Promise((resolve) => signal!.addEventListener('abort', resolve))
    throw new Error('ended')
  }).runBatchQueue(page, { jobs: [], defaults: {} as never })
  const ended = expect(run).rejects.toThrow('ended')
  await vi.advanceTimersByTimeAsync(600)
  page.gone = true
  await vi.advanceTimersByTimeAsync(600)
  await ended
})
