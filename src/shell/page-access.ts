import { randomBytes, timingSafeEqual } from 'node:crypto'
import type { IncomingHttpHeaders } from 'node:http'
import { PAGE_ORIGIN } from '../shared/index.ts'

const COOKIE = 'lumetra'
const PAGE_HOST = new URL(PAGE_ORIGIN).host

function sameText(a: string, b: string): boolean {
  const left = Buffer.from(a)
  const right = Buffer.from(b)
  return left.length === right.length && timingSafeEqual(left, right)
}

/**
 * Decides which requests come from the studio's own window. Other users of the machine can read command lines,
 * so the window's first address carries a ticket that works once; the page gets a cookie for it.
 */
export class PageAccess {
  readonly #key = randomBytes(32).toString('base64url')
  readonly #tickets = new Set<string>()

  /** With this key another start of the program asks the running one to come forward. */
  readonly instanceKey = randomBytes(32).toString('base64url')

  isInstanceKey(value: unknown): boolean {
    return typeof value === 'string' && sameText(value, this.instanceKey)
  }

  /** The address that opens the studio once. */
  firstAddress(): string {
    const ticket = randomBytes(32).toString('base64url')
    this.#tickets.add(ticket)
    return `${PAGE_ORIGIN}/?ticket=${ticket}`
  }

  /** The cookie header for a ticket, or nothing when it was used before or never given out. */
  redeem(ticket: string): string | undefined {
    return this.#tickets.delete(ticket)
      ? `${COOKIE}=${this.#key}; Path=/; HttpOnly; SameSite=Strict`
      : undefined
  }

  isPageHost(headers: IncomingHttpHeaders): boolean {
    return headers.host === PAGE_HOST
  }

  /** Whether a request carries the cookie and asks for the studio's own host. */
  allows(headers: IncomingHttpHeaders): boolean {
    const cookies = (headers.cookie ?? '').split(';').map((part) => part.trim())
    return this.isPageHost(headers) && cookies.some((cookie) => sameText(cookie, `${COOKIE}=${this.#key}`))
  }

  /** Browsers let any page open a WebSocket to any host, so here the asking page counts too. */
  allowsFromPage(headers: IncomingHttpHeaders): boolean {
    return this.allows(headers) && headers.origin === PAGE_ORIGIN
  }
}
