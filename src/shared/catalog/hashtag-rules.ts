import { phrasePattern } from '../text/word-patterns.ts'

export interface TopicHashtagRule {
  re: RegExp
  tags: readonly [string, string]
}

export interface EntityHashtagCandidate {
  re: RegExp
  tag: string
}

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
      'ai',
      'trí tuệ nhân tạo',
      'deepfake',
      'laptop',
      'công nghệ',
      'robot',
      'game',
      'gta',
    ]),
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
      'vàng',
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
      'mỹ',
      'trung quốc',
      'nga',
      'ukraine',
      'châu âu',
      'nhật bản',
      'hàn quốc',
      'thế giới',
      'quốc tế',
      'tổng thống',
    ]),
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
  { re: phrasePattern(['tp\\.?\\s*hcm', 'hồ chí minh', 'sài gòn']), tag: '#TPHCM' },
]
