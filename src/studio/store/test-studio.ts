import type { MediaAsset, QueueJob, Scene, VoiceEngineStatus } from '../../shared/index.ts'
import type { StudioActions } from './actions.ts'
import type { StoreBackEnd, StudioEnvironment } from './environment.ts'
import type { StudioState } from './state.ts'
import { createStudioStore, type StudioStore } from './studio-store.ts'

/** A studio for tests: its clock stands until `wait` moves it, and frozen records betray a change in place. */
export interface TestStudio {
  store: StudioStore
  environment: StudioEnvironment
  /** The actions and the live state. */
  readonly now: StudioState & StudioActions
  /** Lets time pass and runs the timers that fall due. */
  wait(ms: number): void
  stored: Map<string, string>
  unloadPage(): void
}

export function openTestStudio({
  stored = {},
  backEnd = {},
}: {
  stored?: Record<string, unknown>
  backEnd?: StoreBackEnd
} = {}): TestStudio {
  let time = Date.UTC(2026, 2, 5, 5)
  let seed = 1
  const timers = new Map<symbol, { due: number; run: () => void }>()
  const storage = new Map(
    Object.entries(stored).map(([key, value]) => [
      key,
      typeof value === 'string' ? value : JSON.stringify(value),
    ]),
  )
  let flushAtUnload = (): void => {}
  const environment: StudioEnvironment = {
    backEnd: () => backEnd,
    storage: {
      getItem: (key) => storage.get(key) ?? null,
      setItem: (key, text) => void storage.set(key, text),
    },
    now: () => time,
    random: () => {
      seed = (seed * 48271) % 2147483647
      return seed / 2147483647
    },
    startTimer(run, ms) {
      const timer = Symbol('timer')
      timers.set(timer, { due: time + ms, run })
      return () => void timers.delete(timer)
    },
    onPageUnload: (run) => {
      flushAtUnload = run
    },
    showTheme: () => {},
    logFailure: () => {},
    freezeRecords: true,
  }
  const store = createStudioStore(environment)
  return {
    store,
    environment,
    stored: storage,
    unloadPage: () => flushAtUnload(),
    get now() {
      return store.getState()
    },
    wait(ms) {
      const end = time + ms
      for (;;) {
        const [timer, next] = [...timers].toSorted((a, b) => a[1].due - b[1].due)[0] ?? []
        if (!timer || !next || next.due > end) break
        time = next.due
        timers.delete(timer)
        next.run()
      }
      time = end
    },
  }
}

/** From now on the studio runs on a computer that has the online voices beside those of the CPU. */
export function installOnlineVoices(studio: StudioActions): void {
  const status = { edgeReady: true, omniVoiceReady: false } as VoiceEngineStatus
  studio.setVoiceCatalogBundle({ edgeVoices: [], vieneuVoices: [], omniVoices: [], status })
}

/** A scene of 4 s that says its text. */
export function testScene(id: string, ttsSpokenText = '', fields: Partial<Scene> = {}): Scene {
  return {
    id,
    index: 0,
    phase: 'hook',
    displayHeadline: 'TIÊU ĐỀ',
    ttsSpokenText,
    imageSearchQuery: '',
    motionStyle: 'blur_3zone',
    inSec: 0,
    outSec: 4,
    estimatedDurationSec: 4,
    isSoundbite: false,
    bgVideoVolumePercent: 0,
    safetyRedX: false,
    ...fields,
  }
}

/** A landscape picture, or a clip of 10 s with sound when the path ends in "mp4". */
export function testAsset(path: string, fields: Partial<MediaAsset> = {}): MediaAsset {
  const isVideo = path.toLowerCase().endsWith('mp4')
  return {
    id: `asset-${path}`,
    path,
    name: path.split('/').at(-1)!,
    kind: isVideo ? 'video' : 'image',
    sizeBytes: 1000,
    duration: isVideo ? 10 : 0,
    width: 1280,
    height: 720,
    fps: isVideo ? 30 : 0,
    codec: isVideo ? 'h264' : 'mjpeg',
    pixFmt: 'yuv420p',
    bitrate: 0,
    hasAudio: isVideo,
    audioCodec: isVideo ? 'aac' : '',
    sampleRate: isVideo ? 48000 : 0,
    channels: isVideo ? 2 : 0,
    createdAt: 0,
    ...fields,
  }
}

/** A waiting article job. */
export function testJob(id: string, fields: Partial<QueueJob> = {}): QueueJob {
  return {
    id,
    title: `Bài ${id}`,
    sourceType: 'url',
    sourceInput: `https://tin.example/${id}`,
    mode: 'news',
    inputSourceMode: 'article',
    enrichRelatedMedia: true,
    commentaryStyle: 'news',
    targetLanguage: 'vi-VN',
    viralFormula: 'breaking_urgent',
    videoNarrationMode: 'full_commentary',
    targetDurationPreset: 'standard',
    customDurationSec: 45,
    autoCtaEnding: false,
    recreateVideoParams: false,
    templateId: 'news_60giay',
    status: 'idle',
    progress: 0,
    ...fields,
  }
}
