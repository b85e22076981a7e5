import { useEffect } from 'react'
import { useLumetraStore, warmRestoredSessionThumbnails } from '../store/index.ts'

/** Keeps the pictures of brand kit, static logo and own backdrop ready for the overlay painter. */
export function useBrandPictures(): void {
  const paths = useLumetraStore(({ brandKit, customOverlay, correctedFiles }) =>
    JSON.stringify([
      brandKit.logoPath,
      brandKit.stickerLeftPath,
      brandKit.stickerRightPath,
      customOverlay.staticLogo.logoPath,
      customOverlay.background,
      correctedFiles,
    ]),
  )
  // biome-ignore lint/correctness/useExhaustiveDependencies: the paths tell when there is something to read
  useEffect(() => {
    void warmRestoredSessionThumbnails(useLumetraStore.getState())
  }, [paths])
}
