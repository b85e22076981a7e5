import { type BundledBgmTrack, clamp, foldLower, normalizeBgmSelectionIds } from '../../../shared/index.ts'
import { inferBgmCategory, type StudioState, useLumetraStore } from '../../store/index.ts'

export const QUIETEST_DB = -30
export const LOUDEST_DB = -8
/** What plays when music is switched on and none was ever chosen. */
export const FIRST_TRACK = 'breaking-chase-pulse'

type Music = Pick<StudioState, 'bgmId' | 'bgmIds' | 'customBgmPath'>

/** Whether the user's own file plays. */
export const isCustomBgmActive = ({ bgmId, customBgmPath }: Music): boolean =>
  bgmId !== 'none' && customBgmPath !== ''

/** The tracks of the library that play, in their order. */
export const selectedBgmIds = (music: Music): string[] =>
  music.bgmId === 'none' || isCustomBgmActive(music)
    ? []
    : normalizeBgmSelectionIds(music.bgmIds, music.bgmId)

/** A music level as users know it. */
export const bgmVolumePercent = (db: number): number =>
  clamp(Math.round(((db - QUIETEST_DB) / (LOUDEST_DB - QUIETEST_DB)) * 100), 5, 100)

/** The tracks on a shelf that hold every typed word, whatever its case and marks. */
export function filterBgms(
  tracks: readonly BundledBgmTrack[],
  shelf: string,
  typed: string,
): BundledBgmTrack[] {
  const words = foldLower(typed).split(/\s+/).filter(Boolean)
  return tracks.filter((track) => {
    if (shelf !== 'all' && inferBgmCategory(track) !== shelf) return false
    const text = foldLower([track.name, track.mood, track.id].filter(Boolean).join(' '))
    return words.every((word) => text.includes(word))
  })
}

/** Switches the music off, or on as it was; `lastTrack` plays when nothing else is left. */
export function switchMusic(isOn: boolean, lastTrack: string): void {
  const { bgmIds, customBgmPath, setBgmId, setBgmIds } = useLumetraStore.getState()
  if (!isOn) setBgmId('none')
  else if (customBgmPath) setBgmId('custom')
  else if (bgmIds.length) setBgmIds(bgmIds)
  else setBgmId(lastTrack)
}

/** Puts a track at the end of the playlist, or takes it out. */
export function togglePlaylistTrack({ id, recommendedDb }: BundledBgmTrack): void {
  const studio = useLumetraStore.getState()
  const selected = selectedBgmIds(studio)
  if (selected.includes(id)) studio.setBgmIds(selected.filter((one) => one !== id))
  else studio.setBgmIds([...selected, id], selected.length ? undefined : recommendedDb)
}

/** What a click on a track does: it becomes the music, or joins a playlist of several. */
export function pickTrack(track: BundledBgmTrack): void {
  const studio = useLumetraStore.getState()
  if (selectedBgmIds(studio).length > 1) togglePlaylistTrack(track)
  else studio.setBgmId(track.id, track.recommendedDb)
}

/** Adds all given tracks to the playlist; when they are in it already, only its first one stays. */
export function selectAllOrOne(tracks: readonly BundledBgmTrack[]): void {
  const studio = useLumetraStore.getState()
  const selected = selectedBgmIds(studio)
  if (holdsAll(selected, tracks)) studio.setBgmId(selected[0]!)
  else studio.setBgmIds([...selected, ...tracks.map(({ id }) => id)])
}

/** Whether there are tracks and every one is selected. */
export const holdsAll = (selected: readonly string[], tracks: readonly BundledBgmTrack[]): boolean =>
  tracks.length > 0 && tracks.every(({ id }) => selected.includes(id))

/** Chooses any track but the present one, and answers it. */
export function pickRandomTrack(tracks: readonly BundledBgmTrack[]): BundledBgmTrack | undefined {
  const { bgmId, setBgmId } = useLumetraStore.getState()
  const others = tracks.filter(({ id }) => id !== bgmId)
  const candidates = others.length ? others : tracks
  const track = candidates[Math.floor(Math.random() * candidates.length)]
  if (track) setBgmId(track.id, track.recommendedDb)
  return track
}
