import { memo, useCallback, useRef } from 'react'
import { clamp } from '../../shared/index.ts'
import { type SceneMetric, totalDurationOf, usePlayTime } from '../stage/index.ts'
import { useUiLang } from '../store/index.ts'
import { scrubWith } from './scrubbing.ts'
import { seekTimelineToSec } from './seek.ts'

/** The whole video as one line, on which the playhead is dragged. */
export const TimelineScrubBar = memo(function TimelineScrubBar({
  sceneMetrics,
}: {
  sceneMetrics: readonly SceneMetric[]
}) {
  const { t } = useUiLang()
  const bar = useRef<HTMLDivElement>(null)
  const fill = useRef<HTMLSpanElement>(null)
  const knob = useRef<HTMLSpanElement>(null)
  const totalSec = totalDurationOf(sceneMetrics)
  const show = useCallback(
    (playTimeSec: number) => {
      const percent = totalSec > 0 ? clamp((playTimeSec / totalSec) * 100, 0, 100) : 0
      // Not on the bar: each frame would then work out the style of every mark in it.
      for (const part of [fill, knob]) part.current?.style.setProperty('--value', `${percent}%`)
    },
    [totalSec],
  )
  usePlayTime(show)
  const seek = (clientX: number) => {
    const box = bar.current?.getBoundingClientRect()
    if (!box || totalSec <= 0) return
    seekTimelineToSec(clamp((clientX - box.left) / Math.max(1, box.width), 0, 1) * totalSec)
  }
  return (
    <div
      ref={bar}
      className="scrub"
      title={t(
        'Bấm hoặc kéo thanh tiến trình để tua nhanh tới bất kỳ giây nào',
        'Click or drag progress bar to scrub to any timestamp',
      )}
      {...scrubWith(seek)}
    >
      <span ref={fill} className="scrub-fill" />
      {/* One drawing: as elements, a hundred marks would move with every step of a cut. */}
      <svg className="scrub-marks" viewBox="0 0 100 1" preserveAspectRatio="none" aria-hidden="true">
        <path
          d={sceneMetrics
            .slice(1)
            .map(({ startSec }) => `M${((startSec / totalSec) * 100).toFixed(2)} 0v1`)
            .join('')}
        />
      </svg>
      <span ref={knob} className="scrub-knob" />
    </div>
  )
})
