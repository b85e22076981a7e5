import { memo, useEffect, useRef, useState } from 'react'
import type { Scene } from '../../../shared/index.ts'
import {
  renderSceneOverlayToCanvas,
  type SceneOverlayRenderResult,
  stagePictures,
  videoFontsReady,
} from '../../overlay/index.ts'
import { useLumetraStore } from '../../store/index.ts'

/** Whether the fonts of the video are there; text drawn before stands in a substitute. */
function useVideoFonts(): boolean {
  const [areThere, setThere] = useState(false)
  useEffect(() => {
    // The page has no event for it, because they are loaded before they join its fonts.
    void videoFontsReady.then(() => setThere(true))
  }, [])
  return areThere
}

/** The address under which a picture of the look was read ahead. */
const useCachedPicture = (path: string | undefined): string | undefined =>
  useLumetraStore((studio) => (path ? studio.imageDataUrlCache[path] : undefined))

/** The scene's overlay picture, drawn by the painter of the export. */
export const OverlayCanvas = memo(function OverlayCanvas({
  scene,
  onPainted,
}: {
  scene: Scene | undefined
  /** Told after every drawing where the elements stand; must stay the same function. */
  onPainted: (places: SceneOverlayRenderResult) => void
}) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const painted = useRef<SceneOverlayRenderResult>(null)
  const tell = useRef(onPainted)
  // A scene that was drawn ahead tells its places when its time comes, without a new drawing.
  useEffect(() => {
    tell.current = onPainted
    if (painted.current) onPainted(painted.current)
  }, [onPainted])
  const templateId = useLumetraStore((studio) => studio.selectedTemplateId)
  const aspectRatio = useLumetraStore((studio) => studio.aspectRatio)
  const brandKit = useLumetraStore((studio) => studio.brandKit)
  const customOverlay = useLumetraStore((studio) => studio.customOverlay)
  const newsVisualConfig = useLumetraStore((studio) => studio.newsVisualConfig)
  const targetLanguage = useLumetraStore((studio) => studio.targetLanguage)
  const logo = useCachedPicture(brandKit.logoPath)
  const stickerLeft = useCachedPicture(brandKit.stickerLeftPath)
  const stickerRight = useCachedPicture(brandKit.stickerRightPath)
  const staticLogo = useCachedPicture(customOverlay.staticLogo.logoPath)
  const hasVideoFonts = useVideoFonts()

  // biome-ignore lint/correctness/useExhaustiveDependencies: new fonts need a new drawing
  useEffect(() => {
    if (!scene) return
    const sources = [logo, stickerLeft, stickerRight, staticLogo]
    let isNewest = true
    let frame = 0
    const draw = () => {
      if (!canvas.current) return
      const { mode, customMediaPath } = customOverlay.background
      painted.current = renderSceneOverlayToCanvas(canvas.current, {
        templateId,
        aspectRatio,
        scene,
        brandKit,
        customOverlay,
        newsVisualConfig,
        targetLanguage,
        images: {
          logoImg: stagePictures.getCachedCanvasImage(logo),
          stickerLeftImg: stagePictures.getCachedCanvasImage(stickerLeft),
          stickerRightImg: stagePictures.getCachedCanvasImage(stickerRight),
        },
        customStaticLogoImg: stagePictures.getCachedCanvasImage(staticLogo),
        marksMissingLogo: true,
        skipCustomBgFadeOnCanvas: mode === 'custom_media' && customMediaPath !== '',
      })
      tell.current(painted.current)
    }
    const drawOnce = () => {
      // Edits come faster than frames; a cut must not show the new picture under the old headline.
      if (useLumetraStore.getState().isPlaying) draw()
      // A typed letter comes on the screen first, and the headline in the frame after it.
      else
        frame = requestAnimationFrame(() => {
          frame = requestAnimationFrame(draw)
        })
    }
    if (sources.every((source) => !source || stagePictures.getCachedCanvasImage(source))) drawOnce()
    else
      void Promise.all(sources.map((source) => stagePictures.loadOptionalCanvasImage(source))).then(
        () => isNewest && drawOnce(),
      )
    return () => {
      isNewest = false
      cancelAnimationFrame(frame)
    }
  }, [
    scene,
    templateId,
    aspectRatio,
    brandKit,
    customOverlay,
    newsVisualConfig,
    targetLanguage,
    logo,
    stickerLeft,
    stickerRight,
    staticLogo,
    hasVideoFonts,
  ])

  return <canvas ref={canvas} className="stage-layer stage-canvas" />
})
