import { existsSync } from 'node:fs'
import { slugifyVoiceName } from '../../host/index.ts'
import { toShortLangCode, type VoiceRecord } from '../../shared/index.ts'
import { loadSyncCatalog } from './catalog-files.ts'
import { listVoiceFolders } from './voice-folders.ts'
import { readUserClonedVoices } from './voice-store.ts'

/** A batch asks for its voice once for each scene. */
const KEPT_MS = 1000
const ENGINE_PREFIX = /^omni(?:voice)?_(?:[a-z]{2,3}_)?/i

const lower = (text: string | undefined) => (text ?? '').normalize('NFC').toLowerCase()
const slug = (text: string) => slugifyVoiceName(text.replace(ENGINE_PREFIX, ''))
/** Of every name without Latin letters. */
const EMPTY_SLUG = slugifyVoiceName('')

function matchVoice(voices: readonly VoiceRecord[], voiceId: string): VoiceRecord | undefined {
  const wanted = lower(voiceId.trim())
  if (!wanted) return undefined
  const key = slug(wanted)
  return (
    voices.find((voice) => lower(voice.id) === wanted) ??
    voices.find((voice) => lower(voice.name) === wanted) ??
    voices.find((voice) => key !== EMPTY_SLUG && [slug(voice.id), slugifyVoiceName(voice.name)].includes(key))
  )
}

/** The user's clones as voices of the GPU engine, newest first. */
function listClones(): VoiceRecord[] {
  return readUserClonedVoices().map((clone) => ({
    ...clone,
    name: (clone.name || clone.id).normalize('NFC').trim(),
    engine: 'omnivoice',
    scope: 'user',
    samplePath: clone.samplePath || clone.audioPath,
    sampleText: clone.refText || clone.sampleText || '',
  }))
}

/** All voices of the GPU engine. The folders are read at most once a second; a clone counts at once. */
export class GpuVoices {
  #folders: Promise<VoiceRecord[]> | undefined
  #readAt = 0

  async listOmniVoices(reload = false): Promise<VoiceRecord[]> {
    if (reload || !this.#folders || performance.now() - this.#readAt > KEPT_MS) {
      this.#readAt = performance.now()
      this.#folders = listVoiceFolders(loadSyncCatalog(reload))
    }
    const folders = await this.#folders
    const clones = new Map(listClones().map((clone) => [clone.id, clone]))
    return [...clones.values(), ...folders.filter((voice) => !clones.has(voice.id))]
  }

  /** The voice with this id or name; else one that speaks the language, else any, and then `isOther` is true. */
  async findOmniVoiceById(
    voiceId: string,
    targetLanguage?: string,
  ): Promise<{ voice: VoiceRecord; isOther: boolean } | undefined> {
    const voices = await this.listOmniVoices()
    const match = matchVoice(voices, voiceId)
    if (match) return { voice: match, isOther: false }
    const language = toShortLangCode(targetLanguage || 'vi-VN')
    const speaking = voices.filter((voice) => voice.audioPath && existsSync(voice.audioPath))
    const voice = speaking.find((candidate) => candidate.language === language) ?? speaking[0]
    return voice && { voice, isOther: voiceId.trim() !== '' }
  }
}
