/*
 * Draws the timeline's scale of seconds with its clips, the playhead and a bar for trimming and
 * zooming. The zoom in the store, in pixels per second, ties it together: lane width, marks, clip
 * widths and needle all derive from it, and a pointer position is divided by it to get back to
 * seconds. The play time takes a path of its own, straight to the needle's style, so that playing
 * doesn't redraw the ruler.
 */
import { Maximize2, ZoomIn, ZoomOut } from 'lucide-react'
import { memo, useCallback, useMemo, useRef } from 'react'
import { findSceneAsset, listClipPoints } from '../../shared/index.ts'
import { type SceneMetric, totalDurationOf, usePlayTime } from '../stage/index.ts'
import { useLumetraStore, useUiLang } from '../store/index.ts'
import { Button, Icon, IconButton, Slider } from '../ui/index.ts'
import { trimEdgeToPlayhead } from './cutting.ts'
import { RulerClip } from './ruler-clip.tsx'
import { LABEL_COLUMN_PX, listRulerTicks, resolveFitZoom, resolveLaneWidth } from './ruler-scale.ts'
import { scrubWith } from './scrubbing.ts'
import { seekTimelineToSec } from './seek.ts'
import { formatTimecode } from './time-code.ts'

/**
 * In pixels per second. The buttons may ask for a value past the slider's 10 to 120; keeping the
 * zoom within limits is left to the store.
 */
const ZOOM_STEP = 8

/** The red line at the play time. */
const TimelinePlayheadNeedle = memo(function TimelinePlayheadNeedle() {
  const needle = useRef<HTMLSpanElement>(null)
  const pxPerSec = useLumetraStore((studio) => studio.timelineZoomPxPerSec)
  // Depends on the zoom alone, so a change of zoom makes a new function and the needle is placed
  // by the new scale.
  const show = useCallback(
    (playTimeSec: number) => {
      // Second 2.5 at 40 px per second gives 100.0px. The lower limit keeps the needle from
      // standing left of the lane.
      const x = Math.max(0, playTimeSec * pxPerSec).toFixed(1)
      if (needle.current) needle.current.style.transform = `translateX(${x}px)`
    },
    [pxPerSec],
  )
  usePlayTime(show)
  return <span ref={needle} className="playhead" />
})

/** The buttons that trim to the playhead, and the zoom. */
function RulerBar({ canTrim, onFit }: { canTrim: boolean; onFit: () => void }) {
  const { t } = useUiLang()
  const pxPerSec = useLumetraStore((studio) => studio.timelineZoomPxPerSec)
  const setZoom = useLumetraStore((studio) => studio.setTimelineZoomPxPerSec)
  // Used as text and as tooltip, so the whole sentence can still be read where the bar cuts it
  // short.
  const hint = t(
    'Kéo mép vàng hai bên mỗi clip để cắt In/Out theo giây',
    'Drag yellow clip edges to adjust In/Out points',
  )
  return (
    <div className="ruler-bar">
      <Button
        kind="ghost"
        size="sm"
        title={t('Gọt phần đầu clip tới vị trí Playhead đỏ (Phím [)', 'Trim clip start to playhead ([)')}
        disabled={!canTrim}
        onClick={() => trimEdgeToPlayhead('in')}
      >
        {t('[ Gọt đầu', '[ Trim In')}
      </Button>
      <Button
        kind="ghost"
        size="sm"
        title={t('Gọt phần cuối clip từ vị trí Playhead đỏ (Phím ])', 'Trim clip end at playhead (])')}
        disabled={!canTrim}
        onClick={() => trimEdgeToPlayhead('out')}
      >
        {t('Gọt cuối ]', 'Trim Out ]')}
      </Button>
      <span className="hint cut grow" title={hint}>
        {hint}
      </span>
      <IconButton
        size="sm"
        label={t('Thu nhỏ thước thời gian', 'Zoom out timeline')}
        repeats
        onClick={() => setZoom(pxPerSec - ZOOM_STEP)}
      >
        <Icon icon={ZoomOut} />
      </IconButton>
      <Slider
        min={10}
        max={120}
        step={2}
        value={pxPerSec}
        label={t('Thu phóng thước thời gian (px/giây)', 'Timeline zoom (px/sec)')}
        title={t('Thu phóng thước thời gian (px/giây)', 'Timeline zoom (px/sec)')}
        onChange={setZoom}
      />
      <IconButton
        size="sm"
        label={t('Phóng to thước thời gian', 'Zoom in timeline')}
        repeats
        onClick={() => setZoom(pxPerSec + ZOOM_STEP)}
      >
        <Icon icon={ZoomIn} />
      </IconButton>
      <Button
        kind="ghost"
        size="sm"
        title={t('Co khít toàn bộ timeline vừa màn hình', 'Fit full timeline to view')}
        onClick={onFit}
      >
        <Icon icon={Maximize2} /> {t('Khít', 'Fit')}
      </Button>
    </div>
  )
}

/** The scenes on a scale of seconds. */
export const TimelineRuler = memo(function TimelineRuler({
  metrics,
  activeSceneId,
}: {
  metrics: readonly SceneMetric[]
  /**
   * Undefined when no scene is active, which disables both trim buttons.
   */
  activeSceneId: string | undefined
}) {
  const { t } = useUiLang()
  // The visible part, whose width is needed to fit the zoom; the lane inside it can be far wider.
  const scroller = useRef<HTMLDivElement>(null)
  const lane = useRef<HTMLDivElement>(null)
  const assets = useLumetraStore((studio) => studio.assets)
  const pxPerSec = useLumetraStore((studio) => studio.timelineZoomPxPerSec)
  const totalSec = totalDurationOf(metrics)
  // Computed for all scenes together, because scenes that share a clip get their beginnings from
  // their order. The list runs parallel to metrics and is read by each metric's index, so that
  // index must equal its place in the list.
  const points = useMemo(
    () =>
      listClipPoints(
        metrics.map(({ scene }) => scene),
        assets,
      ),
    [metrics, assets],
  )
  // 20 s at 40 px per second make 22 × 40 + 96 = 976 px.
  const laneWidth = resolveLaneWidth(totalSec, pxPerSec)
  // For those 976 px the step is 2 s and the marks run from 0 to 24.
  const ticks = useMemo(() => listRulerTicks(laneWidth, pxPerSec), [laneWidth, pxPerSec])
  const seek = (clientX: number) => {
    // Measured at every call, since the lane's left edge moves as the ruler is scrolled. That
    // already accounts for the scroll offset: with the edge at -200, a pointer at 100 and 40 px
    // per second, the result is 7.5 s.
    const left = lane.current?.getBoundingClientRect().left ?? 0
    seekTimelineToSec((clientX - left) / pxPerSec)
  }
  // The width is read at the click, so a resized window needs no redraw first. 1000 visible px and
  // 20 s give (1000 - 64 - 48) / 20, rounded to 44.
  const fit = () =>
    useLumetraStore
      .getState()
      .setTimelineZoomPxPerSec(resolveFitZoom(scroller.current?.clientWidth ?? 0, totalSec))
  return (
    <>
      <RulerBar canTrim={activeSceneId !== undefined} onFit={fit} />
      <div ref={scroller} className="ruler">
        <div className="ruler-labels" style={{ width: LABEL_COLUMN_PX }}>
          <span>{t('GIÂY', 'TIME')}</span>
          <span>
            CLIP <small>{t('Kéo mép', 'Drag edge')}</small>
          </span>
        </div>
        <div ref={lane} className="ruler-lane" style={{ width: laneWidth }}>
          <div
            className="ruler-seconds"
            title={t('Bấm hoặc kéo trên thước để tua Playhead', 'Click or drag ruler to scrub playhead')}
            {...scrubWith(seek)}
          >
            {ticks.map((sec) => (
              <span key={sec} className="num" style={{ left: sec * pxPerSec }}>
                {formatTimecode(sec).slice(0, 5)}
              </span>
            ))}
          </div>
          <div className="ruler-clips">
            {metrics.map(({ scene, index, durationSec }) => (
              <RulerClip
                key={scene.id}
                {...{ scene, index, durationSec, pxPerSec }}
                {...points[index]!}
                asset={findSceneAsset(scene, assets)}
                isSelected={scene.id === activeSceneId}
              />
            ))}
          </div>
          <TimelinePlayheadNeedle />
        </div>
      </div>
    </>
  )
})
