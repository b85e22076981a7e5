import { expect, test, vi } from 'vitest'
import { useLumetraStore } from '../store/index.ts'
import { testAsset } from '../store/test-studio.ts'
import { startWatchForCorrections } from './corrected-files.ts'

test('a clip that another program still writes is measured when it is whole, a picture at once', async () => {
  vi.useFakeTimers()
  const sizes: Record<string, number> = { '/áo.mp4': 1000, '/logo.png': 1000 }
  const measure = (path: string) => testAsset(path, { sizeBytes: sizes[path]!, duration: sizes[path]! / 100 })
  const probeMediaFiles = vi.fn(async (paths: string[]) => paths.map(measure))
  const page = Object.assign(new EventTarget(), { lumetraApi: { probeMediaFiles } })
  vi.stubGlobal('window', page)
  vi.stubGlobal('fetch', async (address: string) => {
    const path = new URL(address, 'http://studio').searchParams.get('path')!
    return new Response(null, { headers: { 'Content-Length': `${sizes[path]}` } })
  })
  const studio = useLumetraStore.getState
  studio().addAssets([measure('/áo.mp4')])
  const stop = startWatchForCorrections()
  studio().setWorkspaceHydrated(true)
  await vi.advanceTimersByTimeAsync(5000)

  sizes['/áo.mp4'] = 350
  page.dispatchEvent(new Event('focus'))
  for (; sizes['/áo.mp4']! < 1400; sizes['/áo.mp4']! += 100) await vi.advanceTimersByTimeAsync(500)
  expect(probeMediaFiles).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(5000)
  expect(probeMediaFiles).toHaveBeenCalledOnce()
  expect(studio().assets[0]).toMatchObject({ duration: 14.5 })

  studio().updateStaticLogo({ logoPath: '/logo.png' })
  page.dispatchEvent(new Event('blur'))
  await vi.advanceTimersByTimeAsync(5000)
  sizes['/logo.png'] = 2000
  page.dispatchEvent(new Event('focus'))
  await vi.advanceTimersByTimeAsync(0)
  expect(probeMediaFiles).toHaveBeenLastCalledWith(['/logo.png'])
  stop()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})
