import { expect, test, vi } from 'vitest'
import { useLumetraStore } from '../store/index.ts'
import { testAsset } from '../store/test-studio.ts'
import { startWatchForCorrections } from './corrected-files.ts'

test('a clip that another program still writes is measured when it is whole', async () => {
  vi.useFakeTimers()
  let size = 1000
  const clip = () => testAsset('/áo.mp4', { sizeBytes: size, duration: size / 100 })
  const probeMediaFiles = vi.fn(async () => [clip()])
  const page = Object.assign(new EventTarget(), { lumetraApi: { probeMediaFiles } })
  vi.stubGlobal('window', page)
  vi.stubGlobal('fetch', async () => new Response(null, { headers: { 'Content-Length': `${size}` } }))
  const studio = useLumetraStore.getState
  studio().addAssets([clip()])
  const stop = startWatchForCorrections()
  studio().setWorkspaceHydrated(true)
  await vi.advanceTimersByTimeAsync(5000)

  size = 350
  page.dispatchEvent(new Event('focus'))
  for (; size < 1400; size += 100) await vi.advanceTimersByTimeAsync(500)
  expect(probeMediaFiles).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(5000)
  expect(probeMediaFiles).toHaveBeenCalledOnce()
  expect(studio().assets[0]).toMatchObject({ duration: 14.5 })
  stop()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})
