import { sanitizeLocalMediaPath } from '../../host/index.ts'
import { clamp, type Drift, resolveDrift, resolveMarkOpacity } from '../../shared/index.ts'
import { translateForOldFilter } from '../drawn-colors.ts'
import { escapeFilterCharacters, fixed, hexDigitsOf, numberOr } from '../filter-text.ts'
import type { FilmStep } from './film.ts'
import { fontOption } from './font.ts'
import type { CompileFrame } from './frame.ts'
import { addPictureInput } from './media-inputs.ts'
import { FIRST_FRAME, TRANSPARENT_TO_VIDEO } from './pictures.ts'

/** The place of a drifting mark at every moment, as a share of the room that it leaves. */
const bounce = ({ rate, start }: Drift) => `(1-abs(mod(t*${fixed(rate, 4)}+${start},2)-1))`

/** The drifting logo, when it is on and its file exists. */
export function bouncingLogoSteps(frame: CompileFrame): FilmStep[] {
  const { stage, graph, files, timeline } = frame
  const logo = frame.job.customOverlay?.bouncingLogo
  const path = logo?.enabled ? sanitizeLocalMediaPath(logo.logoPath) : undefined
  if (!logo || !files.exists(path)) return []
  const share = clamp(numberOr(logo.scalePercent, 0) || 15, 5, 45) / 100
  const width = Math.max(36, Math.min(Math.round(0.45 * stage.width), Math.round(share * stage.width)))
  const { across, down } = resolveDrift('logo', logo.speed)
  return [
    (film, to) => {
      const input = addPictureInput(frame, path, timeline.totalSec + 0.1)
      const shape = [
        FIRST_FRAME,
        'format=rgba',
        `scale=${width}:-1:flags=lanczos`,
        `colorchannelmixer=aa=${fixed(resolveMarkOpacity(logo.opacity), 2)}`,
      ]
      const label = graph.apply([`${input}:v`], [...shape, TRANSPARENT_TO_VIDEO], 'logo')
      const x = `(W-w)*${bounce(across)}`
      const y = `(H-h)*${bounce(down)}`
      graph.chain([film, label], [`overlay=x='${x}':y='${y}':eof_action=repeat`], [to])
    },
  ]
}

/** The drifting text, when it is on and not blank. */
export function bouncingTextSteps(frame: CompileFrame): FilmStep[] {
  const { stage, graph } = frame
  const settings = frame.job.customOverlay?.bouncingText
  const content = String(settings?.content ?? '').trim()
  if (!settings?.enabled || content === '') return []
  const opacity = resolveMarkOpacity(settings.opacity)
  const size = clamp(numberOr(settings.fontSize, 0) || 36, 14, 100)
  const { across, down } = resolveDrift('text', settings.speed)
  const color = (value: unknown, fallback: string, alpha: number) => {
    const digits = String(value ?? '')
      .replace('#', '')
      .trim()
    // The preview reads only the long form of a colour here.
    const chosen = digits.length === 6 ? (hexDigitsOf(digits) ?? fallback) : fallback
    const painted = frame.job.drawsTextsByOldRule ? translateForOldFilter(chosen).slice(1) : chosen
    return `0x${painted}@${fixed(alpha, 2)}`
  }
  const backing = settings.noBg
    ? `borderw=3:bordercolor=${color('', '0B0F19', opacity)}`
    : `box=1:boxborderw=14:boxcolor=${color(settings.bgColor, '0F172A', Math.min(0.88, opacity))}`
  const filter = [
    `drawtext=${fontOption(frame, content)}`,
    `text='${escapeFilterCharacters(content.replace(/[\r\n]+/g, ' '))}'`,
    'expansion=none',
    `fontsize=${Math.max(20, Math.round((size * stage.height) / 1080))}`,
    `fontcolor=${color(settings.color, 'FFFFFF', opacity)}`,
    backing,
    `x='(w-text_w)*${bounce(across)}'`,
    `y='(h-text_h)*${bounce(down)}'`,
  ].join(':')
  return [(film, to) => graph.chain([film], [filter], [to])]
}
