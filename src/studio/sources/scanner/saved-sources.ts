/** A site that the user keeps for reuse. */
export interface SavedNewsSource {
  /** A bare host, or a full address where that is not enough to find the source again. */
  domain: string
  label: string
}

export const SAVED_SOURCES_STORAGE_KEY = 'lumetra.web.savedSources.v1'
export const MAX_SAVED_SOURCES = 15
const RIGHTS_STORAGE_KEY = 'lumetra.web.rightsConfirmed.v1'

const LONGEST_PATH = 16
const CUT_PATH = 14
const LONGEST_LABEL = 36

/** A typed site in the one form in which it is kept; nothing when it is no web address. */
export function normalizeSavedSource(rawInput: unknown): SavedNewsSource | undefined {
  const text = String(rawInput ?? '').trim()
  if (!text || /^(?:javascript|data|file|vbscript):/i.test(text)) return undefined
  const address = URL.parse(/^https?:\/\//i.test(text) ? text : `https://${text}`)
  if (!address?.hostname.includes('.')) return undefined
  // The parsed host carries a port only when it isn't the scheme's own.
  const { protocol, host, port, search } = address
  const path = address.pathname.replace(/\/+$/, '')
  const cleanHost = host.replace(/^www\./, '')
  return {
    domain: path || port ? `${protocol}//${host}${path}${path && search}` : cleanHost,
    label: cleanHost + (path.length > LONGEST_PATH ? `${path.slice(0, CUT_PATH)}…` : path),
  }
}

export const isSameSource = (one: SavedNewsSource, domain: string) =>
  one.domain.toLowerCase() === domain.toLowerCase()

/** The sources without this one. */
export const withoutSource = (sources: readonly SavedNewsSource[], domain: string) =>
  sources.filter((source) => !isSameSource(source, domain))

function read(key: string): string | null {
  try {
    return window.localStorage.getItem(key)
  } catch {
    return null // The browser refuses storage to this page; the window then begins empty.
  }
}

function write(key: string, value: string): void {
  try {
    window.localStorage.setItem(key, value)
  } catch {
    // The choice holds until the studio closes.
  }
}

/** The sources that were saved before, the newest first. */
export function loadSavedSourcesFromStorage(): SavedNewsSource[] {
  let stored: unknown
  try {
    stored = JSON.parse(read(SAVED_SOURCES_STORAGE_KEY) ?? '[]')
  } catch {
    return []
  }
  const sources: SavedNewsSource[] = []
  for (const entry of Array.isArray(stored) ? stored : []) {
    const source = typeof entry?.domain === 'string' ? normalizeSavedSource(entry.domain) : undefined
    if (!source || sources.some((one) => isSameSource(one, source.domain))) continue
    const ownLabel = typeof entry.label === 'string' ? entry.label.trim().slice(0, LONGEST_LABEL) : ''
    sources.push({ domain: source.domain, label: ownLabel || source.label })
    if (sources.length === MAX_SAVED_SOURCES) break
  }
  return sources
}

export const storeSources = (sources: readonly SavedNewsSource[]) =>
  write(SAVED_SOURCES_STORAGE_KEY, JSON.stringify(sources))

/** Whether the user has confirmed that she may use what she scans. */
export const loadRightsConfirmed = () => read(RIGHTS_STORAGE_KEY) === '1'
export const storeRightsConfirmed = (isConfirmed: boolean) =>
  write(RIGHTS_STORAGE_KEY, isConfirmed ? '1' : '0')
