import type { UiLanguage } from '../../shared/index.ts'
import { useLumetraStore } from '../store/index.ts'
import { Tabs } from '../ui/index.ts'

/** Vietnamese or English, for the top bar and for whoever can't read on without it. */
export function LanguageSwitch() {
  const language = useLumetraStore((studio) => studio.language)
  const setLanguage = useLumetraStore((studio) => studio.setLanguage)
  return (
    <Tabs<UiLanguage>
      className="lang"
      label="Ngôn ngữ / Language"
      value={language}
      onChange={setLanguage}
      choices={[
        { value: 'vi', label: 'VI' },
        { value: 'en', label: 'EN' },
      ]}
    />
  )
}
