import { useEffect } from 'react'
import { isVideoPath } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'

/** Keeps the pictures of brand kit, static logo and own backdrop ready for the overlay painter. */
export function useBrandPictures(): void {
  const logo = useLumetraStore((studio) => studio.brandKit.logoPath)
  const left = useLumetraStore((studio) => studio.brandKit.stickerLeftPath)
  const right = useLumetraStore((studio) => studio.brandKit.stickerRightPath)
  const staticLogo = useLumetraStore((studio) => studio.customOverlay.staticLogo.logoPath)
  const backdrop = useLumetraStore(({ customOverlay: { background } }) =>
    background.mode === 'custom_media' &&
    background.customMediaKind !== 'video' &&
    !isVideoPath(background.customMediaPath)
      ? background.customMediaPath
      : '',
  )
  useEffect(() => {
    let isCurrent = true
    const read = async () => {
      for (const path of [backdrop, logo, left, right, staticLogo]) {
        if (!path || useLumetraStore.getState().imageDataUrlCache[path]) continue
        // A picture that cannot be read is simply not drawn; the others still are.
        const dataUrl = await window.lumetraApi.readImageDataUrl(path).catch(() => null)
        if (!isCurrent) return
        if (dataUrl) useLumetraStore.getState().setImageDataUrl(path, dataUrl)
      }
    }
    void read()
    return () => {
      isCurrent = false
    }
  }, [backdrop, logo, left, right, staticLogo])
}
