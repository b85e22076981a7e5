const words = (text: string): ReadonlySet<string> => new Set(text.trim().split(/\s+/))

/** Folded words that never tell what a story is about. */
export const FOLDED_GENERIC_STOPWORDS = words(`
  va cac nhung cho ba ve tu nhu da se la co khong hay tai vi ly do biet vao gay dong mua nguoi dung so hien te su du
  an hang ty hieu ke
  cua mot trong tren duoc bi voi den khi nay ngay thang nam tuan gio phut lan them con moi nhieu hon nhat rat cung dang
  van chi lai ra len xuong qua sau truoc theo neu thi ma nen hoac boi trieu nghin tram tin tuc bao anh hinh chup nguon
  vua muon can phai tren duoi giua ngoai cuoi dau gan tung luc lam noi dua het loat
  the and for after that new real man looking device office technology future global concept background interior
  exterior high
  this with from was were are has have will its his her their who what why how when where about over into more most best
  top first last says said photo photos image images picture pictures video news latest press stock free download close
  view full series
  it hr pr ok tp vn hcm ceo tv hd
`)

/** Short words that name something. */
export const ACRONYM_KEEP_TOKENS = words('ai mỹ eu tq g7 uk us')

/** Folded abbreviations of Vietnamese news that name no subject, though they stand in capitals. */
export const NON_ENTITY_ABBREVIATIONS = words(`
  mxh gdp vn tp hcm hn tw ttxvn vat sjc hlv csgt ubnd pccc clb thpt
  cpi fdi oda bhxh bhyt cccd tnhh thcs hdnd tand vksnd usd vnd suv ceo atm gplx
`)

/** Units that make a number with letters a measure, such as "128GB". */
export const MEASUREMENT_UNIT_SUFFIXES = words(
  'nm mm cm km gb tb mb mp hz mah usd vnd ha w kw kwh k h x kg g l ml m s d',
)

/** What Vietnamese counts: a number before one of these is no part of a model's name. */
export const COUNTED_UNITS = [
  ...['năm', 'tháng', 'ngày', 'giờ', 'tuần', 'lần', 'triệu', 'tỷ', 'người', 'chiếc', 'mẫu'],
] as const

/** Before a code these make it one of many of a kind: "khối A00", "quốc lộ 1A", "vitamin D3". */
export const LABELLED_KINDS: ReadonlySet<string> = new Set([
  ...[
    'khối',
    'hợp',
    'lớp',
    'lộ',
    'đường',
    'tốc',
    'vitamin',
    'cúm',
    'nhóm',
    'bảng',
    'hạng',
    'loại',
    'tòa',
    'lô',
  ],
  ...['tuyến', 'số', 'phòng', 'bằng'],
])

/** Phrases of headlines that carry no subject. */
export const CLICKBAIT_PHRASES = [
  'tại sao',
  'vì sao',
  'có nên mua',
  'có nên',
  'lý do',
  'huyền thoại',
  'những điều',
  'cần biết',
  'gây tranh cãi',
  'sắp tái xuất',
  'mở cơ chế',
  'báo động đỏ',
  'không qua đấu giá',
  'có thể',
  'sau nhiều năm',
  'vắng bóng',
] as const

/** Words of law, papers and graphics; a search with them finds documents in place of photos. */
export const PAPER_WORDS = [
  ...['regulation', 'regulations', 'regulatory', 'law', 'laws', 'legal', 'legislation', 'act', 'statute'],
  ...['decree', 'resolution', 'gazette', 'document', 'documents', 'paperwork', 'policy', 'policies'],
  ...['framework', 'guideline', 'guidelines', 'clause', 'provision', 'commitment', 'compliance', 'contract'],
  ...[
    'contracts',
    'diagram',
    'chart',
    'infographic',
    'vector',
    'clipart',
    'illustration',
    'template',
    'form',
  ],
  ...['pdf', 'icon', 'logo', 'nghị quyết', 'quy định', 'cơ chế', 'khung giá', 'văn bản', 'pháp luật'],
  ...['điều khoản', 'chính sách', 'thủ tục', 'cam kết', 'tuân thủ', 'quyền sử dụng', 'không qua đấu giá'],
  'chỉ định',
] as const
