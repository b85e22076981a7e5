/** Notes for the user. The page puts a sentence behind them, so none ends in a full stop. */
export const WARNINGS = {
  noKey: 'Chưa có Key Gemini nên kịch bản được viết ngoại tuyến, hãy thêm Key để AI viết bám sát nguồn hơn',
  keysLocked: 'Kho khóa của máy đang khóa nên kịch bản được viết không có AI. Hãy mở khóa rồi tạo lại',
  noFurtherKey: 'AI đang bận, bộ biên kịch ngoại tuyến đã viết thay',
  noClip: 'Nguồn chỉ có ảnh tĩnh, không có video, nên lời dẫn đã chuyển sang bình luận toàn bộ',
  noClipOffline: 'Nguồn hiện tại không có video gốc dùng được, đã chuyển sang bình luận toàn bộ',
  cutOff: 'Câu trả lời của AI bị cắt giữa chừng',
  notTranslated: 'Bộ biên kịch ngoại tuyến không dịch được, lời lấy từ nguồn giữ nguyên ngôn ngữ gốc',
} as const

/** Several notes as one; nothing when there are none. */
export function joinWarnings(...notes: (string | false | undefined)[]): string | undefined {
  return notes.filter(Boolean).join(' · ') || undefined
}

/** Says that a film is longer than was wished, in steps of five seconds. */
export const filmLasts = (seconds: number, wishedSec: number): string =>
  `Phim dài khoảng ${5 * Math.round(seconds / 5)} giây thay vì ${wishedSec}`

/** Says that an article ends before the wished length, in steps of five seconds. */
export const articleLasts = (seconds: number): string =>
  `Bài chỉ đủ khoảng ${Math.max(5, 5 * Math.round(seconds / 5))} giây`
