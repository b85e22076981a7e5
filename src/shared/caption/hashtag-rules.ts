import { phrasePattern } from '../text/word-patterns.ts'

interface KeywordRule {
  re: RegExp
  /** Short words that mean something only as they are written here, capitals included. */
  cased?: RegExp
}

export interface TopicHashtagRule extends KeywordRule {
  tags: readonly [string, string]
}

export interface EntityHashtagCandidate extends KeywordRule {
  tag: string
}

/** Whether a text speaks of what a rule is about. */
export const speaksOf = ({ re, cased }: KeywordRule, text: string): boolean =>
  re.test(text) || Boolean(cased?.test(text))

/** Before a name these make it a person: "bà Nga". */
const TITLES = 'bà|cô|chị|em|bé|dì|thím|mợ|bác|cháu|con|vợ|mẹ|Bà|Cô|Chị|Em|Bé|Dì|Thím|Mợ|Bác|Cháu|Con|Vợ|Mẹ'
/** Words with a capital only because they begin a sentence: "Tại Mỹ" is no name. */
const OPENERS =
  'Tại|Ở|Từ|Theo|Với|Và|Cả|Giữa|Phía|Người|Nước|Quân|Hàng|Khi|Nếu|Do|Vì|Về|Sang|Đến|Trong|Sau|Trước|Còn|Nhưng|Riêng|Tin|Giá'
/** "mỹ" means beauty in these, also where one of them begins a sentence. */
const BEAUTIES = 'phẩm|thuật|nhân|nữ|nam|vị|mãn|học|miều|viện|nghệ'

/** The United States or Russia, and not a part of a longer word or of a name such as "Mỹ Đình" or "Hồng Nga". */
const GREAT_POWERS = new RegExp(
  `(?<![\\p{L}\\p{M}\\p{N}_])(?<!(?:${TITLES})\\s+)(?<!(?<!\\p{L})(?!(?:${OPENERS})\\s)\\p{Lu}\\p{Ll}+\\s+)` +
    `(?:Mỹ(?!\\s+(?:${BEAUTIES})(?!\\p{L}))|Nga)(?![\\p{L}\\p{M}\\p{N}_])(?!\\s+\\p{Lu}\\p{Ll})`,
  'u',
)

/** Hashtags of a Vietnamese caption by its topic, in the order in which they are taken. */
export const TOPIC_HASHTAG_RULES_VI: readonly TopicHashtagRule[] = [
  {
    re: phrasePattern([
      'iphone',
      'apple',
      'samsung',
      'galaxy',
      'xiaomi',
      'oppo',
      'vivo',
      'nokia',
      'smartphone',
      'điện thoại',
      'chip',
      'trí tuệ nhân tạo',
      'deepfake',
      'laptop',
      'công nghệ',
      'robot',
      'game',
      'gta',
    ]),
    cased: /(?<![\p{L}\p{M}\p{N}_])AI(?![\p{L}\p{M}\p{N}_])/u,
    tags: ['#CongNghe', '#TechNews'],
  },
  {
    re: phrasePattern([
      'xe điện',
      'ô tô',
      'vinfast',
      'tesla',
      'toyota',
      'honda',
      'hyundai',
      'giao thông',
      'csgt',
      'cao tốc',
      'tai nạn',
    ]),
    tags: ['#XeVaGiaoThong', '#TinGiaoThong'],
  },
  {
    re: phrasePattern([
      '(?<!(?:thẻ|áo|màu|vội|huy chương)\\s+)vàng',
      'sjc',
      'chứng khoán',
      'cổ phiếu',
      'ngân hàng',
      'lãi suất',
      'bất động sản',
      'nhà đất',
      'chung cư',
      'kinh tế',
      'giá cả',
      'doanh nghiệp',
      'tỷ giá',
      'usd',
    ]),
    tags: ['#KinhTe', '#TaiChinh'],
  },
  {
    re: phrasePattern([
      'ca sĩ',
      'diễn viên',
      'hoa hậu',
      'showbiz',
      'phim',
      'âm nhạc',
      'giải trí',
      'sao việt',
      'concert',
    ]),
    tags: ['#Showbiz', '#GiaiTri'],
  },
  {
    re: phrasePattern([
      'bóng đá',
      'world cup',
      'premier league',
      'v-league',
      'cầu thủ',
      'thể thao',
      'tennis',
      'olympic',
      'hlv',
    ]),
    tags: ['#TheThao', '#BongDa'],
  },
  {
    re: phrasePattern([
      'bác sĩ',
      'bệnh viện',
      'sức khỏe',
      'dinh dưỡng',
      'thuốc',
      'y tế',
      'ung thư',
      'tiểu đường',
    ]),
    tags: ['#SucKhoe', '#YTe'],
  },
  {
    re: phrasePattern([
      'công an',
      'khởi tố',
      'xét xử',
      'tòa án',
      'lừa đảo',
      'pháp luật',
      'an ninh mạng',
      'bắt giữ',
      'tội phạm',
      'vi phạm pháp luật',
    ]),
    tags: ['#PhapLuat', '#AnNinh'],
  },
  {
    re: phrasePattern([
      'bão',
      'thời tiết',
      'el nino',
      'la nina',
      'noaa',
      'lũ lụt',
      'mưa tuyết',
      'khí hậu',
      'thiên tai',
      'siêu bão',
      'áp thấp nhiệt đới',
    ]),
    tags: ['#ThoiTiet', '#ThienTai'],
  },
  {
    re: phrasePattern([
      'trung quốc',
      'ukraine',
      'châu âu',
      'nhật bản',
      'hàn quốc',
      'thế giới',
      'quốc tế',
      'tổng thống',
      'trump',
    ]),
    cased: GREAT_POWERS,
    tags: ['#TinTheGioi', '#ThoiSuQuocTe'],
  },
]

/** Hashtags of names, in the order in which they are taken. */
export const ENTITY_HASHTAG_CANDIDATES: readonly EntityHashtagCandidate[] = [
  { re: phrasePattern(['iphone']), tag: '#iPhone' },
  { re: phrasePattern(['apple']), tag: '#Apple' },
  { re: phrasePattern(['samsung', 'galaxy']), tag: '#Samsung' },
  { re: phrasePattern(['vinfast']), tag: '#VinFast' },
  { re: phrasePattern(['tesla']), tag: '#Tesla' },
  { re: phrasePattern(['nvidia']), tag: '#Nvidia' },
  { re: phrasePattern(['xiaomi']), tag: '#Xiaomi' },
  { re: phrasePattern(['nokia']), tag: '#Nokia' },
  { re: phrasePattern(['gta\\s*6']), tag: '#GTA6' },
  { re: phrasePattern(['deepfake']), tag: '#Deepfake' },
  { re: phrasePattern(['chatgpt', 'openai']), tag: '#OpenAI' },
  { re: phrasePattern(['gemini']), tag: '#GeminiAI' },
  { re: phrasePattern(['hà nội']), tag: '#HaNoi' },
  { re: phrasePattern(['tp\\.?\\s*hcm', '(?:tp\\.?|thành phố)\\s*hồ chí minh', 'sài gòn']), tag: '#TPHCM' },
]
