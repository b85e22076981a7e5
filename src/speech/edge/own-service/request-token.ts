import type { EdgeServiceSettings } from '../../../host/index.ts'
import { cs64Digest } from './cs64.ts'
import { sha256Digest } from './prefixed-sha256.ts'

/*
 * What a service of this kind wants to see with every connection: a token made from its clock and the client's
 * own secret, and the time of each message. A wrong clock of this computer is corrected from the service's answers.
 */

/** Seconds from 1601 to 1970. */
const WIN_EPOCH = 11_644_473_600
const WINDOW_SEC = 300
const TICKS_A_SECOND = 10_000_000n

const DAYS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat']
const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec']

/** The clock and the tokens of one service. */
export class RequestTokens {
  readonly #service: EdgeServiceSettings
  #clockSkewSeconds = 0
  #last = { key: '', token: '' }

  constructor(service: EdgeServiceSettings) {
    this.#service = service
  }

  /** Learns the service's clock; whether the header could be read. */
  adjustClockSkewFromDateHeader(date: string | undefined): boolean {
    const milliseconds = Date.parse(date ?? '')
    if (!Number.isFinite(milliseconds)) return false
    this.#clockSkewSeconds = (milliseconds - Date.now()) / 1000
    this.#last.key = ''
    return true
  }

  /** The token for a time in seconds since 1970; it stays the same for five minutes. */
  generateSecMsGecToken(seconds = Date.now() / 1000 + this.#clockSkewSeconds): string {
    const since1601 = Math.floor(seconds + WIN_EPOCH)
    const ticks = BigInt(since1601 - (since1601 % WINDOW_SEC)) * TICKS_A_SECOND
    const key = `${ticks}${this.#service.TRUSTED_CLIENT_TOKEN}`
    if (key !== this.#last.key) this.#last = { key, token: this.#makeToken(Buffer.from(key, 'latin1')) }
    return this.#last.token
  }

  /** The time of a message, such as "Thu Oct 01 2026 07:05:09" with its zone. */
  formatEdgeTimestamp(): string {
    const now = new Date(Math.floor(Date.now() + this.#clockSkewSeconds * 1000))
    const two = (value: number) => String(value).padStart(2, '0')
    const day = `${DAYS[now.getUTCDay()]} ${MONTHS[now.getUTCMonth()]} ${two(now.getUTCDate())}`
    const time = [now.getUTCHours(), now.getUTCMinutes(), now.getUTCSeconds()].map(two).join(':')
    return `${day} ${now.getUTCFullYear()} ${time} GMT+0000 (Coordinated Universal Time)`
  }

  #makeToken(message: Buffer): string {
    const digest = sha256Digest(message, this.#service)
    const mix = Buffer.alloc(8)
    for (const [i, word] of cs64Digest(message, digest, this.#service).entries())
      mix.writeUInt32BE(word, 4 * i)
    return `${mix.toString('hex')}-${digest.toString('hex')}`.toUpperCase()
  }
}
