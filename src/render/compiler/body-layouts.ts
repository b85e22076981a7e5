import {
  clamp,
  ensureEvenInt,
  isMediaNativeFullBleedForStage,
  resolveBodyWindowSizeForCustomBg,
  SECOND_HALF_LEAD_SEC,
} from '../../shared/index.ts'
import { fixed } from '../filter-text.ts'
import {
  animate,
  blurredFill,
  cover,
  crop,
  draw,
  elapsed,
  fork,
  joinPair,
  layOver,
  leftToRight,
  type Picture,
  type Size,
  showWhole,
} from './pictures.ts'
import { addSecondaryMediumStream, type SceneSource } from './scene-source.ts'
import type { Shot } from './shot.ts'

type BodyLayout = (shot: Shot, source: SceneSource, backdrop: Picture | undefined) => Picture

const even = ensureEvenInt
const PAIR_GAP_COLOR = '0F172A'

/** The preview draws body pictures at this height too. */
function inLowerBand(shot: Shot, behind: Picture, front: Picture): Picture {
  return layOver(shot, behind, front, '(W-w)/2', `(H-h)*${shot.stage.isLandscape ? 0.238 : 0.38}`)
}

function isNative(shot: Shot, source: SceneSource): boolean {
  return isMediaNativeFullBleedForStage(source.width, source.height, shot.stage.width, shot.stage.height)
}

interface FramedStyle {
  motionStyle: 'blur_3zone' | 'punch_in'
  brightness: number
  /** How much a native clip is enlarged before it is cut to the stage. */
  nativeZoom: number
  /** The left edge of the window that moves over a wide clip. */
  pan: (shot: Shot) => string
}

const BLUR_3ZONE: FramedStyle = {
  motionStyle: 'blur_3zone',
  brightness: -0.08,
  nativeZoom: 1,
  pan: leftToRight,
}

const PUNCH_IN: FramedStyle = {
  motionStyle: 'punch_in',
  brightness: -0.06,
  nativeZoom: 1.04,
  // Over and back again.
  pan: (shot) => `(iw-ow)*(0.5-0.5*cos(PI*t/${fixed(shot.pictureSec / 2)}))`,
}

/** Whether a clip is wide enough for a moving window inside its slot. */
function canPan({ width, height }: SceneSource, slot: Size): boolean {
  if (width === 0 || height === 0 || width < height * 1.45) return false
  return even((even(slot.w * 1.067) * height) / width) <= slot.h
}

/** The picture in a band of its own shape, before the backdrop or its blurred copy. */
function composeFramed(
  shot: Shot,
  source: SceneSource,
  backdrop: Picture | undefined,
  style: FramedStyle,
): Picture {
  const { stage } = shot
  const { motionStyle } = style
  const full = { w: stage.width, h: stage.height }
  const { picture, width, height } = source
  const isPhoto = picture.kind === 'photo'
  if (isNative(shot, source) && !backdrop) {
    if (isPhoto) return animate(shot, picture, full, { motionStyle })
    const enlarged = { w: even(full.w * style.nativeZoom), h: even(full.h * style.nativeZoom) }
    return cover(shot, picture, enlarged, crop(full))
  }

  const window = resolveBodyWindowSizeForCustomBg(stage, motionStyle)
  const ownHeight = even(stage.isLandscape ? full.h * 0.94 : (full.h * 820) / 1920)
  const slot = backdrop ? { w: window.fgW, h: window.fgH } : { w: full.w, h: ownHeight }
  const [shown, copy] = backdrop ? [picture, undefined] : fork(shot, picture)
  let front: Picture
  if (isPhoto) {
    const isKnown = width > 0 && height > 0
    const ownShape = clamp((slot.w * height) / width, even(slot.h * 0.74), slot.h)
    front = animate(shot, shown, { w: slot.w, h: even(isKnown ? ownShape : slot.h * 0.9) }, { motionStyle })
  } else if (canPan(source, slot)) {
    const wide = `scale=${even(slot.w * 1.067)}:-2`
    front = draw(shot, shown, [wide, `crop=${slot.w}:ih:x='${style.pan(shot)}':y=0`])
  } else {
    // An upright clip on a landscape stage may use the whole height; a band would leave it tiny.
    const isBand = motionStyle === 'blur_3zone' && !backdrop && !stage.isLandscape
    front = showWhole(shot, shown, {
      w: slot.w,
      h: isBand ? even(Math.min(slot.h, (full.h * 780) / 1920)) : slot.h,
    })
  }
  const behind = backdrop ?? blurredFill(shot, copy!, full, { brightness: style.brightness })
  return inLowerBand(shot, behind, front)
}

/** Two pictures, one above the other, drifting in opposite directions. */
const composeCollage: BodyLayout = (shot, source, backdrop) => {
  const { scene, input, inSec, stage } = shot
  const { width: w, height: h } = stage
  const own = !scene.secondaryMediaPath
  const second = addSecondaryMediumStream(shot, {
    path: own ? scene.mediaPath : scene.secondaryMediaPath,
    kind: own ? input.primaryKind : input.secondaryKind,
    seekSec: own ? inSec + SECOND_HALF_LEAD_SEC.split_vertical_collage : inSec,
    sourceDurationSec: own ? input.primaryDuration : input.secondaryDuration,
  })
  const strip = backdrop ? { w: even(w * 0.9), h: even((h * 400) / 1920) } : { w, h: even(h / 2) }
  const enlarged = { w: even(strip.w * 1.11), h: even(strip.h * (backdrop ? 1.15 : 1.11)) }
  const fill = (picture: Picture, x: string, sceneIndex: number) =>
    picture.kind === 'photo'
      ? animate(shot, picture, strip, { sceneIndex })
      : cover(shot, picture, enlarged, crop(enlarged), crop(strip, x))
  const top = fill(source.picture, leftToRight(shot), shot.index)
  const bottom = fill(second, `(iw-ow)*(1-${elapsed(shot)})`, shot.index + 3)
  const pair = joinPair(shot, top, bottom, 'vstack')
  if (!backdrop) return pair
  return layOver(shot, backdrop, pair, '(W-w)/2', `H*${stage.isLandscape ? 0.12 : 0.21}`)
}

/** Two pictures side by side; one medium shows two of its moments. */
const composeSideBySide: BodyLayout = (shot, source, backdrop) => {
  const { scene, input, inSec, stage } = shot
  const { width: w, height: h } = stage
  const isDistinct = Boolean(scene.secondaryMediaPath) && scene.secondaryMediaPath !== scene.mediaPath
  const second = addSecondaryMediumStream(shot, {
    path: isDistinct ? scene.secondaryMediaPath : scene.mediaPath,
    kind: isDistinct ? input.secondaryKind : input.primaryKind,
    seekSec: isDistinct ? inSec : inSec + SECOND_HALF_LEAD_SEC.split_horizontal_async,
    sourceDurationSec: isDistinct ? input.secondaryDuration : input.primaryDuration,
  })
  const window = resolveBodyWindowSizeForCustomBg(stage, 'split_horizontal_async')
  const gap = backdrop ? 8 : 4
  const left = backdrop ? { w: window.fgW, h: window.fgH } : { w: even((w - gap) / 2), h }
  const right = backdrop ? left : { w: w - gap - left.w, h }
  const withGap = draw(shot, cover(shot, source.picture, left), [
    `pad=${left.w + gap}:${left.h}:0:0:color=0x${PAIR_GAP_COLOR}`,
  ])
  const pair = joinPair(shot, withGap, cover(shot, second, right), 'hstack')
  if (!backdrop) return pair
  return layOver(shot, backdrop, pair, window.splitOverlayX ?? 0, window.splitOverlayY ?? 0)
}

const composePan: BodyLayout = (shot, source, backdrop) => {
  const { picture } = source
  const window = resolveBodyWindowSizeForCustomBg(shot.stage, 'horizontal_pan')
  const slot = backdrop ? { w: window.fgW, h: window.fgH } : { w: shot.stage.width, h: shot.stage.height }
  const moved = (zoomW: number, zoomH: number) => {
    const enlarged = { w: even(slot.w * zoomW), h: even(slot.h * zoomH) }
    const strip = { w: enlarged.w, h: slot.h }
    return cover(shot, picture, enlarged, crop(strip), crop(slot, leftToRight(shot)))
  }
  if (picture.kind === 'photo') {
    const front = animate(shot, picture, slot, { motionStyle: 'horizontal_pan' })
    return backdrop ? inLowerBand(shot, backdrop, front) : front
  }
  if (backdrop) return inLowerBand(shot, backdrop, moved(1.18, 1.03))
  return isNative(shot, source) ? moved(1.05, 1.05) : moved(1.33, 1)
}

const composeKenBurns: BodyLayout = (shot, source, backdrop) => {
  const { picture } = source
  const window = resolveBodyWindowSizeForCustomBg(shot.stage, 'full_bleed_kenburns')
  const slot = backdrop ? { w: window.fgW, h: window.fgH } : { w: shot.stage.width, h: shot.stage.height }
  let front: Picture
  if (picture.kind === 'photo') front = animate(shot, picture, slot, { motionStyle: 'full_bleed_kenburns' })
  else {
    const zoom = backdrop ? 1.1 : isNative(shot, source) ? 1.05 : 1.13
    const enlarged = { w: even(slot.w * zoom), h: even(slot.h * zoom) }
    const drift = crop(slot, leftToRight(shot), `(ih-oh)*0.5*(1-${elapsed(shot)})`)
    front = cover(shot, picture, enlarged, crop(enlarged), drift)
  }
  return backdrop ? inLowerBand(shot, backdrop, front) : front
}

const BODY_LAYOUTS: ReadonlyMap<string, BodyLayout> = new Map([
  ['punch_in', (shot, source, backdrop) => composeFramed(shot, source, backdrop, PUNCH_IN)],
  ['split_vertical_collage', composeCollage],
  ['split_horizontal_async', composeSideBySide],
  ['horizontal_pan', composePan],
  ['full_bleed_kenburns', composeKenBurns],
])

/** Composes a scene by its motion style; every style without a layout shows the framed picture. */
export function composeByMotionStyle(
  shot: Shot,
  source: SceneSource,
  backdrop: Picture | undefined,
): Picture {
  const layout = BODY_LAYOUTS.get(shot.scene.motionStyle)
  return layout ? layout(shot, source, backdrop) : composeFramed(shot, source, backdrop, BLUR_3ZONE)
}
