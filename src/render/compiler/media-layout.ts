import {
  type BlurredCopy,
  ensureEvenInt,
  type MediaLayout,
  type MediaWindow,
  PAIR_GAP_COLOR,
  seekSecondHalf,
  type Travel,
} from '../../shared/index.ts'
import { fixed, fmtDur } from '../filter-text.ts'
import {
  animate,
  blurredFill,
  cover,
  crop,
  draw,
  layOver,
  multiply,
  onGround,
  type Picture,
  showWhole,
} from './pictures.ts'
import { addSecondaryMediumStream } from './scene-source.ts'
import type { Shot } from './shot.ts'

/* Composes the pictures of a scene at the places that stage and film share. */

/** Where a travelling window is, as part of an expression. */
function shareText(shot: Shot, { from, to, way }: Travel): string {
  if (from === to) return String(from)
  const passed = `min(1,t/${fmtDur(shot.pictureSec)})`
  const share = {
    once: passed,
    return: `(0.5-0.5*cos(2*PI*${passed}))`,
    sway: `(0.5+0.5*sin(2*PI*${passed}))`,
  }[way]
  return `(${from}+(${to - from})*${share})`
}

function fillWindow(shot: Shot, picture: Picture, window: MediaWindow): Picture {
  const size = { w: ensureEvenInt(window.w), h: ensureEvenInt(window.h) }
  if (window.fit === 'whole') return showWhole(shot, picture, size)
  if (picture.kind === 'photo' && window.camera) {
    const options = { cropYBias: window.down.from, baseZoom: window.cover.h / window.h }
    return animate(shot, picture, size, { camera: window.camera, ...options })
  }
  const place = crop(
    size,
    `(iw-ow)*${shareText(shot, window.across)}`,
    `(ih-oh)*${shareText(shot, window.down)}`,
  )
  return cover(shot, picture, window.cover, ...(window.room ? [crop(window.room)] : []), place)
}

/** The picture of the second window when it isn't that of the first one. */
function readSecond(shot: Shot, source: Picture, { slot, leadSec }: MediaWindow): Picture | undefined {
  const { scene, input, inSec, files } = shot
  if (slot === 'primary') return undefined
  if (files.exists(scene.secondaryMediaPath)) {
    return addSecondaryMediumStream(shot, {
      path: scene.secondaryMediaPath,
      kind: input.secondaryKind,
      lines: input.secondaryHeight,
      hdr: input.secondaryHdr,
      isTransparent: input.secondaryIsTransparent,
      seekSec: inSec,
      sourceDurationSec: input.secondaryDuration,
    })
  }
  if (leadSec === undefined || source.kind !== 'clip') return undefined
  const seekSec = seekSecondHalf(inSec + leadSec, input.left, shot.pictureSec)
  if (seekSec === undefined) return undefined
  return addSecondaryMediumStream(shot, {
    path: scene.mediaPath,
    kind: input.primaryKind,
    lines: input.primaryHeight,
    hdr: input.primaryHdr,
    seekSec,
    sourceDurationSec: input.primaryDuration,
  })
}

/** Puts a picture into an area of the stage; the rest has the template's ground colour. */
function place(shot: Shot, picture: Picture, { x, y, w, h }: MediaWindow | BlurredCopy): Picture {
  const { width, height } = shot.stage
  if (w >= width && h >= height && !picture.isTransparent) return picture
  return onGround(shot, picture, Math.round(x), Math.round(y))
}

/** Composes the windows of a scene over its backdrop, or over its own blurred copy. */
export function composeMedia(
  shot: Shot,
  source: Picture,
  { windows, copy, gap = 0 }: MediaLayout,
  backdrop: Picture | undefined,
): Picture {
  const others = windows.map((window) => readSecond(shot, source, window))
  const shown = multiply(shot, source, others.filter((other) => !other).length + (copy ? 1 : 0))
  let composed = backdrop
  if (copy) {
    const blurred = blurredFill(shot, shown.pop()!, copy, { darkening: copy.darkening })
    composed = composed ? layOver(shot, composed, blurred, copy.x, copy.y) : place(shot, blurred, copy)
  }
  windows.forEach((window, at) => {
    let picture = fillWindow(shot, others[at] ?? shown.shift()!, window)
    if (at === 0 && gap > 0) {
      const pad = `pad=iw+${gap}:ih:0:0:color=${PAIR_GAP_COLOR}`
      picture = draw(shot, picture, [pad])
    }
    const centred = (from: number, size: number, side: 'w' | 'h') =>
      window.fit === 'whole' ? `${fixed(from, 2)}+(${fixed(size, 2)}-${side})/2` : fixed(from, 2)
    composed = composed
      ? layOver(shot, composed, picture, centred(window.x, window.w, 'w'), centred(window.y, window.h, 'h'))
      : place(shot, picture, window)
  })
  return composed!
}
