/*
 * Shows the tracks it is given as rows, under a line of shelves, a search field and a button that
 * selects them all or one. The drawer keeps no state of its own: shelf and typed words come in as
 * `filter` and go back through `onFilter`, and it leaves the matching to its caller. Ticks come
 * from `selected`, while clicks go straight to the music-choice and music-audition functions, so a
 * change is seen here once new props or a new playing track arrive.
 */
import {
  BGM_CATEGORY_EN,
  BGM_CATEGORY_OPTIONS,
  type BundledBgmTrack,
  formatTrackDurationShort,
} from '../../../shared/index.ts'
import { useUiLang } from '../../store/index.ts'
import { Button, Checkbox, Chip, Row, SearchInput } from '../../ui/index.ts'
import { PlayButton } from '../playing/play-button.tsx'
import { auditionBgm, stopBgmPreview, usePlayingTrack } from './music-audition.ts'
import { holdsAll, pickTrack, selectAllOrOne, togglePlaylistTrack } from './music-choice.ts'

/** What the drawer shows: one shelf of the library, and what was typed. */
export interface TrackFilter {
  shelf: string
  typed: string
}

function TrackRow({
  track,
  isSelected,
  isOnly,
}: {
  track: BundledBgmTrack
  isSelected: boolean
  /**
   * True when the whole playlist is this one track. It is judged on `selected`, not on the rows in
   * view, so a second selected track that the current list doesn't show still makes it false.
   */
  isOnly: boolean
}) {
  const { t } = useUiLang()
  const isPlaying = usePlayingTrack() === track.id
  // The id stands in only for a null or undefined name.
  const name = track.name ?? track.id
  const ticking = isSelected
    ? t('Bỏ chọn bài này khỏi danh sách phát', 'Remove track from playlist')
    : t('Tick chọn thêm bài này (làm hàng loạt / video dài)', 'Add track to playlist (batch / long video)')
  return (
    <Row selected={isSelected} className="track">
      <PlayButton
        isPlaying={isPlaying}
        label={t('Nghe thử', 'Preview')}
        onClick={() => auditionBgm(track.id)}
      />
      <button type="button" className="track-name" onClick={() => pickTrack(track)}>
        <span className="cut" title={name}>
          {name}
        </span>
        <span className="hint cut" title={track.mood}>
          {track.mood}
        </span>
      </button>
      <span className="hint num">{formatTrackDurationShort(track.durationSec)}</span>
      <Checkbox
        aria-label={ticking}
        title={ticking}
        checked={isSelected}
        onChange={() => {
          // Without its last track the music is off.
          if (isOnly) stopBgmPreview()
          // `isOnly` dates from the last drawing, before this toggle. With `selected` as ['a'],
          // unticking 'a' stops the preview first; with ['a', 'b'] this handler leaves the preview
          // alone.
          togglePlaylistTrack(track)
        }}
      />
    </Row>
  )
}

interface TrackDrawerProps {
  tracks: readonly BundledBgmTrack[]
  selected: readonly string[]
  filter: TrackFilter
  onFilter: (filter: TrackFilter) => void
}

/** The library: each track is heard, chosen alone or ticked into the playlist. */
export function TrackDrawer({ tracks, selected, filter, onFilter }: TrackDrawerProps) {
  const { t, language } = useUiLang()
  const search = t(`Tìm trong ${tracks.length} bài...`, `Search ${tracks.length} tracks...`)
  // Compared with the tracks passed in, the same list the button hands to `selectAllOrOne`. The
  // button doesn't pass `isAll` on, so a changed rule here must be matched there, or label and
  // action part ways.
  const isAll = holdsAll(selected, tracks)
  return (
    <div className="stack">
      <div className="shelves">
        {BGM_CATEGORY_OPTIONS.map((shelf) => {
          // Only the words are translated; the id sent to the filter stays that of `shelf`.
          // Another language, or a shelf without an English entry, falls back to the shelf's own
          // words.
          const words = (language === 'en' && BGM_CATEGORY_EN.get(shelf.id)) || shelf
          return (
            <Chip
              key={shelf.id}
              pressed={shelf.id === filter.shelf}
              title={words.hint}
              onClick={() => onFilter({ ...filter, shelf: shelf.id })}
            >
              {words.shortLabel}
            </Chip>
          )
        })}
      </div>
      <div className="line">
        <SearchInput
          className="grow"
          data-local-input="true"
          label={search}
          clearLabel={t('Xóa tìm kiếm', 'Clear search')}
          value={filter.typed}
          onChange={(typed) => onFilter({ ...filter, typed })}
        />
        <Button
          size="sm"
          aria-pressed={isAll}
          disabled={!tracks.length}
          onClick={() => selectAllOrOne(tracks)}
        >
          {isAll
            ? t('Chỉ giữ 1 bài', 'Single track')
            : t(`Chọn tất cả (${tracks.length})`, `Select all (${tracks.length})`)}
        </Button>
      </div>
      <div className="tracks">
        {tracks.map((track) => (
          <TrackRow
            key={track.id}
            track={track}
            isSelected={selected.includes(track.id)}
            isOnly={selected.length === 1 && selected[0] === track.id}
          />
        ))}
        {!tracks.length && (
          <p className="hint">
            {t(
              `Không tìm thấy bài nhạc nào khớp “${filter.typed}”.`,
              `No tracks matching "${filter.typed}".`,
            )}
          </p>
        )}
      </div>
    </div>
  )
}
