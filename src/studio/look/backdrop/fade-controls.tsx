import { RotateCcw } from 'lucide-react'
import type { OverlayBackgroundConfig } from '../../../shared/index.ts'
import { useLumetraStore, useUiLang } from '../../store/index.ts'
import { Button, Checkbox, Fold, Icon, Segments, SliderRow } from '../../ui/index.ts'
import { STANDARD_FADE } from './choose-backdrop.ts'

const QUICK_FADES = [
  { vi: 'Mờ nhẹ 36%', en: 'Light 36%', solidBottomPercent: 12, fadeReachPercent: 36 },
  { vi: 'Chuẩn mẫu 46%', en: 'Standard 46%', solidBottomPercent: 18, fadeReachPercent: 46 },
  { vi: 'Đậm rõ 62%', en: 'Deep 62%', solidBottomPercent: 24, fadeReachPercent: 62 },
] as const

type FadeField = 'bottomOpacityPercent' | 'topOpacityPercent' | 'solidBottomPercent' | 'fadeReachPercent'

const FADE_SLIDERS: readonly { field: FadeField; vi: string; en: string; min: number; max: number }[] = [
  { field: 'bottomOpacityPercent', vi: 'Độ nét đáy', en: 'Bottom Opacity', min: 0, max: 100 },
  { field: 'topOpacityPercent', vi: 'Độ đục đỉnh', en: 'Top Opacity', min: 0, max: 100 },
  { field: 'solidBottomPercent', vi: 'Vùng đáy đặc', en: 'Solid Base Height', min: 0, max: 70 },
  { field: 'fadeReachPercent', vi: 'Độ cao mờ dần', en: 'Fade Reach', min: 15, max: 100 },
]

function QuickFades({ background }: { background: OverlayBackgroundConfig }) {
  const { t } = useUiLang()
  const { updateCustomBackground } = useLumetraStore.getState()
  const { solidBottomPercent = 18, fadeReachPercent = 46 } = background
  const isLit = (fade: (typeof QUICK_FADES)[number]) =>
    Math.abs(solidBottomPercent - fade.solidBottomPercent) <= 2 &&
    Math.abs(fadeReachPercent - fade.fadeReachPercent) <= 2
  return (
    <Segments
      label={t('Độ mờ nhanh', 'Quick fades')}
      value={QUICK_FADES.findIndex(isLit)}
      choices={QUICK_FADES.map(({ vi, en }, value) => ({ value, label: t(vi, en) }))}
      onChange={(place) => {
        const { solidBottomPercent, fadeReachPercent } = QUICK_FADES[place]!
        updateCustomBackground({ ...STANDARD_FADE, solidBottomPercent, fadeReachPercent })
      }}
    />
  )
}

/** How the backdrop fades out from the bottom of the film to the top. */
export function FadeControls() {
  const { t } = useUiLang()
  const background = useLumetraStore((studio) => studio.customOverlay.background)
  const { updateCustomBackground } = useLumetraStore.getState()
  const isFading = background.fadeEnabled !== false
  return (
    <>
      <div className="line">
        <span
          className="field-label cut"
          title={t('Độ phủ mờ dần (Dưới nét → Trên mờ)', 'Bottom-to-Top Fade Mask')}
        >
          {t('Độ phủ mờ dần (Dưới nét → Trên mờ)', 'Bottom-to-Top Fade Mask')}
        </span>
        <Checkbox
          className="push keep"
          checked={isFading}
          onChange={(fadeEnabled) => updateCustomBackground({ fadeEnabled })}
        >
          {t('Bật mờ', 'Enable fade')}
        </Checkbox>
      </div>
      {isFading ? (
        <QuickFades background={background} />
      ) : (
        <p className="hint">
          {t(
            'Đang phủ nền toàn khung 100% (trên & dưới phía sau video). Bật mờ để hòa nền mềm từ đáy lên.',
            'Full-frame 100% backdrop behind the video. Enable fade to blend smoothly from bottom to top.',
          )}
        </p>
      )}
      {background.mode === 'preset_deck' && (
        <Checkbox
          checked={background.syncBrandAccent !== false}
          onChange={(syncBrandAccent) => updateCustomBackground({ syncBrandAccent })}
        >
          {t('Đồng bộ màu nhấn tiêu đề theo mẫu nền', 'Sync headline accent color with backdrop')}
        </Checkbox>
      )}
      <Fold quiet heading={t('Tinh chỉnh độ mờ chi tiết', 'Fine-tune fade controls')}>
        <div className="stack sliders">
          {FADE_SLIDERS.map(({ field, vi, en, min, max }) => {
            const value = background[field] ?? STANDARD_FADE[field]
            return (
              <SliderRow
                key={field}
                label={t(vi, en)}
                {...{ value, min, max }}
                step={2}
                shown={`${value}%`}
                onChange={(percent) => updateCustomBackground({ [field]: percent })}
              />
            )
          })}
          <Button
            size="sm"
            className="push"
            title={t(
              'Khôi phục chuẩn: dưới đáy 100% nét nhất, càng lên cao mờ dần về 0%',
              'Reset to default: 100% crisp bottom fading smoothly to 0% top',
            )}
            onClick={() => updateCustomBackground(STANDARD_FADE)}
          >
            <Icon icon={RotateCcw} /> {t('Đặt lại chuẩn', 'Reset Default')}
          </Button>
        </div>
      </Fold>
    </>
  )
}
