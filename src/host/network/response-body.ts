import { open, rm } from 'node:fs/promises'
import type { Response } from 'undici'

export interface BodyLimits {
  /** Counted after unpacking. */
  maxBytes: number
  timeoutMs: number
  /** The longest wait for the next bytes. */
  idleMs?: number
  /** How many have to come in that time; one when it is missing. */
  idleBytes?: number
}

const IDLE_MS = 15_000

/** Why a body was not read to its end. */
export class BodyLimitError extends Error {
  readonly reason: 'too-large' | 'timeout'
  constructor(reason: BodyLimitError['reason']) {
    super(reason === 'too-large' ? 'Nội dung tải về quá lớn.' : 'Tải nội dung quá lâu. Hãy thử lại sau.')
    this.name = 'BodyLimitError'
    this.reason = reason
  }
}

async function pump(
  response: Pick<Response, 'body'>,
  { maxBytes, timeoutMs, idleMs = IDLE_MS, idleBytes = 1 }: BodyLimits,
  /** Answers false when nothing more is wanted. */
  take: (chunk: Uint8Array) => unknown,
): Promise<number> {
  const reader = response.body?.getReader()
  if (!reader) return 0
  let failure: BodyLimitError | undefined
  const stop = (reason: BodyLimitError['reason']) => {
    failure ??= new BodyLimitError(reason)
    // Ends the pending read as well; a connection that is broken already needs no ending.
    reader.cancel(failure).catch(() => {})
  }
  const whole = setTimeout(stop, timeoutMs, 'timeout')
  let idle = setTimeout(stop, idleMs, 'timeout')
  let size = 0
  let sizeBefore = 0
  try {
    for (;;) {
      const { done, value } = await reader.read()
      if (failure) throw failure
      if (done) return size
      size += value.byteLength
      const isAlive = size - sizeBefore >= idleBytes
      if (isAlive) clearTimeout(idle)
      if (size > maxBytes) stop('too-large')
      if (failure) throw failure
      if ((await take(value)) === false) {
        reader.cancel().catch(() => {})
        return size
      }
      if (!isAlive) continue
      sizeBefore = size
      idle = setTimeout(stop, idleMs, 'timeout')
    }
  } catch (error) {
    reader.cancel(error).catch(() => {})
    throw error
  } finally {
    clearTimeout(whole)
    clearTimeout(idle)
  }
}

/** Reads a whole answer into memory, within limits of size and time. `look` sees each piece as it comes. */
export async function readBody(
  response: Pick<Response, 'body'>,
  limits: BodyLimits,
  look?: (chunk: Uint8Array) => void,
): Promise<Buffer> {
  const chunks: Uint8Array[] = []
  await pump(response, limits, (chunk) => {
    look?.(chunk)
    chunks.push(chunk)
  })
  return Buffer.concat(chunks)
}

/** Reads an answer until a piece of it is enough; the rest is never fetched. */
export async function readBodyUntil(
  response: Pick<Response, 'body'>,
  limits: BodyLimits,
  isEnough: (chunk: Uint8Array) => boolean,
): Promise<Buffer> {
  const chunks: Uint8Array[] = []
  await pump(response, limits, (chunk) => {
    chunks.push(chunk)
    return !isEnough(chunk)
  })
  return Buffer.concat(chunks)
}

/** Gives a written chunk's memory back at once; the collector would let tens of megabytes pile up first. */
function free({ buffer, byteLength }: Uint8Array): void {
  if (buffer instanceof ArrayBuffer && buffer.byteLength === byteLength) buffer.transfer(0)
}

/**
 * Writes an answer to a new file as it comes, and answers its size; a failure leaves no file. `look` sees each piece
 * before it is written, and may refuse it by throwing.
 */
export async function saveBody(
  response: Pick<Response, 'body'>,
  file: string,
  limits: BodyLimits,
  look?: (chunk: Uint8Array) => void,
): Promise<number> {
  const target = await open(file, 'wx')
  try {
    try {
      return await pump(response, limits, async (chunk) => {
        look?.(chunk)
        await target.writeFile(chunk)
        free(chunk)
      })
    } finally {
      await target.close()
    }
  } catch (error) {
    await rm(file, { force: true })
    throw error
  }
}
