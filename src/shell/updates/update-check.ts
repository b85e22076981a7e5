import { readBody, safeFetchWithRedirects } from '../../host/index.ts'
import type { UpdateCheckResult } from '../../shared/index.ts'
import { readManifest, updateSources } from './update-sources.ts'
import { compareSemver } from './versions.ts'

const SOURCE_LIMIT_MS = 9000
const MAX_MANIFEST_BYTES = 1024 * 1024
const NO_SERVER = 'Không kết nối được máy chủ cập nhật. Hãy kiểm tra mạng rồi thử lại.'

async function askSource(address: string): Promise<ReturnType<typeof readManifest>> {
  const signal = AbortSignal.timeout(SOURCE_LIMIT_MS)
  const response = await safeFetchWithRedirects(
    new URL(address),
    { headers: { 'cache-control': 'no-cache' }, signal },
    SOURCE_LIMIT_MS,
  )
  const type = response.headers.get('content-type') ?? ''
  if (!response.ok || !/application\/json|text\/json/i.test(type)) {
    await response.body?.cancel()
    return undefined
  }
  const limits = { maxBytes: MAX_MANIFEST_BYTES, timeoutMs: SOURCE_LIMIT_MS }
  return readManifest(JSON.parse(String(await readBody(response, limits))))
}

/** Asks the sources one after the other for the newest version; the first that describes one decides. */
export async function findUpdate(currentVersion: string): Promise<UpdateCheckResult> {
  for (const address of updateSources(currentVersion, Date.now())) {
    // A source that fails only hands the question on.
    const offer = await askSource(address).catch(() => undefined)
    if (!offer) continue
    const hasUpdate = compareSemver(offer.latestVersion, currentVersion) > 0
    return { success: true, hasUpdate, currentVersion, ...offer, checkedAt: new Date().toISOString() }
  }
  return {
    success: false,
    hasUpdate: false,
    currentVersion,
    latestVersion: currentVersion,
    checkedAt: new Date().toISOString(),
    error: NO_SERVER,
  }
}
