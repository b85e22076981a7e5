import { expect, test, vi } from 'vitest'
import { useLumetraStore } from '../store/index.ts'
import { testAsset, testScene } from '../store/test-studio.ts'
import { startWatchForCorrections, untilCorrectionsAreTaken } from './corrected-files.ts'

test('a corrected clip is measured when it is whole, and its old subtitles are looked for anew; a picture at once', async () => {
  vi.useFakeTimers()
  const sizes: Record<string, number> = { '/áo.mp4': 1000, '/logo.png': 1000 }
  const measure = (path: string) => testAsset(path, { sizeBytes: sizes[path]!, duration: sizes[path]! / 100 })
  const probeMediaFiles = vi.fn(async (paths: string[]) => paths.map(measure))
  const detectSubtitlesOcr = vi.fn(async () => ({ regions: [] }))
  const page = Object.assign(new EventTarget(), { lumetraApi: { probeMediaFiles, detectSubtitlesOcr } })
  vi.stubGlobal('window', page)
  vi.stubGlobal('fetch', async (address: string) => {
    const path = new URL(address, 'http://studio').searchParams.get('path')!
    return new Response(null, { headers: { 'Content-Length': `${sizes[path]}` } })
  })
  const studio = useLumetraStore.getState
  const delogoRegions = [{ id: 'old subtitles', x: 0.1, y: 0.8, w: 0.8, h: 0.1 }]
  studio().addAssets([{ ...measure('/áo.mp4'), delogoRegions }])
  studio().setScenes([testScene('s', '', { mediaPath: '/áo.mp4', delogoRegions })])
  const stop = startWatchForCorrections()
  studio().setWorkspaceHydrated(true)
  await vi.advanceTimersByTimeAsync(5000)

  sizes['/áo.mp4'] = 350
  page.dispatchEvent(new Event('focus'))
  for (; sizes['/áo.mp4']! < 1400; sizes['/áo.mp4']! += 100) await vi.advanceTimersByTimeAsync(500)
  expect(probeMediaFiles).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(5000)
  expect(probeMediaFiles).toHaveBeenCalledOnce()
  expect(studio().assets[0]).toMatchObject({ duration: 14.5, delogoRegions: [] })
  expect(studio().scenes[0]).toMatchObject({ delogoRegions: [] })

  studio().updateStaticLogo({ logoPath: '/logo.png' })
  page.dispatchEvent(new Event('blur'))
  await vi.advanceTimersByTimeAsync(5000)
  sizes['/logo.png'] = 2000
  page.dispatchEvent(new Event('focus'))
  await vi.advanceTimersByTimeAsync(0)
  expect(probeMediaFiles).toHaveBeenLastCalledWith(['/logo.png'])

  sizes['/áo.mp4'] = 900
  page.dispatchEvent(new Event('focus'))
  const shownInFilm = untilCorrectionsAreTaken().then(() => studio().assets[0])
  await vi.advanceTimersByTimeAsync(5000)
  expect(await shownInFilm).toMatchObject({ duration: 9 })
  stop()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})
