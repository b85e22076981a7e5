import type { StaticTextConfig } from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Checkbox, ColorField, plainColorOr, SliderRow } from '../../ui/index.ts'
import { ColourRow } from '../colour-row.tsx'
import { BG_COLOR_SWATCHES, OUTLINE_COLOR_SWATCHES } from '../swatches.ts'

type NumberField = {
  [Field in keyof StaticTextConfig]: StaticTextConfig[Field] extends number ? Field : never
}[keyof StaticTextConfig]

interface Tuning {
  field: NumberField
  vi: string
  en: string
  min: number
  max: number
  step: number
  unit: '%' | 'px' | ''
}

const SPACING: readonly Tuning[] = [
  { field: 'boxWidthPercent', vi: 'Rộng khung', en: 'Box Width', min: 15, max: 95, step: 1, unit: '%' },
  { field: 'lineSpacing', vi: 'Giãn dòng', en: 'Line Height', min: 0.9, max: 2, step: 0.05, unit: '' },
  { field: 'letterSpacing', vi: 'Giãn chữ', en: 'Tracking', min: -2, max: 12, step: 0.5, unit: 'px' },
  {
    field: 'outlineWidth',
    vi: 'Viền chữ (Outline):',
    en: 'Text Outline:',
    min: 0,
    max: 12,
    step: 1,
    unit: 'px',
  },
]

const BOX: readonly Tuning[] = [
  { field: 'bgOpacity', vi: 'Độ mờ hộp', en: 'Box Opacity', min: 10, max: 100, step: 2, unit: '%' },
  { field: 'bgRadius', vi: 'Bo góc hộp', en: 'Box Radius', min: 0, max: 48, step: 2, unit: 'px' },
  { field: 'bgPaddingX', vi: 'Đệm ngang X', en: 'Padding X', min: 8, max: 60, step: 2, unit: 'px' },
  { field: 'bgPaddingY', vi: 'Đệm dọc Y', en: 'Padding Y', min: 4, max: 40, step: 2, unit: 'px' },
  {
    field: 'bgBorderWidth',
    vi: 'Độ dày viền hộp',
    en: 'Box Border Width',
    min: 0,
    max: 8,
    step: 1,
    unit: 'px',
  },
]

function Sliders({ text, rows }: { text: StaticTextConfig; rows: readonly Tuning[] }) {
  const { t } = useUiLang()
  const { updateStaticText } = useLumetraStore.getState()
  return rows.map(({ field, vi, en, min, max, step, unit }) => (
    <SliderRow
      key={field}
      label={t(vi, en)}
      value={text[field]}
      {...{ min, max, step }}
      shown={unit ? `${text[field]}${unit}` : text[field].toFixed(2)}
      onChange={(value) => updateStaticText({ [field]: value })}
    />
  ))
}

/** The box, the outline and the spacing of the user's own text. */
export function TextBoxTuning({ text }: { text: StaticTextConfig }) {
  const { t } = useUiLang()
  const { updateStaticText } = useLumetraStore.getState()
  return (
    <div className="stack sliders">
      <Sliders text={text} rows={SPACING} />
      {text.outlineWidth > 0 && (
        <ColourRow
          label={t('Màu Viền Chữ', 'Outline Color')}
          value={text.outlineColor}
          swatches={OUTLINE_COLOR_SWATCHES}
          onChange={(outlineColor) => updateStaticText({ outlineColor })}
        />
      )}
      <Checkbox
        checked={text.shadowEnabled}
        onChange={(shadowEnabled) => updateStaticText({ shadowEnabled })}
      >
        {t('Đổ bóng', 'Shadow')}
      </Checkbox>
      <Checkbox checked={text.bgEnabled} onChange={(bgEnabled) => updateStaticText({ bgEnabled })}>
        {t('Nền hộp chữ & Bo viền', 'Background Pill & Border')}
      </Checkbox>
      {text.bgEnabled && (
        <>
          <ColourRow
            label={t('Màu Nền Hộp', 'Box Fill Color')}
            value={text.bgColor}
            swatches={BG_COLOR_SWATCHES}
            onChange={(bgColor) => updateStaticText({ bgColor })}
          />
          <Sliders text={text} rows={BOX} />
          {text.bgBorderWidth > 0 && (
            <div className="line">
              <span className="field-label">{t('Màu viền hộp chữ', 'Box border color')}</span>
              <ColorField
                className="push"
                label={t('Màu viền hộp chữ', 'Box border color')}
                value={plainColorOr(text.bgBorderColor, '#F59E0B')}
                onChange={(bgBorderColor) => updateStaticText({ bgBorderColor })}
              />
            </div>
          )}
        </>
      )}
    </div>
  )
}
