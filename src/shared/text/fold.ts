/** Text with plain letters in place of marked ones: "Đà Nẵng" reads "da Nang". Both forms of đ become "d". */
export function foldVietnamese(text: string): string {
  return text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/đ/gi, 'd')
}

/** A hashtag's body: at most 28 ASCII letters and digits. */
export function foldToAsciiTag(raw: string | null | undefined): string {
  return foldVietnamese(String(raw ?? ''))
    .replace(/[^a-z\d]/gi, '')
    .slice(0, 28)
}
