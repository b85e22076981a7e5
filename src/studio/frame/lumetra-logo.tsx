import logo from '../../../resources/branding/icon.svg'
import { classes } from '../ui/index.ts'

/** The product's mark, 32 px wide unless a class gives another size. */
export function LumetraLogo({ className }: { className?: string }) {
  return (
    <span
      className={classes('brand-logo', className ?? 'brand-logo-sm')}
      title="Lumetra PRO — AI Video Studio"
    >
      <img src={logo} alt="Lumetra PRO Logo" draggable={false} />
    </span>
  )
}
