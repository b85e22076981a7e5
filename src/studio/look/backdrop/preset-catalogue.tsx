import { Library } from 'lucide-react'
import { type CSSProperties, useMemo, useRef, useState } from 'react'
import {
  BACKGROUND_GENRES,
  BACKGROUND_PRESETS,
  type BackgroundPreset,
  BG_CATEGORY_EN,
  getBackgroundPresetById,
} from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Chip, FoldingSection, SearchInput } from '../../ui/index.ts'
import { handleSelectPreset } from './choose-backdrop.ts'
import { PresetThumbCard } from './preset-thumb-card.tsx'

const TOTAL = BACKGROUND_PRESETS.length

const GENRES = [
  { id: 'all', label: 'Tất cả', count: TOTAL },
  ...BACKGROUND_GENRES.map((genre) => ({
    ...genre,
    count: BACKGROUND_PRESETS.filter((preset) => preset.genre === genre.id).length,
  })),
]

/** The backdrops of a genre whose name or number holds the typed text. */
export function filterPresets(genre: string, searchText: string): BackgroundPreset[] {
  const query = searchText.trim().toLowerCase()
  return BACKGROUND_PRESETS.filter(
    (preset) =>
      (genre === 'all' || preset.genre === genre) &&
      [preset.name, preset.code, preset.id].some((text) => text.toLowerCase().includes(query)),
  )
}

function PresetGrid({ presets }: { presets: readonly BackgroundPreset[] }) {
  const chosen = useLumetraStore(({ customOverlay: { background } }) => background.presetId)
  const grid = useRef<HTMLDivElement>(null)
  // The wheel goes on through the panel when the grid comes under a pointer that nobody moved.
  const letScroll = (isWanted: boolean) => {
    if (grid.current) grid.current.style.overflowY = isWanted ? 'auto' : 'hidden'
  }
  return (
    <div
      ref={grid}
      className="thirds backdrop-grid"
      onPointerMove={({ movementX, movementY }) => (movementX || movementY) && letScroll(true)}
      onPointerLeave={() => letScroll(false)}
    >
      {presets.map((preset) => (
        <PresetThumbCard
          key={preset.id}
          preset={preset}
          isSelected={preset.id === chosen}
          onSelect={handleSelectPreset}
          grid={grid}
        />
      ))}
    </div>
  )
}

function ChosenPreset({ onOpen }: { onOpen: () => void }) {
  const { t } = useUiLang()
  const { code, name, midToneHex, baseBottomHex } = useLumetraStore(({ customOverlay: { background } }) =>
    getBackgroundPresetById(background.presetId),
  )
  const colors = { '--tones': `${midToneHex} 58%, ${baseBottomHex}` } as CSSProperties
  return (
    <button
      type="button"
      className="card line backdrop-chosen"
      title={t('Bấm để mở rộng kho 100 mẫu nền', 'Click to expand 100 backdrop presets')}
      onClick={onOpen}
    >
      <span className="backdrop-tones" style={colors} />
      <span className="grow">
        <span className="card-title">
          {code} · {name}
        </span>
        <span className="hint">
          {t(
            'Đang thu gọn 100 mẫu nền · Bấm để đổi mẫu khác',
            '100 backdrops collapsed · Click to choose another',
          )}
        </span>
      </span>
    </button>
  )
}

/** The ready-made backdrops: found by name, number or genre, chosen by eye. */
export function PresetCatalogue() {
  const { t, isEn } = useUiLang()
  const [isOpen, setOpen] = useState(true)
  const [genre, setGenre] = useState('all')
  const [searchText, setSearchText] = useState('')
  const presets = useMemo(() => filterPresets(genre, searchText), [genre, searchText])
  const search = t(
    'Tìm mẫu nền (vd: 60Giây, #01, Tài chính, Bão, AI...)',
    'Search backdrops (e.g. #01, Finance, Tech, Breaking...)',
  )
  return (
    <>
      <FoldingSection
        icon={Library}
        heading={t(
          `Kho ${TOTAL} Mẫu Nền (${presets.length}/${TOTAL})`,
          `${TOTAL} Studio Backdrops (${presets.length}/${TOTAL})`,
        )}
        open={isOpen}
        onToggle={setOpen}
        does={
          isOpen
            ? [t('Thu gọn', 'Collapse'), t('Thu gọn danh sách 100 mẫu nền', 'Collapse 100 backdrop presets')]
            : [
                t('Mở chọn', 'Browse'),
                t('Mở rộng để chọn trong 100 mẫu nền', 'Expand to browse 100 backdrop presets'),
              ]
        }
      >
        <SearchInput
          label={search}
          clearLabel={t('Xóa tìm kiếm', 'Clear search')}
          value={searchText}
          data-local-input="true"
          onChange={setSearchText}
        />
        <div className="backdrop-genres">
          {GENRES.map(({ id, label, count }) => (
            <Chip key={id} pressed={id === genre} onClick={() => setGenre(id)}>
              {(isEn && BG_CATEGORY_EN.get(id)) || label} ({count})
            </Chip>
          ))}
        </div>
        {presets.length > 0 ? (
          <PresetGrid presets={presets} />
        ) : (
          <p className="hint">
            {t('Không có mẫu nền nào như vậy.', 'No such backdrop.')}{' '}
            <Button
              size="sm"
              onClick={() => {
                setSearchText('')
                setGenre('all')
              }}
            >
              {t('Xem tất cả', 'Show all')}
            </Button>
          </p>
        )}
      </FoldingSection>
      {!isOpen && <ChosenPreset onOpen={() => setOpen(true)} />}
    </>
  )
}
