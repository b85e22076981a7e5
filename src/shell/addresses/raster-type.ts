const ascii = (bytes: Uint8Array, from: number, to: number) =>
  String.fromCharCode(...bytes.subarray(from, to))

/** The media type of a picture by its first bytes; nothing for everything that isn't a known raster picture. */
export function detectSafeRasterImageMime(bytes: Uint8Array): string | undefined {
  if (bytes.length < 12) return undefined
  if (ascii(bytes, 0, 3) === '\xff\xd8\xff') return 'image/jpeg'
  if (ascii(bytes, 0, 4) === '\x89PNG') return 'image/png'
  if (ascii(bytes, 0, 4) === 'RIFF' && ascii(bytes, 8, 12) === 'WEBP') return 'image/webp'
  if (ascii(bytes, 0, 3) === 'GIF') return 'image/gif'
  const brand = ascii(bytes, 8, 12).toLowerCase()
  if (ascii(bytes, 4, 8) === 'ftyp' && (brand === 'avif' || brand === 'avis')) return 'image/avif'
  return undefined
}
