import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import { Icon, type IconProps } from '../../ui/index.ts'

/** What a part of the guide is about. */
export function Heading({
  icon,
  text,
  children,
}: {
  icon: IconProps['icon']
  text: string
  children?: ReactNode
}) {
  return (
    <div className="line guide-heading">
      <Icon icon={icon} /> <h4>{text}</h4> {children}
    </div>
  )
}

/** One good thing in a list of them. */
export function Ticked({ children }: { children: ReactNode }) {
  return (
    <li className="guide-ticked">
      <Icon icon={Check} className="is-ok" /> <span>{children}</span>
    </li>
  )
}
