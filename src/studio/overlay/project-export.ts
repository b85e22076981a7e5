import type {
  BrandKit,
  NewsVisualConfig,
  PartialOverlayConfig,
  Scene,
  SceneOverlayPng,
} from '../../shared/index.ts'
import { loadOptionalHtmlImage } from './marks/pictures.ts'
import { PngEncoder } from './png-encoder.ts'
import type { SceneOverlayRenderParams } from './records.ts'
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
}

export interface OverlayExportOptions {
  /** Ends the export; it then rejects with the signal's reason. */
  signal?: AbortSignal
  onProgress?: (doneScenes: number, allScenes: number) => void
}

const FONT_WAIT_MS = 5000

/** Draws the transparent picture of every scene, in the order of the scenes. */
export async function exportProjectOverlayPngs(
  input: ProjectOverlayRenderInput,
  { signal, onProgress }: OverlayExportOptions = {},
): Promise<SceneOverlayPng[]> {
  const encoder = new PngEncoder()
  try {
    const project = await loadProject(input)
    const canvas = document.createElement('canvas')
    const pictures = new Map<string, string>()
    const overlays: SceneOverlayPng[] = []
    for (const scene of input.scenes) {
      signal?.throwIfAborted()
      const params = { ...project, scene }
      const key = describeWhatIsDrawn(params)
      let pngDataUrl = pictures.get(key)
      if (!pngDataUrl) {
        renderSceneOverlayToCanvas(canvas, params)
        pngDataUrl = await encoder.encode(canvas)
        pictures.set(key, pngDataUrl)
      }
      overlays.push({ sceneId: scene.id, pngDataUrl })
      onProgress?.(overlays.length, input.scenes.length)
    }
    return overlays
  } catch (error) {
    if (signal?.aborted) throw signal.reason
    throw new Error('Không vẽ được lớp chữ và logo của video. Hãy bấm Xuất MP4 lần nữa.', { cause: error })
  } finally {
    encoder.stop()
  }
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
  const { templateId, aspectRatio, brandKit, customOverlay, newsVisualConfig } = input
  return {
    templateId,
    aspectRatio,
    brandKit,
    customOverlay,
    newsVisualConfig,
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
