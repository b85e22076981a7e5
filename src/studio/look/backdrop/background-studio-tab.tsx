import { Layers } from 'lucide-react'
import { type CSSProperties, useMemo } from 'react'
import {
  type BackdropMode,
  buildBottomToTopCssMaskGradient,
  getBackgroundPresetById,
  type OverlayBackgroundConfig,
} from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Badge, ColorSwatchRow, Icon, Section, Segments } from '../../ui/index.ts'
import { BG_COLOR_SWATCHES } from '../swatches.ts'
import { type Marked, sectionOf } from '../target-block.tsx'
import { handleSelectMode } from './choose-backdrop.ts'
import { FadeControls } from './fade-controls.tsx'
import { OwnBackdrops } from './own-backdrops.tsx'
import { PresetCatalogue } from './preset-catalogue.tsx'

/** The fade as a CSS mask, for every small picture of a backdrop at once. */
function useFadeMask(background: OverlayBackgroundConfig): string {
  const { fadeEnabled, bottomOpacityPercent, topOpacityPercent, solidBottomPercent, fadeReachPercent } =
    background
  return useMemo(
    () =>
      fadeEnabled === false
        ? 'none'
        : buildBottomToTopCssMaskGradient({
            bottomOpacityPercent,
            topOpacityPercent,
            solidBottomPercent,
            fadeReachPercent,
          }),
    [fadeEnabled, bottomOpacityPercent, topOpacityPercent, solidBottomPercent, fadeReachPercent],
  )
}

function SolidColor() {
  const { t } = useUiLang()
  const color = useLumetraStore(({ customOverlay }) => customOverlay.background.solidColorHex)
  const { updateCustomBackground } = useLumetraStore.getState()
  return (
    <Section>
      <ColorSwatchRow
        label={t('Màu Nền Đơn Sắc', 'Solid Color Backdrop')}
        value={color}
        swatches={BG_COLOR_SWATCHES}
        other={[t('Khác', 'Pick'), t('Chọn màu tùy ý', 'Pick custom color')]}
        onChange={(solidColorHex) => updateCustomBackground({ mode: 'solid_color', solidColorHex })}
      />
    </Section>
  )
}

/** What lies behind the media of every scene, and how it fades out. */
export function BackgroundStudioTab({ marked }: Marked) {
  const { t } = useUiLang()
  const background = useLumetraStore((studio) => studio.customOverlay.background)
  const mask = useFadeMask(background)
  const { mode, presetId } = background
  const badges: Partial<Record<BackdropMode, string>> = {
    preset_deck: getBackgroundPresetById(presetId).code,
    custom_media: t('TỰ THÊM', 'CUSTOM'),
    solid_color: t('ĐƠN SẮC', 'SOLID'),
  }
  return (
    <div className="backdrops" style={{ '--fade-mask': mask } as CSSProperties} {...sectionOf('background')}>
      <Section className="stack" target={marked === 'background'}>
        <div className="line">
          <h3 className="card-title">
            <Icon icon={Layers} /> {t('Lớp Nền Studio', 'Studio Backdrop')}
          </h3>
          <Badge className="push" tone={badges[mode] ? 'accent' : undefined}>
            {badges[mode] ?? t('TẮT NỀN', 'OFF')}
          </Badge>
        </div>
        <Segments<BackdropMode>
          label={t('Lớp nền', 'Backdrop')}
          value={mode}
          choices={[
            { value: 'preset_deck', label: t('100 Mẫu Nền', '100 Presets') },
            { value: 'custom_media', label: t('Tự Thêm', 'Custom') },
            { value: 'template', label: t('Tắt Nền', 'Off') },
          ]}
          onChange={handleSelectMode}
        />
        {mode === 'custom_media' && <OwnBackdrops />}
        {mode === 'template' ? (
          <p className="hint">
            {t(
              'Đang hiển thị khung gốc của Mẫu, không phủ lớp nền mờ dần lên video.',
              'Using the native layout frame without any bottom-to-top Studio backdrop fade.',
            )}
          </p>
        ) : (
          <FadeControls />
        )}
      </Section>
      {mode === 'solid_color' && <SolidColor />}
      {mode === 'preset_deck' && <PresetCatalogue />}
    </div>
  )
}
