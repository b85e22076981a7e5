/*
 * How news sites number the further pages of a section. Each rule takes the address of its first page; home
 * pages have no further ones where the number would join the host.
 */

type PageRule = (listingUrl: string, page: number) => string

/** The ending of section addresses on many sites. */
export const PAGE_SUFFIX = '.htm'

const withoutEndSlash = (address: string) => address.replace(/\/+$/, '')
const isHomePage = (address: string) => URL.parse(address)?.pathname === '/'

/** "/the-thao" and "/the-thao-p2". */
export const dashPages: PageRule = (listingUrl, page) => {
  if (page <= 1) return listingUrl
  if (isHomePage(listingUrl)) return ''
  return `${withoutEndSlash(listingUrl).replace(/-p\d+$/, '')}-p${page}`
}

/** "/the-thao.htm" and "/the-thao/trang-2.htm". */
export const trangPages: PageRule = (listingUrl, page) => {
  if (page <= 1) return listingUrl
  return `${withoutEndSlash(listingUrl.replace(/\.htm$/i, ''))}/trang-${page}${PAGE_SUFFIX}`
}

/** "/the-thao" and, for the second page, "/the-thao-page1". */
export const zeroBasedPages: PageRule = (listingUrl, page) => {
  if (page <= 1) return listingUrl
  return isHomePage(listingUrl) ? '' : `${withoutEndSlash(listingUrl)}-page${page - 1}`
}
