import { randomBytes } from 'node:crypto'
import { connect, type TLSSocket } from 'node:tls'
import type { EdgeServiceSettings } from '../../../host/index.ts'
import { EdgeFailure } from '../edge-failure.ts'
import { buildFrame, type Frame, LARGEST_MESSAGE, OPCODE, readFrame } from './frames.ts'
import type { RequestTokens } from './request-token.ts'

/* One WebSocket connection to a speech service: RFC 6455 without extensions. */

const HANDSHAKE_MS = 12_000
const LARGEST_HEADER = 32_768
const HEADER_END = '\r\n\r\n'
const CLOSED = { normally: 1000, withoutCode: 1005, abnormally: 1006 } as const
/** How long the peer may take to end a connection that was closed here. */
const LINGER_MS = 1000

export interface SocketHandlers {
  onMessage(payload: Buffer, isBinary: boolean): void
  onClose(code: number): void
  onError(error: Error): void
}

export interface HandshakeOptions {
  /** Path and query. */
  target: string
  machineId: string
  timeoutMs?: number
  signal?: AbortSignal
}

/** The service answered the handshake with another status than the agreed one. */
export class RefusedError extends EdgeFailure {
  readonly status: number

  constructor(status: number) {
    super('refused', `Unexpected server response: ${status || 'unknown'}`)
    this.status = status
  }
}

function buildRequest(service: EdgeServiceSettings, { target, machineId }: HandshakeOptions): string {
  const lines = [
    `GET ${target} HTTP/1.1`,
    `Host: ${service.BING_HOST}`,
    'Upgrade: websocket',
    'Connection: Upgrade',
    `Sec-WebSocket-Key: ${randomBytes(16).toString('base64')}`,
    'Sec-WebSocket-Version: 13',
    `Origin: ${service.EDGE_ORIGIN}`,
    'Pragma: no-cache',
    'Cache-Control: no-cache',
    `User-Agent: ${service.EDGE_UA}`,
    'Accept-Encoding: gzip, deflate',
    'Accept-Language: en-US,en;q=0.9',
    `Cookie: machine-id=${machineId};`,
  ]
  return lines.join('\r\n') + HEADER_END
}

/** The status of an answer to the handshake, and the service's date. */
function readAnswer(header: string): { status: number; date?: string } {
  const [first = '', ...lines] = header.split('\r\n')
  const date = lines.map((line) => /^date\s*:(.*)$/i.exec(line)?.[1]?.trim()).find(Boolean)
  return { status: Number(/^HTTP\/1\.[01]\s+(\d{3})/i.exec(first)?.[1] ?? 0), date }
}

export class MinimalEdgeWebSocket {
  readonly #socket: TLSSocket
  /** Received bytes that make no whole frame yet; they are joined only when enough have come. */
  #pieces: Buffer[] = []
  #received = 0
  #needed = 0
  #fragments: { isBinary: boolean; chunks: Buffer[]; size: number } | undefined
  #closed = false
  #closeTold = false
  #handlers: SocketHandlers | undefined
  /** What happened before anybody listened. */
  #early: ((handlers: SocketHandlers) => void)[] = []

  constructor(socket: TLSSocket) {
    this.#socket = socket
  }

  /** Connects to a service and completes the handshake. */
  static connect(
    service: EdgeServiceSettings,
    tokens: RequestTokens,
    options: HandshakeOptions,
  ): Promise<MinimalEdgeWebSocket> {
    const { timeoutMs = HANDSHAKE_MS, signal } = options
    return new Promise((resolve, reject) => {
      if (signal?.aborted) return reject(signal.reason)
      const { BING_HOST: host, port } = service
      const socket = connect({ host, port, servername: host, ALPNProtocols: ['http/1.1'] })
      const client = new MinimalEdgeWebSocket(socket)
      let header = Buffer.alloc(0)
      let isSettled = false
      const settle = (): boolean => {
        if (isSettled) return false
        isSettled = true
        clearTimeout(timer)
        signal?.removeEventListener('abort', onAbort)
        return true
      }
      const fail = (error: unknown) => {
        if (!settle()) return
        socket.destroy()
        reject(error)
      }
      const onAbort = () => fail(signal?.reason)
      signal?.addEventListener('abort', onAbort, { once: true })
      const timer = setTimeout(
        () => fail(new EdgeFailure('timeout', 'Edge WebSocket handshake timed out')),
        timeoutMs,
      )

      const readHeader = (bytes: Buffer) => {
        header = Buffer.concat([header, bytes])
        const end = header.indexOf(HEADER_END)
        if (end < 0) {
          if (header.length > LARGEST_HEADER) fail(new Error('Edge WebSocket header is too large'))
          return
        }
        const { status, date } = readAnswer(header.toString('latin1', 0, end))
        // Also of a refusal: a wrong clock is often its reason.
        tokens.adjustClockSkewFromDateHeader(date)
        if (status !== 101) return fail(new RefusedError(status))
        if (!settle()) return
        socket.off('data', readHeader)
        socket.on('data', (chunk) => client.feedFrames(chunk))
        resolve(client)
        client.feedFrames(header.subarray(end + HEADER_END.length))
      }
      socket.on('secureConnect', () => socket.write(buildRequest(service, options)))
      socket.on('data', readHeader)
      socket.on('error', (error) => {
        if (isSettled) client.#fail(error)
        else fail(new EdgeFailure('offline', error.message || String(error)))
      })
      socket.on('close', () => {
        fail(new EdgeFailure('dropped', 'Edge WebSocket closed during handshake', true))
        client.#tellClosed(CLOSED.abnormally)
      })
    })
  }

  /** Says who wants to know; what has happened before is told at once. */
  listen(handlers: SocketHandlers): void {
    this.#handlers = handlers
    for (const tell of this.#early.splice(0)) tell(handlers)
  }

  sendText(text: string): void {
    this.writeFrame(OPCODE.text, Buffer.from(text))
  }

  /** Sends one frame; on a broken connection it is lost, which an event then tells. */
  writeFrame(opcode: number, payload: Buffer): void {
    if (!this.#closed && this.#socket.writable) this.#socket.write(buildFrame(opcode, payload))
  }

  /** Takes received bytes in whatever pieces they come. */
  feedFrames(bytes: Buffer): void {
    if (this.#closed || !bytes.length) return
    this.#pieces.push(bytes)
    this.#received += bytes.length
    if (this.#received < this.#needed) return
    let rest = Buffer.concat(this.#pieces)
    try {
      let frame = readFrame(rest)
      while (typeof frame !== 'number') {
        rest = rest.subarray(frame.size)
        this.#take(frame)
        if (this.#closed) return
        frame = readFrame(rest)
      }
      this.#needed = frame
      this.#pieces = [rest]
      this.#received = rest.length
    } catch (error) {
      this.#fail(error as Error)
    }
  }

  /** Says goodbye and ends the connection. */
  close(code: number = CLOSED.normally): void {
    if (this.#closed) return
    const payload = Buffer.alloc(2)
    payload.writeUInt16BE(code)
    this.writeFrame(OPCODE.close, payload)
    this.#end()
  }

  /** Ends the connection at once. */
  terminate(): void {
    this.#closed = true
    this.#socket.destroy()
  }

  #end(): void {
    this.#closed = true
    this.#socket.end()
    setTimeout(() => this.#socket.destroy(), LINGER_MS).unref()
  }

  #tell(event: (handlers: SocketHandlers) => void): void {
    if (this.#handlers) event(this.#handlers)
    else this.#early.push(event)
  }

  #tellClosed(code: number): void {
    if (this.#closeTold) return
    this.#closeTold = true
    this.#tell((handlers) => handlers.onClose(code))
  }

  #fail(error: Error): void {
    if (this.#closed) return
    this.terminate()
    this.#tell((handlers) => handlers.onError(error))
  }

  #take({ opcode, payload, isFinal }: Frame): void {
    if (opcode === OPCODE.ping) this.writeFrame(OPCODE.pong, payload)
    if (opcode === OPCODE.close) {
      this.#end()
      this.#tellClosed(payload.length < 2 ? CLOSED.withoutCode : payload.readUInt16BE(0))
    }
    const isBinary = opcode === OPCODE.binary
    if (isBinary || opcode === OPCODE.text) this.#fragments = { isBinary, chunks: [], size: 0 }
    if (isBinary || opcode === OPCODE.text || opcode === OPCODE.continuation) this.#append(payload, isFinal)
  }

  /** Adds a part to the message that has begun; a part without a beginning is passed over. */
  #append(payload: Buffer, isFinal: boolean): void {
    const message = this.#fragments
    if (!message) return
    message.chunks.push(payload)
    message.size += payload.length
    if (message.size > LARGEST_MESSAGE) throw new Error('Edge WebSocket message is too large')
    if (!isFinal) return
    this.#fragments = undefined
    const whole = message.chunks.length === 1 ? payload : Buffer.concat(message.chunks)
    this.#tell((handlers) => handlers.onMessage(whole, message.isBinary))
  }
}
