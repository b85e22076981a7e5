/** Measures the shared rules that run while the user waits. Guide values are for an ordinary laptop. */
import {
  buildTimelineSubtitleCues,
  DEFAULT_SUBTITLE_CONFIG,
  detectSourceNeedsTranslation,
  type Scene,
} from '../src/shared/index.ts'

const RUNS = 30

/** The fastest of several runs, so that other programs on the machine count little. */
function measure(name: string, guideMs: number, work: () => unknown): void {
  // Infinity loses to the first run whatever it takes, so the guide is compared with a real time
  // as long as RUNS is at least 1.
  let best = Number.POSITIVE_INFINITY
  for (let run = 0; run < RUNS; run++) {
    const start = performance.now()
    work()
    best = Math.min(best, performance.now() - start)
  }
  // The verdict uses the unrounded time: a best of 5.04 ms against a guide of 5 prints SLOW next
  // to 5.0 ms. It is only printed; a slow rule neither throws nor changes the exit code.
  console.log(
    `${best > guideMs ? 'SLOW' : 'ok  '} ${best.toFixed(1).padStart(6)} ms of ${guideMs} ms  ${name}`,
  )
}

const LINE = 'Giá vàng hôm nay tăng, '
const scenes = Array.from(
  { length: 100 },
  (_, index): Scene => ({
    id: `scene-${index}`,
    index,
    phase: 'body',
    displayHeadline: '',
    ttsSpokenText: LINE.repeat(12),
    imageSearchQuery: '',
    motionStyle: 'blur_3zone',
    inSec: 0,
    outSec: 0,
    estimatedDurationSec: 24,
    isSoundbite: false,
    bgVideoVolumePercent: 0,
    safetyRedX: false,
  }),
)
/**
 * Built once outside the measurement, because the label needs the count before measure is called.
 */
const cueCount = buildTimelineSubtitleCues(scenes, DEFAULT_SUBTITLE_CONFIG).length

measure(`subtitles of 100 scenes with ${cueCount} lines`, 20, () =>
  buildTimelineSubtitleCues(scenes, DEFAULT_SUBTITLE_CONFIG),
)
for (const [name, text] of [
  ['Vietnamese', 'Tin nóng vừa cập nhật, diễn biến mới đang gây chú ý. '],
  ['Thai', 'เหตุการณ์สำคัญที่กำลังเป็นกระแสขณะนี้ '],
] as const) {
  // Repeating 2,000 times and then cutting gives both languages exactly 50,000 UTF-16 units, as
  // long as the sentence has at least 25.
  const source = text.repeat(2000).slice(0, 50_000)
  measure(`translation test of 50,000 ${name} characters`, 5, () =>
    detectSourceNeedsTranslation(source, 'vi-VN'),
  )
}
