import { execFileSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { createServer, type Server } from 'node:https'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import type { Duplex } from 'node:stream'
import { getCACertificates, setDefaultCACertificates } from 'node:tls'
import { type WebSocket, WebSocketServer } from 'ws'
import { EDGE_SETTINGS, SECRET_PREFIX } from './edge-settings.ts'

/*
 * A speech service of one's own on this machine, with invented values. It lets in only who has the right token for
 * its clock, and answers in many small pieces.
 */

/** What the next connections meet. */
export interface ServicePlan {
  /** The MP3 that every text is read as. */
  sound?: Buffer
  /** Seconds that the service's clock is ahead. */
  clockAhead?: number
  refuses?: boolean
  /** So many connections say nothing at all. */
  mute?: number
  /** Ends properly after so many bytes, without saying that this is all. */
  closesAfter?: number
  /** Reads only at the normal speed. */
  neutralOnly?: boolean
  silentVoices?: string[]
  /** Sent with the sound, as the times of its words. */
  metadata?: unknown[]
  /** Sends every message back in two parts, and a first one before any has come. */
  echoes?: boolean
  voices?: unknown
}

export interface SpokenRequest {
  at: number
  voice: string
  rate: string
  text: string
}

const PIECE = 720
const head = (path: string, type: string) => `X-RequestId:1\r\nContent-Type:${type}\r\nPath:${path}\r\n`

/** The digest that a visitor of this moment must bring. */
function expectedDigest(clockAhead: number): string {
  const seconds = Math.floor(Date.now() / 1000 + clockAhead) + 11_644_473_600
  const ticks = BigInt(seconds - (seconds % 300)) * 10_000_000n
  return createHash('sha256')
    .update(`${SECRET_PREFIX}${ticks}${EDGE_SETTINGS.TRUSTED_CLIENT_TOKEN}`)
    .digest('hex')
}

function echo(connection: WebSocket): void {
  connection.send('welcome')
  connection.ping('still there?')
  connection.on('message', (data) => {
    const text = String(data)
    const code = /^close (\d+)$/.exec(text)?.[1]
    if (code) return connection.close(Number(code))
    connection.send(text.slice(0, 100), { fin: false })
    connection.send(text.slice(100), { fin: true })
  })
}

export class EdgeService {
  plan: ServicePlan = {}
  /** When connections were opened, and what was asked on them. */
  readonly connections: number[] = []
  readonly requests: SpokenRequest[] = []
  /** The file for LUMETRA_EDGE_SERVICE. */
  readonly settingsFile: string
  readonly certificateFile: string
  readonly #server: Server

  private constructor(folder: string, server: Server, certificateFile: string) {
    this.#server = server
    this.certificateFile = certificateFile
    this.settingsFile = join(folder, 'service.json')
    const { port } = server.address() as AddressInfo
    writeFileSync(this.settingsFile, JSON.stringify({ ...EDGE_SETTINGS, port }))
    const sockets = new WebSocketServer({ noServer: true })
    server.on('upgrade', (request, socket: Duplex, first) => {
      this.connections.push(Date.now())
      const query = new URL(request.url ?? '', 'https://localhost').searchParams
      const digest = query.get('RequestToken')?.split('-')[1]?.toLowerCase()
      const { clockAhead = 0 } = this.plan
      if (this.plan.refuses || digest !== expectedDigest(clockAhead)) {
        const date = new Date(Date.now() + clockAhead * 1000).toUTCString()
        socket.end(`HTTP/1.1 403 Forbidden\r\nDate: ${date}\r\n\r\n`)
        return
      }
      sockets.handleUpgrade(request, socket, first, (connection) => this.#serve(connection))
    })
    server.on('request', (request, response) => {
      const isKnown = request.url === EDGE_SETTINGS.BING_VOICES_PATH && this.plan.voices
      response.writeHead(isKnown ? 200 : 403).end(JSON.stringify(this.plan.voices ?? ''))
    })
  }

  /** Starts the service; this process trusts its certificate from then on. */
  static async start(folder: string): Promise<EdgeService> {
    mkdirSync(folder, { recursive: true })
    const [key, cert] = [join(folder, 'key.pem'), join(folder, 'cert.pem')]
    const subject = ['-subj', '/CN=localhost', '-addext', 'subjectAltName=DNS:localhost']
    const kind = [
      '-x509',
      '-newkey',
      'ec',
      '-pkeyopt',
      'ec_paramgen_curve:prime256v1',
      '-nodes',
      '-days',
      '2',
    ]
    execFileSync('openssl', ['req', ...kind, ...subject, '-keyout', key, '-out', cert], { stdio: 'ignore' })
    setDefaultCACertificates([...getCACertificates('default'), readFileSync(cert, 'utf8')])
    const server = createServer({ key: readFileSync(key), cert: readFileSync(cert) })
    await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
    return new EdgeService(folder, server, cert)
  }

  /** Ends the service with all its connections. */
  stop(): void {
    this.#server.close()
    this.#server.closeAllConnections()
  }

  #serve(connection: WebSocket): void {
    if (this.plan.mute) this.plan.mute -= 1
    else if (this.plan.echoes) echo(connection)
    else this.#read(connection)
  }

  #read(connection: WebSocket): void {
    connection.on('message', (data, isBinary) => {
      const [header = '', ssml = ''] = String(data).split('\r\n\r\n')
      if (isBinary || !header.endsWith('Path:ssml')) return
      const attribute = (name: string) => new RegExp(`${name}="([^"]*)"`).exec(ssml)?.[1] ?? ''
      const voice = attribute('voice name')
      const rate = attribute('rate')
      const text = /<prosody[^>]*>(.*)<\/prosody>/s.exec(ssml)?.[1] ?? ''
      this.requests.push({ at: Date.now(), voice, rate, text })
      this.#answer(connection, voice, rate)
    })
  }

  #answer(connection: WebSocket, voice: string, rate: string): void {
    const { sound = Buffer.alloc(0), closesAfter, neutralOnly, silentVoices = [] } = this.plan
    connection.send(`${head('turn.start', 'application/json')}\r\n{}`)
    const isSilent = silentVoices.includes(voice) || (neutralOnly && rate !== 'default')
    const end = isSilent ? 0 : (closesAfter ?? sound.length)
    const header = Buffer.from(head('audio', 'audio/mpeg'))
    const size = Buffer.alloc(2)
    size.writeUInt16BE(header.length)
    for (let at = 0; at < end; at += PIECE)
      connection.send(Buffer.concat([size, header, sound.subarray(at, Math.min(end, at + PIECE))]))
    const { metadata } = this.plan
    if (metadata)
      connection.send(
        `${head('audio.metadata', 'application/json')}\r\n${JSON.stringify({ Metadata: metadata })}`,
      )
    if (closesAfter) connection.close(1000)
    else connection.send(`${head('turn.end', 'application/json')}\r\n{}`)
  }
}
