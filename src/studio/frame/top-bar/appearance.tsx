/*
 * Offers the colour themes as a row of swatches that behave like radio buttons. The store holds
 * the current theme; a click writes the new one there, and the changed value marks the matching
 * swatch.
 */
import type { ThemeMode } from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { classes } from '../../ui/index.ts'

/** The three colour themes. */
export function ThemeDots() {
  const { t } = useUiLang()
  const theme = useLumetraStore((studio) => studio.theme)
  const setTheme = useLumetraStore((studio) => studio.setTheme)
  // Built on each drawing, since the texts follow the language. The value doubles as the end of
  // the class name, so "dark" needs a style called `theme-dark`.
  const themes: { value: ThemeMode; label: string; title: string }[] = [
    {
      value: 'light',
      label: t('Giao diện Sáng', 'Light Theme'),
      title: t('Giao diện Sáng (Trắng tinh)', 'Light Theme (Bright White)'),
    },
    {
      value: 'cream',
      label: t('Giao diện Kem dịu mắt', 'Cream Theme'),
      title: t('Giao diện Kem (Trung tính dịu mắt)', 'Cream Theme (Warm Eye-Comfort Paper)'),
    },
    {
      value: 'dark',
      label: t('Giao diện Tối', 'Dark Theme'),
      title: t('Giao diện Tối (Studio)', 'Dark Theme (Obsidian Studio)'),
    },
  ]
  // The swatches are empty buttons, so role, checked state and name all have to be given
  // explicitly.
  return (
    <div className="theme-dots" role="radiogroup" aria-label={t('Chọn giao diện màu', 'Appearance Theme')}>
      {themes.map(({ value, label, title }) => (
        // biome-ignore lint/a11y/useSemanticElements: a radio input cannot be drawn as a swatch
        <button
          key={value}
          type="button"
          role="radio"
          className={classes('theme-dot', `theme-${value}`)}
          aria-checked={theme === value}
          aria-label={label}
          title={title}
          onClick={() => setTheme(value)}
        />
      ))}
    </div>
  )
}
