import { anyOf, MARKED_LETTERS, wholeWord } from '../../shared/index.ts'

const LOWER = `[a-z${MARKED_LETTERS}]`
const UPPER = `[A-Z${MARKED_LETTERS.toUpperCase()}]`
const NAME_PART = `${UPPER}${LOWER}{0,17}(?:-(?:${UPPER}${LOWER}{1,14}|${LOWER}{2,15}))?`

/** Two to four capitalised words at the start of a text. */
export const PROPER_PERSON_NAME_HEAD_REGEX = new RegExp(`^${NAME_PART}(?:\\s+${NAME_PART}){1,3}(?!${LOWER})`)

const roles = (names: readonly string[]) =>
  new RegExp(`(?<![\\p{L}\\p{N}])(${anyOf(names, '\\s*')})\\s+`, 'giu')

/** Words before the name of somebody who is in the news for an office or a work. */
export const PERSON_PUBLIC_ROLE_PREFIX_REGEX = roles([
  ...['tổng thống', 'thủ tướng', 'tổng bí thư', 'phó thủ tướng', 'chủ tịch nước', 'chủ tịch quốc hội'],
  ...['chủ tịch', 'bộ trưởng', 'thứ trưởng', 'cục trưởng', 'giám đốc', 'tỷ phú', 'doanh nhân'],
  ...['nhà sáng lập', 'cựu ceo', 'ceo', 'ca sĩ', 'diễn viên', 'nghệ sĩ', 'hoa hậu', 'á hậu', 'người mẫu'],
  ...['mc', 'đạo diễn', 'nhạc sĩ', 'rapper', 'streamer', 'youtuber', 'tiktoker', 'cầu thủ'],
  ...['huấn luyện viên', 'hlv', 'vận động viên', 'chuyên gia', 'giáo sư', 'tiến sĩ', 'bác sĩ', 'ông', 'bà'],
])

/** Words before the name of somebody who is no public figure. */
export const PERSON_PRIVATE_ROLE_PREFIX_REGEX = roles([
  ...['anh', 'chị', 'tài xế', 'nạn nhân', 'nghi phạm', 'bị can', 'cụ ông', 'cụ bà'],
])

/** People whom newspapers name without saying who they are. */
export const WELL_KNOWN_PEOPLE_REGEX = new RegExp(
  wholeWord(
    `(?:sơn\\s+tùng(?:\\s+m-tp)?|${anyOf([
      // Offices at home.
      ...['tô lâm', 'lương cường', 'phạm minh chính', 'trần thanh mẫn'],
      // Offices abroad.
      ...['donald trump', 'joe biden', 'vladimir putin', 'volodymyr zelensky', 'tập cận bình'],
      ...['kim jong-un', 'emmanuel macron', 'keir starmer', 'friedrich merz', 'narendra modi'],
      ...['benjamin netanyahu'],
      // Business.
      ...[
        'elon musk',
        'tim cook',
        'mark zuckerberg',
        'bill gates',
        'jeff bezos',
        'sam altman',
        'jensen huang',
      ],
      ...['warren buffett', 'phạm nhật vượng', 'trần đình long', 'trương gia bình'],
      // Sport.
      ...[
        'lionel messi',
        'cristiano ronaldo',
        'kylian mbappe',
        'erling haaland',
        'kim sang-sik',
        'park hang-seo',
      ],
      ...['nguyễn xuân son', 'nguyễn thùy linh'],
      // Stage and film.
      ...['taylor swift', 'mỹ tâm', 'trấn thành', 'đen vâu', 'hà anh tuấn', 'hồ ngọc hà', 'hoài linh'],
    ])})`,
  ),
  'iu',
)

const SURNAMES = [
  ...['Nguyễn', 'Trần', 'Lê', 'Phạm', 'Hoàng', 'Huỳnh', 'Phan', 'Vũ', 'Võ', 'Đặng', 'Bùi', 'Đỗ', 'Hồ', 'Ngô'],
  ...['Dương', 'Lý', 'Trương', 'Đinh', 'Đoàn', 'Lương', 'Thái', 'Mai', 'Tô', 'Lưu', 'Tạ', 'Trịnh', 'Châu'],
  ...['Cao', 'Đào'],
]

/** A common surname with two or three further capitalised words. */
export const VN_COMMON_SURNAME_PERSON_REGEX = new RegExp(
  wholeWord(`${anyOf(SURNAMES)}\\s+${UPPER}${LOWER}{1,14}(?:\\s+${UPPER}${LOWER}{0,14}){1,2}`),
  'gu',
)

/** Ends with a word that makes the name behind it one of a place. */
export const PRECEDING_PLACE_WORD_REGEX = new RegExp(
  `${anyOf(
    [
      ...[
        'đường',
        'phố',
        'ngã tư',
        'nút giao',
        'tuyến',
        'cao tốc',
        'đại lộ',
        'quốc lộ',
        'quận',
        'phường',
        'xã',
      ],
      ...[
        'huyện',
        'tỉnh',
        'thành phố',
        'cầu',
        'chợ',
        'công viên',
        'bệnh viện',
        'trường',
        'đại học',
        'sân bay',
      ],
      ...['nhà ga', 'quảng trường', 'khu đô thị', 'chung cư', 'tòa nhà'],
    ],
    '\\s*',
  )}\\s+$`,
  'iu',
)

/** The beginning of a place's or an organisation's name that looks like a person's. */
export const PLACE_OR_ORG_FALSE_PERSON_REGEX = new RegExp(
  `^(?:(?:bộ|sở|cục|ban|trường\\s+đại)\\s|${anyOf(
    [
      ...[
        'hà nội',
        'hà tĩnh',
        'hà giang',
        'hà nam',
        'hồ chí minh',
        'hồ bắc',
        'hồ tây',
        'hồ hoàn kiếm',
        'hồ gươm',
      ],
      ...['hoàng sa', 'trường sa', 'cao tốc', 'đà nẵng', 'ninh bình', 'hải phòng', 'hải dương', 'quảng ninh'],
      ...['quảng nam', 'quảng ngãi', 'quảng bình', 'quảng trị', 'bình dương', 'bình định', 'bình thuận'],
      ...['bình phước', 'đồng nai', 'đồng tháp', 'cần thơ', 'khánh hòa', 'lâm đồng', 'cao bằng', 'thái lan'],
      ...['thái bình', 'thái nguyên', 'châu á', 'châu âu', 'châu mỹ', 'châu phi', 'nha trang', 'đông nam á'],
      ...['trung quốc', 'việt nam', 'nhật bản', 'hàn quốc', 'thập yển', 'triều dương', 'khánh thiện'],
      ...['ngân hàng', 'công an', 'chính phủ', 'quốc hội', 'ủy ban', 'hội đồng', 'tập đoàn', 'công ty'],
      ...['trung tâm', 'bệnh viện', 'nhà nước', 'ngoại giao', 'quốc phòng', 'tài chính', 'giáo dục', 'y tế'],
      ...['kaspersky', 'microsoft', 'google', 'apple', 'samsung', 'nvidia', 'intel'],
    ],
    '\\s*',
  )})`,
  'iu',
)

/** Countries, as they stand between an office and its holder's name. */
export const COUNTRY_BEFORE_NAME_REGEX = new RegExp(
  `^${anyOf([
    ...[
      'Việt Nam',
      'Trung Quốc',
      'Hàn Quốc',
      'Triều Tiên',
      'Nhật Bản',
      'Nhật',
      'Thái Lan',
      'Ấn Độ',
      'Mỹ',
      'Anh',
    ],
    ...['Pháp', 'Đức', 'Nga', 'Ý', 'Italy', 'Úc', 'Australia', 'Canada', 'Ukraine', 'Israel', 'Iran', 'Iraq'],
    ...['Syria', 'Thổ Nhĩ Kỳ', 'Ai Cập', 'Tây Ban Nha', 'Bồ Đào Nha', 'Hà Lan', 'Ba Lan', 'Bỉ', 'Thụy Điển'],
    ...['Thụy Sĩ', 'Na Uy', 'Phần Lan', 'Đan Mạch', 'Hungary', 'Serbia', 'Belarus', 'Hy Lạp', 'Áo', 'Brazil'],
    ...['Argentina', 'Venezuela', 'Colombia', 'Mexico', 'Cuba', 'Lào', 'Campuchia', 'Singapore', 'Malaysia'],
    ...['Indonesia', 'Philippines', 'Myanmar', 'Pakistan', 'Nam Phi', 'Qatar', 'Kazakhstan', 'New Zealand'],
  ])}\\s+`,
)
