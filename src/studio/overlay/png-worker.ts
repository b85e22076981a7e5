// Encodes pictures beside the page: in the page itself it would wait for idle time or hold up the window.

async function toPngDataUrl(picture: ImageBitmap): Promise<string> {
  const canvas = new OffscreenCanvas(picture.width, picture.height)
  const ctx = canvas.getContext('bitmaprenderer')!
  ctx.transferFromImageBitmap(picture)
  const png = await canvas.convertToBlob({ type: 'image/png' })
  // The page's canvas shares these pixels: unless they are let go, its next drawing first copies them all. Letting
  // go leaves an empty picture of the canvas's size, so that is made small before.
  canvas.width = canvas.height = 1
  ctx.transferFromImageBitmap(null)
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(png)
  })
}

/** Answers every picture with its PNG address, in order; with nothing when it cannot be encoded. */
self.onmessage = async ({ data }: MessageEvent<ImageBitmap>) => {
  self.postMessage(await toPngDataUrl(data).catch(() => ''))
}
