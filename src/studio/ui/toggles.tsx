import { type ComponentProps, type CSSProperties, type ReactNode, useEffect, useRef } from 'react'
import { classes } from './classes.ts'

export type SliderProps = Omit<ComponentProps<'input'>, 'value' | 'onChange' | 'min' | 'max'> & {
  label: string
  value: number
  min: number
  max: number
  onChange: (value: number) => void
}

/** A value that is found by trying; put its number beside it in `SliderValue`. */
export function Slider({ label, value, min, max, onChange, className, style, ...rest }: SliderProps) {
  const filled = max > min ? Math.min(1, Math.max(0, (value - min) / (max - min))) * 100 : 0
  return (
    <input
      type="range"
      className={classes('slider', className)}
      style={{ '--value': `${filled}%`, ...style } as CSSProperties}
      aria-label={label}
      min={min}
      max={max}
      value={value}
      onChange={(event) => onChange(event.target.valueAsNumber)}
      {...rest}
    />
  )
}

/** The number that belongs to a slider. */
export function SliderValue({ className, ...rest }: ComponentProps<'span'>) {
  return <span className={classes('slider-value', className)} {...rest} />
}

export type ToggleProps = Omit<ComponentProps<'button'>, 'onChange'> & {
  label: string
  checked: boolean
  onChange: (checked: boolean) => void
}

/** Switches a feature, at once. */
export function Toggle({ label, checked, onChange, className, ...rest }: ToggleProps) {
  return (
    <button
      type="button"
      role="switch"
      className={classes('toggle', className)}
      aria-checked={checked}
      aria-label={label}
      onClick={() => onChange(!checked)}
      {...rest}
    />
  )
}

export type CheckboxProps = Omit<ComponentProps<'input'>, 'onChange'> & {
  checked: boolean
  onChange: (checked: boolean) => void
  /** Some, not all, of what it stands for. */
  some?: boolean
  children?: ReactNode
}

/** Marks an item or an option; its words are part of the target. Without words it needs an `aria-label`. */
export function Checkbox({
  checked,
  onChange,
  some = false,
  className,
  children,
  title,
  ...rest
}: CheckboxProps) {
  const box = useRef<HTMLInputElement>(null)
  useEffect(() => {
    if (box.current) box.current.indeterminate = some
  }, [some])
  return (
    <label className={classes('check', className)} title={title}>
      <input
        ref={box}
        type="checkbox"
        checked={checked}
        onChange={(event) => onChange(event.target.checked)}
        {...rest}
      />
      {children && <> {children}</>}
    </label>
  )
}
