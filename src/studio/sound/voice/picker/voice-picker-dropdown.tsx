import { Star } from 'lucide-react'
import { useMemo, useState } from 'react'
import { VOICE_CATEGORY_BADGES_EN, VOICE_CATEGORY_LABELS_EN } from '../../../../shared/index.ts'
import { useUiLang } from '../../../store/index.ts'
import { Badge, Chip, Icon, IconButton, Picker, type PickerOption } from '../../../ui/index.ts'
import { PlayButton } from '../../playing/play-button.tsx'
import { describeVoice, GENDER_MARKS, type ListedVoice, mannerOf, nameOf } from '../voice-lists.ts'
import { computePosition, wheelStep } from './list-place.ts'
import { loadStarredSet, saveStarredSet } from './starred-voices.ts'
import {
  CATEGORY_LABELS,
  CATEGORY_META,
  filtersOf,
  passesFilter,
  type SortedVoice,
  sortVoices,
  type VoiceFilter,
} from './voice-filters.ts'

interface VoicePickerDropdownProps {
  voices: readonly ListedVoice[]
  /** Who will speak, also when the list doesn't hold that voice. */
  selected: ListedVoice | undefined
  onChange: (voiceId: string) => void
  onPreviewVoice: (voice: ListedVoice) => void
  isPlaying: (voice: ListedVoice) => boolean
  isLoading: (voice: ListedVoice) => boolean
  emptyLabel: string
  showCategoryFilter: boolean
  showClonedFilter: boolean
  disabled?: boolean
}

/** Name, manner of speaking and kind, the name first. */
function VoiceWords({ voice, category }: Pick<SortedVoice, 'voice' | 'category'>) {
  const { language } = useUiLang()
  const badge =
    category && (language === 'en' ? VOICE_CATEGORY_BADGES_EN.get(category) : CATEGORY_LABELS[category])
  return (
    <span className="voice-words">
      <span className="voice-mark">{GENDER_MARKS[voice.gender ?? '']}</span>
      {voice.scope === 'user' && <Badge>Clone</Badge>}
      <span className="cut">
        <b>{nameOf(voice)}</b> {mannerOf(voice, language)}
      </span>
      {badge && <span className="hint push">{badge}</span>}
    </span>
  )
}

/** The list of voices: found by typing, by kind or by star, and each heard with one click. */
export function VoicePickerDropdown(props: VoicePickerDropdownProps) {
  const { voices, selected, onChange, onPreviewVoice, isPlaying, isLoading } = props
  const { showCategoryFilter, showClonedFilter, emptyLabel, disabled } = props
  const { t, language } = useUiLang()
  const [filter, setFilter] = useState<VoiceFilter>('all')
  const [starred, setStarred] = useState(loadStarredSet)

  const toggleStar = (voiceId: string) => {
    const next = new Set(starred)
    if (!next.delete(voiceId)) next.add(voiceId)
    saveStarredSet(next)
    setStarred(next)
  }

  const sorted = useMemo(() => sortVoices(voices, showCategoryFilter), [voices, showCategoryFilter])
  const filters = filtersOf(sorted, starred, showClonedFilter)
  const active = filters.some(({ id }) => id === filter) ? filter : 'all'
  const shown = sorted.filter((voice) => passesFilter(voice, active, starred))
  const options = shown.map(({ voice, category, words }): PickerOption<string> => {
    const isStarred = starred.has(voice.id)
    return {
      value: voice.id,
      text: describeVoice(voice, language),
      words,
      title: voice.name,
      content: <VoiceWords voice={voice} category={category} />,
      buttons: (
        <>
          <IconButton
            size="sm"
            className="star"
            aria-pressed={isStarred}
            label={
              isStarred
                ? t('Bỏ khỏi Yêu thích', 'Remove from Favorites')
                : t('Thêm vào Yêu thích', 'Add to Favorites')
            }
            onClick={() => toggleStar(voice.id)}
          >
            <Icon icon={Star} solid={isStarred} />
          </IconButton>
          <PlayButton
            isPlaying={isPlaying(voice)}
            isLoading={isLoading(voice)}
            label={t('Nghe thử giọng (tức thì)', 'Instant voice preview')}
            onClick={() => onPreviewVoice(voice)}
          />
        </>
      ),
    }
  })

  const nameOfFilter = (id: VoiceFilter) => {
    if (id === 'cloned') return t('Đã Clone', 'Cloned')
    if (id === 'favorites') return t('Yêu thích', 'Favorites')
    return t(CATEGORY_META.find((row) => row.id === id)!.label, VOICE_CATEGORY_LABELS_EN.get(id) ?? id)
  }

  return (
    <Picker
      label={t('Giọng đọc', 'Voice')}
      aria-label={selected && `${t('Giọng đọc', 'Voice')}: ${describeVoice(selected, language)}`}
      title={selected?.name}
      value={selected?.id ?? ''}
      disabled={disabled}
      options={options}
      search={[
        t(`Tìm nhanh trong ${voices.length} giọng...`, `Search ${voices.length} voices...`),
        t('Xóa tìm kiếm', 'Clear search'),
      ]}
      nothing={emptyLabel}
      placeBy={computePosition}
      wheelStep={wheelStep}
      onChange={onChange}
      filters={
        filters.length > 1 &&
        filters.map(({ id, count }) => (
          <Chip key={id} pressed={id === active} onClick={() => setFilter(id)}>
            {id === 'favorites' && <Icon icon={Star} solid />}
            {nameOfFilter(id)} <span className="num">{count}</span>
          </Chip>
        ))
      }
    >
      {selected ? <VoiceWords voice={selected} /> : t('Chọn giọng đọc...', 'Select voice...')}
    </Picker>
  )
}
