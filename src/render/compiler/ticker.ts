import { resolveBottomTickerText } from '../../shared/index.ts'
import { translateForOldFilter } from '../drawn-colors.ts'
import { escapeFilterCharacters, normalizeDrawtextColor } from '../filter-text.ts'
import { CAPITALS_WITH_ACCENTS } from '../overlay/steps.ts'
import type { FilmStep } from './film.ts'
import { fontOption } from './font.ts'
import type { CompileFrame } from './frame.ts'

/** The filter that draws boxes paints by the older rule in every version. */
const RULE_COLOR = normalizeDrawtextColor(translateForOldFilter('#DC2626'))
const BAR_COLOR = normalizeDrawtextColor(translateForOldFilter('#090B10'))
const BETWEEN_PASSES = '   •   '

/** The news ticker at the lower edge, when the project has one. */
export function tickerSteps(frame: CompileFrame): FilmStep[] {
  const { job, stage, graph } = frame
  const chrome = job.newsVisualConfig
  if (!chrome?.bottomTickerEnabled) return []
  const plainText = resolveBottomTickerText({
    newsVisualConfig: chrome,
    projectTitle: job.tickerResolvedText,
    firstSceneHeadline: job.scenes[0]?.scene.displayHeadline,
  })
    // A line break would give a second line below the band.
    .replace(/[\r\n]+/g, ' ')
  const text = escapeFilterCharacters(plainText)
  const { lineY, barY, barH, textY, fontSize, speedPxPerSec } = stage.ticker
  const { width } = stage
  const filters = [
    `drawbox=x=0:y=${lineY}:w=${width}:h=${barY - lineY}:color=${RULE_COLOR}@1.0:t=fill`,
    `drawbox=x=0:y=${barY}:w=${width}:h=${barH}:color=${BAR_COLOR}@0.92:t=fill`,
    // The text stands twice, so that the band is never empty between two passes.
    [
      `drawtext=${fontOption(frame, plainText)}`,
      `text='${text}${BETWEEN_PASSES}${text}'`,
      'expansion=none',
      `fontsize=${fontSize}`,
      'fontcolor=white',
      `x='${width}-mod(t*${speedPxPerSec},${width}+text_w)'`,
      // Letters with accents reach up to `textY`; all others stand on the same line.
      `y=${textY + Math.round(fontSize * CAPITALS_WITH_ACCENTS)}-ascent`,
    ].join(':'),
  ]
  return [(film, to) => graph.chain([film], filters, [to])]
}
