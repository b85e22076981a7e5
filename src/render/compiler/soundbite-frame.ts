import { customMediumBackdrop, fadedMediumDeck, rasterBackdrop, solidBackdrop } from './backdrop-pictures.ts'
import { blurredFill, layOver, multiply, type Picture, showWhole } from './pictures.ts'
import type { Shot } from './shot.ts'

/** A deck that fades out upwards, to lie over the blurred clip; nothing when the project has none. */
function fadingDeck(shot: Shot): Picture | undefined {
  const { isFadeDeck, background, medium, dim } = shot.backdrop
  if (!isFadeDeck) return undefined
  if (medium) return fadedMediumDeck(shot)
  if (background?.mode === 'preset_deck') return rasterBackdrop(shot, 'fadeDeck')
  return background?.mode === 'solid_color' ? rasterBackdrop(shot, 'fadeDeck', dim) : undefined
}

/** A backdrop that hides everything behind the clip. */
function fullBackdrop(shot: Shot): Picture | undefined {
  const { background, medium } = shot.backdrop
  if (medium) return customMediumBackdrop(shot)
  if (background?.mode === 'solid_color') return solidBackdrop(shot)
  return background?.mode === 'preset_deck' ? rasterBackdrop(shot, 'fullPreset') : undefined
}

/** Shows a clip that speaks for itself whole, never cut, over a backdrop or over its own blurred copy. */
export function composeSoundbiteFrame(shot: Shot, source: Picture): Picture {
  const { soundbiteFrame: frame, width, height } = shot.stage
  const deck = fadingDeck(shot)
  let shown = source
  let behind = deck ? undefined : fullBackdrop(shot)
  if (!behind) {
    const [clip, copy] = multiply(shot, source, 2)
    shown = clip!
    behind = blurredFill(shot, copy!, { w: width, h: height })
    if (deck) behind = layOver(shot, behind, deck, 0, 0)
  }
  const window = showWhole(shot, shown, frame)
  return layOver(shot, behind, window, `${frame.x}+(${frame.w}-w)/2`, `${frame.y}+(${frame.h}-h)/2`)
}
