import { useSyncExternalStore } from 'react'
import {
  type AuditionRequest,
  type AuditionResult,
  buildLocalMediaUrl,
  errorText,
  extractCleanVoiceBaseName,
  isEdgeVoiceId,
} from '../../../shared/index.ts'
import { toPageAddress } from '../../platform/index.ts'
import { getPublicTtsEngineLabel, tell } from '../../store/index.ts'
import { clipFromDataUrl, keptClips, releaseClip } from './clip-cache.ts'
import { SinglePlayer } from './single-player.ts'

/** Most voice samples that are kept. */
const MAX_RENDERER_CACHE = 240
/** Voices of one list whose samples are fetched ahead. */
const AHEAD = 8
/** Most recordings of this computer that are kept. */
const MAX_SAMPLE_FILES = 80
/** A smaller file holds no sound. */
const SMALLEST_SAMPLE = 256

/** One voice as it speaks for a project. */
export interface AuditionedVoice {
  voiceId: string
  ttsEngine: string
  targetLanguage: string
  customRefWavPath?: string
  sampleText?: string
  /** A recording of the voice on this computer: it is heard at once, without a request. */
  samplePath?: string
}

/** Why a sample isn't heard, with the reason that was given. */
export interface AuditionFailure {
  /** The answer held no sound, the request failed, or the page can't play what came. */
  at: 'answer' | 'request' | 'play'
  reason: string
}

const player = new SinglePlayer('voice-audition')
const inFlightPrefetches = new Map<string, Promise<string | undefined>>()
let batchWarmToken = 0

/** The key under which a screen finds a voice's sample in the player's snapshot. */
export const buildVoiceAuditionKey = (voice: AuditionedVoice): string =>
  ['voice', voice.ttsEngine, voice.targetLanguage, voice.voiceId, voice.customRefWavPath ?? ''].join(':')

/** The key of a scene's narration in the player's snapshot. */
export const sceneAudioKey = (sceneId: string): string => `scene:${sceneId}`

/** Whether a sample would start without a request. */
export const isVoiceAuditionReady = (key: string): boolean => keptClips.get(key) !== undefined

/** Whether some voice sample is heard now. */
export const isAnyVoiceAuditionPlaying = (): boolean =>
  player.snapshot().activeKey?.startsWith('voice:') ?? false

const requestFor = (voice: AuditionedVoice): AuditionRequest => ({
  voiceId: voice.voiceId,
  ttsEngine: voice.ttsEngine,
  targetLanguage: voice.targetLanguage,
  customRefWavPath: voice.ttsEngine === 'vieneu' ? voice.customRefWavPath : undefined,
  sampleText: voice.sampleText,
  // Only the player speeds up, or a fast sample would be played faster again.
  speed: 1,
})

const localAddress = (path: string) => toPageAddress(buildLocalMediaUrl(path))

function clipOf({ ok, dataUrl, audioPath }: AuditionResult): { address: string; bytes: number } | undefined {
  if (!ok) return undefined
  if (dataUrl) return clipFromDataUrl(dataUrl) ?? { address: dataUrl, bytes: dataUrl.length }
  return audioPath ? { address: localAddress(audioPath), bytes: 0 } : undefined
}

/** Who reads the sample, when it isn't the voice that was asked. */
const otherVoice = ({ usedVoice }: AuditionResult, { voiceId }: AuditionedVoice): string | undefined =>
  usedVoice && usedVoice !== voiceId && isEdgeVoiceId(usedVoice) ? usedVoice : undefined

/** The playable address of an answer; only the asked voice's own sample is kept. */
function cacheResolvedAudio(voice: AuditionedVoice, answer: AuditionResult): string | undefined {
  const key = buildVoiceAuditionKey(voice)
  const known = keptClips.get(key)
  if (known) {
    keptClips.touch(key)
    return known
  }
  const clip = clipOf(answer)
  if (clip && !otherVoice(answer, voice)) keptClips.keep(key, clip, MAX_RENDERER_CACHE)
  return clip?.address
}

/** Fetches a voice's sample before it is asked for; answers its address, or nothing when there is none. */
export function prefetchAuditionVoice(voice: AuditionedVoice): Promise<string | undefined> {
  if (!voice.voiceId) return Promise.resolve(undefined)
  const key = buildVoiceAuditionKey(voice)
  const known = keptClips.get(key) ?? inFlightPrefetches.get(key)
  if (known) return Promise.resolve(known)
  const pending = window.lumetraApi
    .prefetchVoiceAudition(requestFor(voice))
    .then((answer) => {
      if (!otherVoice(answer, voice)) return cacheResolvedAudio(voice, answer)
    })
    // Nobody asked for it yet; a click asks again and says what is wrong.
    .catch(() => undefined)
    .finally(() => inFlightPrefetches.delete(key))
  inFlightPrefetches.set(key, pending)
  return pending
}

/** Fetches the samples of a list one after the other, in the background; the next list ends it. */
export function prefetchLanguageVoiceBatch({
  voiceIds,
  limit = AHEAD,
  ...shared
}: Pick<AuditionedVoice, 'ttsEngine' | 'targetLanguage' | 'sampleText'> & {
  voiceIds: readonly string[]
  limit?: number
}): void {
  batchWarmToken += 1
  const token = batchWarmToken
  const ids = [...new Set(voiceIds.filter(Boolean))].slice(0, limit)
  void (async () => {
    for (const voiceId of ids) {
      if (token !== batchWarmToken) return
      await prefetchAuditionVoice({ ...shared, voiceId })
    }
  })()
}

/** Keeps the bytes of a recording for the next time. */
async function keepSampleFile(key: string, address: string): Promise<void> {
  try {
    const clip = await (await fetch(address)).blob()
    if (clip.size <= SMALLEST_SAMPLE) return
    keptClips.keep(key, { address: URL.createObjectURL(clip), bytes: clip.size }, MAX_SAMPLE_FILES)
  } catch {
    // It is heard all the same, and read again the next time.
  }
}

async function playSampleFile(key: string, path: string, speed: number, turn: number): Promise<void> {
  const fileKey = `sample:${path}`
  const kept = keptClips.get(fileKey)
  const address = localAddress(path)
  if (!kept) void keepSampleFile(fileKey, address)
  await player.play(key, kept ?? address, speed, turn)
}

function tellFailure({ ttsEngine }: AuditionedVoice, { at, reason }: AuditionFailure): void {
  const label = getPublicTtsEngineLabel(ttsEngine, 'vi')
  const labelEn = getPublicTtsEngineLabel(ttsEngine, 'en')
  if (at !== 'answer') tell('error', `Lỗi phát thử giọng: ${reason}`, `Voice preview error: ${reason}`)
  else if (reason) tell('error', reason)
  else tell('error', `Không thể phát thử ${label}.`, `Unable to audition ${labelEn}.`)
}

/**
 * Plays a voice's sample, or stops it while it plays; `forcePlay` starts it in any case. `onFailure` says what went
 * wrong in words of its own.
 */
export async function toggleAuditionVoice({
  speed = 1,
  forcePlay = false,
  onFailure,
  ...voice
}: AuditionedVoice & {
  speed?: number
  forcePlay?: boolean
  onFailure?: (failure: AuditionFailure) => void
}): Promise<void> {
  const key = buildVoiceAuditionKey(voice)
  if (player.snapshot().activeKey === key && !forcePlay) return player.stop()
  const turn = player.takeTurn()
  const fail = (at: AuditionFailure['at'], error: unknown = '') => {
    if (!player.holds(turn)) return
    player.awaits(null)
    const failure = { at, reason: error ? errorText(error) : '' }
    if (onFailure) onFailure(failure)
    else tellFailure(voice, failure)
  }
  if (voice.samplePath)
    return playSampleFile(key, voice.samplePath, speed, turn).catch((error) => fail('play', error))

  // Her recording can have been made anew under its old name.
  if (voice.customRefWavPath) keptClips.drop(key)
  const known = keptClips.get(key)
  if (known) {
    try {
      return await player.play(key, known, speed, turn)
    } catch {
      // The file behind it may be gone: it is fetched anew.
      keptClips.drop(key)
    }
  }
  player.awaits(key)
  let answer: AuditionResult
  try {
    answer = await window.lumetraApi.auditionVoice(requestFor(voice))
  } catch (error) {
    return fail('request', error)
  }
  if (!player.holds(turn)) return
  const address = cacheResolvedAudio(voice, answer)
  if (!address) return fail('answer', answer.errorMessage)
  const other = otherVoice(answer, voice)
  if (other) tellOtherVoice(other)
  try {
    await player.play(key, address, speed, turn)
    if (other) releaseWhenLeft(address, key)
  } catch (error) {
    if (other) releaseClip(address)
    fail('play', error)
  }
}

/** Plays a recording of this computer from its start; rejects when it can't be played. */
export function playRecording(key: string, path: string, speed: number): Promise<void> {
  return playSampleFile(key, path, speed, player.takeTurn())
}

function tellOtherVoice(voiceId: string): void {
  const name = extractCleanVoiceBaseName(null, voiceId)
  tell(
    'info',
    `Giọng này chưa trả lời, bạn đang nghe ${name}.`,
    `This voice did not answer; you are hearing ${name}.`,
  )
}

/** Gives a clip's memory back once it isn't heard any more. */
function releaseWhenLeft(address: string, key: string): void {
  const end = player.subscribe(() => {
    if (player.snapshot().activeKey === key) return
    end()
    releaseClip(address)
  })
}

/** Plays a scene's narration, or stops it while it plays. */
export async function togglePlaySceneAudio(sceneId: string, wavPath: string | undefined): Promise<void> {
  const key = sceneAudioKey(sceneId)
  if (player.snapshot().activeKey === key) return player.stop()
  if (!wavPath) return
  const turn = player.takeTurn()
  try {
    // The same name may hold a new recording.
    await player.play(key, `${localAddress(wavPath)}&v=${Date.now()}`, 1, turn)
  } catch (error) {
    tell('error', `Không phát được giọng cảnh này: ${errorText(error)}`)
  }
}

/** Ends the sample or narration that is heard or awaited. */
export const stopAuditionPlayback = player.stop

/** Ends a voice sample; a narration goes on. */
export function stopVoiceSample(): void {
  const { activeKey, loadingKey } = player.snapshot()
  if ((activeKey ?? loadingKey)?.startsWith('voice:')) player.stop()
}

/** Changes the speed of a voice sample while it plays; a narration already has its own. */
export function setAuditionPlaybackRate(speed: number): void {
  if (isAnyVoiceAuditionPlaying()) player.setRate(speed)
}

/** Which clip plays and which one is awaited; the screen is drawn anew at every change. */
export const useAuditionPlayerState = () => useSyncExternalStore(player.subscribe, player.snapshot)
