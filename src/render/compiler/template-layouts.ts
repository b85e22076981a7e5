import { ensureEvenInt, SECOND_HALF_LEAD_SEC } from '../../shared/index.ts'
import { fixed } from '../filter-text.ts'
import {
  animate,
  blurredFill,
  cover,
  crop,
  draw,
  fork,
  joinPair,
  layOver,
  onStage,
  type Picture,
  type Size,
} from './pictures.ts'
import { addSecondaryMediumStream, type SceneSource } from './scene-source.ts'
import type { Shot } from './shot.ts'

/** Composes a scene in a template's own window, over the backdrop when there is one. */
export type TemplateLayout = (shot: Shot, source: SceneSource, backdrop: Picture | undefined) => Picture

const SLATE = '0F172A'
const NEWS_BLACK = '090B10'
const MAP_BLUE = '063B84'
/** How far down the cut of a window lies: faces are in the upper part of news pictures. */
const FACES = 0.16

function fillWindow(shot: Shot, picture: Picture, window: Size): Picture {
  if (picture.kind === 'photo') return animate(shot, picture, window, { cropYBias: FACES })
  return cover(shot, picture, window, crop(window, undefined, `(ih-oh)*${FACES}`))
}

/** Two pictures side by side above the offer; one clip shows two of its moments. */
const composeSalesSplit: TemplateLayout = (shot, source, backdrop) => {
  const { leftW, rightW, dividerW, mediaH } = shot.stage.salesSplitShin
  const { scene, input, inSec } = shot
  const second = scene.secondaryMediaPath
    ? {
        path: scene.secondaryMediaPath,
        kind: input.secondaryKind,
        seekSec: inSec,
        sourceDurationSec: input.secondaryDuration,
      }
    : {
        path: scene.mediaPath,
        kind: input.primaryKind,
        seekSec: inSec + SECOND_HALF_LEAD_SEC.sales_split_shin,
        sourceDurationSec: input.primaryDuration,
      }
  const right = cover(shot, addSecondaryMediumStream(shot, second), { w: rightW, h: mediaH })
  const left = draw(shot, cover(shot, source.picture, { w: leftW, h: mediaH }), [
    `pad=${leftW + dividerW}:${mediaH}:0:0:color=0x${SLATE}`,
  ])
  return onStage(shot, joinPair(shot, left, right, 'hstack'), backdrop, 0, 0, SLATE)
}

const composeHeadlineTop: TemplateLayout = (shot, source, backdrop) => {
  const { mediaRect } = shot.stage.headlineTop
  return onStage(shot, fillWindow(shot, source.picture, mediaRect), backdrop, 0, mediaRect.y, NEWS_BLACK)
}

const composeEditorialCard: TemplateLayout = (shot, source, backdrop) =>
  onStage(shot, fillWindow(shot, source.picture, shot.stage.editorialCard.mediaRect), backdrop, 0, 0, SLATE)

/** The television screen always stands before something, if need be before its own blurred picture. */
const composeBroadcastTv: TemplateLayout = (shot, source, backdrop) => {
  const { tvRect } = shot.stage.broadcastTv
  const { width: w, height: h } = shot.stage
  const [shown, copy] = backdrop ? [source.picture, undefined] : fork(shot, source.picture)
  const behind = backdrop ?? blurredFill(shot, copy!, { w, h })
  return layOver(shot, behind, fillWindow(shot, shown, tvRect), tvRect.x, tvRect.y)
}

const composeBlueMap: TemplateLayout = (shot, source, backdrop) => {
  const strip = { w: shot.stage.width, h: shot.stage.salesBlueMap.mediaH }
  const enlarged = { w: ensureEvenInt(strip.w * 1.13), h: ensureEvenInt(strip.h * 1.13) }
  // A slow swing around the middle, once to each side.
  const drift = `(iw-ow)/2+0.06*ow*sin(PI*t/${fixed(shot.pictureSec / 2)})`
  const { picture } = source
  const window =
    picture.kind === 'photo'
      ? animate(shot, picture, strip)
      : cover(shot, picture, enlarged, crop(strip, drift))
  return onStage(shot, window, backdrop, 0, 0, MAP_BLUE)
}

/** The templates that show their picture in one window, the same in hook and body. */
export const TEMPLATE_LAYOUTS: ReadonlyMap<string, TemplateLayout> = new Map([
  ['sales_split_shin', composeSalesSplit],
  ['news_headline_top', composeHeadlineTop],
  ['news_vtv_broadcast', composeBroadcastTv],
  ['news_editorial_card', composeEditorialCard],
  ['sales_blue_map', composeBlueMap],
])
