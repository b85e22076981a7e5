import type { MotionStyle } from '../../../shared/index.ts'

type Words = readonly [vi: string, en: string]

/** The framings that every scene can have. */
const CORE_MOTION_OPTIONS: readonly (readonly [MotionStyle, ...Words])[] = [
  ['blur_3zone', 'Khung Tin Chuẩn (Mờ Nền Sau)', 'Standard News Frame (Blur Backdrop)'],
  ['full_bleed_kenburns', 'Zoom Tràn Màn Hình', 'Full-Bleed Ken Burns Zoom'],
  ['horizontal_pan', 'Trượt Ngang Điện Ảnh', 'Cinematic Horizontal Pan'],
  ['split_vertical_collage', 'Chia Đôi Trên / Dưới', 'Top / Bottom Split Collage'],
]

/** Framings that a template gives; one is listed while a scene has it. */
const OTHER_MOTION_LABELS: Partial<Record<MotionStyle, Words>> = {
  split_horizontal_async: ['Chia Đôi Trái / Phải', 'Left / Right Split Frame'],
  punch_in: ['Phóng To Giật Nhịp', 'Rhythmic Punch-In Zoom'],
  static_clean: ['static_clean', 'Clean Static Frame'],
}

/** The framings to choose from for a scene that has one already. */
export function listMotionStyles(current: MotionStyle): readonly (readonly [MotionStyle, ...Words])[] {
  if (CORE_MOTION_OPTIONS.some(([style]) => style === current)) return CORE_MOTION_OPTIONS
  return [...CORE_MOTION_OPTIONS, [current, ...(OTHER_MOTION_LABELS[current] ?? [current, current])]]
}
