import { Check, ChevronDown } from 'lucide-react'
import {
  type ComponentProps,
  type KeyboardEvent,
  type ReactNode,
  useEffect,
  useId,
  useRef,
  useState,
} from 'react'
import { foldLower } from '../../shared/index.ts'
import { classes } from './classes.ts'
import { SearchInput } from './field.tsx'
import { Icon } from './icon.tsx'
import { Popover, type PopoverProps } from './popover.tsx'

export type PickerOption<Value extends string> = {
  value: Value
  /** What is shown unless `content` says otherwise, and searched unless `words` does. */
  text: string
  words?: string
  content?: ReactNode
  /** A fact or badge at the right end. */
  note?: ReactNode
  /** Small buttons at the end of its row; they neither choose the entry nor close the list. */
  buttons?: ReactNode
  disabled?: boolean
  title?: string
}

export type PickerProps<Value extends string> = Omit<
  ComponentProps<'button'>,
  'value' | 'onChange' | 'children'
> & {
  label: string
  value: Value
  options: readonly PickerOption<Value>[]
  onChange: (value: Value) => void
  /** Calls `onChange` also when the chosen entry is chosen again. */
  tellsAgain?: boolean
  /** Another rule for the place of the list. */
  placeBy?: PopoverProps['placeBy']
  /** A search field stands above the list: its placeholder, and the words of the cross that empties it. */
  search?: readonly [label: string, clearLabel: string]
  /** Stands between the search field and the list. */
  filters?: ReactNode
  /** How far a turn of the wheel moves the list, in pixels; otherwise as the system has it. */
  wheelStep?: (turn: WheelEvent, list: HTMLElement) => number
  /** What the list says when the search finds nothing. */
  nothing?: string
  /** Replaces the chosen option's own contents on the button. */
  children?: ReactNode
}

/** So many rows are drawn at a time. */
const PORTION = 30

/** The options whose text holds every typed word, whatever their case and marks. */
export function searchOptions<Value extends string>(options: readonly PickerOption<Value>[], typed: string) {
  const words = foldLower(typed).split(/\s+/).filter(Boolean)
  return options.filter((option) =>
    words.every((word) => foldLower(option.words ?? option.text).includes(word)),
  )
}

/** A button that opens a list of its own, for choices that need more than one word (voices, languages, fonts). */
export function Picker<Value extends string>(props: PickerProps<Value>) {
  const {
    label,
    value,
    options,
    onChange,
    tellsAgain,
    placeBy,
    search,
    filters,
    wheelStep,
    nothing,
    className,
    children,
    ...rest
  } = props
  const [isOpen, setOpen] = useState(false)
  const button = useRef<HTMLButtonElement>(null)
  const chosen = options.find((option) => option.value === value)
  return (
    <>
      <button
        type="button"
        ref={button}
        className={classes('picker', className)}
        aria-haspopup="listbox"
        aria-expanded={isOpen}
        aria-label={`${label}: ${chosen?.text ?? ''}`}
        onClick={() => setOpen(!isOpen)}
        onKeyDown={(event) => {
          if (event.key !== 'ArrowDown' && event.key !== 'ArrowUp') return
          event.preventDefault()
          setOpen(true)
        }}
        {...rest}
      >
        {children ?? (
          <>
            <span className="cut">{chosen?.content ?? chosen?.text}</span>
            {chosen?.note && <span className="hint push num">{chosen.note}</span>}
          </>
        )}
        <Icon icon={ChevronDown} className={children || !chosen?.note ? 'push' : undefined} />
      </button>
      {isOpen && (
        <Popover
          anchor={button}
          onClose={() => setOpen(false)}
          wide
          placeBy={placeBy}
          className="menu picker-list"
        >
          <Options
            {...{ label, value, options, search, filters, wheelStep, nothing }}
            onChoose={(next) => {
              setOpen(false)
              if (tellsAgain || next !== value) onChange(next)
            }}
            onLeave={() => setOpen(false)}
          />
        </Popover>
      )}
    </>
  )
}

type OptionsProps<Value extends string> = Pick<
  PickerProps<Value>,
  'label' | 'value' | 'options' | 'search' | 'filters' | 'wheelStep' | 'nothing'
> & {
  onChoose: (value: Value) => void
  onLeave: () => void
}

function Options<Value extends string>({
  label,
  value,
  options,
  search,
  filters,
  wheelStep,
  nothing,
  onChoose,
  onLeave,
}: OptionsProps<Value>) {
  const id = useId()
  const [typed, setTyped] = useState('')
  const [at, setAt] = useState(() =>
    Math.max(
      0,
      options.findIndex((option) => option.value === value),
    ),
  )
  const list = useRef<HTMLDivElement>(null)
  const shown = searchOptions(options, typed)
  // Rows are drawn as she comes to them: hundreds of them would make each typed letter slow.
  const [drawnTo, setDrawnTo] = useState(PORTION)
  const drawn = shown.slice(0, Math.max(drawnTo, at + PORTION))

  useEffect(() => {
    if (!search) list.current?.focus()
  }, [search])
  useEffect(() => {
    list.current?.children[at]?.scrollIntoView({ block: 'nearest' })
  }, [at])

  useEffect(() => {
    const box = list.current
    if (!box || !wheelStep) return
    const onWheel = (event: WheelEvent) => {
      if (box.scrollHeight <= box.clientHeight) return
      event.preventDefault()
      event.stopPropagation()
      box.scrollTop += wheelStep(event, box)
    }
    // React listens passively and could not keep the page behind the list still.
    box.addEventListener('wheel', onWheel, { passive: false })
    return () => box.removeEventListener('wheel', onWheel)
  }, [wheelStep])

  /** Tab leads from the search field or list to the buttons of the marked row, on to the filters, and out. */
  const moveOn = (event: KeyboardEvent<HTMLElement>) => {
    const find = (selector: string) => [...event.currentTarget.querySelectorAll<HTMLElement>(selector)]
    const stops = [
      ...find(search ? '[role=combobox]' : '[role=listbox]'),
      ...find('.picker-row:has(> .is-hover) > .picker-buttons button'),
      ...find('.picker-filters button'),
    ]
    const next = stops[stops.indexOf(document.activeElement as HTMLElement) + (event.shiftKey ? -1 : 1)]
    if (!next) return onLeave()
    event.preventDefault()
    next.focus()
  }

  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    if (event.key === 'Tab') return moveOn(event)
    if (event.target instanceof Element && event.target.closest('button:not([role=option])')) return
    const usable = shown.flatMap((option, index) => (option.disabled ? [] : [index]))
    const step: Record<string, number | undefined> = {
      ArrowDown: usable.find((index) => index > at) ?? usable[0],
      ArrowUp: usable.findLast((index) => index < at) ?? usable.at(-1),
      ...(search ? {} : { Home: usable[0], End: usable.at(-1) }),
    }
    if (event.key in step) {
      event.preventDefault()
      event.stopPropagation()
      setAt(step[event.key] ?? at)
    } else if (event.key === 'Enter' || (event.key === ' ' && !search)) {
      event.preventDefault()
      event.stopPropagation()
      const option = shown[at]
      if (option && !option.disabled && !event.nativeEvent.isComposing) onChoose(option.value)
    }
  }

  const optionId = (index: number) => `${id}-${index}`
  const active = shown[at] ? optionId(at) : undefined
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys come from the search field or the list inside
    <div onKeyDown={onKeyDown} className="picker-options">
      {search && (
        <SearchInput
          autoFocus
          label={search[0]}
          clearLabel={search[1]}
          role="combobox"
          aria-expanded
          aria-controls={id}
          aria-activedescendant={active}
          value={typed}
          onChange={(text) => {
            setTyped(text)
            setAt(0)
            setDrawnTo(PORTION)
          }}
        />
      )}
      {filters && <div className="picker-filters">{filters}</div>}
      <div
        ref={list}
        id={id}
        className="picker-scroll"
        role="listbox"
        aria-label={label}
        aria-activedescendant={search ? undefined : active}
        tabIndex={search ? -1 : 0}
        onScroll={({ currentTarget: { scrollTop, clientHeight, scrollHeight } }) => {
          const isNearEnd = scrollTop + 2 * clientHeight > scrollHeight
          if (isNearEnd && drawn.length < shown.length) setDrawnTo(drawn.length + PORTION)
        }}
      >
        {drawn.map((option, index) => (
          <div key={option.value} className="picker-row">
            <button
              id={optionId(index)}
              type="button"
              role="option"
              tabIndex={-1}
              className={classes('menu-item', index === at && 'is-hover')}
              aria-selected={option.value === value}
              disabled={option.disabled}
              title={option.title}
              onClick={() => onChoose(option.value)}
            >
              <span className="cut">{option.content ?? option.text}</span>
              {option.note && <span className="hint push num">{option.note}</span>}
              {option.value === value && <Icon icon={Check} className={option.note ? undefined : 'push'} />}
            </button>
            {option.buttons && <span className="picker-buttons">{option.buttons}</span>}
          </div>
        ))}
      </div>
      {!shown.length && nothing && <p className="hint picker-nothing">{nothing}</p>}
    </div>
  )
}
