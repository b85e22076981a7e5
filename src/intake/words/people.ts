import { anyOf, foldVietnamese, hasMarkedLetter, MARKED_LETTERS, wholeWord } from '../../shared/index.ts'
import { COUNTRIES } from './countries.ts'

const LOWER = `[a-z${MARKED_LETTERS}]`
const UPPER = `[A-Z${MARKED_LETTERS.toUpperCase()}]`
const NAME_PART = `${UPPER}${LOWER}{0,17}(?:-(?:${UPPER}${LOWER}{1,14}|${LOWER}{2,15}))?`

/** Two to four capitalised words at the start of a text; in capitals "Ở MỸ" doesn't begin with "Ở M". */
export const PROPER_PERSON_NAME_HEAD_REGEX = new RegExp(
  `^${NAME_PART}(?:\\s+${NAME_PART}){1,3}(?!${LOWER}|(?<=\\s${UPPER})${UPPER})`,
)

const roles = (names: readonly string[]) =>
  new RegExp(`(?<![\\p{L}\\p{N}])(${anyOf(names, '\\s*')})\\s+`, 'giu')

/** Abbreviated offices, as they stand before a name. */
export const TITLES = ['nsnd', 'nsưt', 'gs', 'pgs', 'ts', 'ths', 'bs', 'mc', 'hlv'] as const

/** Offices whose holders newspapers show for themselves: one of them beside a name tells whose face it is. */
const SHOWN_OFFICES = {
  state: [
    ...['tổng thống', 'thủ tướng', 'tổng bí thư', 'phó thủ tướng', 'chủ tịch nước', 'chủ tịch quốc hội'],
    ...['bộ trưởng', 'thứ trưởng'],
  ],
  stage: [
    ...['nghệ sĩ nhân dân', 'nghệ sĩ ưu tú', 'nghệ sĩ', 'nsnd', 'nsưt', 'ca sĩ', 'diễn viên', 'hoa hậu'],
    ...['á hậu', 'người mẫu', 'mc', 'đạo diễn', 'nhạc sĩ', 'rapper'],
  ],
  sport: ['cầu thủ', 'huấn luyện viên', 'hlv', 'vận động viên'],
} as const
export type ShownField = keyof typeof SHOWN_OFFICES

const PUBLIC_ROLES = [
  ...Object.values(SHOWN_OFFICES).flat(),
  ...['chủ tịch', 'cục trưởng', 'giám đốc', 'tỷ phú', 'doanh nhân', 'nhà sáng lập', 'cựu ceo', 'ceo'],
  ...['streamer', 'youtuber', 'tiktoker', 'chuyên gia', 'giáo sư', 'tiến sĩ', 'bác sĩ'],
  ...TITLES.flatMap((title) => [title, `${title}.`]),
]

/** Words before the name of somebody who is in the news for an office or a work. */
export const PERSON_PUBLIC_ROLE_PREFIX_REGEX = roles(PUBLIC_ROLES)

/** Words before any grown-up's name. */
export const PERSON_POLITE_PREFIX_REGEX = roles(['ông', 'bà'])

/** The field in which an office makes its holder a public face. */
export function fieldOfOffice(office: string): ShownField | undefined {
  const name = office.toLowerCase().replace(/\s+/g, ' ')
  const fields = Object.keys(SHOWN_OFFICES) as ShownField[]
  return fields.find((field) => (SHOWN_OFFICES[field] as readonly string[]).includes(name))
}

export const officesOf = (field: ShownField): readonly string[] => SHOWN_OFFICES[field]

/** Words before the name of somebody who is no public figure. */
export const PERSON_PRIVATE_ROLE_PREFIX_REGEX = roles([
  ...['anh', 'chị', 'tài xế', 'nạn nhân', 'nghi phạm', 'bị can', 'cụ ông', 'cụ bà'],
])

const WELL_KNOWN_PEOPLE = [
  // Offices at home.
  ...['Tô Lâm', 'Lương Cường', 'Phạm Minh Chính', 'Trần Thanh Mẫn'],
  // Offices abroad.
  ...['Donald Trump', 'Joe Biden', 'Vladimir Putin', 'Volodymyr Zelensky', 'Tập Cận Bình', 'Kim Jong-un'],
  ...['Emmanuel Macron', 'Keir Starmer', 'Friedrich Merz', 'Narendra Modi', 'Benjamin Netanyahu'],
  // Business.
  ...['Elon Musk', 'Tim Cook', 'Mark Zuckerberg', 'Bill Gates', 'Jeff Bezos', 'Sam Altman', 'Jensen Huang'],
  ...['Warren Buffett', 'Phạm Nhật Vượng', 'Trần Đình Long', 'Trương Gia Bình'],
  // Sport.
  ...['Lionel Messi', 'Cristiano Ronaldo', 'Kylian Mbappe', 'Erling Haaland', 'Kim Sang-sik'],
  ...['Park Hang-seo', 'Nguyễn Xuân Son', 'Nguyễn Thùy Linh'],
  // Stage and film.
  ...['Taylor Swift', 'Sơn Tùng M-TP', 'Sơn Tùng', 'Mỹ Tâm', 'Trấn Thành', 'Đen Vâu', 'Hà Anh Tuấn'],
  ...['Hồ Ngọc Hà', 'Hoài Linh'],
] as const
const AS_WRITTEN = new RegExp(wholeWord(anyOf(WELL_KNOWN_PEOPLE)), 'u')
const BEHIND_ROLE = new RegExp(
  wholeWord(`${anyOf([...PUBLIC_ROLES, 'ông', 'bà'])}\\s+(${anyOf(WELL_KNOWN_PEOPLE)})`),
  'iu',
)

/**
 * Somebody in a text whom newspapers name without saying who it is. "Thị trấn thành phường" speaks of nobody, so a
 * name needs its capitals; where all is in capitals, a role before it.
 */
export function findWellKnownPerson(text: string): string | undefined {
  const name = /\p{Ll}/u.test(text) ? AS_WRITTEN.exec(text)?.[0] : BEHIND_ROLE.exec(text)?.[1]
  return WELL_KNOWN_PEOPLE.find((known) => known.toLowerCase() === name?.toLowerCase().replace(/\s+/g, ' '))
}

/** Whether a name alone tells who it is. */
export const isWellKnown = (name: string): boolean => findWellKnownPerson(name) === name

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

/** Whether a text has a name only as part of a longer one, which is somebody else's: "Đỗ Mỹ Linh" is not "Mỹ Linh". */
export function isOnlyInLongerName(name: string, text: string): boolean {
  const isMarked = hasMarkedLetter(text)
  const form = isMarked ? (words: string) => words : foldVietnamese
  const before = `(?:(${form(anyOf(SURNAMES))})\\s+)?`
  // In English headlines any word may have a capital.
  const hasOwnCapitals = isMarked && /(?<!\p{L})\p{Ll}/u.test(text)
  const after = hasOwnCapitals ? `(?:\\s+(${UPPER}${LOWER}+))?` : '()'
  const found = Array.from(text.matchAll(new RegExp(`${before}${form(name)}${after}(?!${LOWER})`, 'gu')))
  return found.length > 0 && found.every(([, first, last]) => first || last)
}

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
      ...[
        'nhà ga',
        'quảng trường',
        'khu đô thị',
        'chung cư',
        'tòa nhà',
        'thpt',
        'thcs',
        'tiểu học',
        'ngõ',
        'hẻm',
      ],
    ],
    '\\s*',
  )}\\s+$`,
  'iu',
)

/** Places whose names begin as one speaks of a lady. */
export const PLACE_LIKE_LADY_REGEX = new RegExp(
  `^${anyOf(['bà nà', 'bà rịa', 'bà đen', 'bà chiểu', 'bà triệu', 'bà trưng', 'bà hom'])}(?!\\p{L})`,
  'iu',
)

/** The beginning of a place's or an organisation's name that looks like a person's. */
export const PLACE_OR_ORG_FALSE_PERSON_REGEX = new RegExp(
  `^(?:(?:bộ|sở|cục|ban|hội|đảng|quỹ|viện|vụ|phòng|tòa|trường\\s+đại)\\s|${anyOf(
    [
      ...['hà nội', 'hà tĩnh', 'hà giang', 'hà nam', 'hồ chí minh', 'hồ bắc', 'hồ tây', 'hồ hoàn kiếm'],
      ...['hồ gươm', 'hoàng sa', 'trường sa', 'cao tốc', 'đà nẵng', 'ninh bình', 'hải phòng', 'hải dương'],
      ...['quảng ninh', 'quảng nam', 'quảng ngãi', 'quảng bình', 'quảng trị', 'bình dương', 'bình định'],
      ...['bình thuận', 'bình phước', 'đồng nai', 'đồng tháp', 'cần thơ', 'khánh hòa', 'lâm đồng'],
      ...['cao bằng', 'thái lan', 'thái bình', 'thái nguyên', 'châu á', 'châu âu', 'châu mỹ', 'châu phi'],
      ...['nha trang', 'đông nam á', 'trung quốc', 'việt nam', 'nhật bản', 'hàn quốc', 'thập yển'],
      ...['triều dương', 'khánh thiện', 'ngân hàng', 'công an', 'chính phủ', 'quốc hội', 'ủy ban'],
      ...['hội đồng', 'hiệp hội', 'tập đoàn', 'công ty', 'trung tâm', 'bệnh viện', 'nhà nước', 'ngoại giao'],
      ...['quốc phòng', 'tài chính', 'giáo dục', 'y tế', 'kaspersky', 'microsoft', 'google', 'apple'],
      ...['samsung', 'nvidia', 'intel', 'chợ rẫy', 'bạch mai', 'việt đức', 'từ dũ', 'nhi đồng'],
    ],
    '\\s*',
  )})`,
  'iu',
)

/** A country, as it stands between an office and its holder's name. */
export const COUNTRY_BEFORE_NAME_REGEX = new RegExp(`^${anyOf(COUNTRIES)}\\s+`)
