import { join } from 'node:path'
import { fileInput, getFfmpegPath, readImageDimensionsFast, runChild } from '../../host/index.ts'
import type { FilmPlan } from '../compiler/frame.ts'
import { isImageAsset } from '../compiler/image-motion.ts'
import { PREMULTIPLIED, STRAIGHT } from '../compiler/pictures.ts'
import type { SceneRenderInput } from '../job.ts'

/** The camera comes so close to a photo that fills the stage. */
const CLOSEST = 1.25
/** Below it, a smaller copy is not worth the work. */
const WORTHWHILE = 1.5

/** How a copy is written; a JPEG has no transparency. */
const COPIES = {
  opaque: { before: [], after: ['format=yuvj444p'], extension: '.jpg' },
  transparent: { before: [PREMULTIPLIED], after: [STRAIGHT, 'format=rgba'], extension: '.png' },
}

interface Photo {
  path: string
  width?: number
  height?: number
}

/** Makes smaller copies of photos that are much larger than the stage shows them; each once for an export. */
export class PhotoShrinker {
  readonly #plan: FilmPlan
  readonly #workDir: string
  readonly #photos = new Map<string, Promise<Photo>>()

  constructor(plan: FilmPlan, workDir: string) {
    this.#plan = plan
    this.#workDir = workDir
  }

  /** The same scene with smaller photos. */
  async shrink(input: SceneRenderInput, signal: AbortSignal): Promise<SceneRenderInput> {
    const { scene, primaryKind, secondaryKind, primaryWidth: width, primaryHeight: height } = input
    const copyOf = (isTransparent = false) => (isTransparent ? 'transparent' : 'opaque')
    const firstCopy = copyOf(input.primaryIsTransparent)
    const first = await this.#find(scene.mediaPath, primaryKind, firstCopy, signal)
    const secondCopy = copyOf(input.secondaryIsTransparent)
    const second = await this.#find(scene.secondaryMediaPath, secondaryKind, secondCopy, signal)
    return {
      ...input,
      scene: { ...scene, mediaPath: first?.path, secondaryMediaPath: second?.path },
      primaryWidth: first?.width ?? width,
      primaryHeight: first?.height ?? height,
    }
  }

  async #find(
    path: string | undefined,
    kind: SceneRenderInput['primaryKind'],
    copy: keyof typeof COPIES,
    signal: AbortSignal,
  ): Promise<Photo | undefined> {
    if (!path || !this.#plan.files.exists(path) || !isImageAsset(path, kind))
      return path ? { path } : undefined
    const photo = this.#photos.get(path) ?? this.#shrink(path, copy, signal)
    this.#photos.set(path, photo)
    return photo
  }

  async #shrink(path: string, kind: keyof typeof COPIES, signal: AbortSignal): Promise<Photo> {
    const { stage, files } = this.#plan
    const [w, h] = [stage.width * CLOSEST, stage.height * CLOSEST]
    const size = readImageDimensionsFast(path)
    const scale = size ? Math.max(w / size.width, h / size.height) : 1
    if (scale * scale * WORTHWHILE > 1) return { path }
    const { before, after, extension } = COPIES[kind]
    const smaller = `photo_${this.#photos.size}${extension}`
    const filters = [
      ...before,
      `scale=${w}:${h}:force_original_aspect_ratio=increase:flags=lanczos`,
      ...after,
      // ffmpeg has turned the photo as its notes say; with them it would be turned again.
      'sidedata=mode=delete',
    ]
    const input = ['-v', 'error', '-y', '-threads', '1', ...fileInput(files.nameOf(path)), '-frames:v', '1']
    const output = ['-vf', filters.join(','), '-map_metadata', '-1', '-q:v', '2', smaller]
    const { code } = await runChild(getFfmpegPath(), [...input, ...output], { cwd: this.#workDir, signal })
    const copy = join(this.#workDir, smaller)
    return code === 0 ? { path: copy, ...readImageDimensionsFast(copy) } : { path }
  }
}
