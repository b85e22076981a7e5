import { closeSync, fstatSync, openSync, readSync } from 'node:fs'

/*
 * The size of a picture from the first bytes of its file, as it is shown: a photo that the phone took upright
 * is upright here too. Press photos carry long texts before the frame header, so JPEG segments are followed
 * with further small reads.
 */

export interface ImageDimensions {
  width: number
  height: number
  codec: string
}

export interface PictureHeader extends ImageDimensions {
  /** Every program will open the picture; otherwise only a trial tells. */
  isSound: boolean
  /** Parts of the picture may let its ground through. */
  isTransparent: boolean
}

const HEAD_BYTES = 65536
/** Baseline, extended and progressive; hardly any program knows the others. */
const COMMON_JPEG_FRAMES = new Set([0xc0, 0xc1, 0xc2])
/** The last part of every PNG, with its checksum. */
const PNG_END = 'IEND\xae\x42\x60\x82'
/** A JPEG whose frame header lies beyond this is left to ffprobe. */
const JPEG_SCAN_BYTES = 16 * 1024 * 1024
const JPEG_READ_BYTES = 4096
const MAX_SIDE = 32768

/** The bytes from `position` on, at least `length` of them, or nothing beyond the end. */
type ReadAt = (position: number, length: number) => Buffer | undefined

const text = (bytes: Buffer, start: number, end: number) => bytes.toString('latin1', start, end)

function sized(
  width: number,
  height: number,
  codec: string,
  isSound: boolean,
  { isTransparent = false, max = Number.POSITIVE_INFINITY } = {},
) {
  const isPossible = width > 0 && height > 0 && width <= max && height <= max
  return isPossible ? { width, height, codec, isSound, isTransparent } : undefined
}

/** Whether the EXIF block between two offsets says that the picture was taken with a quarter turn. */
export function hasRotatedExifOrientation(data: Uint8Array, start: number, end: number): boolean {
  const bytes = Buffer.from(data.buffer, data.byteOffset, data.byteLength)
  const limit = Math.min(end, bytes.length)
  if (start + 14 > limit || text(bytes, start, start + 6) !== 'Exif\0\0') return false
  const tiff = start + 6
  const order = text(bytes, tiff, tiff + 2)
  if (order !== 'II' && order !== 'MM') return false
  const word = (at: number) => (order === 'II' ? bytes.readUInt16LE(at) : bytes.readUInt16BE(at))
  if (word(tiff + 2) !== 42) return false
  const directory = tiff + (order === 'II' ? bytes.readUInt32LE(tiff + 4) : bytes.readUInt32BE(tiff + 4))
  if (directory + 2 > limit) return false
  const entries = word(directory)
  for (let entry = directory + 2, i = 0; i < entries && entry + 12 <= limit; i += 1, entry += 12) {
    const orientation = 0x0112
    if (word(entry) === orientation) return word(entry + 8) >= 5 && word(entry + 8) <= 8
  }
  return false
}

function webpSize(head: Buffer, fileSize: number): PictureHeader | undefined {
  const isWhole = head.readUInt32LE(4) + 8 <= fileSize
  const isAnimated = text(head, 12, 16) === 'VP8X' && (head[20]! & 2) !== 0
  const isSound = isWhole && !isAnimated
  switch (text(head, 12, 16)) {
    case 'VP8X': {
      const isTransparent = (head[20]! & 16) !== 0
      return sized(1 + head.readUIntLE(24, 3), 1 + head.readUIntLE(27, 3), 'webp', isSound, { isTransparent })
    }
    case 'VP8 ':
      if (text(head, 23, 26) !== '\x9d\x01\x2a') return undefined
      return sized(head.readUInt16LE(26) & 0x3fff, head.readUInt16LE(28) & 0x3fff, 'webp', isSound)
    case 'VP8L': {
      if (head[20] !== 0x2f) return undefined
      const bits = head.readUInt32LE(21)
      const isTransparent = (bits & (1 << 28)) !== 0
      return sized((bits & 0x3fff) + 1, ((bits >>> 14) & 0x3fff) + 1, 'webp', isSound, { isTransparent })
    }
    default:
      return undefined
  }
}

/** Half a photo, as a broken download leaves it, lacks the end. Some whole ones do too, or have more behind it. */
const endsWith = (readAt: ReadAt, fileSize: number, end: string) =>
  readAt(fileSize - end.length, end.length)?.toString('latin1') === end

const isFrameHeader = (marker: number) =>
  marker >= 0xc0 && marker <= 0xcf && marker !== 0xc4 && marker !== 0xc8 && marker !== 0xcc

function jpegSize(readAt: ReadAt, fileSize: number): PictureHeader | undefined {
  let at = 2
  let rotated = false
  while (at < JPEG_SCAN_BYTES) {
    const rest = readAt(at, 1)
    if (!rest) return undefined
    const next = rest.indexOf(0xff)
    at += next < 0 ? rest.length : next
    if (next < 0) continue
    while (readAt(at, 1)?.[0] === 0xff) at += 1
    const marker = readAt(at, 1)?.[0]
    if (marker === undefined || marker === 0xd9 || marker === 0xda) return undefined
    at += 1
    if ((marker >= 0xd0 && marker <= 0xd8) || marker === 0x01) continue
    const length = readAt(at, 2)?.readUInt16BE(0) ?? 0
    if (length < 2) return undefined
    if (marker === 0xe1) {
      const segment = readAt(at, length)
      if (!segment) return undefined
      rotated ||= hasRotatedExifOrientation(segment, 2, length)
    } else if (isFrameHeader(marker) && length >= 7) {
      const frame = readAt(at, 7)
      if (!frame) return undefined
      const [height, width] = [frame.readUInt16BE(3), frame.readUInt16BE(5)]
      const isSound = COMMON_JPEG_FRAMES.has(marker) && endsWith(readAt, fileSize, '\xff\xd9')
      const size = rotated ? ([height, width] as const) : ([width, height] as const)
      return sized(...size, 'mjpeg', isSound, { max: MAX_SIDE })
    }
    at += length
  }
  return undefined
}

/** Colours with transparency of their own, or a chunk before the picture that names transparent ones. */
function isTransparentPng(head: Buffer): boolean {
  const colorType = head[25]
  return colorType === 4 || colorType === 6 || text(head, 0, head.indexOf('IDAT')).includes('tRNS')
}

/** The size by the file's signature; a known signature with an impossible size gives nothing. */
function sizeFromHeader(head: Buffer, readAt: ReadAt, fileSize: number): PictureHeader | undefined {
  if (head.length < 12) return undefined
  if (head.length >= 24 && text(head, 0, 8) === '\x89PNG\r\n\x1a\n' && text(head, 12, 16) === 'IHDR')
    return sized(head.readUInt32BE(16), head.readUInt32BE(20), 'png', endsWith(readAt, fileSize, PNG_END), {
      isTransparent: isTransparentPng(head),
      max: MAX_SIDE,
    })
  if (text(head, 0, 4) === 'GIF8')
    return sized(head.readUInt16LE(6), head.readUInt16LE(8), 'gif', endsWith(readAt, fileSize, ';'), {
      isTransparent: true,
    })
  const isWholeBmp = head.length >= 26 && head.readUInt32LE(2) > 0 && head.readUInt32LE(2) <= fileSize
  // A height below zero means that the rows are stored from the top.
  if (head.length >= 26 && text(head, 0, 2) === 'BM')
    return sized(Math.abs(head.readInt32LE(18)), Math.abs(head.readInt32LE(22)), 'bmp', isWholeBmp, {
      max: MAX_SIDE,
    })
  if (head.length >= 30 && text(head, 0, 4) === 'RIFF' && text(head, 8, 12) === 'WEBP')
    return webpSize(head, fileSize)
  if (head[0] === 0xff && head[1] === 0xd8) return jpegSize(readAt, fileSize)
  return undefined
}

/** What the header of an open picture file tells; nothing when it tells no size. */
export function readPictureHeader(fd: number): PictureHeader | undefined {
  const size = fstatSync(fd).size
  const read = (position: number, length: number) => {
    const bytes = Buffer.allocUnsafe(Math.max(0, Math.min(length, size - position)))
    return bytes.subarray(0, readSync(fd, bytes, 0, bytes.length, position))
  }
  const head = read(0, HEAD_BYTES)
  let window = head
  let windowStart = 0
  const readAt: ReadAt = (position, length) => {
    if (position < windowStart || position + length > windowStart + window.length) {
      window = read(position, Math.max(length, JPEG_READ_BYTES))
      windowStart = position
    }
    const bytes = window.subarray(position - windowStart)
    return bytes.length >= length ? bytes : undefined
  }
  return sizeFromHeader(head, readAt, size)
}

/** The displayed size of a picture file, or nothing when its header doesn't tell. */
export function readImageDimensionsFast(file: string): ImageDimensions | undefined {
  try {
    const fd = openSync(file, 'r')
    try {
      const header = readPictureHeader(fd)
      return header && { width: header.width, height: header.height, codec: header.codec }
    } finally {
      closeSync(fd)
    }
  } catch {
    // An unreadable file has no size here; the caller's next step reports it.
    return undefined
  }
}
