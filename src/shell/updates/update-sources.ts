import { isMakerHost, MAKER_DOMAIN, type UpdateCheckResult } from '../../shared/index.ts'

/** Lumetra's name at the maker's update service. */
export const APP_ID = 'lumetra'
const WEBSITE_BASE_URL = `https://${MAKER_DOMAIN}`
const DOWNLOAD_FOLDER = `${WEBSITE_BASE_URL}/downloads/${APP_ID}/`
/** Lumetra's folder in the maker's public file storage. */
const R2_PUBLIC_BASE = `https://files-vantorelisk.example/public/${APP_ID}`

/** The file of a version and the description beside it, as `scripts/pack-update.ts` names them. */
export const patchName = (version: string) => `${APP_ID}-${version}.zip`
export const MANIFEST_NAME = 'update.json'

/** Where a newer version may be described, in the order in which they are asked. */
export function updateSources(version: string, now: number): string[] {
  return [
    `${WEBSITE_BASE_URL}/api/v1/app/check-update?app=${APP_ID}&version=${encodeURIComponent(version)}`,
    `${DOWNLOAD_FOLDER}patch.json?t=${now}`,
    `${DOWNLOAD_FOLDER}${MANIFEST_NAME}?t=${now}`,
    `${R2_PUBLIC_BASE}/${MANIFEST_NAME}?t=${now}`,
  ]
}

/** Whether a version may be downloaded from an address: from the maker's site or Lumetra's own storage folder. */
export function isTrustedDownloadUrl(address: string): boolean {
  const url = URL.parse(address)
  if (url?.protocol !== 'https:') return false
  return isMakerHost(url.hostname) || url.href.startsWith(`${R2_PUBLIC_BASE}/`)
}

type Offer = Omit<UpdateCheckResult, 'success' | 'hasUpdate' | 'currentVersion' | 'checkedAt' | 'error'>

const textOf = (...values: unknown[]): string | undefined => {
  const found = values.find(Boolean)
  return found === undefined ? undefined : String(found)
}

/** What a source offers; nothing when its answer describes no version. */
export function readManifest(manifest: unknown): Offer | undefined {
  if (typeof manifest !== 'object' || manifest === null) return undefined
  const fields = manifest as Record<string, unknown>
  const latestVersion = textOf(fields.latestVersion, fields.version)?.replace(/^v/i, '')
  if (!latestVersion) return undefined
  const zip = typeof fields.url === 'string' && fields.url.endsWith('.zip') && fields.url
  const installer = `${DOWNLOAD_FOLDER}${MAKER_DOMAIN}_${APP_ID}`
  const sha256 = textOf(fields.sha256)?.toLowerCase()
  const fileSize = textOf(fields.fileSize)
  return {
    latestVersion,
    patchUrl: textOf(fields.patchUrl, zip) ?? `${DOWNLOAD_FOLDER}patches/${patchName(latestVersion)}`,
    setupUrl: textOf(fields.setupUrl, fields.downloadUrl) ?? `${installer}_setup.exe`,
    macUrl: textOf(fields.macUrl) ?? `${installer}_mac.zip`,
    ...(sha256 && { sha256 }),
    ...(fileSize && { fileSize }),
    releaseNotes: textOf(fields.releaseNotes, fields.notes) ?? '',
  }
}
