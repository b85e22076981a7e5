import type {
  BrandKit,
  NewsVisualConfig,
  PartialOverlayConfig,
  Scene,
  SceneOverlayPng,
} from '../../shared/index.ts'
import { loadOptionalHtmlImage } from './marks/pictures.ts'
import { PngEncoder } from './png-encoder.ts'
import { findHeadlineEnd, type SceneOverlayRenderParams } from './records.ts'
import { renderSceneOverlayToCanvas } from './scene-renderer.ts'
import { drawsHeadline, resolveSceneRules } from './scene-rules.ts'
import { videoFontsReady } from './video-fonts.ts'

/** A project and the addresses of its pictures; those that are missing or broken are left out. */
export interface ProjectOverlayRenderInput {
  templateId: string
  aspectRatio: string
  scenes: readonly Scene[]
  brandKit: Partial<BrandKit>
  logoUrl?: string | null
  stickerLeftUrl?: string | null
  stickerRightUrl?: string | null
  customOverlay?: PartialOverlayConfig | null
  customLogoUrl?: string | null
  customBgUrl?: string | null
  newsVisualConfig?: Partial<NewsVisualConfig> | null
  targetLanguage?: string
}

export interface OverlayExportOptions {
  /** Ends the export; it then rejects with the signal's reason. */
  signal?: AbortSignal
  onProgress?: (doneScenes: number, allScenes: number) => void
}

const FONT_WAIT_MS = 5000
/** While the picture of one scene is encoded beside the page, the page draws the next. */
const LANES = 2

/** Draws the transparent picture of every scene, in the order of the scenes. */
export async function exportProjectOverlayPngs(
  input: ProjectOverlayRenderInput,
  options: OverlayExportOptions = {},
): Promise<SceneOverlayPng[]> {
  try {
    const project = await loadProject(input)
    return await drawScenes(project, input.scenes, options)
  } catch (error) {
    if (options.signal?.aborted) throw options.signal.reason
    throw new Error('Không vẽ được lớp chữ và logo của video. Hãy bấm Xuất MP4 lần nữa.', { cause: error })
  }
}

type Picture = Omit<SceneOverlayPng, 'sceneId'>

async function drawScenes(
  project: Omit<SceneOverlayRenderParams, 'scene'>,
  scenes: readonly Scene[],
  { signal, onProgress }: OverlayExportOptions,
): Promise<SceneOverlayPng[]> {
  const overlays: SceneOverlayPng[] = []
  const waiting = [...scenes.entries()]
  const pictures = new Map<string, Promise<Picture>>()
  let done = 0

  const drawLane = async (): Promise<void> => {
    const canvas = document.createElement('canvas')
    const encoder = new PngEncoder()
    const draw = async (params: SceneOverlayRenderParams): Promise<Picture> => {
      const headlineEnd = findHeadlineEnd(renderSceneOverlayToCanvas(canvas, params))
      return { pngDataUrl: await encoder.encode(canvas), headlineEnd }
    }
    try {
      for (let next = waiting.shift(); next; next = waiting.shift()) {
        signal?.throwIfAborted()
        const [index, scene] = next
        const params = { ...project, scene }
        const key = describeWhatIsDrawn(params)
        const picture = pictures.get(key) ?? draw(params)
        pictures.set(key, picture)
        overlays[index] = { sceneId: scene.id, ...(await picture) }
        done += 1
        onProgress?.(done, scenes.length)
      }
    } catch (error) {
      waiting.length = 0
      throw error
    } finally {
      encoder.stop()
    }
  }
  await Promise.all(Array.from({ length: LANES }, drawLane))
  signal?.throwIfAborted()
  return overlays
}

async function loadProject(
  input: ProjectOverlayRenderInput,
): Promise<Omit<SceneOverlayRenderParams, 'scene'>> {
  const [logoImg, stickerLeftImg, stickerRightImg, customStaticLogoImg, customBgImg] = await Promise.all([
    loadOptionalHtmlImage(input.logoUrl),
    loadOptionalHtmlImage(input.stickerLeftUrl),
    loadOptionalHtmlImage(input.stickerRightUrl),
    loadOptionalHtmlImage(input.customLogoUrl),
    loadOptionalHtmlImage(input.customBgUrl),
    waitForFonts(),
  ])
  const { templateId, aspectRatio, brandKit, customOverlay, newsVisualConfig, targetLanguage } = input
  return {
    templateId,
    aspectRatio,
    brandKit,
    customOverlay,
    newsVisualConfig,
    targetLanguage,
    images: { logoImg, stickerLeftImg, stickerRightImg },
    customStaticLogoImg,
    customBgImg,
  }
}

/** The page counts its fonts as loaded before the video's own are registered, so those come first. */
async function waitForFonts(): Promise<void> {
  await Promise.race([videoFontsReady, new Promise((resolve) => setTimeout(resolve, FONT_WAIT_MS))])
  // Text can be drawn in a substitute font too.
  await document.fonts.ready.catch(() => {})
}

/** Scenes with the same answer have the same picture. */
function describeWhatIsDrawn(params: SceneOverlayRenderParams): string {
  const { scene } = params
  const rules = resolveSceneRules(params)
  const headline = drawsHeadline(rules, scene.displayHeadline) ? scene.displayHeadline : ''
  return JSON.stringify([rules.look, headline, scene.safetyRedX && (scene.redXRect ?? 'centre')])
}
