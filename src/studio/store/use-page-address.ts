import { toPageAddress } from '../platform/index.ts'
import { useLumetraStore } from './use-lumetra-store.ts'

/**
 * The address under which a component shows a file or picture. A corrected file gets another one, since the browser
 * would show again what it knows of the old.
 */
export function usePageAddress(address: string): string {
  const count = useLumetraStore((studio) => studio.correctedFiles[address])
  return toPageAddress(address) + (count ? `&correction=${count}` : '')
}
