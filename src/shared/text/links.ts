/** Behind "www." or the letters of short links: "s.shopee.vn", "vt.tiktok.com", but "m.me". */
const LINK =
  /https?:\/\/(?:(?:www|[a-z]{1,2})\.(?=[^\s/?#]+\.))?([^\s/?#]+)([/?#]\S*?)?\/?(?=[.,;:!?…)"”]*(?:\s|$))/g
/** "/aokhoacnu24h", "/0912345678", "/TiemBanhNha"; "/ZSabcdEfG" and "/3VbTzq9kLm" are codes. */
const PAGE_NAME = /^\/@?(?:[\p{Ll}\d._]+|(?:\p{Lu}\p{Ll}+)+)$/u

/** A text with its pasted links as a person says them: by their site, and the page if that has a name. */
export const nameLinks = (text: string): string =>
  text.replace(LINK, (_link, site: string, page = '') => (PAGE_NAME.test(page) ? site + page : site))
