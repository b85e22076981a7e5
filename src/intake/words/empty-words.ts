import { COUNTRIES } from './countries.ts'

/* What headlines may share without speaking of one thing, in small letters. */

const words = (text: string): ReadonlySet<string> => new Set(text.trim().split(/\s+/))
const pairs = (text: string) => text.trim().split(/\s*[,\n]\s*/)

/** Words that are no part of any topic. */
export const VIETNAMESE_STOPWORDS = words(`
  và trên này khi sau một nhiều về từ cũng như đã sẽ là có before after
  của các những được trong cho với bị tại vào đến để không vì theo còn thì mà
`)

/** Further syllables that only link what stands behind them: no phrase ends with one. */
export const LINKING_SYLLABLES = words(`
  ở do bởi nếu hay hoặc nhưng nên cùng giữa dưới ngoài trước qua hơn gần mỗi từng
  hai ba bốn sáu bảy tám chín mười trăm nghìn
  đang chưa vẫn phải cần muốn rất lại sắp vừa
`)

/** Syllables that say nothing about a topic, also beside another: "tăng mạnh", "người dân". */
export const EMPTY_SYLLABLES = words(`
  tăng giảm nhanh chậm mạnh nhẹ cao thấp mới cũ ra lên xuống tới ít nhất liên tiếp
  người dân ông bà anh chị em ai gì vụ việc chuyện nói biết làm cả toàn triệu tỷ đồng
  năm tháng ngày giờ phút tuần sáng chiều tối nay hôm lần đầu cuối
`)

/** Pairs of syllables that stand in the headlines of any story: places, authorities and what they do. */
export const EMPTY_PAIRS: ReadonlySet<string> = new Set([
  ...COUNTRIES.map((name) => name.toLowerCase()),
  ...pairs(`
    hà nội, đà nẵng, hải phòng, cần thơ, hồ chí, chí minh, tp hcm, sài gòn, thành phố
    an giang, bắc giang, bắc ninh, bình dương, cà mau, cao bằng, đắk lắk, điện biên, đồng nai, đồng tháp
    gia lai, hà tĩnh, hải dương, hưng yên, khánh hòa, lai châu, lạng sơn, lào cai, lâm đồng, nam định
    nghệ an, ninh bình, phú thọ, quảng nam, quảng ngãi, quảng ninh, quảng trị, sơn la, tây ninh
    thái bình, thái nguyên, thanh hóa, tuyên quang, vĩnh long
    công an, chính phủ, thủ tướng, chủ tịch, tổng thống, bộ trưởng, giám đốc, quốc hội, ủy ban, cơ quan
    công ty, tập đoàn, doanh nghiệp, khu vực, thế giới, quốc tế
    đề xuất, đề nghị, yêu cầu, thông báo, cảnh báo, công bố, phát hiện, xuất hiện, khởi tố, bắt giữ
    tạm giữ, xử lý, hỗ trợ, chính thức, bắt đầu, dự kiến, kỷ lục, nguyên nhân
  `),
])
