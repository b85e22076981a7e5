/** The maker's web domain. */
export const MAKER_DOMAIN = 'vantorelisk.example'

/** The maker's pages about all programs, and the one with their downloads. */
export const ECOSYSTEM_STORE_HOME_URL = `https://${MAKER_DOMAIN}/cong-cu`
export const ECOSYSTEM_DOWNLOADS_HUB_URL = `https://${MAKER_DOMAIN}/tai-ve`

/** Whether a host, as a URL parser writes it, is the maker's or lies below it. */
export const isMakerHost = (hostname: string): boolean => `.${hostname}`.endsWith(`.${MAKER_DOMAIN}`)
