import type { EdgeServiceSettings } from '../../../host/index.ts'

/* The second part of a request token: a mix of the message with its own digest, in 32-bit words. */

/** A word with its two halves swapped. */
const rol16 = (word: number) => ((word << 16) | (word >>> 16)) >>> 0
const times = (a: number, b: number) => Math.imul(a, b) >>> 0

/** A zero byte and the message as an even number of little-endian words; none for no bytes. */
export function wordsLe4Even(bytes: Buffer): number[] {
  if (!bytes.length) return []
  const count = 2 * Math.ceil((1 + bytes.length) / 8)
  const padded = Buffer.alloc(4 * count)
  bytes.copy(padded, 1)
  return Array.from({ length: count }, (_, i) => padded.readUInt32LE(4 * i))
}

/** Each step swaps the halves of the word and multiplies it. */
const chain = (word: number, factors: readonly number[]) =>
  factors.reduce((mixed, factor) => times(rol16(mixed), factor), word)

/** The two words that a message and its digest mix to. */
export function cs64Digest(message: Buffer, digest: Buffer, service: EdgeServiceSettings): [number, number] {
  const { CS64_COEFFICIENTS, CS64_FACTOR, E, O, L1, L2, L3, L4, Q1, Q2, Q3, Q4, R1, R2, R3, R4 } = service
  const k0 = (digest.readUInt32LE(0) | 1) >>> 0
  const k1 = (digest.readUInt32LE(4) | 1) >>> 0
  const [g0, g1] = [times(k0, CS64_FACTOR), times(k1, CS64_FACTOR)]

  const a = CS64_COEFFICIENTS.map(([first], i) => times(first, i % 2 ? g1 : g0))
  const b = CS64_COEFFICIENTS.map(([, second]) => second)
  for (const [j, word] of wordsLe4Even(message).entries()) {
    const isFirst = j === 0
    a.push(times(word, j % 2 ? k1 : k0) + (isFirst ? times(service.CS64_ADJUSTMENT0, g0) : 0))
    b.push(times(rol16(word), j % 2 ? O : E) + (isFirst ? service.CS64_ADJUSTMENT1 : 0))
  }

  let [s0, s1, t2, t3] = [0, 0, 0, 0]
  for (let i = 0; i < a.length; i += 2) {
    const [x, y] = [a[i]!, a[i + 1]!]
    const even = times(rol16(b[i]! + x), L1)
    s0 = (s0 + times(rol16(even), L2) + even) >>> 0
    const odd = times(rol16(b[i + 1]! + y), L3)
    s1 = (times(rol16(odd), L4) + odd) >>> 0
    s0 = (s0 + s1) >>> 0
    t2 = chain((times(t2, k0) + x) >>> 0, [Q1, Q2, Q3, Q4])
    t3 = (t3 + t2) >>> 0
    t2 = chain((times(t2, k1) + y) >>> 0, [R1, R2, R3, R4])
    t3 = (t3 + t2) >>> 0
  }
  return [(s1 ^ t2) >>> 0, (s0 ^ t3) >>> 0]
}
