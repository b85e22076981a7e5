import logo from '../../../resources/branding/icon.svg'
import { classes } from './classes.ts'

/** The product's mark: 36 px, or 32 px with smaller corners, or 44 px. */
export function LumetraLogo({ size }: { size?: 'sm' | 'lg' }) {
  return (
    <span
      className={classes('brand-logo', size && `brand-logo-${size}`)}
      title="Lumetra PRO — AI Video Studio"
    >
      <img src={logo} alt="Lumetra PRO Logo" draggable={false} />
    </span>
  )
}
