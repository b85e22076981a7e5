/*
 * Sends events through a fake bridge and reads from the store what the listeners made of them.
 * Before each test the store gets its opening values back and the listeners start anew; afterwards
 * they end, so one bridge serves all tests.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { FakeBridge } from '../../../test/page/fake-bridge.ts'
import { useLumetraStore } from '../store/index.ts'
import { startBackEndEvents } from './back-end-events.ts'

const opened = useLumetraStore.getState()
const studio = useLumetraStore.getState
const bridge = new FakeBridge()
let stop: () => void
beforeEach(() => {
  useLumetraStore.setState({ ...opened })
  stop = startBackEndEvents(bridge.api)
})
afterEach(() => stop())

test('the export block shows only the export that it started', () => {
  const running = { itemId: 'studio_2', status: 'processing', progress: 30 } as const
  const stopped = { itemId: 'studio_1', status: 'cancelled', progress: 0, errorMessage: 'Đã hủy.' } as const
  useLumetraStore.setState({ isRendering: true, renderProgress: { ...running, progress: 1 } })
  // Same item, so the bar rises from 1 to 30; the next two events carry other ids and must change
  // nothing.
  bridge.send('onRenderProgress', running)
  bridge.send('onRenderProgress', stopped)
  bridge.send('onRenderProgress', { itemId: 'bai-bao', status: 'processing', progress: 70 })
  expect(studio().renderProgress).toEqual(running)
})

test('a job that was stopped does not light up again, but its end counts', () => {
  studio().addBatchUrlsFromMultiline('https://bao.example/1')
  const jobId = studio().queue[0]!.id
  // No run is on, so `rendering` is dropped, while `done` below passes as an outcome.
  bridge.send('onBatchJobUpdate', { jobId, status: 'rendering', progress: 60 })
  expect(studio().queue[0]).toMatchObject({ status: 'idle', progress: 0 })
  bridge.send('onBatchJobUpdate', { jobId, status: 'done', progress: 100 })
  bridge.send('onBatchJobUpdate', { jobId, status: 'idle', progress: 0 })
  expect(studio().queue[0]).toMatchObject({ status: 'done', progress: 100 })
})

test('files that were left out are named together, long names shortened', () => {
  // 247 characters long; the message keeps 30 from the start and 9 from the end around an
  // ellipsis.
  const name = `${'x'.repeat(240)}-12.mp4`
  bridge.send('onMediaRefused', [
    { name: 'anh.jpg', reason: 'text' },
    { name, reason: 'damaged' },
    ...Array.from({ length: 7 }, () => ({ name: '🎬.mp4', reason: 'empty' as const })),
  ])
  const { message = '' } = studio().statusToast ?? {}
  expect(message).toMatch(
    /^Đã bỏ qua 9 file: “anh\.jpg” \(là văn bản, không phải ảnh hay video\), “x{30}…xx-12\.mp4” \(bị hỏng hoặc chưa tải xong\), /,
  )
  // Of nine files six are named, two and then four of the seven empty ones, which leaves three to
  // count.
  expect(message.endsWith('“🎬.mp4”, “🎬.mp4”, “🎬.mp4”, “🎬.mp4” (file trống), và 3 file khác.')).toBe(true)
})
