/*
 * Builds the table of overlay text fonts and finds a row by its stored id. While the module loads,
 * `font` turns each plain list of family names into a quoted font stack, and the finished rows go
 * through `deepFreeze`. The first row doubles as the fallback, so reordering the table changes
 * both the list and the font that unknown ids get.
 */
import { deepFreeze } from '../plain-data.ts'

export interface OverlayTextFont {
  /** What a project stores; a key only, which need not name the face that is drawn. */
  id: string
  /**
   * Names the look for the user and may disagree with the id: `bahnschrift` is labelled Roboto
   * Condensed.
   */
  label: string
  /** Font stack, quoted as CSS and the canvas want it. */
  cssFamily: string
  /** Weight of bold text. */
  defaultWeight: '700' | '800' | '900'
}

/**
 * Expects the families unquoted and separated by exactly a comma and one space, with the preferred
 * face first and a generic family last.
 */
function font(
  id: string,
  label: string,
  families: string,
  defaultWeight: OverlayTextFont['defaultWeight'],
): OverlayTextFont {
  // Quotes just the names that contain a space: `Be Vietnam Pro, Arial, sans-serif` becomes `"Be
  // Vietnam Pro", Arial, sans-serif`. Generic names must stay bare, because CSS reads a quoted
  // `"sans-serif"` as the name of a real font.
  const cssFamily = families
    .split(', ')
    .map((family) => (family.includes(' ') ? `"${family}"` : family))
    .join(', ')
  return { id, label, cssFamily, defaultWeight }
}

/** Fonts of the free overlay text, in the order of their list. */
export const OVERLAY_TEXT_FONTS: readonly OverlayTextFont[] = deepFreeze([
  font('be_vietnam', 'Be Vietnam Pro (Chuẩn News)', 'Be Vietnam Pro, Segoe UI, Arial, sans-serif', '900'),
  font('montserrat', 'Montserrat (Hiện đại Nét Đậm)', 'Montserrat, Be Vietnam Pro, Arial, sans-serif', '900'),
  font('bahnschrift', 'Roboto Condensed (Gọn Cao)', 'Roboto, Be Vietnam Pro, sans-serif', '800'),
  font('lexend', 'Lexend (Dễ Đọc Video Ngắn)', 'Lexend, Be Vietnam Pro, sans-serif', '800'),
  font('inter', 'Inter (Tối Giản Sạch Sẽ)', 'Inter, Be Vietnam Pro, sans-serif', '800'),
  font('impact', 'Montserrat Heavy (Tiêu Đề Nổi Bật)', 'Montserrat, Be Vietnam Pro, sans-serif', '900'),
  font('roboto', 'Roboto Bold (Tin Nhanh)', 'Roboto, Arial, sans-serif', '800'),
  font('nunito', 'Nunito Bold (Bo Tròn Mềm)', 'Nunito, Be Vietnam Pro, sans-serif', '800'),
  font('segoe_black', 'Segoe UI Black (Chuẩn Studio)', 'Segoe UI Black, Segoe UI, Arial, sans-serif', '900'),
  font('arial_black', 'Arial Black (Rõ Mạnh)', 'Arial Black, Arial, sans-serif', '900'),
  font('tahoma', 'Tahoma Bold (Truyền Thống)', 'Tahoma, Arial, sans-serif', '700'),
  font('times_new_roman', 'Times New Roman (Báo Giấy)', 'Times New Roman, Georgia, serif', '700'),
  font('georgia', 'Georgia Serif (Trang Trọng)', 'Georgia, serif', '700'),
  font('verdana', 'Verdana Bold (Rộng Dễ Nhìn)', 'Verdana, sans-serif', '700'),
  font('segoe_bold', 'Segoe UI Bold (Thanh Lịch Chuẩn)', 'Segoe UI, Arial, sans-serif', '700'),
  font(
    'trebuchet_bold',
    'Trebuchet MS Bold (Trẻ Trung Sáng Tạo)',
    'Trebuchet MS, Segoe UI, sans-serif',
    '800',
  ),
  font('calibri_bold', 'Calibri Bold (Bo Tròn Mềm Mại)', 'Calibri, Segoe UI, sans-serif', '700'),
  font('candara_bold', 'Candara Bold (Nghệ Thuật Tinh Tế)', 'Candara, Segoe UI, sans-serif', '700'),
  font(
    'franklin_gothic',
    'Franklin Gothic (Tiêu Đề Báo Chí)',
    'Franklin Gothic Medium, Arial Narrow, Arial, sans-serif',
    '800',
  ),
  font('comic_bold', 'Comic Sans MS Bold (Vui Nhộn / Meme)', 'Comic Sans MS, cursive, sans-serif', '700'),
  font('segoe_print', 'Segoe Print Bold (Viết Tay Tự Nhiên)', 'Segoe Print, Comic Sans MS, cursive', '700'),
  font('consolas_bold', 'Consolas Bold (Công Nghệ / Monospace)', 'Consolas, Courier New, monospace', '700'),
])

/** The font of an id; an unknown id gives the first one. */
export function getOverlayTextFontById(id: string | null | undefined): OverlayTextFont {
  // The comparison is exact, so null, undefined or a differently cased id ends at `be_vietnam`.
  // The `!` holds as long as the table has at least one row.
  return OVERLAY_TEXT_FONTS.find((row) => row.id === id) ?? OVERLAY_TEXT_FONTS[0]!
}
