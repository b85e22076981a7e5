/** The class attribute for a kit class, its variants and whatever the caller adds. */
export function classes(...names: (string | false | null | undefined)[]): string {
  return names.filter(Boolean).join(' ')
}
