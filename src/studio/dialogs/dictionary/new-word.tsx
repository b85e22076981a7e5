/*
 * Takes in a new word and its reading, and reports each keystroke to the parent, which owns the
 * pair. Enter in either field and the add button both run the same add step. The parent decides
 * whether the pair is taken, and that answer decides where the focus goes.
 */
import { ArrowRight, Plus } from 'lucide-react'
import { type KeyboardEvent, useRef } from 'react'
import { useUiLang } from '../../store/index.ts'
import { Button, Icon, Input } from '../../ui/index.ts'
import { isWholePair, type PendingPair } from './dictionary-edits.ts'

type NewWordProps = {
  /**
   * Fully controlled: each change sends a whole new pair, copied from this one, so a parent that
   * ignores onChange freezes the fields.
   */
  pair: PendingPair
  onChange: (pair: PendingPair) => void
  /** Whether the word was taken. */
  onAdd: () => boolean
}

/** A word as it is written and as it is to be spoken. */
export function NewWord({ pair, onChange, onAdd }: NewWordProps) {
  const { t } = useUiLang()
  const from = useRef<HTMLInputElement>(null)
  const add = () => {
    // After a success the cursor goes back to the first field, ready for the next word. After a
    // refusal it stays where it is, so the pair can be corrected.
    if (onAdd()) from.current?.focus()
  }
  const onKeyDown = (event: KeyboardEvent) => {
    // An Enter during composition only confirms the letters of an input method, which is common
    // when typing Vietnamese, and must not add a half-written word.
    if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
    event.preventDefault()
    // Enter gets here even while the button is disabled, so onAdd itself has to refuse an
    // incomplete pair by returning false.
    add()
  }
  const fromWords = t('Từ gốc (VD: Shopee, Zalo...)', 'Source (e.g. Shopee...)')
  const toWords = t('Cách đọc (VD: Sóp pi...)', 'Read as (e.g. Sóp pi...)')
  return (
    <div className="stack">
      <div className="line">
        <Input
          ref={from}
          data-local-input="true"
          placeholder={fromWords}
          aria-label={fromWords}
          value={pair.from}
          onKeyDown={onKeyDown}
          onChange={({ target }) =>
            onChange({
              ...pair,
              from: target.value,
              // "ai" is a Vietnamese word; only the capitals mean the machine.
              caseSensitive: pair.caseSensitive || target.value.trim() === 'AI',
            })
          }
        />
        <Icon icon={ArrowRight} />
        <Input
          data-local-input="true"
          placeholder={toWords}
          aria-label={toWords}
          value={pair.to}
          onKeyDown={onKeyDown}
          onChange={({ target }) => onChange({ ...pair, to: target.value })}
        />
      </div>
      <div className="line">
        <Button
          kind="ghost"
          aria-pressed={pair.caseSensitive}
          title={t(
            'Phân biệt chữ HOA/thường (khuyên bật cho từ viết tắt ngắn như AI, VN, IT để tránh đọc nhầm từ tiếng Việt thường)',
            'Case-sensitive match (recommended for short acronyms like AI, VN, IT)',
          )}
          onClick={() => onChange({ ...pair, caseSensitive: !pair.caseSensitive })}
        >
          Aa
        </Button>
        <Button className="grow" disabled={!isWholePair(pair)} onClick={add}>
          <Icon icon={Plus} /> {t('Thêm vào từ điển cá nhân', 'Add to personal dictionary')}
        </Button>
      </div>
    </div>
  )
}
