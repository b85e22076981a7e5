import { resolveLogoPresetCenterPercent } from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Checkbox, Fold, SliderRow } from '../../ui/index.ts'
import { type Marked, TargetBlock } from '../target-block.tsx'
import { LogoFile } from './logo-file.tsx'
import { LOGO_POSITION_OPTIONS, LOGO_STYLE_PRESETS } from './logo-places.ts'
import { handlePickStaticLogo, handleSyncFromBrandLogo } from './pick-logo.ts'

function LogoCorner() {
  const { t } = useUiLang()
  const logo = useLumetraStore((studio) => studio.customOverlay.staticLogo)
  const { updateStaticLogo } = useLumetraStore.getState()
  return (
    <div className="stack sliders">
      <div className="thirds">
        {LOGO_POSITION_OPTIONS.map(({ id, label, labelEn }) => (
          <Button
            key={id}
            size="sm"
            aria-pressed={id === logo.positionPreset}
            onClick={() => {
              const { xPercent, yPercent } = resolveLogoPresetCenterPercent(
                id,
                logo.posXPercent,
                logo.posYPercent,
              )
              updateStaticLogo({ positionPreset: id, posXPercent: xPercent, posYPercent: yPercent })
            }}
          >
            {t(label, labelEn)}
          </Button>
        ))}
      </div>
      <SliderRow
        label={t('Bo góc (px):', 'Corner Radius:')}
        value={logo.roundRadiusPx}
        min={0}
        max={60}
        step={2}
        shown={`${logo.roundRadiusPx}px`}
        onChange={(roundRadiusPx) => updateStaticLogo({ roundRadiusPx })}
      />
    </div>
  )
}

/** The channel's logo, fixed in its place. */
export function LogoCard({ marked }: Marked) {
  const { t } = useUiLang()
  const logo = useLumetraStore((studio) => studio.customOverlay.staticLogo)
  const brandLogo = useLumetraStore((studio) => studio.brandKit.logoPath)
  const { updateStaticLogo } = useLumetraStore.getState()
  return (
    <TargetBlock target="static_logo" marked={marked}>
      <div className="line">
        <Checkbox checked={logo.enabled} onChange={(enabled) => updateStaticLogo({ enabled })}>
          {t('Bật Logo trên khung 9:16', 'Enable Logo on 9:16 canvas')}
        </Checkbox>
        <span className="hint push">{t('Kéo trực tiếp trên màn hình', 'Drag directly on preview')}</span>
      </div>
      <LogoFile
        path={logo.logoPath}
        label={t('Chọn Ảnh Logo (PNG)', 'Choose Logo Image (PNG)')}
        removeLabel={t('Xóa ảnh Logo', 'Clear logo')}
        onPick={() => void handlePickStaticLogo()}
        onRemove={() => updateStaticLogo({ logoPath: '', enabled: false })}
      >
        {brandLogo && brandLogo !== logo.logoPath && (
          <Button
            size="sm"
            title={t('Đồng bộ lấy ảnh Logo đã lưu đưa lên khung 9:16', 'Use saved Brand Kit logo')}
            onClick={handleSyncFromBrandLogo}
          >
            {t('Đồng bộ', 'Sync')}
          </Button>
        )}
      </LogoFile>
      <span className="field-label">{t('Kiểu Đặt Logo Nhanh', 'Quick Logo Presets')}</span>
      <div className="halves">
        {LOGO_STYLE_PRESETS.map(({ id, label, labelEn, hint, hintEn, patch }) => (
          <Button
            key={id}
            size="sm"
            title={t(hint, hintEn)}
            onClick={() => updateStaticLogo({ ...patch, enabled: true })}
          >
            {t(label, labelEn)}
          </Button>
        ))}
      </div>
      <div className="stack sliders">
        <SliderRow
          label={t('Kích cỡ', 'Size')}
          value={logo.scalePercent}
          min={4}
          max={60}
          shown={`${logo.scalePercent}%`}
          onChange={(scalePercent) => updateStaticLogo({ scalePercent })}
        />
        <SliderRow
          label={t('Độ rõ', 'Opacity')}
          value={logo.opacity}
          min={10}
          max={100}
          step={5}
          shown={`${logo.opacity}%`}
          onChange={(opacity) => updateStaticLogo({ opacity })}
        />
      </div>
      <Fold quiet heading={t('Vị trí góc & Bo tròn Logo', 'Corner Position & Rounding')}>
        <LogoCorner />
      </Fold>
    </TargetBlock>
  )
}
