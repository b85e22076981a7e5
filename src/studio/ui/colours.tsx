import type { ComponentProps, CSSProperties } from 'react'
import { classes } from './classes.ts'

export type SwatchProps = ComponentProps<'button'> & { color: string; label: string; pressed?: boolean }

/** One colour to choose. */
export function Swatch({ color, label, pressed = false, className, style, ...rest }: SwatchProps) {
  return (
    <button
      type="button"
      className={classes('swatch', className)}
      style={{ '--color': color, ...style } as CSSProperties}
      aria-label={label}
      title={label}
      aria-pressed={pressed}
      {...rest}
    />
  )
}

export type ColorFieldProps = Omit<ComponentProps<'input'>, 'value' | 'onChange'> & {
  label: string
  /** Six hexadecimal digits after "#". */
  value: string
  onChange: (color: string) => void
}

/** Any colour, from the system's own colour picker. */
export function ColorField({ label, value, onChange, className, ...rest }: ColorFieldProps) {
  return (
    <label className={classes('color-field', className)} title={label}>
      <input
        type="color"
        value={value}
        aria-label={label}
        onChange={(event) => onChange(event.target.value)}
        {...rest}
      />{' '}
      {value.toUpperCase()}
    </label>
  )
}
