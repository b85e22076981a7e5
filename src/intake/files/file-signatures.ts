/* What the first bytes of a download tell about it; servers name types carelessly. */

const AVIF_BRANDS = new Set(['avif', 'avis', 'heic', 'heix', 'mif1'])

const latin = (bytes: Uint8Array, from: number, to: number) =>
  Buffer.from(bytes.buffer, bytes.byteOffset + from, to - from).toString('latin1')

/** The ending of a picture's format, or nothing for unknown bytes. */
export function getImageFormatFromMagicBytes(bytes: Uint8Array): string | undefined {
  if (bytes.length < 12) return undefined
  if (latin(bytes, 0, 3) === '\xff\xd8\xff') return '.jpg'
  if (latin(bytes, 0, 4) === '\x89PNG') return '.png'
  if (latin(bytes, 0, 4) === 'RIFF' && latin(bytes, 8, 12) === 'WEBP') return '.webp'
  if (latin(bytes, 4, 8) === 'ftyp' && AVIF_BRANDS.has(latin(bytes, 8, 12).toLowerCase())) return '.avif'
  return latin(bytes, 0, 3) === 'GIF' ? '.gif' : undefined
}

/** The ending of a clip's format, or nothing for unknown bytes. */
export function getVideoFormatFromMagicBytes(bytes: Uint8Array): '.mp4' | '.webm' | undefined {
  if (bytes.length >= 12 && latin(bytes, 4, 8) === 'ftyp') return '.mp4'
  return bytes.length >= 4 && latin(bytes, 0, 4) === '\x1aE\xdf\xa3' ? '.webm' : undefined
}
