import { memo, useCallback, useRef } from 'react'
import { usePlayTime } from '../stage/index.ts'
import { formatTimecode } from './time-code.ts'

/** The play time and the length of the video. */
export const TimelineTimecodeBadge = memo(function TimelineTimecodeBadge({
  totalDurationSec,
}: {
  totalDurationSec: number
}) {
  const time = useRef<HTMLSpanElement>(null)
  const show = useCallback(
    (playTimeSec: number) => {
      // The playhead stays where it is when a shorter script comes.
      const text = formatTimecode(Math.min(playTimeSec, totalDurationSec))
      if (time.current && time.current.textContent !== text) time.current.textContent = text
    },
    [totalDurationSec],
  )
  usePlayTime(show)
  return (
    <span className="num timecode">
      <span ref={time} /> <span className="hint">/ {formatTimecode(totalDurationSec)}</span>
    </span>
  )
})
