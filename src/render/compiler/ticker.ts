import { repeatTickerText, resolveBottomTickerText, TICKER_COLORS, withoutEmoji } from '../../shared/index.ts'
import { translateForOldFilter } from '../drawn-colors.ts'
import { escapeFilterCharacters, normalizeDrawtextColor } from '../filter-text.ts'
import { CAPITALS_WITH_ACCENTS } from '../overlay/steps.ts'
import type { FilmStep } from './film.ts'
import { fontOption } from './font.ts'
import type { CompileFrame } from './frame.ts'

/** The filter that draws boxes paints by the older rule in every version. */
const RULE_COLOR = normalizeDrawtextColor(translateForOldFilter(TICKER_COLORS.rule))
const BAR_COLOR = normalizeDrawtextColor(translateForOldFilter(TICKER_COLORS.bar))

/** The news ticker at the lower edge, when the project has one. */
export function tickerSteps(frame: CompileFrame): FilmStep[] {
  const { job, stage, graph } = frame
  const chrome = job.newsVisualConfig
  if (!chrome?.bottomTickerEnabled) return []
  const plainText = withoutEmoji(
    resolveBottomTickerText({
      newsVisualConfig: chrome,
      projectTitle: job.tickerResolvedText,
      firstSceneHeadline: job.scenes[0]?.scene.displayHeadline,
    }),
  )
  const { lineY, barY, barH, textY, fontSize, speedPxPerSec } = stage.ticker
  const { width } = stage
  const { line, passes } = repeatTickerText(plainText, { stageWidth: width, fontSize })
  const way = `t*${speedPxPerSec}`
  const filters = [
    `drawbox=x=0:y=${lineY}:w=${width}:h=${barY - lineY}:color=${RULE_COLOR}@1.0:t=fill`,
    `drawbox=x=0:y=${barY}:w=${width}:h=${barH}:color=${BAR_COLOR}@${TICKER_COLORS.barOpacity}:t=fill`,
    [
      `drawtext=${fontOption(frame, plainText)}`,
      `text='${escapeFilterCharacters(line)}'`,
      'expansion=none',
      `fontsize=${fontSize}`,
      `fontcolor=${normalizeDrawtextColor(TICKER_COLORS.text)}`,
      `x='if(lt(${way},${width}),${width}-${way},-mod(${way}-${width},text_w/${passes}))'`,
      // Letters with accents reach up to `textY`; all others stand on the same line.
      `y=${textY + Math.round(fontSize * CAPITALS_WITH_ACCENTS)}-ascent`,
    ].join(':'),
  ]
  return [(film, to) => graph.chain([film], filters, [to])]
}
