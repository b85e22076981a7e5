import type { ComponentProps, ReactNode } from 'react'
import { classes } from './classes.ts'
import { moveFocus } from './roving.ts'

export type Choice<Value extends string | number> = {
  value: Value
  label: ReactNode
  title?: string
  disabled?: boolean
  /** Needed when the label holds no words. */
  ariaLabel?: string
}

type ChoiceProps<Value extends string | number> = Omit<ComponentProps<'div'>, 'onChange'> & {
  /** What is chosen here, for screen readers. */
  label: string
  /** No entry is marked when the value is none of the choices. */
  value: Value | null
  choices: readonly Choice<Value>[]
  onChange: (value: Value) => void
  disabled?: boolean
}

/** Tabs change what a region shows. Arrow keys move and switch at once. */
export function Tabs<Value extends string | number>(props: ChoiceProps<Value>) {
  return <ChoiceRow {...props} kit="tabs" item="tab" role="tablist" itemRole="tab" mark="aria-selected" />
}

/** Segments set one of a few values. Arrow keys move and choose at once. */
export function Segments<Value extends string | number>(props: ChoiceProps<Value>) {
  return (
    <ChoiceRow {...props} kit="seg" item="seg-item" role="radiogroup" itemRole="radio" mark="aria-checked" />
  )
}

function ChoiceRow<Value extends string | number>({
  label,
  value,
  choices,
  onChange,
  disabled,
  className,
  kit,
  item,
  role,
  itemRole,
  mark,
  ...rest
}: ChoiceProps<Value> & {
  kit: string
  item: string
  itemRole: string
  mark: 'aria-selected' | 'aria-checked'
}) {
  const current = choices.findIndex((choice) => choice.value === value)
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useAriaPropsSupportedByRole: the role is an argument
    <div
      className={classes(kit, className)}
      role={role}
      aria-label={label}
      onKeyDown={(event) => moveFocus(event, `[role=${itemRole}]`)?.click()}
      {...rest}
    >
      {choices.map((choice, index) => (
        <button
          key={choice.value}
          type="button"
          role={itemRole}
          className={item}
          {...{ [mark]: index === current }}
          aria-label={choice.ariaLabel}
          title={choice.title}
          disabled={disabled || choice.disabled}
          tabIndex={index === Math.max(current, 0) ? 0 : -1}
          onClick={() => onChange(choice.value)}
        >
          {choice.label}
        </button>
      ))}
    </div>
  )
}

/** A chip filters a list; several can be pressed. */
export function Chip({ pressed, className, ...rest }: ComponentProps<'button'> & { pressed: boolean }) {
  return <button type="button" className={classes('chip', className)} aria-pressed={pressed} {...rest} />
}
