import { formerLayer, formerShareAt, type SceneChange } from '../../../shared/index.ts'

/** Columns and rows of the mask; it is soft all over, so the page may enlarge it. */
const MASK = { width: 36, height: 36 }

/** A picture that hides what has gone of the former scene; nothing for a change that is the same everywhere. */
function drawMask(change: SceneChange, left: number, aspect: number): string | undefined {
  if (formerShareAt(change, left, 0, 0, aspect) === undefined) return undefined
  const { width, height } = MASK
  const canvas = document.createElement('canvas')
  Object.assign(canvas, MASK)
  const context = canvas.getContext('2d')
  if (!context) return undefined
  const mask = context.createImageData(width, height)
  for (let at = 0; at < width * height; at += 1) {
    const [x, y] = [((at % width) + 0.5) / width, (Math.floor(at / width) + 0.5) / height]
    mask.data[at * 4 + 3] = 255 * (formerShareAt(change, left, x, y, aspect) ?? 0)
  }
  context.putImageData(mask, 0, 0)
  return canvas.toDataURL()
}

/** Shows how far a scene has given way to the next one; `left` runs from 1 to 0. */
export function showChange(layer: HTMLElement, change: SceneChange, left: number): void {
  const mask = drawMask(change, left, layer.clientWidth / Math.max(1, layer.clientHeight))
  const { opacity, zoom, black } = formerLayer(change, left)
  const scene = layer.lastElementChild as HTMLElement | null
  layer.style.maskImage = mask ? `url(${mask})` : ''
  layer.style.background = black > 0 ? `rgba(0, 0, 0, ${black})` : ''
  if (!scene) return
  scene.style.opacity = mask ? '' : String(opacity)
  scene.style.transform = zoom === 1 ? '' : `scale(${zoom})`
}

/** Ends a change: the scene is shown as usual again. */
export function endChange(layer: HTMLElement): void {
  const scene = layer.lastElementChild as HTMLElement | null
  layer.style.maskImage = ''
  layer.style.background = ''
  if (scene) Object.assign(scene.style, { opacity: '', transform: '' })
}
