import { readBody, validateSafeRemoteUrl } from '../../host/index.ts'
import { MESSAGES } from '../page/harvest-messages.ts'
import { askLikeBrowser, decodePage } from '../page/page-request.ts'

const DEFAULT_TIMEOUT_MS = 7000
const BODY_LIMITS = { maxBytes: 8 * 1024 * 1024, timeoutMs: 10_000 }
const HEADERS = {
  Accept: 'text/html,application/xhtml+xml,application/rss+xml,application/xml;q=0.9,*/*;q=0.5',
}

/** The text of a page or feed; throws what `explainFailure` can explain. */
export async function fetchText(address: string, timeoutMs = DEFAULT_TIMEOUT_MS): Promise<string> {
  const url = validateSafeRemoteUrl(address)
  if (!url) throw new Error(MESSAGES.refused)
  const response = await askLikeBrowser(url, timeoutMs, HEADERS)
  if (!response.ok) {
    await response.body?.cancel()
    throw new Error(MESSAGES.status(response.status))
  }
  return decodePage(await readBody(response, BODY_LIMITS), response.headers.get('content-type') ?? '')
}

/** The text of a page or feed; nothing when it can't be had. */
export function fetchTextSafe(address: string, timeoutMs?: number): Promise<string | undefined> {
  return fetchText(address, timeoutMs).catch(() => undefined)
}
