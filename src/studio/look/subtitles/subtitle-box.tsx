import type { SubtitleConfig } from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Checkbox, Segments, SliderRow } from '../../ui/index.ts'
import { BOX_BACKGROUNDS } from './subtitle-presets.ts'

/** The box behind the line, and how long a line gets. */
export function SubtitleBox({ config }: { config: SubtitleConfig }) {
  const { t } = useUiLang()
  const { updateSubtitleConfig } = useLumetraStore.getState()
  const { bgBoxOpacity = 0, maxWordsPerLine } = config
  const heading = t('Khung nền hộp phụ đề', 'Subtitle Background Box')
  const handleSelectBoxBg = (opacity: number) =>
    updateSubtitleConfig({
      bgBoxOpacity: opacity,
      ...(opacity === 0 && config.mode === 'broadcast_box' && { mode: 'karaoke_word' }),
    })
  return (
    <>
      <span className="field-label">{heading}</span>
      <Segments
        label={heading}
        value={Math.max(0, bgBoxOpacity)}
        choices={BOX_BACKGROUNDS.map(({ opacity, label, labelEn }) => ({
          value: opacity,
          label: t(label, labelEn),
        }))}
        onChange={handleSelectBoxBg}
      />
      <div className="stack sliders">
        <SliderRow
          label={t('Độ mờ nền:', 'Box opacity:')}
          value={bgBoxOpacity}
          min={0}
          max={90}
          step={5}
          shown={`${bgBoxOpacity}%`}
          onChange={(opacity) => updateSubtitleConfig({ bgBoxOpacity: opacity })}
        />
        <SliderRow
          label={t('Số từ / dòng:', 'Words / line:')}
          value={maxWordsPerLine}
          min={3}
          max={8}
          onChange={(words) => updateSubtitleConfig({ maxWordsPerLine: words })}
        />
      </div>
      <Checkbox
        checked={config.exportSrtSidecar}
        onChange={(exportSrtSidecar) => updateSubtitleConfig({ exportSrtSidecar })}
      >
        {t('Xuất kèm tệp phụ đề rời (.SRT)', 'Export .SRT sidecar file')}
      </Checkbox>
    </>
  )
}
