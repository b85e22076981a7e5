/** Text with plain letters in place of marked ones: "Đà Nẵng" reads "da Nang". Both forms of đ become "d". */
export function foldVietnamese(text: string): string {
  return text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/đ/gi, 'd')
}

/** The text without Vietnamese marks, in small letters: what searches compare. */
export const foldLower = (text: string): string => foldVietnamese(text).toLowerCase()

/** A hashtag's body: at most 28 ASCII letters and digits. */
export function foldToAsciiTag(raw: string | null | undefined): string {
  return foldVietnamese(String(raw ?? ''))
    .replace(/[^a-z\d]/gi, '')
    .slice(0, 28)
}
