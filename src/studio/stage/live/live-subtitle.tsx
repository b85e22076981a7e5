import { memo, useMemo } from 'react'
import {
  buildTimelineSubtitleCues,
  completeSubtitleConfig,
  findActiveSubtitleCueAtTime,
  getTemplateById,
  isWordLit,
  resolveStageDimensions,
  resolveSubtitleBoxBorder,
  resolveSubtitleScaledFontSize,
  resolveSubtitleSideMargin,
  resolveSubtitleTopPercent,
  type SubtitleCue,
} from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import type { SceneMetric } from '../scene-times.ts'
import { StageTargetBox } from '../stage-target-box.tsx'
import { KaraokeWords, px, textStyle } from './subtitle-line.tsx'

/** The words of the moment's line in karaoke. */
function LiveWords({ cue, color, startSec }: { cue: SubtitleCue; color: string; startSec: number }) {
  const isPlaying = useLumetraStore((studio) => studio.isPlaying)
  const litCount = useLumetraStore(
    ({ playTimeSec }) =>
      cue.words.filter((_, at) => isWordLit(cue, at, playTimeSec - startSec, isPlaying)).length,
  )
  return <KaraokeWords cue={cue} color={color} litCount={litCount} />
}

/** The subtitle line of the moment, as the render burns it in. */
export const StageLiveSubtitleOverlay = memo(function StageLiveSubtitleOverlay({
  metric,
  headlineEnd,
}: {
  metric: SceneMetric | undefined
  /** How far down its headline reaches, as a share of the stage's height. */
  headlineEnd: number
}) {
  const { t } = useUiLang()
  const stored = useLumetraStore((studio) => studio.subtitleConfig)
  const config = useMemo(() => completeSubtitleConfig(stored), [stored])
  const aspectRatio = useLumetraStore((studio) => studio.aspectRatio)
  // Only the lines of the scene that is shown, counted from its start: an edit costs the same in a film of any length,
  // and a playhead that a cut has left in another scene brings none of that one's lines.
  const { scene, startSec = 0 } = metric ?? {}
  const cues = useMemo(() => buildTimelineSubtitleCues(scene ? [scene] : [], config), [scene, config])
  const cue = useLumetraStore(
    ({ playTimeSec, isPlaying }) =>
      findActiveSubtitleCueAtTime(cues, playTimeSec - startSec) ?? (isPlaying ? undefined : cues[0]),
  )
  const topPercent = useLumetraStore(({ newsVisualConfig, selectedTemplateId }) =>
    resolveSubtitleTopPercent(
      config,
      newsVisualConfig,
      metric?.scene.phase ?? 'hook',
      getTemplateById(selectedTemplateId).id,
      aspectRatio,
      headlineEnd,
    ),
  )
  if (!cue) return null
  const fontSize = resolveSubtitleScaledFontSize(config.fontSize, aspectRatio)
  const margin = px(
    resolveSubtitleSideMargin(resolveStageDimensions(aspectRatio).width) -
      resolveSubtitleBoxBorder(fontSize).x,
  )
  return (
    <div className="stage-subtitle" style={{ top: `${topPercent}%`, left: margin, right: margin }}>
      <StageTargetBox
        target="subtitle"
        className="stage-subtitle-line"
        style={textStyle(config, fontSize)}
        title={t(
          'Nhấn để mở tùy chỉnh Phụ Đề Karaoke bên phải',
          'Click to open Karaoke Subtitle controls on the right',
        )}
      >
        {config.mode === 'karaoke_word' ? (
          <LiveWords cue={cue} color={config.highlightColorHex} startSec={startSec} />
        ) : (
          cue.text
        )}
      </StageTargetBox>
    </div>
  )
})
