import { useMemo } from 'react'
import { useShallow } from 'zustand/react/shallow'
import type { SubtitleConfig } from '../../../shared/index.ts'
import { findActiveScene, type StudioState, useLumetraStore, useUiLang } from '../../store/index.ts'
import { Fold, Picker, Segments, SliderRow, Toggle } from '../../ui/index.ts'
import { PresetPicker } from './preset-picker.tsx'
import { placeSceneTexts, type TextLook } from './scene-texts.ts'
import { SubtitleBox } from './subtitle-box.tsx'
import { SubtitleColours } from './subtitle-colours.tsx'
import { CORE_SHARED_FONT_LIST } from './subtitle-presets.ts'
import { areSubtitlesOn, handleToggleMaster } from './subtitle-switch.ts'

const FONT_OPTIONS = CORE_SHARED_FONT_LIST.map(({ videoFamily, label, hint }) => ({
  value: videoFamily as string,
  text: label,
  content: <span style={{ fontFamily: `"${videoFamily}"` }}>{label}</span>,
  note: hint,
}))

const CAPTION_MODES = [
  { value: 'karaoke_word', vi: 'Karaoke từng từ', en: 'Word Karaoke' },
  { value: 'phrase_pop', vi: 'Cụm câu nổi', en: 'Phrase Pop' },
  { value: 'broadcast_box', vi: 'Hộp nền TV', en: 'Broadcast Box' },
] as const

function MasterSwitch({ isOn }: { isOn: boolean }) {
  const { t } = useUiLang()
  const label = t('Hiển thị phụ đề tự động', 'Auto Subtitles')
  return (
    <div className="line">
      <span className="grow">
        {label}
        <span className="hint subtitle-line">
          {t(
            'Đồng bộ kiểu & màu chữ cho cả Video & Bài Báo',
            'Synced style & colors across Video & Articles',
          )}
        </span>
      </span>
      <Toggle label={label} checked={isOn} onChange={handleToggleMaster} />
    </div>
  )
}

function Letters({ config }: { config: SubtitleConfig }) {
  const { t } = useUiLang()
  const { updateSubtitleConfig } = useLumetraStore.getState()
  const font = t('Font chữ (Chuẩn tiếng Việt)', 'Font Family (SIL OFL)')
  const { videoFamily, label } =
    CORE_SHARED_FONT_LIST.find((known) => known.videoFamily === config.fontFamily) ?? CORE_SHARED_FONT_LIST[0]
  const letterCase = t('Chữ hoa, chữ thường', 'Letter case')
  return (
    <>
      <div className="field">
        <span className="field-label">{font}</span>
        <Picker
          label={font}
          value={config.fontFamily}
          options={FONT_OPTIONS}
          filters={
            <span className="hint">{t('Font Chuẩn Tiếng Việt (6 font)', 'Core Vietnamese Fonts (6)')}</span>
          }
          onChange={(fontFamily) => updateSubtitleConfig({ fontFamily })}
        >
          <span style={{ fontFamily: `"${videoFamily}"` }}>{label}</span>
        </Picker>
      </div>
      <Segments
        label={letterCase}
        value={String(Boolean(config.uppercase))}
        choices={[
          { value: 'true', label: t('IN HOA (ABC)', 'UPPERCASE') },
          { value: 'false', label: t('Thường (Abc)', 'Normal') },
        ]}
        onChange={(value) => updateSubtitleConfig({ uppercase: value === 'true' })}
      />
    </>
  )
}

const pickTextLook = (studio: StudioState): TextLook => ({
  selectedTemplateId: studio.selectedTemplateId,
  aspectRatio: studio.aspectRatio,
  brandKit: studio.brandKit,
  newsVisualConfig: studio.newsVisualConfig,
  customOverlay: studio.customOverlay,
  subtitleConfig: studio.subtitleConfig,
  targetLanguage: studio.targetLanguage,
})

/** Where the line of the active scene stands, in percent of the stage's height. */
function useSubtitlePlace(): number | undefined {
  const look = useLumetraStore(useShallow(pickTextLook))
  const scene = useLumetraStore(findActiveScene)
  return useMemo(() => {
    if (!scene) return undefined
    return Math.round(placeSceneTexts(look, scene).subtitlePercent)
  }, [look, scene])
}

/** How large the line is and where it stands; a template may keep it elsewhere, off its own texts. */
function SizeAndPlace({ config }: { config: SubtitleConfig }) {
  const { t } = useUiLang()
  const place = useSubtitlePlace()
  const { updateSubtitleConfig } = useLumetraStore.getState()
  return (
    <>
      <div className="stack sliders">
        <SliderRow
          label={t('Cỡ chữ', 'Font Size')}
          value={config.fontSize}
          min={30}
          max={64}
          step={2}
          shown={`${config.fontSize} px`}
          steps={[t('Chữ nhỏ hơn', 'Smaller'), t('Chữ lớn hơn', 'Larger')]}
          onChange={(fontSize) => updateSubtitleConfig({ fontSize })}
        />
        <SliderRow
          label={t('Vị trí dọc', 'Vertical position')}
          title={t('Vị trí dọc trên khung 9:16', 'Vertical position (9:16)')}
          value={config.posYPercent}
          min={25}
          max={88}
          shown={`${config.posYPercent}%`}
          steps={[t('Lên cao hơn', 'Higher'), t('Xuống thấp hơn', 'Lower')]}
          onChange={(posYPercent) => updateSubtitleConfig({ posYPercent })}
        />
      </div>
      {place !== undefined && place !== Math.round(config.posYPercent) && (
        <p className="hint">
          {t(`Mẫu này giữ phụ đề ở ${place}%`, `This template keeps the line at ${place}%`)}
        </p>
      )}
    </>
  )
}

/** The style of the subtitles: a named look with one click, and every detail of it. */
export function SharedSubtitleStudio({ hideMasterSwitch = false }: { hideMasterSwitch?: boolean }) {
  const { t } = useUiLang()
  const isOn = useLumetraStore(areSubtitlesOn)
  const config = useLumetraStore((studio) => studio.subtitleConfig)
  const { updateSubtitleConfig } = useLumetraStore.getState()
  const modeLabel = t('Kiểu hiển thị trên Video:', 'Video Caption Mode:')
  return (
    <>
      {!hideMasterSwitch && <MasterSwitch isOn={isOn} />}
      {isOn && (
        <>
          <PresetPicker />
          <span className="field-label">{modeLabel}</span>
          <Segments<SubtitleConfig['mode']>
            label={modeLabel}
            value={config.mode}
            choices={CAPTION_MODES.map(({ value, vi, en }) => ({ value, label: t(vi, en) }))}
            onChange={(mode) => updateSubtitleConfig({ enabled: true, mode })}
          />
          <SizeAndPlace config={config} />
          <Fold quiet heading={t('Font, màu & viền chữ', 'Font, colors & outline')}>
            <Letters config={config} />
            <SubtitleColours config={config} />
          </Fold>
          <Fold quiet heading={t('Hộp nền, số từ & tệp .SRT', 'Box, words per line & .SRT file')}>
            <SubtitleBox config={config} />
          </Fold>
        </>
      )}
    </>
  )
}
