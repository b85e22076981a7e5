/*
 * Runs importMultiMedia against a fake bridge and the real store, and reads the resulting scenes
 * and the toast. One test holds the bridge's answer back, so that the project can change while the
 * import is still waiting.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { FakeBridge } from '../../../test/page/fake-bridge.ts'
import { useLumetraStore } from '../store/index.ts'
import { testAsset, testJob } from '../store/test-studio.ts'
import { importMultiMedia } from './import-media.ts'

/**
 * Three files are chosen and two come back from the probe, which is where the one unreadable file
 * in the messages comes from.
 */
const bridge = new FakeBridge({
  selectMediaFiles: () => ['/a.jpg', '/b.mp4', '/broken.jpg'],
  probeMediaFiles: () => [testAsset('/a.jpg'), testAsset('/b.mp4')],
})
vi.stubGlobal('window', { lumetraApi: bridge.api })
const opened = useLumetraStore.getState()
const studio = useLumetraStore.getState
const shown = () => studio().scenes.flatMap(({ mediaPath }) => mediaPath ?? [])
beforeEach(() => useLumetraStore.setState({ ...opened, isDemoProject: true }))

test.each([
  ['video', ['/a.jpg', '/b.mp4'], 'Đã ghép 2 clip video/ảnh nối tiếp vào timeline. 1 file không đọc được.'],
  ['article', ['/a.jpg'], 'Đã thêm 1 ảnh nối tiếp vào timeline bài báo. 1 file không đọc được.'],
] as const)('in a project of kind "%s" the files %j become scenes', async (mode, paths, message) => {
  studio().setInputSourceMode(mode)
  await importMultiMedia()
  expect(shown()).toEqual(paths)
  expect(studio().statusToast).toEqual({ kind: 'success', message })
})

test('files that come after another item was opened are dropped, and she is told', async () => {
  const next = bridge.hold('probeMediaFiles')
  const importing = importMultiMedia()
  // The import isn't awaited yet: the probe must be under way before the other item is opened, or
  // the switch wouldn't fall in between.
  const request = await next()
  useLumetraStore.setState({ queue: [testJob('other')] })
  studio().selectQueueJobForEditing('other')
  request.answer([testAsset('/a.jpg')])
  await importing
  expect(shown()).toEqual([])
  // Counts the three chosen files, not the one asset that was answered.
  expect(studio().statusToast?.message).toBe('Đã bỏ qua 3 file vừa chọn vì bạn đã chuyển sang mục khác.')
})
