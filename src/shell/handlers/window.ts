import type { StudioWindow } from '../platform/studio-window.ts'
import type { BridgeHandlers } from './contract.ts'

/** The buttons of the page's own title bar. */
export function windowHandlers(currentWindow: () => StudioWindow | undefined, close: () => void) {
  return {
    minimizeWindow: () => currentWindow()?.minimize(),
    maximizeWindow: () => currentWindow()?.toggleMaximized() ?? false,
    closeWindow: () => close(),
  } satisfies Partial<BridgeHandlers>
}
