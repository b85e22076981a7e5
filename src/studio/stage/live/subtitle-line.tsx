import type { CSSProperties } from 'react'
import {
  resolveSubtitleBoxBorder,
  resolveSubtitleFill,
  type SubtitleConfig,
  type SubtitleCue,
  subtitleFamilyOf,
} from '../../../shared/index.ts'

/** Faces for the scripts that the chosen family lacks. */
const OTHER_SCRIPTS =
  '"Be Vietnam Pro", "Microsoft YaHei", "Yu Gothic", "Malgun Gothic", "Leelawadee UI", Arial, sans-serif'

/** Stage pixels as a length of the page. */
export const px = (stagePixels: number) => `calc(${stagePixels} * var(--stage-px))`

/** How a subtitle line looks, from its settings; the size is in stage pixels. */
export function textStyle(config: SubtitleConfig, fontSize: number): CSSProperties {
  const fill = resolveSubtitleFill(config)
  const border = resolveSubtitleBoxBorder(fontSize)
  const shadow = px(fill ? 1 : 2)
  return {
    fontFamily: `"${subtitleFamilyOf(config.fontFamily)}", "${config.fontFamily}", ${OTHER_SCRIPTS}`,
    fontSize: px(fontSize),
    padding: `${px(border.y)} ${px(border.x)}`,
    background: fill,
    // The stroke lies half inside the letters, which are painted over it.
    WebkitTextStroke: `${px(2 * Math.max(0, Math.round(config.outlineWidth)))} ${config.outlineColorHex}`,
    textShadow: `${shadow} ${shadow} 0 rgba(0, 0, 0, 0.65)`,
    color: config.primaryColorHex,
  }
}

/** The words of a line, of which the voice has reached so many; they stay lit. */
export function KaraokeWords({
  cue,
  color,
  litCount,
}: {
  cue: SubtitleCue
  color: string
  litCount: number
}) {
  return cue.words.map((word, position) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the words of a line never change places
    <span key={position} style={{ color: position < litCount ? color : undefined }}>
      {position > 0 && ' '}
      {word.word}
    </span>
  ))
}
