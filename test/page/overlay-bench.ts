// Measures the overlay painters; `scripts/bench-overlay.ts` calls `window.bench`.
import { BACKGROUND_PRESETS, type Scene, VIDEO_ASPECT_RATIO_ORDER } from '../../src/shared/index.ts'
import './overlay.ts'

const scene = {
  phase: 'hook',
  isSoundbite: false,
  displayHeadline: 'Người mẫu <hl>đột ngột</hl> giải nghệ',
} as Scene
const look = { templateId: 'news_60giay', aspectRatio: '9:16', brandKit: { sourceLabel: 'NGUỒN' } }

/** Milliseconds of each run, the usual one and the slowest. */
function summarize(times: number[]): string {
  const sorted = times.toSorted((a, b) => a - b)
  return `${sorted[sorted.length >> 1]!.toFixed(1)} ms, at most ${sorted.at(-1)!.toFixed(1)} ms`
}

function time(run: () => void): number {
  const start = performance.now()
  run()
  return performance.now() - start
}

/** Calls itself without a timer, so that the gaps between its calls are the times in which the page was busy. */
function watchBusyTimes(): () => number {
  const { port1, port2 } = new MessageChannel()
  let longest = 0
  let last = performance.now()
  port1.onmessage = () => {
    const now = performance.now()
    longest = Math.max(longest, now - last)
    last = now
    port2.postMessage(0)
  }
  port2.postMessage(0)
  return () => {
    port1.close()
    return longest
  }
}

const bench = {
  repaint(presetId: string): string {
    const canvas = document.createElement('canvas')
    const background = { mode: 'preset_deck', presetId } as const
    const runs = Array.from({ length: 40 }, (_, run) =>
      time(() => {
        const newsVisualConfig = { elementOffsets: { scene_headline: { dxPct: run / 10, dyPct: 0 } } }
        const params = { ...look, scene, newsVisualConfig, customOverlay: { background } }
        window.overlay.renderSceneOverlayToCanvas(canvas, params)
        // Reading a pixel waits until everything is really drawn.
        canvas.getContext('2d')!.getImageData(0, 0, 1, 1)
      }),
    )
    return summarize(runs.slice(5))
  },
  thumbnails: () =>
    summarize(
      BACKGROUND_PRESETS.map((preset) => time(() => window.overlay.getPresetBaseThumbnailDataUrl(preset))),
    ),
  backdrops: () =>
    summarize(
      VIDEO_ASPECT_RATIO_ORDER.flatMap((shape) =>
        BACKGROUND_PRESETS.slice(0, 8).map(({ id }) =>
          time(() => window.overlay.getPresetFullBackdropDataUrl(id, shape)),
        ),
      ),
    ),
  async exportScenes(count: number, photo?: string): Promise<string> {
    const scenes = Array.from({ length: count }, (_, id) => ({
      ...scene,
      id: String(id),
      displayHeadline: `${scene.displayHeadline} ${id}`,
    }))
    const background = { mode: 'custom_media', customMediaPath: photo } as const
    const input = { ...look, scenes, ...(photo && { customBgUrl: photo, customOverlay: { background } }) }
    const stopWatching = watchBusyTimes()
    const start = performance.now()
    const overlays = await window.overlay.exportProjectOverlayPngs(input)
    const seconds = (performance.now() - start) / 1000
    const size = overlays.reduce((sum, { pngDataUrl }) => sum + pngDataUrl.length, 0) / count / 1e6
    return `${seconds.toFixed(1)} s, ${size.toFixed(2)} MB a scene, page busy for ${stopWatching().toFixed(0)} ms at most`
  },
}

export type Bench = typeof bench
Object.assign(window, { bench })
await window.startFonts()
document.body.dataset.ready = 'true'
