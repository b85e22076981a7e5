import { Minus, Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import { IconButton } from './button.tsx'
import { Icon } from './icon.tsx'
import { Slider, SliderValue } from './toggles.tsx'

export interface SliderRowProps {
  label: string
  value: number
  min: number
  max: number
  step?: number
  onChange: (value: number) => void
  /** What stands at the end of the line, such as "44 px"; the bare number without it. */
  shown?: ReactNode
  /** The words of the buttons that go one step down and up; without them there are none. */
  steps?: readonly [less: string, more: string]
  disabled?: boolean
  title?: string
}

/** One setting on one line: its name, a slider, its number, and where wanted a button on either side for single
 * steps. A stored value outside the limits stays as it is until she moves it. */
export function SliderRow({
  label,
  value,
  min,
  max,
  step = 1,
  onChange,
  shown = value,
  steps,
  disabled,
  title,
}: SliderRowProps) {
  const move = (by: number) => {
    const moved = by > 0 ? Math.min(max, value + by) : Math.max(min, value + by)
    onChange(Number(moved.toFixed(4)))
  }
  const stepButton = (place: 0 | 1) =>
    steps && (
      <IconButton
        size="sm"
        label={steps[place]}
        disabled={disabled || value === (place ? max : min)}
        repeats
        onClick={() => move(place ? step : -step)}
      >
        <Icon icon={place ? Plus : Minus} />
      </IconButton>
    )
  return (
    <div className="line" title={title}>
      <span className="field-label">{label}</span>
      {stepButton(0)}
      <Slider label={label} {...{ value, min, max, step, onChange, disabled }} />
      {stepButton(1)}
      <SliderValue>{shown}</SliderValue>
    </div>
  )
}
