import {
  type BundledBgmTrack,
  getTemplateById,
  keepSame,
  LEGACY_BGM_ID_MAP,
  normalizeBgmSelectionIds,
} from '../../../shared/index.ts'
import type { Change } from '../action-row.ts'
import type { StudioState } from '../state.ts'

const templateTrack = (state: StudioState): string => getTemplateById(state.selectedTemplateId).defaultBgmId

/** The music id that a stored one stands for among the tracks that are there. */
export function resolveValidBgmId(
  rawId: string,
  availableBgms: readonly BundledBgmTrack[],
  fallbackId: string,
): string {
  if (rawId === 'none') return rawId
  if (availableBgms.length === 0) return rawId || fallbackId || 'none'
  const listed = new Set(availableBgms.map((track) => track.id))
  const candidates = [rawId, LEGACY_BGM_ID_MAP.get(rawId), fallbackId, LEGACY_BGM_ID_MAP.get(fallbackId)]
  return candidates.find((id) => id !== undefined && listed.has(id)) ?? availableBgms[0]!.id
}

/** A playlist of tracks that are there; the fallback alone when none is left. */
export function resolveValidBgmIds(
  ids: readonly string[],
  availableBgms: readonly BundledBgmTrack[],
  fallbackId: string,
  templateTrackId: string,
): string[] {
  return normalizeBgmSelectionIds(
    ids.map((id) => resolveValidBgmId(id, availableBgms, templateTrackId)),
    fallbackId,
  )
}

/** A playlist of the library; while it plays, the first track is the one that counts as chosen. */
export function playlistOf(
  state: StudioState,
  ids: readonly string[],
): Pick<StudioState, 'bgmId' | 'bgmIds'> {
  return { bgmId: ids[0]!, bgmIds: keepSame(state.bgmIds, [...ids]) }
}

/** What a choice of tracks brings along: the level at which they sound best, if they name one. */
const atLevel = (volumeDb: number | undefined) => (volumeDb === undefined ? {} : { bgmVolumeDb: volumeDb })

/** Chooses one track; switching the music off keeps the playlist and the user's own file for later. */
export function setBgmId(state: StudioState, bgmId: string, volumeDb?: number): Change {
  const choice = { bgmId, bgmCustomizedByUser: true }
  if (bgmId === 'none' || bgmId === 'custom') return choice
  return { ...choice, ...playlistOf(state, [bgmId]), customBgmPath: '', ...atLevel(volumeDb) }
}

/** Chooses a playlist; an empty one leaves the user's own file, or no music. */
export function setBgmIds(state: StudioState, ids: string[], volumeDb?: number): Change {
  const bgmIds = normalizeBgmSelectionIds(ids)
  const choice = { bgmCustomizedByUser: true, ...atLevel(volumeDb) }
  if (bgmIds.length === 0) return { ...choice, bgmIds, bgmId: state.customBgmPath ? 'custom' : 'none' }
  return { ...choice, ...playlistOf(state, bgmIds), customBgmPath: '' }
}

/** Chooses the user's own music file, or goes back to the playlist that she had before. */
export function setCustomBgmPath(state: StudioState, path: string): Change {
  const customBgmPath = (path ?? '').trim()
  const choice = { customBgmPath, bgmCustomizedByUser: true }
  const library = playlistOf(state, state.bgmIds.length ? state.bgmIds : [templateTrack(state)])
  // A file switches the music on; taking it away leaves silence as it is.
  const keepsId = (state.bgmId === 'none') !== (customBgmPath !== '')
  return keepsId ? choice : { ...choice, ...library }
}

/** Takes the list of tracks, and leads the choice from tracks that left the library to their successors. */
export function setBgms(state: StudioState, bgms: BundledBgmTrack[]): Change {
  if (bgms.length === 0 || state.bgmId === 'none') return { bgms }
  const bgmId = resolveValidBgmId(state.bgmId, bgms, templateTrack(state))
  return { bgms, ...playlistOf(state, resolveValidBgmIds(state.bgmIds, bgms, bgmId, templateTrack(state))) }
}

const MOOD_WORDS = [
  ['breaking', ['breaking', 'giật gân', 'tin nóng', 'khẩn', 'trống dồn']],
  ['epic', ['epic', 'hùng hồn', 'hào hùng', 'thời đại', 'trailer']],
  ['upbeat', ['upbeat', 'vui', 'sôi động', 'showbiz', 'review', 'bán hàng']],
  ['emotional', ['emotional', 'cảm xúc', 'nhân văn', 'piano', 'ấm áp', 'buồn']],
  ['suspense', ['suspense', 'điều tra', 'bí ẩn', 'pháp luật', 'hồi hộp']],
] as const

export type BgmCategory = (typeof MOOD_WORDS)[number][0] | 'tech'

/** The shelf of the music library on which a track stands. */
export function inferBgmCategory(track: Pick<BundledBgmTrack, 'id' | 'mood' | 'category'>): BgmCategory {
  const own = [...MOOD_WORDS.map(([category]) => category), 'tech' as const].find(
    (category) => category === track.category,
  )
  const text = `${track.id} ${track.mood ?? ''}`.toLowerCase()
  return own ?? MOOD_WORDS.find(([, words]) => words.some((word) => text.includes(word)))?.[0] ?? 'tech'
}
