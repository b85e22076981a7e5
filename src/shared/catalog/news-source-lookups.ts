import {
  INTERNATIONAL_NEWS_SOURCES,
  type InternationalNewsSource,
  OPEN_LICENSE_NEWS_SOURCES,
  type OpenLicenseNewsSource,
} from './news-sources.ts'

/** Second domains under which an outlet publishes. */
const OTHER_DOMAINS: ReadonlyMap<string, string> = new Map([['abcnews.com', 'abcnews.go.com']])

/** Whether a text is the address of a page, and no bare domain or path. */
export const isWebAddress = (text: string): boolean => /^https?:\/\//i.test(text)

/** The host of an address or of a bare domain, without "www.". */
export function hostOfAddress(text: string): string {
  const [, host = ''] =
    /^(?:[a-z][a-z\d+.-]*:\/\/)?(?:[^/?#]*@)?([^/?#:]*)/.exec(text.trim().toLowerCase()) ?? []
  return host.replace(/^www\./, '')
}

/** Whether a host is the domain itself or lies below it. */
export function isHostOfDomain(host: string, domain: string): boolean {
  return host === domain || host.endsWith(`.${domain}`)
}

function findByHost<Source extends { domain: string }>(sources: readonly Source[], host: string) {
  return sources.find(({ domain }) => isHostOfDomain(host, domain))
}

/** The open-licence source that an address or domain belongs to. */
export function matchOpenLicenseSourceByUrl(address: unknown): OpenLicenseNewsSource | undefined {
  return findByHost(OPEN_LICENSE_NEWS_SOURCES, hostOfAddress(String(address ?? '')))
}

/** The foreign outlet that an address or domain belongs to. */
export function matchInternationalNewsSourceByUrl(address: unknown): InternationalNewsSource | undefined {
  const host = hostOfAddress(String(address ?? ''))
  const [, main = host] = [...OTHER_DOMAINS].find(([domain]) => isHostOfDomain(host, domain)) ?? []
  return findByHost(INTERNATIONAL_NEWS_SOURCES, main)
}
