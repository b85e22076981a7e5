import { type CSSProperties, memo, useMemo } from 'react'
import {
  buildTimelineSubtitleCues,
  completeSubtitleConfig,
  findActiveSubtitleCueAtTime,
  getTemplateById,
  isWordLit,
  resolveStageDimensions,
  resolveSubtitleBoxBorder,
  resolveSubtitleFill,
  resolveSubtitleScaledFontSize,
  resolveSubtitleSideMargin,
  resolveSubtitleTopPercent,
  type SubtitleConfig,
  type SubtitleCue,
} from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import type { SceneMetric } from '../scene-times.ts'
import { StageTargetBox } from '../stage-target-box.tsx'

/** Faces for the scripts that the chosen family lacks. */
const OTHER_SCRIPTS =
  '"Be Vietnam Pro", "Microsoft YaHei", "Yu Gothic", "Malgun Gothic", "Leelawadee UI", Arial, sans-serif'

/** Stage pixels as a length of the page. */
const px = (stagePixels: number) => `calc(${stagePixels} * var(--stage-px))`

function textStyle(config: SubtitleConfig, fontSize: number): CSSProperties {
  const fill = resolveSubtitleFill(config)
  const border = resolveSubtitleBoxBorder(fontSize)
  const shadow = px(fill ? 1 : 2)
  return {
    fontFamily: `"${config.fontFamily}", ${OTHER_SCRIPTS}`,
    fontSize: px(fontSize),
    padding: `${px(border.y)} ${px(border.x)}`,
    background: fill,
    // The stroke lies half inside the letters, which are painted over it.
    WebkitTextStroke: `${px(2 * Math.max(0, Math.round(config.outlineWidth)))} ${config.outlineColorHex}`,
    textShadow: `${shadow} ${shadow} 0 rgba(0, 0, 0, 0.65)`,
    color: config.primaryColorHex,
  }
}

/** The words of a line in karaoke; they stay lit once the voice has reached them. */
function KaraokeWords({ cue, color }: { cue: SubtitleCue; color: string }) {
  const isPlaying = useLumetraStore((studio) => studio.isPlaying)
  const litCount = useLumetraStore(
    ({ playTimeSec }) => cue.words.filter((_, at) => isWordLit(cue, at, playTimeSec, isPlaying)).length,
  )
  return cue.words.map((word, position) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the words of a line never change places
    <span key={position} style={{ color: position < litCount ? color : undefined }}>
      {position > 0 && ' '}
      {word.word}
    </span>
  ))
}

/** The subtitle line of the moment, as the render burns it in. */
export const StageLiveSubtitleOverlay = memo(function StageLiveSubtitleOverlay({
  metric,
}: {
  metric: SceneMetric | undefined
}) {
  const { t } = useUiLang()
  const stored = useLumetraStore((studio) => studio.subtitleConfig)
  const config = useMemo(() => completeSubtitleConfig(stored), [stored])
  const scenes = useLumetraStore((studio) => studio.scenes)
  const aspectRatio = useLumetraStore((studio) => studio.aspectRatio)
  const cues = useMemo(() => buildTimelineSubtitleCues(scenes, config), [scenes, config])
  const sceneId = metric?.scene.id
  const cue = useLumetraStore(
    ({ playTimeSec, isPlaying }) =>
      findActiveSubtitleCueAtTime(cues, playTimeSec) ??
      (isPlaying ? undefined : cues.find((one) => one.sceneId === sceneId)),
  )
  const topPercent = useLumetraStore(({ newsVisualConfig, selectedTemplateId }) =>
    resolveSubtitleTopPercent(
      config,
      newsVisualConfig,
      metric?.scene.phase ?? 'hook',
      getTemplateById(selectedTemplateId).id,
      aspectRatio,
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
        title={t('Nhấn để sửa lời đọc ở cột bên phải', 'Click to edit the narration on the right')}
      >
        {config.mode === 'karaoke_word' ? (
          <KaraokeWords cue={cue} color={config.highlightColorHex} />
        ) : (
          cue.text
        )}
      </StageTargetBox>
    </div>
  )
})
