import { deepFreeze } from '../plain-data.ts'
import type { CpuVoiceRow, Gender } from '../records/index.ts'

const ENGINE_LABEL = 'Giọng CPU Studio'

function voice(id: string, gender: Gender, region: string, style: string): CpuVoiceRow {
  const genderWord = gender === 'female' ? 'Nữ' : 'Nam'
  return { id, name: `${id} (${genderWord} ${region} • ${ENGINE_LABEL} • ${style})`, gender, region }
}

/**
 * The preset voices of the Vietnamese CPU engine, in the order of every voice list.
 * These ids belong to the installed speech model and stand nowhere else.
 */
export const VIENEU_BASE_VOICES: readonly CpuVoiceRow[] = deepFreeze([
  voice('Ngân Hà', 'female', 'Bắc', 'Truyền cảm'),
  voice('Thảo Nguyên', 'female', 'Bắc', 'Tin tức, Tự sự'),
  voice('Yến Nhi', 'female', 'Nam', 'Tâm sự, Dịu dàng'),
  voice('Cẩm Tú', 'female', 'Bắc', 'Tự nhiên, Gần gũi'),
  voice('Minh Châu', 'female', 'Bắc', 'Phát thanh, Chuẩn mực'),
  voice('Diệu Huyền', 'female', 'Trung', 'Điện ảnh'),
  voice('Hải Yến', 'female', 'Bắc', 'Kể chuyện, Ấm áp'),
  voice('Trúc Mai', 'female', 'Nam', 'Review, Thuyết phục'),
  voice('Mỹ Hạnh', 'female', 'Nam', 'Nhẹ nhàng, Chữa lành'),
  voice('Bảo Ngân', 'female', 'Nam', 'Vui vẻ, Năng động'),
  voice('Thùy Dương', 'female', 'Bắc', 'Giáo dục, Rõ ràng'),
  voice('Trọng Nghĩa', 'male', 'Bắc', 'Podcast, Trầm ấm'),
  voice('Phúc Thịnh', 'male', 'Nam', 'Trẻ trung, Sôi động'),
  voice('Tấn Phát', 'male', 'Nam', 'Bình luận, Tự tin'),
  voice('Đức Thắng', 'male', 'Bắc', 'Phân tích, Điềm tĩnh'),
  voice('Viết Hải', 'male', 'Trung', 'Tài liệu, Mộc mạc'),
  voice('Bảo Long', 'male', 'Bắc', 'Hài hước, Sôi nổi'),
  voice('Chí Hiếu', 'male', 'Nam', 'Hào sảng'),
  voice('Thiên Ân', 'male', 'Nam', 'Đời sống, Thân thiện'),
  voice('Quốc Bửu', 'male', 'Nam', 'Kể chuyện, Dí dỏm'),
  voice('Gia Huy', 'male', 'Bắc', 'Thời sự, Đanh thép'),
  voice('Hoàng Lâm', 'male', 'Bắc', 'Điềm đạm, Sâu lắng'),
  voice('Thế Phong', 'male', 'Bắc', 'Kỳ án, Kịch tính'),
  voice('An Bình', 'male', 'Bắc', 'Đọc truyện, Chiêm nghiệm'),
  voice('Nhật Minh', 'male', 'Bắc', 'Tin tức, Trang trọng'),
])

/** Id of the voice in a row of the table, counted from 1. */
const row = (number: number): string => VIENEU_BASE_VOICES[number - 1]!.id

/** The voices that templates and commentary styles ask for by role. */
export const VOICE_ROLES = deepFreeze({
  news: row(25),
  serious: row(22),
  legal: row(21),
  sports: row(18),
  sales: row(8),
  lifestyle: row(3),
  default: row(4),
})
