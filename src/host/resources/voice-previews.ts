import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { type BundledVoicePreview, foldVietnamese, type TtsEngineId } from '../../shared/index.ts'
import { resolveContainedChild } from '../files/contained-path.ts'
import { getVoiceLibraryRoot, getVoicePreviewsRoot } from '../places/speech-places.ts'
import { fileSize } from '../places/system.ts'

/*
 * Samples of voices that come with the program. The manifest names a file and its sentence for each voice;
 * files that it doesn't name are found by the voice's id. An answer never leaves the two folders of samples.
 */

/** A sample must be larger than this; less is a broken file. */
const SMALLEST_SAMPLE_BYTES = 512
const SAMPLE_ENDING = '.mp3'
const LOCAL_PRESET = 'preset_local_'

interface PreviewEntry {
  /** Relative to the folder of previews. */
  file?: string
  text?: string
}
interface VoicePreviewManifest {
  edge: Record<string, PreviewEntry>
  vieneu: Record<string, PreviewEntry>
}

const bundledPreviewManifestCache = new Map<string, VoicePreviewManifest>()

/** A voice's name as it may stand in a file name: small letters, digits and "_". */
export function slugifyVoiceName(name: unknown): string {
  const slug = foldVietnamese(String(name ?? ''))
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '_')
  return slug.replace(/^_|_$/g, '') || 'voice'
}

/** The sentences and files of the shipped samples; kept once it could be read. */
export function loadBundledVoicePreviewManifest(): VoicePreviewManifest | undefined {
  const root = getVoicePreviewsRoot()
  const known = bundledPreviewManifestCache.get(root)
  if (known) return known
  try {
    const manifest = JSON.parse(readFileSync(join(root, 'previews.json'), 'utf8'))
    if (!manifest?.edge || !manifest.vieneu) return undefined
    bundledPreviewManifestCache.set(root, manifest)
    return manifest
  } catch {
    // Without a manifest the samples are found by their names.
    return undefined
  }
}

/** A sample file inside a folder, or nothing when it is missing, broken or elsewhere. */
export function resolveSafePreviewFile(folder: string, relativePath: string): string | undefined {
  const file = resolveContainedChild(folder, relativePath)
  return file && fileSize(file) > SMALLEST_SAMPLE_BYTES ? file : undefined
}

function fromManifest(engine: 'edge' | 'vieneu', id: string): BundledVoicePreview | undefined {
  const root = getVoicePreviewsRoot()
  const voices = loadBundledVoicePreviewManifest()?.[engine] ?? {}
  const alike = (key: string) =>
    key.toLowerCase() === id.toLowerCase() ||
    (engine === 'vieneu' && slugifyVoiceName(key) === slugifyVoiceName(id))
  const keys = [...(Object.hasOwn(voices, id) ? [id] : []), ...Object.keys(voices).filter(alike)]
  for (const voiceId of keys) {
    const entry = voices[voiceId]
    const filePath = entry?.file && resolveSafePreviewFile(root, entry.file)
    if (filePath) return { filePath, text: entry.text, voiceId }
  }
  return undefined
}

/** CPU voices of the library are files such as "preset_local_Giong_Nu.mp3". */
function fromLocalPresets(id: string): BundledVoicePreview | undefined {
  if (id.includes('/')) return undefined
  const library = getVoiceLibraryRoot()
  const name = id.replace(/^(?:vieneu[_:]|preset_local_)/i, '').trim()
  const key = name
    .replace(/[^A-Za-z0-9]+/g, '_')
    .replace(/^_|_$/g, '')
    .toLowerCase()
  const slug = slugifyVoiceName(name)
  const file = readdirSync(library)
    .filter((entry) => entry.startsWith(LOCAL_PRESET) && entry.endsWith(SAMPLE_ENDING))
    .find((entry) => {
      const stem = entry.slice(LOCAL_PRESET.length, -SAMPLE_ENDING.length)
      return stem.toLowerCase() === key || stem.toLowerCase() === slug || slugifyVoiceName(stem) === slug
    })
  const filePath = file && resolveSafePreviewFile(library, file)
  return filePath ? { filePath, voiceId: name } : undefined
}

function named(folder: string, file: string, voiceId: string): BundledVoicePreview | undefined {
  const filePath = resolveSafePreviewFile(folder, file)
  return filePath ? { filePath, voiceId } : undefined
}

function findPreview(engine: TtsEngineId, id: string): BundledVoicePreview | undefined {
  const previews = getVoicePreviewsRoot()
  const library = getVoiceLibraryRoot()
  const plainId = /^[\w-]+$/.test(id)
  if (existsSync(previews) && engine !== 'omnivoice') {
    const known = fromManifest(engine, id)
    if (known) return known
    const file = engine === 'edge' ? plainId && id : slugifyVoiceName(id)
    const sample = file && named(previews, `${engine}/${file}${SAMPLE_ENDING}`, id)
    if (sample) return sample
  }
  if (!existsSync(library)) return undefined
  if (engine === 'vieneu') return fromLocalPresets(id)
  if (engine === 'edge') return plainId ? named(library, `${id}${SAMPLE_ENDING}`, id) : undefined
  return named(library, `omnivoice/${id.replace(/^omnivoice[/_:]/i, '')}${SAMPLE_ENDING}`, id)
}

/** The shipped sample of a voice, or nothing. */
export function resolveBundledVoicePreview(
  engine: TtsEngineId,
  voiceId: unknown,
): BundledVoicePreview | undefined {
  const id = String(voiceId ?? '').trim()
  if (id === '' || /\.\.|[\\\0]/.test(id)) return undefined
  try {
    return findPreview(engine, id)
  } catch {
    // A folder that can't be read has no samples.
    return undefined
  }
}
