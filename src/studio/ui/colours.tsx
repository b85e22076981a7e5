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

export interface ColorSwatchRowProps {
  label: string
  value: string
  /** One without words of its own shows its colour as its tooltip. */
  swatches: readonly (string | { hex: string; label: string })[]
  onChange: (color: string) => void
  /** The words of the button that opens the system's colour picker, and its tooltip. */
  other: readonly [label: string, title: string]
}

/** A colour that the system's picker can start from: "#" and six digits, else the fallback. */
export const plainColorOr = (color: string, fallback: string): string =>
  /^#[\da-f]{6}$/i.test(color) ? color : fallback

/** A few colours to choose with one click, and any other from the system's own picker. */
export function ColorSwatchRow({ label, value, swatches, onChange, other }: ColorSwatchRowProps) {
  return (
    <div className="field">
      <span className="line">
        <span className="field-label">{label}</span>
        <span className="hint push num">{value.toUpperCase()}</span>
      </span>
      <span className="swatch-row">
        {swatches
          .map((swatch) => (typeof swatch === 'string' ? { hex: swatch, label: swatch } : swatch))
          .map(({ hex, label: name }) => (
            <Swatch
              key={hex}
              color={hex}
              label={name}
              pressed={hex.toLowerCase() === value.toLowerCase()}
              onClick={() => onChange(hex)}
            />
          ))}
        <label className="btn btn-sm push swatch-other" title={other[1]}>
          <input
            type="color"
            aria-label={`${label}: ${other[1]}`}
            value={plainColorOr(value, '#ffffff')}
            onChange={(event) => onChange(event.target.value)}
          />
          {other[0]}
        </label>
      </span>
    </div>
  )
}
