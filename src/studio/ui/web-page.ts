/** Opens a page of the web in the system's browser; anything that is no https address is left alone. */
export function openWebPage(address: string): void {
  const url = address.trim()
  if (!url.startsWith('https://')) return
  if (window.lumetraApi.openExternalUrl) void window.lumetraApi.openExternalUrl(url).catch(() => {})
  else window.open(url, '_blank', 'noopener,noreferrer')
}
