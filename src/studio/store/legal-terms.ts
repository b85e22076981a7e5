import type { StudioEnvironment } from './environment.ts'
import { recordOf } from './stored-values.ts'

const LEGAL_TERMS_STORAGE_KEY = 'lumetra.legal.accepted.v1'
/** A new wording gets a new version; whoever accepted the old one is asked again. */
export const LEGAL_TERMS_VERSION = '2026-11-26-v1'

/** Whether the terms in their present wording were accepted in this storage. */
export function hasAcceptedLegalTerms(storage: StudioEnvironment['storage']): boolean {
  try {
    const record = recordOf(JSON.parse(storage?.getItem(LEGAL_TERMS_STORAGE_KEY) || 'null'))
    return Boolean(record.accepted) && record.version === LEGAL_TERMS_VERSION
  } catch {
    return false // An unreadable acceptance is none; the dialog asks again.
  }
}

/** Remembers that the terms were accepted just now. */
export function persistLegalTermsAcceptance(storage: StudioEnvironment['storage']): void {
  const acceptance = {
    accepted: true,
    version: LEGAL_TERMS_VERSION,
    acceptedAt: new Date().toISOString(),
  }
  try {
    storage?.setItem(LEGAL_TERMS_STORAGE_KEY, JSON.stringify(acceptance))
  } catch {
    // Storage that takes nothing: the studio goes on, and the next start asks again.
  }
}
