import { changeBehind } from '../../shared/index.ts'
import { fixed } from '../filter-text.ts'
import type { FilterGraph } from './filter-graph.ts'
import type { SceneTime } from './scene-timing.ts'

/** Newer versions of ffmpeg ask the frames for their colours, not the options of the encoder. */
export const HD_COLORS = 'setparams=range=tv:color_primaries=bt709:color_trc=bt709:colorspace=bt709'

/** Joins the scenes' pictures into one film, each melting into the next. */
export function joinScenes(
  graph: FilterGraph,
  pictures: readonly string[],
  times: readonly SceneTime[],
  to: string,
): void {
  let film = pictures[0]!
  if (pictures.length === 1) graph.chain([film], [HD_COLORS], [to])
  for (let i = 1; i < pictures.length; i += 1) {
    const isLast = i === pictures.length - 1
    const { transitionSec } = times[i - 1]!
    const join =
      transitionSec > 0
        ? `xfade=transition=${changeBehind(i - 1)}:duration=${fixed(transitionSec)}:offset=${fixed(times[i]!.startSec)}`
        : 'concat=n=2:v=1:a=0'
    // ffmpeg fades in 4:4:4. A format between two joins would convert every earlier frame again at each.
    const filters = [join, 'settb=1/30', 'setsar=1', ...(isLast ? ['format=yuv420p', HD_COLORS] : [])]
    const label = isLast ? to : `vxf_${i}`
    graph.chain([film, pictures[i]!], filters, [label])
    film = label
  }
}
