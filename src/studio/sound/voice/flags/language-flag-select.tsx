import { ALL_VOICE_LANGUAGES, getLanguageSpec, toShortLangCode } from '../../../../shared/index.ts'
import { useUiLang } from '../../../store/index.ts'
import { Picker, type PickerOption, type PlaceRule, placeBeside } from '../../../ui/index.ts'
import { CountryFlagIcon } from './country-flag-icon.tsx'

const HIGHEST_LIST = 270

/** As wide as its button. */
const placeList: PlaceRule = (anchor, box, view) => {
  const spot = placeBeside(anchor, { ...box, height: Math.min(box.height, HIGHEST_LIST) }, view)
  return { ...spot, width: anchor.right - anchor.left, maxHeight: Math.min(spot.maxHeight, HIGHEST_LIST) }
}

interface LanguageFlagSelectProps {
  value: string
  onChange: (code: string) => void
  /** How many voices each language has, by its short code. */
  countsByShortLang?: Readonly<Record<string, number>>
  className?: string
}

/** Chooses the language of the narration by its flag. */
export function LanguageFlagSelect({
  value,
  onChange,
  countsByShortLang,
  className,
}: LanguageFlagSelectProps) {
  const { t } = useUiLang()
  const chosen = getLanguageSpec(value)
  const describe = (language: typeof chosen) => {
    const count = countsByShortLang?.[toShortLangCode(language.code)] ?? 0
    const name = t(language.nameVi, language.englishName)
    return { name, count: count > 0 ? count : undefined, native: `(${language.nativeName})` }
  }
  const options = ALL_VOICE_LANGUAGES.map((language): PickerOption<string> => {
    const { name, native, count } = describe(language)
    return {
      value: language.code,
      text: `${name} ${native}`,
      content: (
        <span className="flagged">
          <CountryFlagIcon code={language.code} />
          <span className="cut">
            {name} <span className="hint">{native}</span>
          </span>
        </span>
      ),
      note: count,
    }
  })
  const { name, native, count } = describe(chosen)
  return (
    <Picker
      label={t('Ngôn ngữ thuyết minh', 'Narration language')}
      value={chosen.code}
      options={options}
      onChange={onChange}
      tellsAgain
      placeBy={placeList}
      className={className}
    >
      <CountryFlagIcon code={chosen.code} />
      <span className="cut">
        {name} {native}
      </span>
      {count && <span className="hint num push">{t(`${count} giọng`, `${count} voices`)}</span>}
    </Picker>
  )
}
