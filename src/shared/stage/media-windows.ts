import { clamp } from '../numbers.ts'
import type { MotionStyle, StageRect } from '../records/index.ts'
import { resolveBodyWindowSizeForCustomBg } from './body-window.ts'
import {
  BACKWARD,
  type CameraMove,
  FORWARD,
  resolveCameraMove,
  resolveCameraPose,
  resolveTravel,
  STILL,
  type Travel,
} from './camera.ts'
import { SECOND_HALF_LEAD_SEC } from './clip-timing.ts'
import { ensureEvenInt as even } from './dimensions.ts'
import type { StageLayoutMetrics } from './layout-types.ts'
import type { StageMediaContainerParams } from './media-box.ts'
import { isMediaNativeFullBleedForStage } from './media-rules.ts'
import { type DualStackSpec, getDualStackSpecForTemplate } from './template-rules.ts'

/*
 * Where the pictures of a scene stand and how they move in their places. The render composes them with filters, the
 * stage with boxes; both read the windows here, so that they show the same part of a picture at the same place.
 */

/** A picture or clip as the layouts see it; sides of 0 are not known yet. */
export interface Medium {
  width: number
  height: number
  isVideo: boolean
}

export type Size = Pick<StageRect, 'w' | 'h'>

/** A place on the stage that shows a medium; lengths are stage pixels. */
export interface MediaWindow extends StageRect {
  slot: 'primary' | 'secondary'
  /** Filled by the medium, or just as large as the whole medium. */
  fit: 'cover' | 'whole'
  /** The size that the medium covers: that of the window, or more to leave it room for its way. */
  cover: Size
  /** What is cut out of the medium's middle first, to be the room of that way; without it, all of the medium. */
  room?: Size
  /** Where the window stands in that room, across and down. */
  across: Travel
  down: Travel
  /** The move of a photo. */
  camera?: CameraMove
  /** How much later a clip begins here when the other half of a pair shows it too; without it both are one. */
  leadSec?: number
}

/** The picture's own blurred copy, which fills the room beside its window. */
export interface BlurredCopy extends StageRect {
  /** What every colour loses, as a share of the range of video. */
  darkening: number
}

export interface MediaLayout {
  windows: MediaWindow[]
  copy?: BlurredCopy
  /** Dark pixels between the two windows of a pair. */
  gap?: number
}

/** What decides the windows of one scene. */
export interface SceneMediaShot {
  stage: StageLayoutMetrics
  primary: Medium
  secondary: Medium
  motionStyle: MotionStyle | undefined
  sceneIndex: number
  /** A backdrop of the project stands behind the windows. */
  hasBackdrop: boolean
}

/** Heads are in the upper part of photos, and higher still in the flat windows of some templates. */
const PHOTO_CUT = 0.25
const FACE_CUT = 0.16
const USUAL_DARKENING = 0.08

type More = Partial<Omit<MediaWindow, keyof StageRect>>

/** A window that its medium fills; without more it stands still. */
function fill({ x, y, w, h }: StageRect, medium: Medium, more: More = {}): MediaWindow {
  const cut = medium.isVideo ? 0.5 : PHOTO_CUT
  const still = { cover: { w, h }, across: STILL(0.5), down: STILL(cut) }
  return { x, y, w, h, slot: 'primary', fit: 'cover', ...still, ...more }
}

const alone = (window: MediaWindow): MediaLayout => ({ windows: [window] })

/** Two media; the second one is that of slot B. */
const pair = (first: MediaWindow, second: MediaWindow, leadSec?: number): MediaLayout => ({
  windows: [first, { ...second, slot: 'secondary', leadSec }],
})

const enlarged = ({ w, h }: Size, across: number, down = across): Size => ({
  w: even(w * across),
  h: even(h * down),
})

const cameraOf = ({ motionStyle, sceneIndex }: SceneMediaShot): More => ({
  camera: resolveCameraMove(motionStyle, sceneIndex),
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

const copyIn = (area: StageRect, darkening = USUAL_DARKENING): BlurredCopy => ({ ...area, darkening })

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
function layOutHalves(shot: SceneMediaShot, spec: DualStackSpec): MediaLayout {
  const { stage, primary, secondary } = shot
  const { slotW: w, slotH: h, orientation } = stage.dualStack
  const half = (medium: Medium, zoom: number): More => ({
    cover: enlarged({ w, h }, zoom),
    down: STILL(zoom > 1.05 ? 0.34 : 0.35),
    ...(!medium.isVideo && cameraOf(shot)),
  })
  const second = orientation === 'horizontal' ? { x: w, y: 0 } : { x: 0, y: h }
  return pair(
    fill({ x: 0, y: 0, w, h }, primary, half(primary, spec.topZoom)),
    fill({ ...second, w, h }, secondary, half(secondary, spec.bottomZoom)),
  )
}

/** Two pictures side by side above the offer. */
function layOutOffer({ stage, primary, secondary }: SceneMediaShot): MediaLayout {
  const { leftW, dividerW, rightW, mediaH: h } = stage.salesSplitShin
  const left = fill({ x: 0, y: 0, w: leftW, h }, primary)
  const right = fill({ x: leftW + dividerW, y: 0, w: rightW, h }, secondary)
  return { ...pair(left, right, SECOND_HALF_LEAD_SEC.sales_split_shin), gap: dividerW }
}

/** One picture in a template's own window. */
function layOutInFrame(shot: SceneMediaShot, rect: StageRect): MediaLayout {
  const { primary } = shot
  return alone(fill(rect, primary, { down: STILL(FACE_CUT), ...(!primary.isVideo && cameraOf(shot)) }))
}

/** One picture across the top of the stage. */
function layOutAcrossTop(shot: SceneMediaShot, h: number, ofClip: More = {}): MediaLayout {
  const { stage, primary } = shot
  return alone(fill({ x: 0, y: 0, w: stage.width, h }, primary, primary.isVideo ? ofClip : cameraOf(shot)))
}

/**
 * The goods above the blue map: a photo stands there whole, and so does a clip of which less than half would be seen; any
 * other clip swings slowly around its middle.
 */
function layOutOnMap(shot: SceneMediaShot): MediaLayout {
  const { stage, primary } = shot
  const { mediaH, gradientTopY } = stage.salesBlueMap
  const strip = { w: stage.width, h: mediaH }
  const isMostlyHidden = isKnown(primary) && strip.h / strip.w < (0.5 * primary.height) / primary.width
  if (!primary.isVideo || isMostlyHidden) {
    const area = { x: 0, y: 0, w: stage.width, h: gradientTopY }
    return alone(fill(standIn(area, sizeInside(primary, area), 0.5), primary, { fit: 'whole' }))
  }
  const cover = enlarged(strip, 1.13)
  const room = { w: even(strip.w * 1.12), h: cover.h }
  return layOutAcrossTop(shot, strip.h, { cover, room, across: { from: 0, to: 1, way: 'sway' } })
}

/** The opening from edge to edge, above its headline or under a deck that fades into it. */
function layOutWideOpening(shot: SceneMediaShot, isFadeDeck: boolean): MediaLayout {
  const { stage, primary } = shot
  const { fadeTopImgH, fadeTopMediaH } = stage.phase1News
  const area = { ...stageRect(stage), h: isFadeDeck ? stage.height : fadeTopMediaH }
  if (isNative(shot)) return layOutAcrossTop(shot, isFadeDeck || primary.isVideo ? area.h : fadeTopImgH)

  const slot = { w: area.w, h: even(isFadeDeck ? (area.h * 920) / 1920 : area.h * 0.88) }
  const share = isFadeDeck ? 0.29 : 0.5
  const copy = copyIn(area)
  if (!primary.isVideo) return { ...alone(fill(standIn(area, slot, share), primary, cameraOf(shot))), copy }
  const isWide = !stage.isLandscape && isKnown(primary) && primary.width >= primary.height * 1.25
  const window = isWide
    ? fill(standIn(area, slot, share), primary, {
        cover: enlarged(slot, 1.1, 1.04),
        across: FORWARD,
        down: STILL(0),
      })
    : fill(standIn(area, sizeInside(primary, slot), share), primary, { fit: 'whole' })
  return { ...alone(window), copy }
}

/** The opening's picture in a window above the headline; an upright one keeps its shape in it. */
function layOutOpeningWindow(shot: SceneMediaShot, rect: StageRect): MediaLayout {
  const { stage, primary, hasBackdrop } = shot
  const isUpright = isKnown(primary) && primary.height >= primary.width * 1.15
  if (isUpright && !stage.isLandscape) {
    const window = primary.isVideo
      ? fill(standIn(rect, sizeInside(primary, rect), 0.5), primary, { fit: 'whole' })
      : fill(standIn(rect, { w: even(rect.w * 0.5), h: rect.h }, 0.5), primary, cameraOf(shot))
    return { ...alone(window), copy: copyIn(rect) }
  }
  if (!primary.isVideo) return alone(fill(rect, primary, cameraOf(shot)))
  const cover = hasBackdrop ? { w: rect.w, h: rect.h } : enlarged(rect, 1.111, 1.11)
  return alone(fill(rect, primary, { cover, across: FORWARD }))
}

/** The picture in a band of its own shape; one that has the stage's shape fills the stage. */
function layOutInBand(shot: SceneMediaShot): MediaLayout {
  const { stage, primary, hasBackdrop } = shot
  const { width, height, isVideo } = primary
  const isPunchIn = shot.motionStyle === 'punch_in'
  const full = stageRect(stage)
  if (isNative(shot) && !hasBackdrop) {
    return alone(
      fill(full, primary, isVideo ? { cover: enlarged(full, isPunchIn ? 1.04 : 1) } : cameraOf(shot)),
    )
  }
  const window = resolveBodyWindowSizeForCustomBg(stage, isPunchIn ? 'punch_in' : 'blur_3zone')
  const ownHeight = even(stage.isLandscape ? stage.height * 0.94 : (stage.height * 820) / 1920)
  const slot = hasBackdrop ? { w: window.fgW, h: window.fgH } : { w: stage.width, h: ownHeight }
  const inBand = (size: Size, more: More): MediaLayout => ({
    ...alone(fill(inLowerBand(stage, size), primary, more)),
    ...(!hasBackdrop && { copy: copyIn(full, isPunchIn ? 0.06 : USUAL_DARKENING) }),
  })

  if (!isVideo) {
    const ownShape = clamp((slot.w * height) / width, even(slot.h * 0.74), slot.h)
    return inBand({ w: slot.w, h: even(isKnown(primary) ? ownShape : slot.h * 0.9) }, cameraOf(shot))
  }
  // A wide clip is a little wider than its slot, through which it moves.
  const cover = { w: even(slot.w * 1.067), h: even((even(slot.w * 1.067) * height) / width) }
  if (isKnown(primary) && width >= height * 1.45 && cover.h <= slot.h) {
    const across: Travel = isPunchIn ? { from: 0, to: 1, way: 'return' } : FORWARD
    return inBand({ w: slot.w, h: cover.h }, { cover, across })
  }
  const isLow = !isPunchIn && !hasBackdrop && !stage.isLandscape
  const h = isLow ? even(Math.min(slot.h, (stage.height * 780) / 1920)) : slot.h
  return inBand(sizeInside(primary, { w: slot.w, h }), { fit: 'whole' })
}

/** Two strips, one above the other, whose clips move in opposite directions. */
function layOutCollage(shot: SceneMediaShot): MediaLayout {
  const { stage, primary, secondary, hasBackdrop, sceneIndex } = shot
  const { width, height, isLandscape } = stage
  const strip = hasBackdrop
    ? { w: even(width * 0.9), h: even((height * 400) / 1920) }
    : { w: width, h: even(height / 2) }
  const top = hasBackdrop ? height * (isLandscape ? 0.12 : 0.21) : 0
  const first = { x: (width - strip.w) / 2, y: top, ...strip }
  const cover = enlarged(strip, 1.11, hasBackdrop ? 1.15 : 1.11)
  const move = (medium: Medium, across: Travel, index: number): More =>
    medium.isVideo ? { cover, room: cover, across } : cameraOf({ ...shot, sceneIndex: index })
  return pair(
    fill(first, primary, move(primary, FORWARD, sceneIndex)),
    fill({ ...first, y: top + strip.h }, secondary, move(secondary, BACKWARD, sceneIndex + 3)),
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
  const right = { ...left, x: rightX, w: rightW }
  const lead = SECOND_HALF_LEAD_SEC.split_horizontal_async
  return { ...pair(fill(left, primary), fill(right, secondary), lead), gap }
}

/** The picture from edge to edge, or as large over a backdrop, with the move that its style names. */
function layOutMoving(shot: SceneMediaShot): MediaLayout {
  const { stage, primary, hasBackdrop, motionStyle } = shot
  const { fgW: w, fgH: h } = resolveBodyWindowSizeForCustomBg(stage, motionStyle ?? '')
  const rect = hasBackdrop ? inLowerBand(stage, { w, h }) : stageRect(stage)
  if (!primary.isVideo) return alone(fill(rect, primary, cameraOf(shot)))
  const choose = <T>(before: T, native: T, other: T) =>
    hasBackdrop ? before : isNative(shot) ? native : other
  if (motionStyle === 'horizontal_pan') {
    const cover = enlarged(rect, choose(1.18, 1.05, 1.33), choose(1.03, 1.05, 1))
    return alone(fill(rect, primary, { cover, room: { w: cover.w, h: rect.h }, across: FORWARD }))
  }
  const cover = enlarged(rect, choose(1.1, 1.05, 1.13))
  const down: Travel = { from: 0.5, to: 0, way: 'once' }
  return alone(fill(rect, primary, { cover, room: cover, across: FORWARD, down }))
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
  if (params.isBroadcastTvFrame) {
    // The screen always stands before something.
    const copy = shot.hasBackdrop ? undefined : copyIn(stageRect(stage))
    return { ...layOutInFrame(shot, stage.broadcastTv.tvRect), copy }
  }
  if (params.isEditorialCardLayout) return layOutInFrame(shot, stage.editorialCard.mediaRect)
  if (templateId === 'sales_split_shin' && !isCleanSoundbiteBody) return layOutOffer(shot)
  if (templateId === 'sales_blue_map' && !isCleanSoundbiteBody) return layOutOnMap(shot)
  if (params.isPhase1 && ['news_60giay', 'news_dantri', 'news_vireo28'].includes(templateId)) {
    if (params.isFullBleedFadeHook || params.isFadeDeck) return layOutWideOpening(shot, params.isFadeDeck)
    const { cutoutRect, customCutoutRect } = stage.phase1News
    return layOutOpeningWindow(shot, params.useCustomBg ? customCutoutRect : cutoutRect)
  }
  return layOutByMotionStyle(shot)
}

/**
 * Where a medium lies in its window at a moment of the scene's picture, in stage pixels from the window's corner.
 * Its sides are those before the camera comes closer by `zoom`. `ratio` is the medium's width through its height.
 */
export function placeMedium(
  window: MediaWindow,
  ratio: number,
  offsetSec: number,
  pictureSec: number,
): StageRect & { zoom: number } {
  const { cover, room, across, down, camera } = window
  const w = Math.max(cover.w, cover.h * ratio)
  const h = w / ratio
  const place = (whole: number, part: number, size: number, travel: Travel) =>
    (part - whole) / 2 - (part - size) * resolveTravel(travel, offsetSec, pictureSec)
  const x = place(w, room?.w ?? w, window.w, across)
  const y = place(h, room?.h ?? h, window.h, down)
  if (!camera) return { x, y, w, h, zoom: 1 }
  const pose = resolveCameraPose(camera, offsetSec, pictureSec)
  const left = (size: number, share: number) => (size - size / pose.zoom) * share
  return {
    x: (x - left(window.w, pose.x)) * pose.zoom,
    y: (y - left(window.h, pose.y)) * pose.zoom,
    w,
    h,
    zoom: pose.zoom,
  }
}

/** What a template shows where neither its pictures nor a backdrop reach; mostly hidden under its own panels. */
const GROUND_COLORS: Readonly<Record<string, string>> = {
  news_60giay: '#240000',
  news_vireo28: '#240000',
  news_dantri: '#033D36',
  news_headline_top: '#090B10',
  news_editorial_card: '#0F172A',
  sales_split_shin: '#0F172A',
  sales_blue_map: '#063B84',
}

export const resolveGroundColor = (templateId: string): string => GROUND_COLORS[templateId] ?? '#000000'

/** The colour between the two windows of a pair. */
export const PAIR_GAP_COLOR = '#0F172A'
