// Encodes pictures beside the page: in the page itself it would wait for idle time or hold up the window.

async function toPngDataUrl(picture: ImageBitmap): Promise<string> {
  const canvas = new OffscreenCanvas(picture.width, picture.height)
  canvas.getContext('bitmaprenderer')!.transferFromImageBitmap(picture)
  const png = await canvas.convertToBlob({ type: 'image/png' })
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
