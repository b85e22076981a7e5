/** The address under which the page can load a file or picture of the back end; all others stay as they are. */
export function toPageAddress(address: string): string {
  return address.replace(/^media-local:\/\//, '/media-local/').replace(/^news-thumb:\/\//, '/news-thumb/')
}
