import type { StaticTextConfig } from '../../../shared/index.ts'

interface QuickTextPreset {
  id: string
  name: string
  nameEn: string
  /** Colours of its button. */
  previewBg: string
  previewText: string
  previewBorder: string
  /** What it changes; everything else of the text stays. */
  patch: Partial<StaticTextConfig>
}

/** Looks of the text on the video that take one click. */
export const QUICK_TEXT_PRESETS: readonly QuickTextPreset[] = [
  {
    id: 'white_black_stroke',
    name: 'Trắng Viền Đen',
    nameEn: 'White, Black Outline',
    previewBg: '#1E293B',
    previewText: '#FFFFFF',
    previewBorder: '#FFFFFF',
    patch: {
      color: '#FFFFFF',
      outlineWidth: 5,
      outlineColor: '#000000',
      shadowEnabled: true,
      shadowColor: '#000000',
      shadowBlur: 8,
      bgEnabled: false,
      bgBorderWidth: 0,
    },
  },
  {
    id: 'yellow_subtitle',
    name: 'Vàng Phụ Đề',
    nameEn: 'Subtitle Yellow',
    previewBg: '#18181B',
    previewText: '#FACC15',
    previewBorder: '#FACC15',
    patch: {
      color: '#FACC15',
      outlineWidth: 5,
      outlineColor: '#000000',
      shadowEnabled: true,
      shadowColor: '#000000',
      shadowBlur: 10,
      bgEnabled: false,
      bgBorderWidth: 0,
    },
  },
  {
    id: 'black_box_white',
    name: 'Hộp Đen Chữ Trắng',
    nameEn: 'Black Box',
    previewBg: '#09090B',
    previewText: '#FFFFFF',
    previewBorder: '#52525B',
    patch: {
      color: '#FFFFFF',
      outlineWidth: 0,
      shadowEnabled: false,
      bgEnabled: true,
      bgColor: '#000000',
      bgOpacity: 86,
      bgRadius: 18,
      bgPaddingX: 28,
      bgPaddingY: 14,
      bgBorderWidth: 2,
      bgBorderColor: '#FFFFFF',
    },
  },
  {
    id: 'orange_box',
    name: 'Hộp Cam Nổi Bật',
    nameEn: 'Bold Orange Box',
    previewBg: '#EA580C',
    previewText: '#FFFFFF',
    previewBorder: '#FDBA74',
    patch: {
      color: '#FFFFFF',
      outlineWidth: 2,
      outlineColor: '#7C2D12',
      shadowEnabled: true,
      shadowColor: 'rgba(0,0,0,0.45)',
      shadowBlur: 6,
      bgEnabled: true,
      bgColor: '#EA580C',
      bgOpacity: 94,
      bgRadius: 16,
      bgPaddingX: 28,
      bgPaddingY: 14,
      bgBorderWidth: 3,
      bgBorderColor: '#FDBA74',
    },
  },
  {
    id: 'viral_red_gold',
    name: 'Đỏ Lửa Chữ Vàng',
    nameEn: 'Red Box, Gold Text',
    previewBg: '#991B1B',
    previewText: '#FFE135',
    previewBorder: '#F87171',
    patch: {
      color: '#FFE135',
      outlineWidth: 3,
      outlineColor: '#450A0A',
      shadowEnabled: true,
      shadowColor: '#000000',
      shadowBlur: 8,
      bgEnabled: true,
      bgColor: '#991B1B',
      bgOpacity: 95,
      bgRadius: 16,
      bgPaddingX: 28,
      bgPaddingY: 14,
      bgBorderWidth: 3,
      bgBorderColor: '#FACC15',
    },
  },
  {
    id: 'neon_cyan_cyber',
    name: 'Neon Xanh Cyan',
    nameEn: 'Neon Cyan',
    previewBg: '#0F172A',
    previewText: '#38BDF8',
    previewBorder: '#0EA5E9',
    patch: {
      color: '#38BDF8',
      outlineWidth: 4,
      outlineColor: '#020617',
      shadowEnabled: true,
      shadowColor: '#0284C7',
      shadowBlur: 12,
      bgEnabled: true,
      bgColor: '#090B10',
      bgOpacity: 88,
      bgRadius: 14,
      bgPaddingX: 24,
      bgPaddingY: 12,
      bgBorderWidth: 2,
      bgBorderColor: '#38BDF8',
    },
  },
  {
    id: 'pink_pastel_box',
    name: 'Hồng Pastel Nổi',
    nameEn: 'Pink Pastel Box',
    previewBg: '#BE185D',
    previewText: '#FFFFFF',
    previewBorder: '#F9A8D4',
    patch: {
      color: '#FFFFFF',
      outlineWidth: 2,
      outlineColor: '#831843',
      shadowEnabled: true,
      shadowColor: 'rgba(0,0,0,0.4)',
      shadowBlur: 6,
      bgEnabled: true,
      bgColor: '#DB2777',
      bgOpacity: 92,
      bgRadius: 24,
      bgPaddingX: 28,
      bgPaddingY: 14,
      bgBorderWidth: 2,
      bgBorderColor: '#FBCFE8',
    },
  },
  {
    id: 'white_pill_black_text',
    name: 'Nền Trắng Chữ Đen',
    nameEn: 'White Box, Dark Text',
    previewBg: '#FFFFFF',
    previewText: '#0F172A',
    previewBorder: '#CBD5E1',
    patch: {
      color: '#0F172A',
      outlineWidth: 0,
      shadowEnabled: false,
      bgEnabled: true,
      bgColor: '#FFFFFF',
      bgOpacity: 96,
      bgRadius: 20,
      bgPaddingX: 28,
      bgPaddingY: 14,
      bgBorderWidth: 3,
      bgBorderColor: '#0F172A',
    },
  },
]

type Placement = Required<
  Pick<StaticTextConfig, 'posXPercent' | 'posYPercent' | 'boxWidthPercent' | 'fontSize' | 'bgEnabled'>
>

const at = (
  posYPercent: number,
  boxWidthPercent: number,
  fontSize: number,
  bgEnabled: boolean,
): Placement => ({
  posXPercent: 50,
  posYPercent,
  boxWidthPercent,
  fontSize,
  bgEnabled,
})

/** Places of the text on the video that take one click. */
export const TEXT_PLACEMENT_MODES: readonly {
  id: string
  label: string
  labelEn: string
  patch: Placement
}[] = [
  { id: 'top_banner', label: 'Thanh Đỉnh', labelEn: 'Top Bar', patch: at(14, 88, 44, true) },
  { id: 'upper_title', label: 'Tiêu Đề Trên', labelEn: 'Upper Title', patch: at(26, 86, 52, false) },
  { id: 'center_punch', label: 'Chữ Giữa', labelEn: 'Center', patch: at(50, 84, 60, false) },
  { id: 'cta_lower', label: 'CTA Đáy', labelEn: 'Lower CTA', patch: at(78, 86, 46, true) },
  { id: 'channel_footer', label: 'Nhãn Kênh', labelEn: 'Channel Tag', patch: at(89, 70, 34, true) },
]

/** Heights to which the text on the video jumps. */
export const QUICK_Y_ANCHORS: readonly { y: number; label: string; labelEn: string }[] = [
  { y: 12, label: 'Đỉnh 12%', labelEn: 'Top 12%' },
  { y: 28, label: 'Trên 28%', labelEn: 'Upper 28%' },
  { y: 50, label: 'Giữa 50%', labelEn: 'Mid 50%' },
  { y: 78, label: 'Dưới 78%', labelEn: 'Lower 78%' },
  { y: 88, label: 'Đáy 88%', labelEn: 'Bottom 88%' },
]
