// The overlay painters with the video's own fonts. Tests, the contact sheets and the benchmark draw through
// `window.overlay`.

import { registerVideoFonts } from '../../src/studio/frame/video-fonts.ts'
import * as overlay from '../../src/studio/overlay/index.ts'

const families = ['Be Vietnam Pro', 'Montserrat', 'Roboto', 'Lexend', 'Inter', 'Nunito']
const fonts = Object.fromEntries(
  families.map((family) => [
    family,
    `${import.meta.env.VITE_REPOSITORY}/resources/fonts/${family.replaceAll(' ', '')}-Bold.ttf`,
  ]),
)

export type OverlayPage = typeof overlay

declare global {
  interface Window {
    overlay: OverlayPage
    /** Registers the video's fonts, which the studio does at the end of its start. */
    startFonts(): Promise<void>
  }
}

window.startFonts = () => registerVideoFonts(fonts).finally(overlay.settleVideoFonts)
window.overlay = overlay
