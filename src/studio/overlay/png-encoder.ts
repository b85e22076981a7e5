/** Turns one canvas after another into PNG addresses without holding up the window. */
export class PngEncoder {
  #worker: Worker | undefined

  constructor() {
    try {
      this.#worker = new Worker(new URL('./png-worker.ts', import.meta.url), { type: 'module' })
    } catch {
      // Then the page encodes by itself.
    }
  }

  /** The canvas as a PNG address; it must not be drawn on before the answer. */
  async encode(canvas: HTMLCanvasElement): Promise<string> {
    return (this.#worker && (await this.#encodeBeside(this.#worker, canvas))) || canvas.toDataURL('image/png')
  }

  async #encodeBeside(worker: Worker, canvas: HTMLCanvasElement): Promise<string> {
    const picture = await createImageBitmap(canvas)
    const pngDataUrl = await new Promise<string>((resolve) => {
      worker.onmessage = ({ data }: MessageEvent<string>) => resolve(data)
      worker.onerror = () => resolve('')
      worker.postMessage(picture, [picture])
    })
    if (!pngDataUrl) this.stop()
    return pngDataUrl
  }

  stop(): void {
    this.#worker?.terminate()
    this.#worker = undefined
  }
}
