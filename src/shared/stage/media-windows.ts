import { clamp } from '../numbers.ts'
import type { MotionStyle, StageRect } from '../records/index.ts'
import { resolveBodyWindowSizeForCustomBg } from './body-window.ts'
import { SECOND_HALF_LEAD_SEC } from './clip-timing.ts'
import { ensureEvenInt as even } from './dimensions.ts'
import type { StageLayoutMetrics } from './layout-types.ts'
import type { StageMediaContainerParams } from './media-box.ts'
import { isMediaNativeFullBleedForStage } from './media-rules.ts'
import { type DualStackSpec, getDualStackSpecForTemplate } from './template-rules.ts'

/*
 * Where the pictures of a scene stand. The render composes them with filters, the stage with boxes; both read the
 * places here, so that they show the same part of a picture at the same place.
 */

/** A picture or clip as the layouts see it; sides of 0 are not known yet. */
export interface Medium {
  width: number
  height: number
  isVideo: boolean
}

/** A place on the stage that shows a medium; lengths are stage pixels. */
export interface MediaWindow extends StageRect {
  slot: 'primary' | 'secondary'
  /** Filled by the medium, or just as large as the whole medium. */
  fit: 'cover' | 'whole'
  /** What stays of a picture that is too tall: 0 its top, 0.5 its middle. */
  cutY: number
  zoom: number
  /** How much later a clip begins here when the other half of a pair shows it too; without it both are one. */
  leadSec?: number
}

export interface MediaLayout {
  windows: MediaWindow[]
  /** The picture's own blurred copy fills the room beside its window. */
  hasCopy?: boolean
}

/** What decides the windows of one scene. */
export interface SceneMediaShot {
  stage: StageLayoutMetrics
  primary: Medium
  secondary: Medium
  motionStyle: MotionStyle | undefined
  /** A backdrop of the project stands behind the windows. */
  hasBackdrop: boolean
}

type Size = Pick<StageRect, 'w' | 'h'>

/** Heads are in the upper part of photos, and higher still in the flat windows of some templates. */
const PHOTO_CUT = 0.25
const FACE_CUT = 0.16

function fill(rect: StageRect, medium: Medium, more: Partial<MediaWindow> = {}): MediaWindow {
  const cutY = medium.isVideo ? 0.5 : PHOTO_CUT
  return { ...rect, slot: 'primary', fit: 'cover', cutY, zoom: 1, ...more }
}

const alone = (window: MediaWindow): MediaLayout => ({ windows: [window] })

/** Two media; the second one is that of slot B. */
const pair = (first: MediaWindow, second: MediaWindow, leadSec?: number): MediaLayout => ({
  windows: [first, { ...second, slot: 'secondary', leadSec }],
})

const isKnown = ({ width, height }: Medium): boolean => width > 0 && height > 0

/** The largest size of a medium's own shape inside a slot. */
function sizeInside(medium: Medium, { w, h }: Size): Size {
  if (!isKnown(medium)) return { w, h }
  const scale = Math.min(w / medium.width, h / medium.height)
  return { w: medium.width * scale, h: medium.height * scale }
}

/** Centred across an area, and at a share of the height that is left. */
const standIn = (area: StageRect, { w, h }: Size, share: number): StageRect => ({
  x: area.x + (area.w - w) / 2,
  y: area.y + (area.h - h) * share,
  w,
  h,
})

const stageRect = ({ width: w, height: h }: StageLayoutMetrics): StageRect => ({ x: 0, y: 0, w, h })

const inLowerBand = (stage: StageLayoutMetrics, size: Size): StageRect =>
  standIn(stageRect(stage), size, stage.isLandscape ? 0.238 : 0.38)

const isNative = ({ stage, primary }: SceneMediaShot): boolean =>
  isMediaNativeFullBleedForStage(primary.width, primary.height, stage.width, stage.height)

/** A clip that speaks for itself, whole. */
function layOutSoundbite({ stage, primary }: SceneMediaShot): MediaLayout {
  const area = stageRect(stage)
  return alone(fill(standIn(area, sizeInside(primary, area), 0.5), primary, { fit: 'whole' }))
}

/** Two pictures that fill the stage in equal halves. */
function layOutHalves({ stage, primary, secondary }: SceneMediaShot, spec: DualStackSpec): MediaLayout {
  const { slotW: w, slotH: h, orientation } = stage.dualStack
  const half = (zoom: number) => ({ zoom, cutY: zoom > 1.05 ? 0.34 : 0.35 })
  const second = orientation === 'horizontal' ? { x: w, y: 0 } : { x: 0, y: h }
  return pair(
    fill({ x: 0, y: 0, w, h }, primary, half(spec.topZoom)),
    fill({ ...second, w, h }, secondary, half(spec.bottomZoom)),
  )
}

/** Two pictures side by side above the offer. */
function layOutOffer({ stage, primary, secondary }: SceneMediaShot): MediaLayout {
  const { leftW, dividerW, rightW, mediaH: h } = stage.salesSplitShin
  return pair(
    fill({ x: 0, y: 0, w: leftW, h }, primary),
    fill({ x: leftW + dividerW, y: 0, w: rightW, h }, secondary),
    SECOND_HALF_LEAD_SEC.sales_split_shin,
  )
}

/** One picture in a template's own window. */
function layOutInFrame({ primary }: SceneMediaShot, rect: StageRect): MediaLayout {
  return alone(fill(rect, primary, { cutY: FACE_CUT }))
}

/** One picture across the top of the stage. */
function layOutAcrossTop({ stage, primary }: SceneMediaShot, h: number): MediaLayout {
  return alone(fill({ x: 0, y: 0, w: stage.width, h }, primary))
}

/** The opening from edge to edge, above its headline or under a deck that fades into it. */
function layOutWideOpening(shot: SceneMediaShot, isFadeDeck: boolean): MediaLayout {
  const { stage, primary } = shot
  const { fadeTopImgH, fadeTopMediaH } = stage.phase1News
  const area = { ...stageRect(stage), h: isFadeDeck ? stage.height : fadeTopMediaH }
  if (isNative(shot)) return layOutAcrossTop(shot, isFadeDeck || primary.isVideo ? area.h : fadeTopImgH)

  const slot = { w: area.w, h: even(isFadeDeck ? (area.h * 920) / 1920 : area.h * 0.88) }
  const share = isFadeDeck ? 0.29 : 0.5
  const isWideClip = !stage.isLandscape && isKnown(primary) && primary.width >= primary.height * 1.25
  const window =
    primary.isVideo && !isWideClip
      ? fill(standIn(area, sizeInside(primary, slot), share), primary, { fit: 'whole' })
      : fill(standIn(area, slot, share), primary, primary.isVideo ? { cutY: 0 } : {})
  return { ...alone(window), hasCopy: true }
}

/** The opening's picture in a window above the headline; an upright one keeps its shape in it. */
function layOutOpeningWindow({ stage, primary }: SceneMediaShot, rect: StageRect): MediaLayout {
  const isUpright = isKnown(primary) && primary.height >= primary.width * 1.15
  if (!isUpright || stage.isLandscape) return alone(fill(rect, primary))
  const window = primary.isVideo
    ? fill(standIn(rect, sizeInside(primary, rect), 0.5), primary, { fit: 'whole' })
    : fill(standIn(rect, { w: even(rect.w * 0.5), h: rect.h }, 0.5), primary)
  return { ...alone(window), hasCopy: true }
}

/** The picture in a band of its own shape; one that has the stage's shape fills the stage. */
function layOutInBand(shot: SceneMediaShot): MediaLayout {
  const { stage, primary, hasBackdrop } = shot
  if (isNative(shot) && !hasBackdrop) return alone(fill(stageRect(stage), primary))
  const isPunchIn = shot.motionStyle === 'punch_in'
  const window = resolveBodyWindowSizeForCustomBg(stage, isPunchIn ? 'punch_in' : 'blur_3zone')
  const ownHeight = even(stage.isLandscape ? stage.height * 0.94 : (stage.height * 820) / 1920)
  const slot = hasBackdrop ? { w: window.fgW, h: window.fgH } : { w: stage.width, h: ownHeight }
  const inBand = (size: Size, more?: Partial<MediaWindow>): MediaLayout => ({
    ...alone(fill(inLowerBand(stage, size), primary, more)),
    hasCopy: !hasBackdrop,
  })

  const { width, height, isVideo } = primary
  if (!isVideo) {
    const ownShape = clamp((slot.w * height) / width, even(slot.h * 0.74), slot.h)
    return inBand({ w: slot.w, h: even(isKnown(primary) ? ownShape : slot.h * 0.9) })
  }
  // A wide clip is a little wider than its slot, through which it moves.
  const movingHeight = even((even(slot.w * 1.067) * height) / width)
  if (isKnown(primary) && width >= height * 1.45 && movingHeight <= slot.h) {
    return inBand({ w: slot.w, h: movingHeight })
  }
  const isLow = !isPunchIn && !hasBackdrop && !stage.isLandscape
  const h = isLow ? even(Math.min(slot.h, (stage.height * 780) / 1920)) : slot.h
  return inBand(sizeInside(primary, { w: slot.w, h }), { fit: 'whole' })
}

/** Two strips, one above the other. */
function layOutCollage({ stage, primary, secondary, hasBackdrop }: SceneMediaShot): MediaLayout {
  const { width, height, isLandscape } = stage
  const strip = hasBackdrop
    ? { w: even(width * 0.9), h: even((height * 400) / 1920) }
    : { w: width, h: even(height / 2) }
  const top = hasBackdrop ? height * (isLandscape ? 0.12 : 0.21) : 0
  const first = { x: (width - strip.w) / 2, y: top, ...strip }
  return pair(
    fill(first, primary),
    fill({ ...first, y: top + strip.h }, secondary),
    SECOND_HALF_LEAD_SEC.split_vertical_collage,
  )
}

function layOutSideBySide({ stage, primary, secondary, hasBackdrop }: SceneMediaShot): MediaLayout {
  const window = resolveBodyWindowSizeForCustomBg(stage, 'split_horizontal_async')
  const gap = hasBackdrop ? 8 : 4
  const left = hasBackdrop
    ? { x: window.splitOverlayX ?? 0, y: window.splitOverlayY ?? 0, w: window.fgW, h: window.fgH }
    : { x: 0, y: 0, w: even((stage.width - gap) / 2), h: stage.height }
  const rightX = left.x + left.w + gap
  const rightW = hasBackdrop ? left.w : stage.width - rightX
  return pair(
    fill(left, primary),
    fill({ ...left, x: rightX, w: rightW }, secondary),
    SECOND_HALF_LEAD_SEC.split_horizontal_async,
  )
}

function layOutMoving({ stage, primary, hasBackdrop, motionStyle }: SceneMediaShot): MediaLayout {
  if (!hasBackdrop) return alone(fill(stageRect(stage), primary))
  const { fgW: w, fgH: h } = resolveBodyWindowSizeForCustomBg(stage, motionStyle ?? '')
  return alone(fill(inLowerBand(stage, { w, h }), primary))
}

/** The windows of a scene that only its motion style lays out. */
function layOutByMotionStyle(shot: SceneMediaShot): MediaLayout {
  switch (shot.motionStyle) {
    case 'split_vertical_collage':
      return layOutCollage(shot)
    case 'split_horizontal_async':
      return layOutSideBySide(shot)
    case 'horizontal_pan':
    case 'full_bleed_kenburns':
      return layOutMoving(shot)
    default:
      return layOutInBand(shot)
  }
}

/** Where a scene shows its media, whatever its template, look and motion style. */
export function layOutMedia(shot: SceneMediaShot, params: StageMediaContainerParams): MediaLayout {
  const { stage } = shot
  const { templateId, isCleanSoundbiteBody } = params
  const halves = getDualStackSpecForTemplate(templateId)
  if (halves) return layOutHalves(shot, halves)
  if (params.useSoundbiteCopyrightFrame) return layOutSoundbite(shot)
  if (params.isHeadlineTopLayout) return layOutInFrame(shot, stage.headlineTop.mediaRect)
  if (params.isBroadcastTvFrame) return layOutInFrame(shot, stage.broadcastTv.tvRect)
  if (params.isEditorialCardLayout) return layOutInFrame(shot, stage.editorialCard.mediaRect)
  if (templateId === 'sales_split_shin' && !isCleanSoundbiteBody) return layOutOffer(shot)
  if (templateId === 'sales_blue_map' && !isCleanSoundbiteBody) {
    return layOutAcrossTop(shot, stage.salesBlueMap.mediaH)
  }
  if (params.isPhase1 && ['news_60giay', 'news_dantri', 'news_vireo28'].includes(templateId)) {
    if (params.isFullBleedFadeHook || params.isFadeDeck) return layOutWideOpening(shot, params.isFadeDeck)
    const { cutoutRect, customCutoutRect } = stage.phase1News
    return layOutOpeningWindow(shot, params.useCustomBg ? customCutoutRect : cutoutRect)
  }
  return layOutByMotionStyle(shot)
}
