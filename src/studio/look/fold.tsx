import { ChevronDown } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Icon } from '../ui/index.ts'

/** Fine tuning that stays out of the way until it is wanted. */
export function Fold({ label, children }: { label: string; children: ReactNode }) {
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <button
        type="button"
        className="section-head fold"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        {label} <Icon icon={ChevronDown} className="chevron" />
      </button>
      {isOpen && children}
    </>
  )
}
