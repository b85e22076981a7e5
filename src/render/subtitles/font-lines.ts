import { open } from 'node:fs/promises'

/**
 * How high the lines of a font are, measured in its letter size. A subtitle file gives the size of lines, which the
 * renderer takes from these two fields of the font; with many accents they are half as high again as the letters.
 * Answers 1 for a file that is no usual font.
 */
export async function readFontLineHeight(path: string): Promise<number> {
  const file = await open(path)
  try {
    const read = async (position: number, length: number) =>
      (await file.read(Buffer.alloc(length), 0, length, position)).buffer
    const begin = await read(0, 16)
    // A collection begins with the places of its fonts.
    const start = begin.toString('latin1', 0, 4) === 'ttcf' ? begin.readUInt32BE(12) : 0
    const count = (await read(start, 6)).readUInt16BE(4)
    const directory = await read(start + 12, 16 * Math.min(count, 200))
    const placeOf = (name: string) => {
      const at = directory.indexOf(name, 0, 'latin1')
      return at < 0 ? undefined : directory.readUInt32BE(at + 8)
    }
    const [head, metrics] = [placeOf('head'), placeOf('OS/2')]
    if (head === undefined || metrics === undefined) return 1
    const unitsPerLetter = (await read(head + 18, 2)).readUInt16BE()
    const aboveAndBelow = await read(metrics + 74, 4)
    const height = (aboveAndBelow.readUInt16BE(0) + aboveAndBelow.readUInt16BE(2)) / unitsPerLetter
    return height > 0.5 && height < 4 ? height : 1
  } finally {
    await file.close()
  }
}
