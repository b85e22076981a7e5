const ESCAPES: Readonly<Record<string, string>> = {
  '<': '&lt;',
  '>': '&gt;',
  '&': '&amp;',
  '"': '&quot;',
  "'": '&apos;',
}
/** What XML 1.0 forbids even when it is escaped; one such character makes the whole message invalid. */
const FORBIDDEN = /[^\t\n\r\u0020-\uD7FF\uE000-\uFFFD\u{10000}-\u{10FFFF}]/gu

/** A text as it may stand inside an element. */
export function escapeXml(text: unknown): string {
  return String(text ?? '')
    .replace(FORBIDDEN, '')
    .replace(/[<>&"']/g, (character) => ESCAPES[character]!)
}

export interface SpokenForm {
  voice: string
  lang: string
  rate: string
  pitch: string
  volume: string
}

/** The document that asks for a text to be spoken. */
export function buildSsml(text: string, { voice, lang, rate, pitch, volume }: SpokenForm): string {
  return (
    '<speak version="1.0" xmlns="http://www.w3.org/2001/10/synthesis" ' +
    `xmlns:mstts="https://www.w3.org/2001/mstts" xml:lang="${lang}">` +
    `<voice name="${voice}"><prosody rate="${rate}" pitch="${pitch}" volume="${volume}">` +
    `${escapeXml(text)}</prosody></voice></speak>`
  )
}
