import type { LucideIcon, LucideProps } from 'lucide-react'
import { classes } from './classes.ts'

export type IconProps = LucideProps & { icon: LucideIcon; solid?: boolean }

/** One Lucide drawing in the size and stroke of the place it stands in. */
export function Icon({ icon: Drawing, solid, className, ...rest }: IconProps) {
  return <Drawing className={classes('icon', solid && 'icon-solid', className)} {...rest} />
}
