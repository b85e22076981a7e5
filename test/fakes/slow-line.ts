/** A line that is slow for all connections together, as a phone's hotspot is. */
import { type AddressInfo, connect, createServer, type Socket } from 'node:net'

export interface SlowLine {
  port: number
  stop(): void
}

export interface LineQuality {
  kiloBytesPerSec: number
  /** Before each answer. */
  delayMs?: number
  /** Which part of the answers breaks off. */
  brokenPart?: number
}

const TICK_MS = 20
/** An answer that breaks off does so behind this many bytes. */
const BROKEN_BYTES = 40_000

interface Passage {
  client: Socket
  server: Socket
  waiting: Buffer[]
  isEnded: boolean
  /** How much may still come before it breaks off. */
  left: number
}

/** Opens a line to a port of this machine. */
export async function startSlowLine(
  port: number,
  { kiloBytesPerSec, delayMs = 0, brokenPart = 0 }: LineQuality,
): Promise<SlowLine> {
  const passages = new Set<Passage>()
  let requests = 0
  const drop = (passage: Passage) => {
    passages.delete(passage)
    passage.client.destroy()
    passage.server.destroy()
  }

  const tcp = createServer((client) => {
    const server = connect(port, '127.0.0.1')
    const passage: Passage = {
      ...{ client, server, waiting: [], isEnded: false },
      left: Number.POSITIVE_INFINITY,
    }
    passages.add(passage)
    client.on('data', (request) => {
      requests += 1
      const isBroken = Math.floor(requests * brokenPart) > Math.floor((requests - 1) * brokenPart)
      if (isBroken) passage.left = BROKEN_BYTES
      setTimeout(() => server.write(request), delayMs)
    })
    server.on('data', (answer) => {
      passage.waiting.push(answer)
      server.pause()
    })
    server.on('end', () => {
      passage.isEnded = true
      if (passage.waiting.length === 0) drop(passage)
    })
    for (const socket of [client, server]) socket.on('error', () => drop(passage))
    client.on('close', () => drop(passage))
  })

  /** Gives every connection the same share. */
  const ticks = setInterval(() => {
    let budget = kiloBytesPerSec * TICK_MS
    for (let busy = [...passages]; budget > 0; ) {
      busy = busy.filter(({ waiting, left }) => waiting.length > 0 && left > 0)
      if (busy.length === 0) break
      const share = Math.ceil(budget / busy.length)
      for (const passage of busy) {
        const [first, ...rest] = passage.waiting
        const part = first!.subarray(0, Math.min(share, passage.left))
        const after = first!.subarray(part.length)
        passage.waiting = after.length > 0 ? [after, ...rest] : rest
        passage.left -= part.length
        passage.client.write(part)
        budget -= part.length
        if (passage.left <= 0) drop(passage)
        if (passage.waiting.length > 0) continue
        if (passage.isEnded) passage.client.end()
        else passage.server.resume()
      }
    }
  }, TICK_MS)
  await new Promise<void>((resolve) => tcp.listen(0, '127.0.0.1', resolve))
  return {
    port: (tcp.address() as AddressInfo).port,
    stop() {
      clearInterval(ticks)
      for (const passage of passages) drop(passage)
      tcp.close()
    },
  }
}
