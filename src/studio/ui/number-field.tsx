import { type ComponentProps, type ReactNode, useRef, useState } from 'react'
import { classes } from './classes.ts'

export type NumberFieldProps = Omit<
  ComponentProps<'input'>,
  'value' | 'onChange' | 'min' | 'max' | 'step'
> & {
  /** What the number is, for screen readers. */
  label: string
  value: number | null
  onCommit: (value: number) => void
  /** Also takes every number within the limits over while it is being typed. */
  live?: boolean
  min?: number
  max?: number
  step?: number
  /** Digits after the comma. */
  decimals?: number
  unit?: ReactNode
  /** What a text without a usable number stands for; else the old number comes back. */
  readOther?: (text: string) => number
}

/** The number that a typed text means, inside the limits; null when it is none. A comma counts as a point, and 0
 * is no answer where only more than 0 makes sense. */
export function readNumber(text: string, min: number, max: number, decimals: number): number | null {
  const typed = text.trim().replace(',', '.')
  if (!/^[-+]?(\d+\.?\d*|\.\d+)$/.test(typed)) return null
  if (min > 0 && Number(typed) <= 0) return null
  const factor = 10 ** decimals
  return Math.min(max, Math.max(min, Math.round(Number(typed) * factor) / factor))
}

/** A number that is typed freely and taken over on Enter or on leaving the field, and only when something was
 * typed since the field got the focus. Escape gives the old number back; the up and down keys step. */
export function NumberField({
  label,
  value,
  onCommit,
  live = false,
  min = Number.NEGATIVE_INFINITY,
  max = Number.POSITIVE_INFINITY,
  step = 1,
  decimals = 0,
  unit,
  readOther,
  className,
  onFocus,
  ...rest
}: NumberFieldProps) {
  const [typed, setTyped] = useState<string | null>(null)
  // Leaving the field right after Enter or Escape comes before the next drawing, so the text also lives here.
  const pending = useRef<string | null>(null)
  const type = (text: string | null) => {
    pending.current = text
    setTyped(text)
  }
  const commit = () => {
    const text = pending.current
    type(null)
    if (text === null) return
    const number = readNumber(text, min, max, decimals) ?? readOther?.(text)
    if (number !== undefined) onCommit(number)
  }
  const typeNumber = (text: string) => {
    type(text)
    const number = readNumber(text, min, max, decimals)
    if (live && number === Number(text.replace(',', '.'))) onCommit(number)
  }
  const shown = value === null ? '' : String(value)
  return (
    <label className={classes('number', className)}>
      <input
        className="input"
        inputMode="decimal"
        autoComplete="off"
        aria-label={label}
        value={typed ?? shown}
        onChange={(event) => typeNumber(event.target.value)}
        onFocus={(event) => {
          event.target.select()
          onFocus?.(event)
        }}
        onBlur={commit}
        onKeyDown={(event) => {
          // Leaving the field takes the number over.
          if (event.key === 'Enter') event.currentTarget.blur()
          else if (event.key === 'Escape' && pending.current !== null) {
            event.stopPropagation()
            type(null)
          } else if (event.key === 'ArrowUp' || event.key === 'ArrowDown') {
            event.preventDefault()
            const from =
              readNumber(pending.current ?? shown, min, max, decimals) ?? (Number.isFinite(min) ? min : 0)
            const stepped = readNumber(
              (from + (event.key === 'ArrowUp' ? step : -step)).toFixed(decimals),
              min,
              max,
              decimals,
            )
            if (stepped === null) return
            if (!live) return type(String(stepped))
            // The field shows what became of the step, which may have met a limit that only its owner knows.
            type(null)
            onCommit(stepped)
          }
        }}
        {...rest}
      />
      {unit && <> {unit}</>}
    </label>
  )
}
