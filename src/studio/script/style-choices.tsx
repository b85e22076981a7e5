import type { ComponentProps } from 'react'
import {
  COMMENTARY_STYLE_EN,
  COMMENTARY_STYLES,
  VIRAL_FORMULA_EN,
  VIRAL_NEWS_FORMULAS,
  type ViralFormulaId,
} from '../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../store/index.ts'
import { Select } from '../ui/index.ts'

type ChoiceProps = Omit<ComponentProps<typeof Select>, 'value' | 'onChange' | 'children'>

type Rows = readonly { id: string; label: string }[]

const options = (rows: Rows, english: ReadonlyMap<string, { label: string }>, isEn: boolean) =>
  rows.map(({ id, label }) => (
    <option key={id} value={id}>
      {(isEn && english.get(id)?.label) || label}
    </option>
  ))

/** In which tone the next script speaks. */
export function StyleChoice(props: ChoiceProps) {
  const { isEn } = useUiLang()
  const style = useLumetraStore((studio) => studio.commentaryStyle)
  const { setCommentaryStyle } = useLumetraStore.getState()
  return (
    <Select {...props} value={style} onChange={(event) => setCommentaryStyle(event.target.value)}>
      {options(COMMENTARY_STYLES, COMMENTARY_STYLE_EN, isEn)}
    </Select>
  )
}

/** How the next script catches its viewers in the first seconds. */
export function HookChoice(props: ChoiceProps) {
  const { isEn } = useUiLang()
  const formula = useLumetraStore((studio) => studio.viralFormula)
  const { setViralFormula } = useLumetraStore.getState()
  return (
    <Select
      {...props}
      value={formula}
      onChange={(event) => setViralFormula(event.target.value as ViralFormulaId)}
    >
      {options(VIRAL_NEWS_FORMULAS, VIRAL_FORMULA_EN, isEn)}
    </Select>
  )
}
