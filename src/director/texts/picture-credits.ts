import { isSpeakable } from '../../shared/index.ts'
import { pauseAtAsides } from './asides.ts'

/** Whose a photo is, or what made it: "của báo", "do AI tạo", ", nguồn: Internet". */
const BELONGS =
  ' ?[:(/–-]|,? (?:(?:của|cho|từ|do|bởi) )?(?:\\p{Lu}|(?:bài|báo|trang|nguồn|internet|mạng)(?!\\p{L}))' +
  '|,? (?:được tạo|tạo bằng|lấy từ|sưu tầm|không (?:phải|liên quan))'
/** That a photo only illustrates, or where it was taken from. "Hình minh họa của bé rất đẹp" is a sentence. */
export const ILLUSTRATES =
  ` (?:chỉ )?(?:có tính |mang tính )?(?:chất )?minh (?:họa|hoạ)(?:(?:${BELONGS}).{0,30})?` +
  '| (?:cắt từ (?:clip|video)|chụp màn hình|internet)'
/** In what somebody typed "Nguồn: hàng Nhật" tells something; "Hình chụp màn hình" never does. */
const BARE_CREDIT_RE = new RegExp(`^(?:Ảnh|Hình)(?:${ILLUSTRATES})\\.?$`, 'u')

/** The lines of a typed text without the credits that were copied with it; a text of nothing else stays. */
export function withoutCredits(lines: readonly string[]): string[] {
  const told = lines.filter((line) => !BARE_CREDIT_RE.test(line) && isSpeakable(pauseAtAsides(line)))
  return told.length > 0 ? told : [...lines]
}
