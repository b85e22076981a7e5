import { randomBytes, timingSafeEqual } from 'node:crypto'
import type { IncomingHttpHeaders } from 'node:http'
import { PAGE_ORIGIN } from '../shared/index.ts'

const PAGE_HOST = new URL(PAGE_ORIGIN).host

function sameText(a: string, b: string): boolean {
  const left = Buffer.from(a)
  const right = Buffer.from(b)
  return left.length === right.length && timingSafeEqual(left, right)
}

/**
 * Decides which requests come from the studio's own window: they carry a cookie. Other users of the machine can read
 * command lines and ask the same server, so the window gets its cookie over the pipe that steers its browser, and it
 * stands nowhere else.
 */
export class PageAccess {
  readonly cookie = { name: 'lumetra', value: randomBytes(32).toString('base64url') }

  /** With this key another start of the program asks the running one to come forward. */
  readonly instanceKey = randomBytes(32).toString('base64url')

  isInstanceKey(value: unknown): boolean {
    return typeof value === 'string' && sameText(value, this.instanceKey)
  }

  /** Whether a request carries the cookie and asks for the studio's own host. */
  allows(headers: IncomingHttpHeaders): boolean {
    const cookies = (headers.cookie ?? '').split(';').map((part) => part.trim())
    const { name, value } = this.cookie
    return headers.host === PAGE_HOST && cookies.some((cookie) => sameText(cookie, `${name}=${value}`))
  }

  /** Browsers let any page open a WebSocket to any host, so here the asking page counts too. */
  allowsFromPage(headers: IncomingHttpHeaders): boolean {
    return this.allows(headers) && headers.origin === PAGE_ORIGIN
  }
}
