import { readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { setImmediate } from 'node:timers/promises'
import {
  fileSize,
  getResourcesRoot,
  getVoiceDataRoot,
  getVoiceLibraryRoot,
  getWorkspaceRoot,
  listNames,
  resolveContainedChild,
  resolveSharedEcosystemHubRoot,
  resolveSharedOmniVoiceRoot,
  slugifyVoiceName,
} from '../../host/index.ts'
import {
  DEFAULT_VI_REGION,
  detectOmniVoiceGender,
  inferVoiceCategory,
  normalizeCategory,
  prettifyVoiceStem,
  toShortLangCode,
  type VoiceCategory,
  type VoiceRecord,
} from '../../shared/index.ts'
import { digestOf } from '../audio/speech-files.ts'
import { resolveLibrarySamplePath, type SyncCatalog, type VoiceOverride } from './catalog-files.ts'

/*
 * The voices that the GPU engine can imitate: a folder for each, with a recording and its words. They lie in
 * folders named after their languages, in several places; the first place that has a voice counts.
 */

export const VOICE_FILES = { clip: 'reference.wav', transcript: 'transcript.txt', facts: 'voice.json' }
const ENGINE_FOLDER = 'omnivoice'
const LIBRARY_SCOPE = 'library'
/** A smaller clip is a broken file. */
const SMALLEST_CLIP = 1000

/** Language folders and the short codes of their languages. */
export const OMNIVOICE_LANG_MAP: Readonly<Record<string, string>> = {
  vietnamese: 'vi',
  english: 'en',
  chinese: 'zh',
  hindi: 'hi',
  korean: 'ko',
  japanese: 'ja',
  thai: 'th',
  french: 'fr',
  spanish: 'es',
  german: 'de',
  indonesian: 'id',
  italian: 'it',
  portuguese: 'pt',
  russian: 'ru',
  filipino: toShortLangCode('fil-PH'),
  malay: 'ms',
  arabic: 'ar',
  turkish: 'tr',
  dutch: 'nl',
  polish: 'pl',
}

const tidy = (text: unknown) =>
  String(text ?? '')
    .normalize('NFC')
    .trim()
const lower = (text: unknown) => tidy(text).toLowerCase()

/** One of a pair of voices goes by several folder names; the other one is never shown. */
const SHOWN_TWIN = { key: 'phân_tích_quân_sự_1', name: 'Phân tích quân sự' }
const TWIN_KEYS: Readonly<Record<string, string>> = {
  phân_tích_quân_sự_1: SHOWN_TWIN.key,
  phan_tich_quan_su_1: SHOWN_TWIN.key,
}
const HIDDEN_TWIN_KEYS = ['phân_tích_quân_sự_2', 'phan_tich_quan_su_2']
const twinNumber = (name: string) => /^phân[\s_]*tích[\s_]*quân[\s_]*sự[\s_]*([12])$/i.exec(tidy(name))?.[1]

interface VoiceFacts {
  name?: string
  displayName?: string
  gender?: string
  preview_text?: string
}

function readText(file: string): string {
  try {
    return readFileSync(file, 'utf8')
      .replace(/^\uFEFF/, '')
      .trim()
  } catch {
    return '' // A voice without its words can still be heard.
  }
}

function readFacts(file: string): VoiceFacts {
  try {
    const facts: unknown = JSON.parse(readText(file))
    return typeof facts === 'object' && facts !== null ? facts : {}
  } catch {
    return {}
  }
}

function isFolder(path: string): boolean {
  try {
    return statSync(path).isDirectory()
  } catch {
    return false
  }
}

/** Where voice folders lie, the most important place first. */
function voiceRoots(): string[] {
  const runtime = resolveSharedOmniVoiceRoot()
  const places = [getWorkspaceRoot(), getResourcesRoot(), resolveSharedEcosystemHubRoot()]
  const roots = [runtime, ...places.map((place) => place && join(place, ENGINE_FOLDER))]
  const folders = roots.flatMap((root) => (root ? [join(root, 'voices')] : []))
  return [...new Set(folders)].filter(isFolder)
}

const cleanedFolder = (...names: string[]) => join(getVoiceDataRoot(), 'cleaned-voices', ...names)

function gpuVoiceId(code: string, key: string): string {
  if (code === 'vi') return `omni_${key}`
  const letters = key.replace(/[^a-z0-9_]/g, '')
  // Names in other scripts would all come out alike.
  return `omni_${code}_${/[a-z]/.test(letters) ? letters : digestOf([key], 8)}`
}

const regionOf = (code: string) => (code === 'vi' ? DEFAULT_VI_REGION : code.toUpperCase())

function librarySample(code: string, ...names: string[]): string | undefined {
  const files = names.map((name) =>
    resolveContainedChild(join(getVoiceLibraryRoot(), ENGINE_FOLDER, code), `${name}.mp3`),
  )
  return files.find((file) => file && fileSize(file) > 0)
}

function statedGender(value: unknown): 'female' | 'male' | undefined {
  return value === 'female' || value === 'male' ? value : undefined
}

interface Found {
  code: string
  /** Name of the voice's folder, and the key by which catalogues know it. */
  folderName: string
  key: string
  name: string
  facts?: VoiceFacts
  override?: VoiceOverride
  customCategory?: string
}

function describe(found: Found, scope: string): Omit<VoiceRecord, 'sampleText'> {
  const { code, folderName, key, name, facts, override, customCategory } = found
  const inferred = code === 'vi' ? inferVoiceCategory({ name, folderName }) : undefined
  const category: VoiceCategory | undefined =
    normalizeCategory(override?.category || customCategory, '', name) ?? inferred
  return {
    id: gpuVoiceId(code, key),
    name,
    engine: 'omnivoice',
    language: code,
    gender: statedGender(override?.gender) ?? detectOmniVoiceGender(folderName, name, facts),
    region: regionOf(code),
    style: category ?? '',
    ...(category && { category }),
    scope,
  }
}

/** The entries of a hand-written list, whatever it is. */
const listed = <T>(value: readonly T[] | undefined): readonly T[] =>
  Array.isArray(value) ? value.filter((entry) => entry !== null) : []

class Listing {
  readonly voices: VoiceRecord[] = []
  readonly #taken = new Set<string>()
  readonly #sync: SyncCatalog
  readonly #excluded: ReadonlySet<string>
  readonly #custom: ReadonlyMap<string, string | undefined>

  constructor(sync: SyncCatalog) {
    this.#sync = sync
    this.#excluded = new Set(listed(sync.omniExclusions).map(lower))
    this.#custom = new Map(listed(sync.customOmniVoices).map(({ id, category }) => [id ?? '', category]))
  }

  #take(voice: VoiceRecord): void {
    if (this.#taken.has(voice.id)) return
    this.#taken.add(voice.id)
    this.voices.push(voice)
  }

  #isExcluded(code: string, ...keys: string[]): boolean {
    return keys.some((key) => this.#excluded.has(`${code}/${key}`))
  }

  addFolder(root: string, languageFolder: string, folderName: string): void {
    const code = OMNIVOICE_LANG_MAP[languageFolder.toLowerCase()]!
    const folder = join(root, languageFolder, folderName)
    const clip = join(folder, VOICE_FILES.clip)
    const folderKey = lower(folderName)
    const key = TWIN_KEYS[folderKey] ?? folderKey
    if (HIDDEN_TWIN_KEYS.includes(folderKey) || this.#isExcluded(code, key, folderKey)) return
    if (this.#taken.has(gpuVoiceId(code, key)) || fileSize(clip) < 0) return

    const facts = readFacts(join(folder, VOICE_FILES.facts))
    const overrides = this.#sync.omniOverrides ?? {}
    const override = overrides[`${code}/${key}`] ?? overrides[`${code}/${folderKey}`]
    const stated = tidy(facts.displayName || facts.name)
    const plain = folderName.replaceAll('__', ' ').replaceAll('_', ' ')
    let name = stated || tidy(override?.displayName) || tidy(plain)
    if (twinNumber(name) === '2') return
    if (key === SHOWN_TWIN.key || twinNumber(name) === '1') name = SHOWN_TWIN.name

    const cleaned = cleanedFolder(code, key)
    const isCleaned = fileSize(join(cleaned, VOICE_FILES.clip)) > SMALLEST_CLIP
    const audioPath = isCleaned ? join(cleaned, VOICE_FILES.clip) : clip
    const words =
      (isCleaned && readText(join(cleaned, VOICE_FILES.transcript))) ||
      readText(join(folder, VOICE_FILES.transcript))
    const customCategory = this.#custom.get(gpuVoiceId(code, key))
    const refText = words || override?.sampleText || ''
    this.#take({
      ...describe({ code, folderName, key, name, facts, override, customCategory }, LIBRARY_SCOPE),
      samplePath:
        resolveLibrarySamplePath(override?.sampleUrl) ??
        librarySample(code, key, slugifyVoiceName(folderName)) ??
        audioPath,
      sampleText: refText || tidy(facts.preview_text),
      refText,
      audioPath,
    })
  }

  /** A voice of which the installation has only a sample. */
  addOverride(overrideKey: string, override: VoiceOverride): void {
    const [code = '', ...rest] = lower(overrideKey).split('/')
    const folderKey = rest.join('/')
    const key = TWIN_KEYS[folderKey] ?? folderKey
    if (!folderKey || !Object.values(OMNIVOICE_LANG_MAP).includes(code)) return
    if (HIDDEN_TWIN_KEYS.includes(folderKey) || this.#isExcluded(code, folderKey)) return
    const clip = cleanedFolder(code, key, VOICE_FILES.clip)
    const audioPath = fileSize(clip) >= 0 ? clip : undefined
    const samplePath = resolveLibrarySamplePath(override.sampleUrl) ?? audioPath
    if (!samplePath) return
    const name = tidy(override.displayName || prettifyVoiceStem(key))
    const customCategory = this.#custom.get(gpuVoiceId(code, key))
    const text = override.sampleText ?? ''
    this.#take({
      ...describe({ code, folderName: key, key, name, override, customCategory }, 'default'),
      samplePath,
      sampleText: text,
      refText: text,
      ...(audioPath && { audioPath }),
    })
  }

  addCustom(custom: NonNullable<SyncCatalog['customOmniVoices']>[number]): void {
    const folder = custom.id && custom.folder && resolveContainedChild(cleanedFolder(), custom.folder)
    if (!custom.id || !folder) return
    const audioPath = join(folder, VOICE_FILES.clip)
    if (fileSize(audioPath) < SMALLEST_CLIP) return
    const name = tidy(custom.name || custom.id)
    const code = lower(custom.language) || 'vi'
    const category = normalizeCategory(custom.category, '', name, true)
    const text = readText(join(folder, VOICE_FILES.transcript)) || tidy(custom.sampleText)
    this.#take({
      id: custom.id,
      name,
      engine: 'omnivoice',
      language: code,
      gender: statedGender(custom.gender) ?? 'female',
      region: regionOf(code),
      style: category ?? '',
      category,
      scope: 'default',
      samplePath: resolveLibrarySamplePath(custom.sampleUrl) ?? audioPath,
      sampleText: text,
      refText: text,
      audioPath,
    })
  }
}

const VIETNAMESE_ORDER = new Intl.Collator('vi')
const OTHER_ORDER = new Intl.Collator('en')

function inOrder(a: VoiceRecord, b: VoiceRecord): number {
  if (a.language !== b.language) {
    if (a.language === 'vi') return -1
    if (b.language === 'vi') return 1
    return a.language < b.language ? -1 : 1
  }
  return (a.language === 'vi' ? VIETNAMESE_ORDER : OTHER_ORDER).compare(a.name, b.name)
}

/** So many folders are read before the program may do something else. */
const FOLDERS_AT_ONCE = 10

/** Every voice of the installation that the GPU engine can imitate, Vietnamese ones first. */
export async function listVoiceFolders(sync: SyncCatalog): Promise<VoiceRecord[]> {
  const listing = new Listing(sync)
  const roots = voiceRoots()
  for (const root of roots)
    for (const language of listNames(root).filter((name) => name.toLowerCase() in OMNIVOICE_LANG_MAP))
      for (const [index, name] of listNames(join(root, language)).entries()) {
        if (index % FOLDERS_AT_ONCE === 0) await setImmediate()
        listing.addFolder(root, language, name)
      }
  if (!roots.length)
    for (const [key, override] of Object.entries(sync.omniOverrides ?? {}))
      if (override) listing.addOverride(key, override)
  for (const custom of listed(sync.customOmniVoices)) listing.addCustom(custom)
  return listing.voices.sort(inOrder)
}
