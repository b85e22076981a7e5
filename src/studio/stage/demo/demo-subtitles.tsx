import { useMemo } from 'react'
import {
  completeSubtitleConfig,
  type InputSourceMode,
  isWordLit,
  resolveSubtitleTopPercent,
  type SubtitleCue,
} from '../../../shared/index.ts'
import { useLumetraStore } from '../../store/index.ts'
import { KaraokeWords, px, textStyle } from '../live/subtitle-line.tsx'
import { findActiveDemoCue, resolveDemoPhase } from './demo-cues.ts'

/** The template of each film, by which its lines take their place. */
const TEMPLATES = { video: 'news_vireo28', article: 'news_60giay' } as const

/** The line of a demo film in the project's own subtitle style, so that a change of it is seen at once. */
export function LiveNewsDemoSubtitles({
  mode,
  cues,
  timeSec,
}: {
  mode: InputSourceMode
  cues: readonly SubtitleCue[]
  timeSec: number
}) {
  const stored = useLumetraStore((studio) => studio.subtitleConfig)
  const newsVisualConfig = useLumetraStore((studio) => studio.newsVisualConfig)
  const config = useMemo(() => completeSubtitleConfig(stored), [stored])
  const cue = findActiveDemoCue(cues, timeSec)
  if (!cue || !config.enabled || config.mode === 'off') return null
  const phase = resolveDemoPhase(mode, cue, cues)
  const top = resolveSubtitleTopPercent(config, newsVisualConfig, phase, TEMPLATES[mode], '9:16')
  const litCount = cue.words.filter((_, at) => isWordLit(cue, at, timeSec, true)).length
  return (
    <div className="demo-film">
      <div className="stage-subtitle" style={{ top: `${top}%`, left: '5%', right: '5%' }}>
        <span
          className="stage-subtitle-line"
          style={{
            ...textStyle(config, config.fontSize),
            fontSize: `max(9px, round(${px(config.fontSize)}, 1px))`,
          }}
        >
          {config.mode === 'karaoke_word' ? (
            <KaraokeWords cue={cue} color={config.highlightColorHex} litCount={litCount} />
          ) : (
            cue.text
          )}
        </span>
      </div>
    </div>
  )
}
