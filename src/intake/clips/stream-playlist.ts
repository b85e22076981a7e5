/* The playlists of recorded streams (HLS): which picture and sound to take, and which pieces they are made of. */

/** A part of a file; without it the whole file. */
export interface ByteRange {
  length: number
  offset: number
}

export interface StreamFile {
  address: URL
  range?: ByteRange
}

interface StreamPiece extends StreamFile {
  seconds: number
  /** The piece's line about its key, with the address taken out; nothing when it is not locked. */
  key?: { address: URL; initialVector?: string }
  /** The file that explains the pieces to a player. */
  map?: StreamFile
  startsAnew: boolean
}

interface StreamVariant {
  picture: URL
  /** Sound that comes on its own. */
  sound?: URL
}

const MAX_LINES = 1080
const MAX_PIECES = 400

type Attributes = Record<string, string | undefined>

function readAttributes(line: string): Attributes {
  const pairs = line.slice(line.indexOf(':') + 1).matchAll(/([A-Z\d-]+)=(?:"([^"]*)"|([^",]*))/g)
  return Object.fromEntries(Array.from(pairs, ([, name = '', quoted, bare]) => [name, quoted ?? bare]))
}

const linesOf = (text: string) =>
  text
    .split(/\r?\n/)
    .map((line) => line.trim())
    .filter((line) => line !== '')

function resolve(uri: string | undefined, base: URL): URL {
  const address = uri ? URL.parse(uri, base.href) : null
  if (!address) throw new Error('The playlist names no usable address')
  return address
}

/** The best variant with at most 1080 lines; nothing when the playlist lists the pieces themselves. */
export function chooseVariant(playlist: string, base: URL): StreamVariant | undefined {
  const lines = linesOf(playlist)
  const variants = lines.flatMap((line, index) => {
    if (!line.startsWith('#EXT-X-STREAM-INF:')) return []
    const uri = lines.slice(index + 1).find((next) => !next.startsWith('#'))
    const attributes = readAttributes(line)
    const sides = attributes.RESOLUTION?.split('x').map(Number) ?? []
    return [
      {
        uri,
        sound: attributes.AUDIO,
        height: Math.min(...sides, 1e6) % 1e6,
        rate: Number(attributes.BANDWIDTH) || 0,
      },
    ]
  })
  const [first, ...others] = variants
  if (!first) return undefined
  const isBetter = (one: typeof first, other: typeof first) => {
    const [fits, otherFits] = [one.height <= MAX_LINES, other.height <= MAX_LINES]
    if (fits !== otherFits) return fits
    if (one.height !== other.height) return fits === one.height > other.height
    return one.rate > other.rate
  }
  const best = others.reduce((held, next) => (isBetter(next, held) ? next : held), first)
  const sounds = lines
    .filter((line) => line.startsWith('#EXT-X-MEDIA:'))
    .map(readAttributes)
    .filter((media) => media.TYPE === 'AUDIO' && media['GROUP-ID'] === best.sound)
  const sound = sounds.find((media) => media.DEFAULT === 'YES') ?? sounds[0]
  return {
    picture: resolve(best.uri, base),
    ...(sound?.URI && { sound: resolve(sound.URI, base) }),
  }
}

interface StreamPieces {
  pieces: StreamPiece[]
  /** The number of the first piece; locked pieces are opened with it. */
  firstNumber: number
}

/** The pieces from the beginning up to a length; nothing for a live stream, which has no end mark. */
export function readPieces(playlist: string, base: URL, maxSec: number): StreamPieces | undefined {
  const lines = linesOf(playlist)
  if (!lines.includes('#EXT-X-ENDLIST')) return undefined
  const pieces: StreamPiece[] = []
  let firstNumber = 0
  let seconds = 0
  let total = 0
  let key: StreamPiece['key']
  let map: StreamFile | undefined
  let range: ByteRange | undefined
  let startsAnew = false
  /** A range without an offset goes on where the last one ended. */
  let nextOffset = 0
  const readRange = (text: string): ByteRange => {
    const [length = 0, offset = nextOffset] = text.split('@').map(Number)
    return { length, offset }
  }
  for (const line of lines) {
    const value = line.slice(line.indexOf(':') + 1)
    if (line.startsWith('#EXT-X-MEDIA-SEQUENCE:')) firstNumber = Number(value) || 0
    else if (line.startsWith('#EXTINF:')) seconds = Number.parseFloat(value) || 0
    else if (line.startsWith('#EXT-X-BYTERANGE:')) range = readRange(value)
    else if (line.startsWith('#EXT-X-DISCONTINUITY') && !line.includes('SEQUENCE')) startsAnew = true
    else if (line.startsWith('#EXT-X-MAP:')) {
      const { URI, BYTERANGE } = readAttributes(line)
      map = { address: resolve(URI, base), ...(BYTERANGE && { range: readRange(BYTERANGE) }) }
    } else if (line.startsWith('#EXT-X-KEY:')) {
      const { METHOD, URI, IV } = readAttributes(line)
      if (METHOD !== 'NONE' && METHOD !== 'AES-128') throw new Error(`Pieces are locked with ${METHOD}`)
      key = METHOD === 'NONE' ? undefined : { address: resolve(URI, base), initialVector: IV }
    } else if (!line.startsWith('#')) {
      pieces.push({ address: resolve(line, base), seconds, range, key, map, startsAnew })
      nextOffset = range ? range.offset + range.length : 0
      total += seconds
      range = undefined
      startsAnew = false
      if (total >= maxSec || pieces.length === MAX_PIECES) break
    }
  }
  return { pieces, firstNumber }
}

/** A playlist of fetched pieces; `nameOf` gives the local name of each file. */
export function writeLocalPlaylist(
  { pieces, firstNumber }: StreamPieces,
  nameOf: (file: StreamFile) => string,
): string {
  const longest = Math.ceil(Math.max(1, ...pieces.map(({ seconds }) => seconds)))
  const lines = [
    '#EXTM3U',
    '#EXT-X-VERSION:7',
    `#EXT-X-TARGETDURATION:${longest}`,
    `#EXT-X-MEDIA-SEQUENCE:${firstNumber}`,
  ]
  let last: StreamPiece | undefined
  for (const piece of pieces) {
    const { key, map, seconds, startsAnew } = piece
    if (startsAnew) lines.push('#EXT-X-DISCONTINUITY')
    if (key !== last?.key) {
      const vector = key?.initialVector ? `,IV=${key.initialVector}` : ''
      lines.push(key ? `#EXT-X-KEY:METHOD=AES-128,URI="${nameOf(key)}"${vector}` : '#EXT-X-KEY:METHOD=NONE')
    }
    if (map && map !== last?.map) lines.push(`#EXT-X-MAP:URI="${nameOf(map)}"`)
    lines.push(`#EXTINF:${seconds},`, nameOf(piece))
    last = piece
  }
  return [...lines, '#EXT-X-ENDLIST', ''].join('\n')
}
