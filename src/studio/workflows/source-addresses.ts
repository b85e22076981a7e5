export interface SourceAddresses {
  /** In canonical form, each once, in the order of their first line. */
  validUrls: string[]
  invalidLines: string[]
}

const unsafe = /^(?:javascript|data|file|vbscript):/i
const hasScheme = /^[a-z][a-z0-9+.-]*:\/\//i
/** A dot inside the first word, as in "baovungcao.example/tin". */
const looksLikeHost = /^[^\s.][^\s]*\.[^\s]/

function readAddress(line: string): string | null {
  if (unsafe.test(line)) return null
  if (!hasScheme.test(line) && !looksLikeHost.test(line)) return null
  const address = URL.parse(hasScheme.test(line) ? line : `https://${line}`)
  if (!address || !/^https?:$/.test(address.protocol) || !address.hostname.includes('.')) return null
  return address.href
}

/** The web addresses of a pasted text, one a line, and the lines that are none. */
export function parseCustomSourceUrls(rawText: string | null | undefined): SourceAddresses {
  const lines = (rawText ?? '')
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)
  const valid = new Map<string, string>()
  const invalidLines: string[] = []
  for (const line of lines) {
    const address = readAddress(line)
    if (address === null) invalidLines.push(line)
    else if (!valid.has(address.toLowerCase())) valid.set(address.toLowerCase(), address)
  }
  return { validUrls: [...valid.values()], invalidLines }
}
