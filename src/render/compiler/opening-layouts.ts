import {
  ensureEvenInt,
  getDefaultHookLayoutForTemplate,
  isMediaNativeFullBleedForStage,
} from '../../shared/index.ts'
import {
  animate,
  blurredFill,
  cover,
  crop,
  fork,
  layOver,
  leftToRight,
  onStage,
  type Picture,
  type Size,
  showWhole,
} from './pictures.ts'
import type { SceneSource } from './scene-source.ts'
import type { Shot } from './shot.ts'

/** The news templates whose opening has a layout of its own. */
export const OPENING_TEMPLATES: ReadonlySet<string> = new Set(['news_60giay', 'news_dantri', 'news_vireo28'])

const CENTER = '(W-w)/2'

const hookColor = (shot: Shot) => (shot.template.id === 'news_dantri' ? '033D36' : '240000')

function isFullBleed(shot: Shot): boolean {
  const { id } = shot.template
  const layout =
    id === 'news_vireo28'
      ? 'full_bleed_fade'
      : (shot.job.newsVisualConfig?.hookLayout ?? getDefaultHookLayoutForTemplate(id))
  return layout === 'full_bleed_fade' || shot.backdrop.isFadeDeck
}

/** The picture from edge to edge; below it the headline, or a deck that fades into it. */
function composeFullBleed(shot: Shot, source: SceneSource): Picture {
  const { stage } = shot
  const { width: w, height: h } = stage
  const { picture } = source
  const { isFadeDeck } = shot.backdrop
  const isPhoto = picture.kind === 'photo'
  const { fadeTopImgH, fadeTopMediaH } = stage.phase1News
  const withHeadlineBand = (composed: Picture) =>
    isFadeDeck ? composed : onStage(shot, composed, undefined, 0, 0, hookColor(shot))

  if (isMediaNativeFullBleedForStage(source.width, source.height, w, h)) {
    const height = isPhoto ? fadeTopImgH : fadeTopMediaH
    const area = { w, h: isFadeDeck ? h : height }
    return withHeadlineBand(isPhoto ? animate(shot, picture, area) : cover(shot, picture, area))
  }

  const area = { w, h: isFadeDeck ? h : fadeTopMediaH }
  const slot = { w, h: ensureEvenInt(isFadeDeck ? (h * 920) / 1920 : area.h * 0.88) }
  const [shown, copy] = fork(shot, picture)
  const small = isFadeDeck ? stage.blurPreScale : { w: stage.blurPreScale.w, h: ensureEvenInt(area.h / 4) }
  const behind = blurredFill(shot, copy, area, { at: small })
  const isWide = !stage.isLandscape && source.width > 0 && source.width >= source.height * 1.25
  let front: Picture
  if (isPhoto) front = animate(shot, shown, slot)
  else if (isWide) {
    const enlarged = { w: ensureEvenInt(w * 1.1), h: ensureEvenInt(slot.h * 1.04) }
    front = cover(shot, shown, enlarged, crop(slot, leftToRight(shot), 0))
  } else front = showWhole(shot, shown, slot)
  return withHeadlineBand(layOver(shot, behind, front, CENTER, `(H-h)*${isFadeDeck ? 0.29 : 0.5}`))
}

/** An upright picture shown whole in a wide window, before its own blurred copy. */
function uprightInWindow(shot: Shot, picture: Picture, window: Size): Picture {
  const [shown, copy] = fork(shot, picture)
  const small = { w: ensureEvenInt(window.w / 3.6), h: ensureEvenInt(window.h / 3.6) }
  const behind = blurredFill(shot, copy, window, { at: small })
  const front =
    picture.kind === 'photo'
      ? animate(shot, shown, { w: ensureEvenInt(window.w * 0.5), h: window.h })
      : showWhole(shot, shown, window)
  return layOver(shot, behind, front, CENTER, '(H-h)/2')
}

/** The picture in a window above the headline. */
function composeCutout(shot: Shot, source: SceneSource, backdrop: Picture | undefined): Picture {
  const { phase1News, isLandscape } = shot.stage
  const rect = backdrop ? phase1News.customCutoutRect : phase1News.cutoutRect
  const { picture, width, height } = source
  const place = (window: Picture) => onStage(shot, window, backdrop, rect.x, rect.y, hookColor(shot))

  const isUpright = width > 0 && height >= width * 1.15
  if (isUpright && !isLandscape) return place(uprightInWindow(shot, picture, rect))
  if (picture.kind === 'photo') return place(animate(shot, picture, rect))
  const enlarged = backdrop ? rect : { w: ensureEvenInt(rect.w * 1.111), h: ensureEvenInt(rect.h * 1.11) }
  return place(cover(shot, picture, enlarged, crop(rect, leftToRight(shot))))
}

/** Composes the opening of the news templates. */
export function composeOpening(shot: Shot, source: SceneSource, backdrop: Picture | undefined): Picture {
  return isFullBleed(shot) && !backdrop
    ? composeFullBleed(shot, source)
    : composeCutout(shot, source, backdrop)
}
