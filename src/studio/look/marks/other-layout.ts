import { DEFAULT_STATIC_TEXT_CONFIG } from '../../../shared/index.ts'
import { stagePictures } from '../../overlay/index.ts'
import { type StudioState, useLumetraStore } from '../../store/index.ts'
import { findFirstPlace, standsAt } from './show-logo.ts'
import { findTextHeight } from './show-text.ts'

/** So far a text doesn't go, in percent of the stage's height: it would end up in the middle of the picture. */
const FAR = 30

/** The opening and the longest headlines after it: the texts of all other scenes lie within theirs. */
function withLongestTexts(studio: StudioState): StudioState {
  const [opening, ...later] = studio.scenes
  const byLength = later.toSorted((one, other) => other.displayHeadline.length - one.displayHeadline.length)
  return { ...studio, scenes: opening ? [opening, ...byLength.slice(0, 2)] : [] }
}

const firstHeight = (studio: StudioState): number =>
  findTextHeight(withLongestTexts(studio), {
    ...studio.customOverlay.staticText,
    posYPercent: DEFAULT_STATIC_TEXT_CONFIG.posYPercent,
  })

/**
 * Changes the template, the kind of video or the shape. Her logo and text find a free place there, too, as long as they
 * stand where the studio had put them; what she moved stays.
 */
export function changeLayout(change: () => void): void {
  const { getState, joinEdits } = useLumetraStore
  const before = getState()
  const { staticLogo, staticText } = before.customOverlay
  const picture = stagePictures.getCachedCanvasImage(before.imageDataUrlCache[staticLogo.logoPath])
  const proportion = picture ? picture.naturalHeight / picture.naturalWidth : 1
  const isLogoFree = staticLogo.enabled && picture && standsAt(staticLogo, findFirstPlace(before, proportion))
  const isTextFree = staticText.enabled && staticText.posYPercent === firstHeight(before)
  const endStep = joinEdits()
  change()
  // With another kind the logo of its shop may have come, which stands as she left it there.
  const isSameLogo = getState().customOverlay.staticLogo === staticLogo
  if (isLogoFree && isSameLogo) getState().updateStaticLogo(findFirstPlace(getState(), proportion))
  if (isTextFree) {
    const posYPercent = firstHeight(getState())
    if (Math.abs(posYPercent - staticText.posYPercent) < FAR) getState().updateStaticText({ posYPercent })
  }
  endStep()
}
