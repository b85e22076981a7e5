import { anyOf, hasMarkedLetter, wholeWord } from '../../shared/index.ts'

/*
 * What a press photographer would bring home. A search cuts a query to nine words and takes out words of papers and
 * graphics, so English subjects have at most four words and none of those. Where several rows fit a text, the
 * first wins.
 */

/** Also English plurals. */
const within = (phrases: readonly string[]) => new RegExp(wholeWord(`${anyOf(phrases, '\\s*')}s?`), 'iu')
const asWords = (phrases: readonly string[]) => new RegExp(wholeWord(anyOf(phrases, '\\s*')), 'iu')

interface DomainHint {
  pattern: RegExp
  viAngles: readonly string[]
  enAngles: readonly string[]
}

/** For stories of the country that name no product and nobody. */
export const VIETNAMESE_VISUAL_DOMAIN_HINTS: readonly DomainHint[] = [
  {
    pattern: within([
      ...[
        'nhà cho thuê',
        'nhà ở xã hội',
        'chung cư',
        'bất động sản',
        'chủ đầu tư',
        'khu đô thị',
        'nhà thổ cư',
      ],
      ...['nhà lưu trú', 'quy hoạch', 'đất dự án', 'real estate', 'apartment', 'housing', 'rental'],
    ]),
    viAngles: [
      'dãy chung cư mới xây',
      'công trường nhà ở xã hội',
      'khu đô thị từ trên cao',
      'công nhân xây tòa nhà',
      'người dân xem nhà mẫu',
      'cần cẩu trên nóc tòa nhà',
      'khu nhà trọ công nhân',
      'bãi đất trống ven đô',
    ],
    enAngles: [
      'apartment blocks aerial view',
      'construction workers building site',
      'tower cranes city skyline',
      'new housing estate',
      'family viewing new apartment',
      'apartment building balconies',
    ],
  },
  {
    pattern: within([
      ...['chứng khoán', 'cổ phiếu', 'ngân hàng', 'lãi suất', 'tỷ giá', 'tài chính', 'giá vàng', 'kinh tế'],
      ...['đầu tư', 'stock', 'bank', 'finance', 'gold price'],
    ]),
    viAngles: [
      'người dân xếp hàng mua vàng',
      'nhân viên đếm tiền mặt',
      'khách giao dịch tại ngân hàng',
      'nhà đầu tư nhìn bảng điện tử',
      'khay vàng miếng trong tiệm',
    ],
    enAngles: [
      'gold bars close up',
      'hands counting banknotes',
      'customers at bank branch',
      'stock exchange electronic board',
    ],
  },
  {
    pattern: within([
      ...['deepfake', 'an ninh mạng', 'bảo mật', 'tấn công mạng', 'lừa đảo mạng', 'lỗ hổng', 'hacker'],
      ...['ransomware', 'phishing', 'cybersecurity', 'cyber attack', 'malware', 'data breach'],
    ]),
    viAngles: [
      'tay cầm điện thoại trong tối',
      'người gõ bàn phím máy tính',
      'kỹ sư trong phòng máy chủ',
      'người già nghe điện thoại lạ',
      'công an khám xét máy tính',
      'tang vật điện thoại và thẻ',
      'phòng giám sát an ninh mạng',
      'người trùm mũ bên máy tính',
      'nạn nhân trình báo công an',
      'điện thoại hiện tin nhắn lạ',
    ],
    enAngles: [
      'hands typing on laptop',
      'smartphone in the dark',
      'engineer in server room',
      'hooded man at computer',
      'police with seized phones',
      'worried woman on phone',
      'security control room screens',
      'credit card and phone',
      'computer code on screen',
      'elderly man phone call',
    ],
  },
  {
    pattern: within([
      ...[
        'công nghệ',
        'trí tuệ nhân tạo',
        'chip',
        'chipset',
        'bán dẫn',
        'phần mềm',
        'mạng xã hội',
        'viễn thông',
      ],
      ...['nhân sự it', 'sa thải', 'semiconductor'],
    ]),
    viAngles: [
      'kỹ sư trong phòng thí nghiệm',
      'dây chuyền lắp bảng mạch',
      'nhân viên văn phòng bên máy tính',
      'giá máy chủ trung tâm dữ liệu',
      'robot tại triển lãm công nghệ',
      'người trẻ nhìn điện thoại',
    ],
    enAngles: [
      'semiconductor wafer factory cleanroom',
      'engineers in laboratory',
      'data center server racks',
      'circuit board assembly line',
      'office workers at computers',
      'robot at technology fair',
    ],
  },
  {
    pattern: within([
      ...['giao thông', 'cao tốc', 'sân bay', 'đường sắt', 'metro', 'xe điện', 'ô tô', 'csgt', 'ùn tắc'],
    ]),
    viAngles: [
      'ô tô ùn tắc trên cầu',
      'cảnh sát giao thông phân luồng',
      'xe chạy trên cao tốc',
      'hành khách chờ lên tàu xe',
    ],
    enAngles: ['rush hour traffic jam', 'highway cars aerial view', 'passengers waiting at station'],
  },
  {
    pattern: within(['y tế', 'bệnh viện', 'bác sĩ', 'dược', 'thuốc', 'sức khỏe', 'cấp cứu']),
    viAngles: ['bác sĩ khám cho bệnh nhân', 'hành lang bệnh viện đông người', 'dược sĩ bên tủ thuốc'],
    enAngles: ['doctor examining patient', 'hospital ward nurses'],
  },
  {
    pattern: within(['bão', 'mưa lũ', 'ngập lụt', 'sạt lở', 'nắng nóng', 'thời tiết', 'thiên tai']),
    viAngles: ['xuồng cứu hộ trong nước lũ', 'cây đổ sau bão', 'người dân lội nước ngập'],
    enAngles: ['rescue boat flood', 'fallen trees after storm'],
  },
]

export const PRODUCT_EDITORIAL_ANGLES = [
  'hands on photo',
  'launch event stage',
  'front view photo',
  'unboxing hands on',
  'side view photo',
  'close up details',
  'showroom display',
  'real life photo',
  'back view photo',
  'press event photo',
] as const

export const GAME_EDITORIAL_ANGLES = [
  'gameplay screenshot',
  'official trailer screenshot',
  'open world screenshot',
  'main character screenshot',
  'city landscape screenshot',
  'players at game event',
  'action scene screenshot',
  'night scene gameplay',
] as const

/** They must fit a maker of milk as well as a network of videos. */
export const COMPANY_EDITORIAL_ANGLES = [
  'headquarters building',
  'engineers at work',
  'press conference',
  'employees outside building',
  'exhibition booth',
  'sign on building',
  'staff at event',
  'building entrance',
] as const

/** Without people: in a story on a crime they would look like those who did it. */
export const GENERIC_VI_NEWS_ANGLES = [
  'ảnh hiện trường',
  'hình ảnh sự kiện',
  'bối cảnh đô thị',
  'toàn cảnh khu vực',
  'ảnh thời sự',
] as const

export const GENERIC_EN_NEWS_ANGLES = [
  'press photo',
  'editorial news photo',
  'real scene photo',
  'close up photo',
] as const

/** Phrases behind a person's name: for one written in Vietnamese, and for all others. */
export const PERSON_PHRASES = {
  context: { vi: 'ảnh báo chí', en: 'photo' },
  first: [
    { vi: 'chân dung ảnh báo chí', en: 'portrait press photo' },
    { vi: 'tại sự kiện', en: 'at event photo' },
  ],
  recovery: [
    { vi: 'hình ảnh mới nhất', en: 'latest news photo' },
    { vi: 'trước công chúng', en: 'public appearance' },
  ],
}

/** Phrases behind a story when its first searches found nothing. */
export const STORY_PHRASES = ['hình ảnh thực tế', 'news photo'] as const

/** What an aspect shows: of a device, inside a game, or of any company. */
export type AspectOf = 'product' | 'game' | 'any'

/** Vietnamese aspects of a subject as English photo subjects. */
export const VI_TO_EN_VISUAL_ASPECTS: readonly { of: AspectOf; pattern: RegExp; enAngle: string }[] = [
  {
    of: 'product',
    pattern: asWords(['pin', 'sạc', 'dung lượng', 'mah', 'chu kỳ', 'battery', 'charging']),
    enAngle: 'battery charging close up',
  },
  {
    of: 'product',
    pattern: asWords(['màn hình', 'gập', 'hiển thị', 'oled', 'amoled', 'display', 'fold']),
    enAngle: 'screen display close up',
  },
  {
    of: 'product',
    pattern: asWords([
      ...['camera', 'ống kính', 'tele', 'tiềm vọng', 'chân dung', 'bokeh', 'zeiss', 'schneider', 'quang học'],
      ...['megapixel', 'lens'],
    ]),
    enAngle: 'camera lens close up',
  },
  {
    of: 'product',
    pattern: asWords([
      ...['mặt lưng', 'thiết kế', 'kính', 'màu', 'vàng', 'tím', 'tinh hà', 'design', 'back'],
    ]),
    enAngle: 'back design photo',
  },
  {
    of: 'product',
    pattern: asWords([
      ...['mô hình', 'bản vẽ', 'bản dựng', 'mô phỏng', 'rò rỉ', 'kích thước', 'dummy', 'render', 'leak'],
    ]),
    enAngle: 'dummy render leak',
  },
  {
    of: 'game',
    pattern: asWords([
      ...[
        'bản đồ',
        'núi',
        'rừng',
        'thành phố',
        'đô thị',
        'khám phá',
        'leonida',
        'vice city',
        'kalaga',
        'map',
      ],
    ]),
    enAngle: 'map landscape screenshot',
  },
  {
    of: 'game',
    pattern: asWords([
      ...['nhân vật', 'cảnh sát', 'truy nã', 'garage', 'phương tiện', 'xe', 'car', 'police'],
    ]),
    enAngle: 'characters and cars screenshot',
  },
  {
    of: 'any',
    pattern: asWords([
      ...['chip', 'bán dẫn', 'nhà máy', 'máy chủ', 'trung tâm dữ liệu', 'gpu', 'cpu', 'wafer'],
    ]),
    enAngle: 'factory production line',
  },
  {
    of: 'any',
    pattern: asWords([...['sa thải', 'nhân sự', 'tái cấu trúc', 'văn phòng', 'cổ phiếu', 'lãnh đạo', 'ceo']]),
    enAngle: 'headquarters office building',
  },
  {
    of: 'any',
    pattern: asWords([
      ...[
        'giá bán',
        'ra mắt',
        'trình làng',
        'cửa hàng',
        'sửa chữa',
        'bảo hành',
        'applecare',
        'launch',
        'price',
      ],
    ]),
    enAngle: 'store launch event',
  },
]

/** Words by which stock photos lead a search away from the news. */
export const OFF_TOPIC_STOCK_QUERY_WORDS_REGEX = new RegExp(
  wholeWord(
    anyOf([
      ...[
        'celebration',
        'anniversary',
        'party',
        'decoration',
        'contest',
        'customer service',
        'representative',
      ],
      ...['warranty', 'shopping', 'smiling', 'corporate office', 'industrial design studio', 'street'],
      ...['outdoors', 'in store', 'counter', 'interior'],
    ]),
  ),
  'giu',
)

const PEOPLE_AND_EVENTS = [
  ...['man', 'men', 'woman', 'women', 'people', 'child', 'children', 'crowd', 'worker', 'student'],
  ...['doctor', 'patient', 'driver', 'passenger', 'police', 'officer', 'suspect', 'victim', 'official'],
  ...['leader', 'player', 'customer'],
  ...['fire', 'crash', 'accident', 'wreck', 'collapse', 'overturn', 'flood', 'storm', 'landslide'],
  ...['explosion', 'rescue', 'ambulance', 'debris', 'arrest', 'funeral', 'shooting', 'attack'],
  ...['protest', 'ceremony', 'meeting'],
  ...['building', 'house', 'office', 'shop', 'store', 'restaurant', 'hotel', 'school', 'hospital'],
  ...['factory', 'bank'],
  ...['car', 'truck', 'bus', 'boat', 'plane', 'motorbike'],
]
const OF_ONE_STORY = new RegExp(wholeWord(`${anyOf(PEOPLE_AND_EVENTS)}(?:s|es|d|ed|ing)?`), 'iu')

/** Whether a picture of these words shows somebody or something of one story, and another's would be wrong. */
export const showsPeopleOrEvent = (query: string): boolean => OF_ONE_STORY.test(query)

const SCENE_FOREIGN_LOCATIONS: readonly { pattern: RegExp; enLabel: string }[] = [
  {
    pattern: asWords([
      ...['trung quốc', 'hồ bắc', 'thập yển', 'bắc kinh', 'thượng hải', 'quảng châu', 'thâm quyến'],
      ...['nhân dân tệ', 'wechat', 'alipay', 'china', 'chinese', 'hubei'],
    ]),
    enLabel: 'China',
  },
  {
    pattern: asWords(['thái lan', 'bangkok', 'phuket', 'chiang mai', 'thailand']),
    enLabel: 'Thailand',
  },
  { pattern: asWords(['nhật bản', 'tokyo', 'osaka', 'japan', 'japanese']), enLabel: 'Japan' },
  { pattern: asWords(['hàn quốc', 'seoul', 'busan', 'korea', 'korean']), enLabel: 'South Korea' },
  {
    pattern: asWords([
      ...['hoa kỳ', 'nước mỹ', 'new york', 'california', 'washington', 'florida', 'miami', 'usa'],
      'united states',
    ]),
    enLabel: 'United States',
  },
  { pattern: asWords(['singapore']), enLabel: 'Singapore' },
]
const THAI = asWords(['thai'])

/** The English name of the foreign place that a text is about. */
export function detectSceneForeignLocation(text: string): string | undefined {
  const composed = text.normalize('NFC')
  // In Vietnamese "thai" is an unborn child.
  const isThai = THAI.test(composed) && !hasMarkedLetter(composed)
  return SCENE_FOREIGN_LOCATIONS.find(
    ({ pattern, enLabel }) => pattern.test(composed) || (isThai && enLabel === 'Thailand'),
  )?.enLabel
}

/** Everyday events as English photo subjects. */
export const SCENE_EVENT_TO_EN_VISUALS: readonly { pattern: RegExp; enVisual: string }[] = [
  { pattern: asWords(['taxi', 'tài xế taxi', 'cuốc xe', 'cước phí']), enVisual: 'taxi driver and passenger' },
  {
    pattern: asWords(['mã qr', 'quét mã', 'wechat', 'alipay', 'thanh toán điện tử']),
    enVisual: 'QR code phone payment',
  },
  {
    pattern: asWords([
      ...['chuyển khoản', 'số dư', 'giao dịch', 'tài khoản ngân hàng', 'ngân hàng số', 'ứng dụng ngân hàng'],
    ]),
    enVisual: 'mobile banking on phone',
  },
  {
    pattern: asWords(['giao dịch viên', 'quầy ngân hàng', 'chi nhánh ngân hàng']),
    enVisual: 'bank teller with customer',
  },
  {
    pattern: asWords(['đồn công an', 'cơ quan công an', 'cảnh sát', 'trình báo', 'trao trả']),
    enVisual: 'police station officers',
  },
  {
    pattern: asWords(['đài phát thanh', 'đường dây nóng', 'radio']),
    enVisual: 'radio station microphone',
  },
  {
    pattern: asWords(['lừa đảo', 'mã độc', 'hack', 'đánh cắp', 'đường link lạ', 'otp', 'ekyc', 'vneid']),
    enVisual: 'worried man with smartphone',
  },
]

const ADDED_SUBJECTS = new RegExp(
  wholeWord(
    anyOf(
      [
        ...VIETNAMESE_VISUAL_DOMAIN_HINTS.flatMap(({ viAngles, enAngles }) => [...viAngles, ...enAngles]),
        ...[PRODUCT_EDITORIAL_ANGLES, GAME_EDITORIAL_ANGLES, COMPANY_EDITORIAL_ANGLES].flat(),
        ...[GENERIC_VI_NEWS_ANGLES, GENERIC_EN_NEWS_ANGLES, STORY_PHRASES].flat(),
        ...VI_TO_EN_VISUAL_ASPECTS.map(({ enAngle }) => enAngle),
        ...SCENE_EVENT_TO_EN_VISUALS.map(({ enVisual }) => enVisual),
        ...[...PERSON_PHRASES.first, ...PERSON_PHRASES.recovery, PERSON_PHRASES.context].flatMap(
          ({ vi, en }) => [vi, en],
        ),
      ].sort((one, other) => other.length - one.length),
    ),
  ),
  'giu',
)

/** A query without the photo subjects of these tables: what is left tells its story. */
export const withoutAddedSubjects = (query: string): string => query.replace(ADDED_SUBJECTS, ', ')
