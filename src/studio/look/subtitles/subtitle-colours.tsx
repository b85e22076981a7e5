import type { SubtitleConfig } from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { ColorField, plainColorOr, Segments } from '../../ui/index.ts'
import { ColourRow } from '../colour-row.tsx'
import { QUICK_COLORS, STROKE_OPTIONS, strokeTypeFromVideoWidth } from './subtitle-presets.ts'

/** The colours of the words and their outline. */
export function SubtitleColours({ config }: { config: SubtitleConfig }) {
  const { t } = useUiLang()
  const { updateSubtitleConfig } = useLumetraStore.getState()
  const base = t('Màu chữ gốc:', 'Base text color:')
  const outline = t('Viền chữ:', 'Text outline:')
  return (
    <>
      <ColourRow
        label={t('Màu chữ nhấn (Karaoke)', 'Highlight Color')}
        value={config.highlightColorHex || '#FACC15'}
        swatches={QUICK_COLORS}
        onChange={(highlightColorHex) => updateSubtitleConfig({ highlightColorHex })}
      />
      <div className="line">
        <span className="field-label">{base}</span>
        <ColorField
          className="push"
          label={base}
          value={plainColorOr(config.primaryColorHex, '#FFFFFF')}
          onChange={(primaryColorHex) => updateSubtitleConfig({ primaryColorHex })}
        />
      </div>
      <div className="line">
        <span className="field-label">{outline}</span>
        <Segments
          className="grow"
          label={outline}
          value={strokeTypeFromVideoWidth(config.outlineWidth)}
          choices={STROKE_OPTIONS.map(({ id, label, labelEn }) => ({ value: id, label: t(label, labelEn) }))}
          onChange={(id) => {
            const { videoWidth } = STROKE_OPTIONS.find((stroke) => stroke.id === id)!
            updateSubtitleConfig({ outlineWidth: videoWidth, outlineColorHex: '#090B10' })
          }}
        />
      </div>
    </>
  )
}
