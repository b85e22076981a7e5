/*
 * Lists the personal words with their switches and, once the list has been long enough, a search
 * field above them. Entries and search text belong to the parent; the only state here is whether
 * the field has appeared. Clicks go straight up through the callbacks, and the changed entries
 * come back down as props.
 */
import { X } from 'lucide-react'
import { memo, useState } from 'react'
import type { PronunciationEntry } from '../../../shared/index.ts'
import { useUiLang } from '../../store/index.ts'
import { Button, Checkbox, Icon, IconButton, Row, SearchInput } from '../../ui/index.ts'
import { findEntries } from './dictionary-edits.ts'

/** From so many words on a list is worth searching. */
const SEARCHED_FROM = 6

export interface WordListProps {
  entries: readonly PronunciationEntry[]
  search: string
  onSearch: (text: string) => void
  onToggle: (id: string) => void
  /**
   * Gets the whole entry, unlike its neighbours, which get the id.
   */
  onToggleCase: (entry: PronunciationEntry) => void
  onRemove: (id: string) => void
}

/**
 * Memoised so that a change to one word redraws that row alone. This works only while the other
 * entries keep their identity and the callbacks stay the same functions.
 */
const Word = memo(function Word({
  entry,
  onToggle,
  onToggleCase,
  onRemove,
}: Pick<WordListProps, 'onToggle' | 'onToggleCase' | 'onRemove'> & { entry: PronunciationEntry }) {
  const { t } = useUiLang()
  return (
    <Row off={!entry.enabled} className="dictionary-word">
      <Checkbox className="grow" checked={entry.enabled} onChange={() => onToggle(entry.id)}>
        <span className="selectable">
          <b>{entry.from}</b> → {entry.to}
        </span>
      </Checkbox>
      <Button
        size="sm"
        kind="ghost"
        aria-pressed={entry.caseSensitive}
        title={
          entry.caseSensitive
            ? t('Đang phân biệt chữ HOA/thường (nhấn để tắt)', 'Case-sensitive ON (click to disable)')
            : t(
                'Không phân biệt hoa/thường (nhấn để bật phân biệt HOA/thường)',
                'Case-insensitive (click to enable case-sensitive)',
              )
        }
        onClick={() => onToggleCase(entry)}
      >
        Aa
      </Button>
      <IconButton size="sm" label={t('Xóa từ này', 'Remove entry')} onClick={() => onRemove(entry.id)}>
        <Icon icon={X} />
      </IconButton>
    </Row>
  )
})

/** The user's own words, each with its switches. Drawn anew only when the words or the search change. */
export const WordList = memo(function WordList({
  entries,
  search,
  onSearch,
  onToggle,
  onToggleCase,
  onRemove,
}: WordListProps) {
  const { t } = useUiLang()
  // A field that went with the sixth word would move the list under the mouse.
  const [isSearched, setSearched] = useState(false)
  // Setting state during render makes React render again at once, before anything is painted; the
  // check of isSearched prevents a loop. With 5 words there is no field, the sixth brings it, and
  // after a removal back to 5 it stays until the list is unmounted.
  if (!isSearched && entries.length >= SEARCHED_FROM) setSearched(true)
  // Without the field the search text is ignored, so no word can be hidden by a filter that the
  // user can't see.
  const visible = isSearched ? findEntries(entries, search) : entries
  // An empty list has two causes: no words at all, or none that match the search. Each needs its
  // own advice.
  const nothing = entries.length
    ? t('Không tìm thấy từ nào khớp từ khóa tìm kiếm.', 'No dictionary entries match your filter.')
    : t(
        'Chưa có từ cá nhân nào. Nhập từ gốc và cách đọc phía trên để thêm.',
        'No personal entries yet. Add a source word and pronunciation above.',
      )
  const searchWords = t('Tìm nhanh từ trong danh sách...', 'Filter dictionary terms...')
  return (
    <>
      {isSearched && (
        <SearchInput
          data-local-input="true"
          label={searchWords}
          clearLabel={t('Xóa tìm kiếm', 'Clear search')}
          value={search}
          onChange={onSearch}
        />
      )}
      <div className="dictionary-words">
        {visible.map((entry) => (
          <Word key={entry.id} {...{ entry, onToggle, onToggleCase, onRemove }} />
        ))}
        {!visible.length && <p className="hint dictionary-nothing">{nothing}</p>}
      </div>
    </>
  )
})
