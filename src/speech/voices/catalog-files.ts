import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileSize, getVoiceDataRoot, getVoiceLibraryRoot, resolveContainedChild } from '../../host/index.ts'

/** Catalogues of voices that may come with an installation; without them the built-in voices are all there is. */

export interface CatalogVoice {
  id: string
  voiceKey?: string
  name?: string
  engine?: string
  gender?: string
  region?: string
  category?: string
  locale?: string
  sampleText?: string
  /** Path of a sample inside the voice library. */
  sampleUrl?: string
}

export interface CatalogLanguage {
  lang?: string
  code?: string
  sampleText?: string
  voices?: CatalogVoice[]
}

export interface VoiceOverride {
  displayName?: string
  gender?: string
  style?: string
  region?: string
  category?: string
  sampleText?: string
  sampleUrl?: string
}

export interface SyncCatalog {
  vieneuOverrides?: Record<string, VoiceOverride | undefined>
  /** Voices of the GPU engine that are hidden, as "vi/name_of_the_folder". */
  omniExclusions?: string[]
  /** By the same names. */
  omniOverrides?: Record<string, VoiceOverride | undefined>
  customOmniVoices?: CustomVoice[]
}

/** A voice of the GPU engine whose recording lies among the cleaned ones. */
interface CustomVoice {
  id?: string
  name?: string
  gender?: string
  category?: string
  sampleText?: string
  language?: string
  sampleUrl?: string
  folder?: string
}

/** A reader that keeps the first good content of a file; `reload` reads anew and leaves what is kept. */
function catalogReader<T>(fileName: string, accepts: (value: unknown) => boolean, empty: T) {
  const kept = new Map<string, T>()
  return (reload = false): T => {
    const file = join(getVoiceDataRoot(), fileName)
    const known = kept.get(file)
    if (known && !reload) return known
    try {
      const value: unknown = JSON.parse(readFileSync(file, 'utf8'))
      if (!accepts(value)) return empty
      if (!reload) kept.set(file, value as T)
      return value as T
    } catch {
      return empty // A missing or broken file is tried again by the next call.
    }
  }
}

/** The languages and voices that came with the installation. */
export const loadVoiceCatalog20 = catalogReader<CatalogLanguage[]>('voice-catalog.json', Array.isArray, [])

/** Corrections of single voices. */
export const loadSyncCatalog = catalogReader<SyncCatalog>(
  'voice-sync.json',
  (value) => typeof value === 'object' && value !== null && !Array.isArray(value),
  {},
)

const LARGEST_BROKEN_SAMPLE = 256

/** The file of a sample in the voice library, or nothing. */
export function resolveLibrarySamplePath(reference?: string): string | undefined {
  if (!reference) return undefined
  const name = reference
    .trim()
    .replace(/^\/+/, '')
    .replace(/^audio\/voice-library\//i, '')
  const file = resolveContainedChild(getVoiceLibraryRoot(), name)
  return file && fileSize(file) > LARGEST_BROKEN_SAMPLE ? file : undefined
}
