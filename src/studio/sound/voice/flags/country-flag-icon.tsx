import { classes } from '../../../ui/index.ts'
import { normalizeFlagCode } from './flag-code.ts'
import { FLAGS, GLOBE } from './flag-drawings.tsx'

const SIZE_CLASSES = {
  xs: { width: 14, height: 10 },
  sm: { width: 16, height: 11 },
  md: { width: 19, height: 13 },
  lg: { width: 22, height: 15 },
} as const

interface CountryFlagIconProps {
  /** A language, locale or country code. */
  code: string
  size?: keyof typeof SIZE_CLASSES
  className?: string
  /** Names the picture; without it screen readers pass it over. */
  title?: string
}

/** The flag that stands for a language. */
export function CountryFlagIcon({ code, size = 'md', className, title }: CountryFlagIconProps) {
  const named = title ? { role: 'img', 'aria-label': title } : { 'aria-hidden': true }
  return (
    // biome-ignore lint/a11y/noSvgWithoutTitle: beside its language's name the picture says nothing new
    <svg viewBox="0 0 24 16" className={classes('flag', className)} {...SIZE_CLASSES[size]} {...named}>
      {title && <title>{title}</title>}
      {FLAGS.get(normalizeFlagCode(code)) ?? GLOBE}
    </svg>
  )
}
