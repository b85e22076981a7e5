import { anyOf } from '../../shared/index.ts'

/** Sites that only lead to the articles of others. */
const AGGREGATORS = new RegExp(anyOf(['msn.com', 'news.google.com', 'bing.com']))

/** Outlets whose articles carry good photos of their own. */
const PREFERRED_HOSTS = new RegExp(
  anyOf([
    // General, business and broadcast news of the country.
    ...['vnexpress.net', 'tuoitre.vn', 'thanhnien.vn', 'dantri.com.vn', 'vietnamnet.vn', 'laodong.vn'],
    ...['tienphong.vn', 'nld.com.vn', 'znews.vn', 'cafef.vn', 'vtv.vn', 'vov.vn'],
    // Technology news and electronics shops of the country.
    ...['genk.vn', 'tinhte.vn', 'thegioididong.com', 'fptshop.com.vn', 'cellphones.com.vn'],
    // The world.
    ...['reuters.com', 'apnews.com', 'cnbc.com'],
    // Technology and phones.
    ...['theverge.com', 'techcrunch.com', 'engadget.com', 'gsmarena.com', 'androidauthority.com'],
    ...['9to5mac.com', 'macrumors.com', 'tomsguide.com', 'phonearena.com'],
    // Games.
    ...['ign.com', 'gamespot.com', 'polygon.com', 'eurogamer.net', 'kotaku.com', 'rockstargames.com'],
  ]),
)

/** What two addresses of one article have in common: the host and the path. */
export function normalizeUrlIdentity(address: string): string {
  const parsed = URL.parse(address)
  if (!parsed) return address.trim().toLowerCase()
  return parsed.hostname.replace(/^www\./, '') + parsed.pathname.replace(/\/+$/, '').toLowerCase()
}

/** How good the articles of an address are for pictures: 2 for preferred outlets, 0 for sites that only lead on. */
export function isPreferredDirectNewsDomain(address: string): 0 | 1 | 2 {
  const text = address.toLowerCase()
  if (AGGREGATORS.test(text)) return 0
  return PREFERRED_HOSTS.test(text) ? 2 : 1
}
