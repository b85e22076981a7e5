import type { EdgeServiceSettings } from '../../../host/index.ts'

/*
 * SHA-256 of a message behind a prefix of 57 bytes that only the service knows. What the prefix does to the first
 * block of 64 bytes stands in the settings as precomputed words, so the prefix itself is needed nowhere.
 */

const PREFIX_BYTES = 57
const BLOCK_BYTES = 64
/** Bytes of the message that share the first block with the prefix. */
const FIRST_BYTES = BLOCK_BYTES - PREFIX_BYTES
/** The first round that the message has an influence on. */
const FIRST_ROUND = 14

export const SHA256_INITIAL: readonly number[] = [
  0x6a09e667, 0xbb67ae85, 0x3c6ef372, 0xa54ff53a, 0x510e527f, 0x9b05688c, 0x1f83d9ab, 0x5be0cd19,
]

// biome-ignore format: a table of eight columns
export const SHA256_ROUND_CONSTANTS: readonly number[] = [
  0x428a2f98, 0x71374491, 0xb5c0fbcf, 0xe9b5dba5, 0x3956c25b, 0x59f111f1, 0x923f82a4, 0xab1c5ed5,
  0xd807aa98, 0x12835b01, 0x243185be, 0x550c7dc3, 0x72be5d74, 0x80deb1fe, 0x9bdc06a7, 0xc19bf174,
  0xe49b69c1, 0xefbe4786, 0x0fc19dc6, 0x240ca1cc, 0x2de92c6f, 0x4a7484aa, 0x5cb0a9dc, 0x76f988da,
  0x983e5152, 0xa831c66d, 0xb00327c8, 0xbf597fc7, 0xc6e00bf3, 0xd5a79147, 0x06ca6351, 0x14292967,
  0x27b70a85, 0x2e1b2138, 0x4d2c6dfc, 0x53380d13, 0x650a7354, 0x766a0abb, 0x81c2c92e, 0x92722c85,
  0xa2bfe8a1, 0xa81a664b, 0xc24b8b70, 0xc76c51a3, 0xd192e819, 0xd6990624, 0xf40e3585, 0x106aa070,
  0x19a4c116, 0x1e376c08, 0x2748774c, 0x34b0bcb5, 0x391c0cb3, 0x4ed8aa4a, 0x5b9cca4f, 0x682e6ff3,
  0x748f82ee, 0x78a5636f, 0x84c87814, 0x8cc70208, 0x90befffa, 0xa4506ceb, 0xbef9a3f7, 0xc67178f2,
]

type PrefixWords = Pick<
  EdgeServiceSettings,
  | 'SHA256_STATE'
  | 'SHA256_SCHEDULE'
  | 'SHA256_ADJUSTMENT'
  | 'SHA256_SIGMA0_ADJUSTMENT'
  | 'SHA256_SIGMA1_ADJUSTMENT'
>

const ror = (word: number, bits: number) => (word >>> bits) | (word << (32 - bits))
export const sigma0 = (word: number) => (ror(word, 7) ^ ror(word, 18) ^ (word >>> 3)) >>> 0
export const sigma1 = (word: number) => (ror(word, 17) ^ ror(word, 19) ^ (word >>> 10)) >>> 0
const addWords = (a: readonly number[], b: readonly number[]) => a.map((word, i) => (word + b[i]!) >>> 0)

/** Appends the words of a message schedule from an index on. */
export function expandSha256Schedule(words: number[], from = 16): number[] {
  for (let i = from; i < 64; i += 1)
    words[i] = (sigma1(words[i - 2]!) + words[i - 7]! + sigma0(words[i - 15]!) + words[i - 16]!) >>> 0
  return words
}

/** The working variables after the rounds from `first` to the last. */
export function sha256Rounds(
  variables: readonly number[],
  schedule: readonly number[],
  constants = SHA256_ROUND_CONSTANTS,
  first = 0,
): number[] {
  let [a, b, c, d, e, f, g, h] = variables as [number, number, number, number, number, number, number, number]
  for (let i = first; i < 64; i += 1) {
    const choice = (e & f) ^ (~e & g)
    const t1 = (h + (ror(e, 6) ^ ror(e, 11) ^ ror(e, 25)) + choice + constants[i]! + schedule[i]!) | 0
    const t2 = ((ror(a, 2) ^ ror(a, 13) ^ ror(a, 22)) + ((a & b) ^ (a & c) ^ (b & c))) | 0
    h = g
    g = f
    f = e
    e = (d + t1) | 0
    d = c
    c = b
    b = a
    a = (t1 + t2) | 0
  }
  return [a, b, c, d, e, f, g, h].map((word) => word >>> 0)
}

/** The hash state after the block that the prefix shares with the first bytes of the message. */
export function sha256Init(first: Buffer, prefix: PrefixWords): number[] {
  const shared = first.readUIntBE(0, 3)
  const words: number[] = []
  words[14] = shared
  words[15] = first.readUInt32BE(3)
  for (let i = 16; i < 30; i += 1) {
    const ahead = sigma1(words[i - 2]!) ^ (i === 16 ? prefix.SHA256_SIGMA1_ADJUSTMENT : 0)
    const middle = i >= 21 ? words[i - 7]! : 0
    const behind = i === 29 ? sigma0(shared) ^ prefix.SHA256_SIGMA0_ADJUSTMENT : 0
    words[i] = (prefix.SHA256_SCHEDULE[i - 16]! + (ahead >>> 0) + middle + (behind >>> 0)) >>> 0
  }
  const known = SHA256_ROUND_CONSTANTS[FIRST_ROUND]!
  const whole = shared + prefix.SHA256_ADJUSTMENT - known
  words[30] = (sigma1(words[28]!) + words[23]! + sigma0(words[15]!) + whole) >>> 0
  const constants = SHA256_ROUND_CONSTANTS.with(FIRST_ROUND, prefix.SHA256_ADJUSTMENT)
  const variables = sha256Rounds(prefix.SHA256_STATE, expandSha256Schedule(words, 31), constants, FIRST_ROUND)
  return addWords(SHA256_INITIAL, variables)
}

/** The digest of the prefix and a message of at least 7 bytes. */
export function sha256Digest(message: Buffer, prefix: PrefixWords): Buffer {
  if (message.length < FIRST_BYTES) throw new Error(`the digest needs at least ${FIRST_BYTES} bytes`)
  const length = PREFIX_BYTES + message.length
  const zeros = (((55 - length) % BLOCK_BYTES) + BLOCK_BYTES) % BLOCK_BYTES
  const ending = Buffer.alloc(1 + zeros + 8)
  ending[0] = 0x80
  ending.writeBigUInt64BE(8n * BigInt(length), 1 + zeros)
  const tail = Buffer.concat([message.subarray(FIRST_BYTES), ending])

  let state = sha256Init(message.subarray(0, FIRST_BYTES), prefix)
  for (let at = 0; at < tail.length; at += BLOCK_BYTES) {
    const words = Array.from({ length: 16 }, (_, i) => tail.readUInt32BE(at + 4 * i))
    state = addWords(state, sha256Rounds(state, expandSha256Schedule(words)))
  }
  const digest = Buffer.alloc(32)
  for (const [i, word] of state.entries()) digest.writeUInt32BE(word, 4 * i)
  return digest
}
