import type { Page } from 'playwright-core'

/** From now on the page notes in `window.keys` how long each typed key took until it was painted, in milliseconds. */
export const noteTypedKeys = (page: Page): Promise<void> =>
  page.evaluate(`(() => {
    window.keys = []
    addEventListener('keydown', (event) => requestAnimationFrame(() => {
      const { port1, port2 } = new MessageChannel()
      port1.onmessage = () => window.keys.push(performance.now() - event.timeStamp)
      port2.postMessage(0)
    }), true)
  })()`)
