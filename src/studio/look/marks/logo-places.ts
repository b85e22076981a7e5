import type { StaticLogoConfig } from '../../../shared/index.ts'

type Place = StaticLogoConfig['positionPreset']

interface LogoStylePreset {
  id: string
  label: string
  labelEn: string
  hint: string
  hintEn: string
  patch: Partial<StaticLogoConfig>
}

const at = (
  positionPreset: Place,
  posXPercent: number,
  posYPercent: number,
  scalePercent: number,
  opacity: number,
  roundRadiusPx: number,
): Partial<StaticLogoConfig> => ({
  positionPreset,
  posXPercent,
  posYPercent,
  scalePercent,
  opacity,
  roundRadiusPx,
})

/** Ways to wear the logo that take one click. */
export const LOGO_STYLE_PRESETS: readonly LogoStylePreset[] = [
  {
    id: 'tv_corner_right',
    label: 'Góc Phải TV',
    labelEn: 'TV Top-Right',
    hint: 'Logo sắc nét góc trên phải chuẩn đài truyền hình',
    hintEn: 'Crisp broadcast TV top-right corner badge',
    patch: at('top_right', 86, 9, 18, 96, 8),
  },
  {
    id: 'center_60s',
    label: 'Đỉnh Giữa 60s',
    labelEn: 'Top Center 60s',
    hint: 'Logo chính giữa phía trên như bản tin 60Giây',
    hintEn: 'Centered top header logo like 60s newsreels',
    patch: at('center_top', 50, 10, 22, 100, 10),
  },
  {
    id: 'news_left',
    label: 'Góc Trái Tin',
    labelEn: 'News Top-Left',
    hint: 'Logo nhỏ gọn góc trên trái không che nội dung',
    hintEn: 'Compact top-left news bug without blocking footage',
    patch: at('top_left', 14, 9, 16, 95, 8),
  },
  {
    id: 'watermark_soft',
    label: 'Watermark Chìm',
    labelEn: 'Soft Watermark',
    hint: 'Logo bản quyền mờ 35% ở góc dưới phải',
    hintEn: 'Subtle 35% opacity watermark in bottom-right corner',
    patch: at('bottom_right', 85, 84, 20, 35, 12),
  },
]

export const LOGO_POSITION_OPTIONS: readonly { id: Place; label: string; labelEn: string }[] = [
  { id: 'top_left', label: 'Trên Trái', labelEn: 'Top Left' },
  { id: 'center_top', label: 'Trên Giữa', labelEn: 'Top Center' },
  { id: 'top_right', label: 'Trên Phải', labelEn: 'Top Right' },
  { id: 'bottom_left', label: 'Dưới Trái', labelEn: 'Bottom Left' },
  { id: 'bottom_right', label: 'Dưới Phải', labelEn: 'Bottom Right' },
  { id: 'custom', label: 'Kéo Tự Do', labelEn: 'Free Drag' },
]
