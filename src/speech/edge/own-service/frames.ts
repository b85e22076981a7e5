import { randomBytes } from 'node:crypto'

/* The frames of RFC 6455, as far as a client without extensions needs them. */

export const OPCODE = { continuation: 0, text: 1, binary: 2, close: 8, ping: 9, pong: 10 } as const

export const LARGEST_MESSAGE = 64 * 1024 * 1024

export interface Frame {
  isFinal: boolean
  opcode: number
  payload: Buffer
  /** Bytes of the whole frame. */
  size: number
}

/** A whole masked frame with this payload. */
export function buildFrame(opcode: number, payload: Buffer): Buffer {
  const { length } = payload
  const head = Buffer.alloc(length < 126 ? 2 : length < 65_536 ? 4 : 10)
  head[0] = 0x80 | (opcode & 0x0f)
  if (head.length === 2) head[1] = 0x80 | length
  else if (head.length === 4) {
    head[1] = 0x80 | 126
    head.writeUInt16BE(length, 2)
  } else {
    head[1] = 0x80 | 127
    head.writeBigUInt64BE(BigInt(length), 2)
  }
  const key = randomBytes(4)
  return Buffer.concat([head, key, masked(payload, key)])
}

const masked = (payload: Buffer, key: Buffer) => Buffer.from(payload.map((byte, i) => byte ^ key[i & 3]!))

/** The first frame of the received bytes, or how many bytes are needed to read on; throws when it is too large. */
export function readFrame(bytes: Buffer): Frame | number {
  if (bytes.length < 2) return 2
  const hasMask = (bytes[1]! & 0x80) !== 0
  const short = bytes[1]! & 0x7f
  const lengthEnd = short < 126 ? 2 : short === 126 ? 4 : 10
  const head = lengthEnd + (hasMask ? 4 : 0)
  if (bytes.length < lengthEnd) return lengthEnd
  const length =
    short < 126 ? short : short === 126 ? bytes.readUInt16BE(2) : Number(bytes.readBigUInt64BE(2))
  if (length > LARGEST_MESSAGE) throw new Error('Edge WebSocket frame is too large')
  const size = head + length
  if (bytes.length < size) return size
  const payload = bytes.subarray(head, size)
  return {
    isFinal: (bytes[0]! & 0x80) !== 0,
    opcode: bytes[0]! & 0x0f,
    payload: hasMask ? masked(payload, bytes.subarray(lengthEnd, head)) : payload,
    size,
  }
}
