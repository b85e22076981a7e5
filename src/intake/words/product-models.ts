import { anyOf } from '../../shared/index.ts'
import { FAMILY, PUREVIEW } from './brands.ts'
import { COUNTED_UNITS } from './generic-words.ts'

interface ProductModelRow {
  familyToken: string
  /** Its first capture is the name of the model. */
  regex: RegExp
  extractCode: (phrase: string) => string
}

const pattern = (source: string) => new RegExp(`\\b${source}`, 'iu')

/** Refuses a count such as "iPhone 16 năm"; the units that are left out may follow a name. */
const noCount = (...except: (typeof COUNTED_UNITS)[number][]) =>
  `(?![\\p{L}\\p{N}])(?!\\s*${anyOf(COUNTED_UNITS.filter((unit) => !except.includes(unit)))})`
const OTHER_UNITS = ['giờ', 'tuần', 'lần', 'người', 'chiếc', 'mẫu'] as const

/** The first whole word of a name that fits, in small letters and written together. */
const firstWord = (source: string) => {
  const word = new RegExp(`\\b(?:${source})\\b`, 'i')
  return (phrase: string) => (word.exec(phrase)?.[0] ?? '').toLowerCase().replace(/\s+/g, '')
}
const digitsOf = (phrase: string) => /\d+/.exec(phrase)?.[0] ?? ''

/** Families of models that pictures can be told apart by. Earlier rows win. */
export const PRODUCT_MODEL_EXTRACTORS: readonly ProductModelRow[] = [
  {
    familyToken: FAMILY.iphone,
    regex: pattern(
      `(iphone\\s+(?:air\\s*\\d?|se\\s*\\d?|x[sr]?(?:\\s*max)?|duo|fold|\\d{1,2}(?:e|\\s*(?:pro\\s*max|pro|plus|mini|air))?))${noCount()}`,
    ),
    extractCode: firstWord('air\\s*\\d|air|\\d{1,2}e?|se\\s*\\d|se|xs|xr|x|duo|fold'),
  },
  {
    familyToken: FAMILY.ipad,
    regex: pattern(
      `(ipad\\s+(?:(?:pro|air|mini)\\s+)?(?:m\\d|\\d{1,2})(?:\\s*(?:inch|pro|air))?)${noCount('lần', 'mẫu')}`,
    ),
    extractCode: firstWord('m\\d|\\d{1,2}'),
  },
  {
    familyToken: FAMILY.macbook,
    regex: pattern('(macbook\\s+(?:pro|air)\\s*m\\d(?:\\s*(?:pro|max|ultra))?)\\b'),
    extractCode: firstWord('m\\d'),
  },
  {
    familyToken: FAMILY.galaxy,
    regex: pattern(
      '((?:samsung\\s+)?galaxy\\s+(?:z\\s*(?:fold|flip)\\s*\\d?|note\\s*\\d{1,2}|tab\\s*[sa]\\s*\\d{1,2}|[szamfj]\\d{1,3})(?:\\s*(?:ultra|plus|pro|fe|lite))?)\\b',
    ),
    extractCode: firstWord(
      '(?:fold|flip)\\s*\\d|fold|flip|tab\\s*[sa]\\s*\\d{1,2}|[szamfj]\\d{1,3}|note\\s*\\d{1,2}',
    ),
  },
  {
    familyToken: FAMILY.vinfast,
    regex: pattern('((?:vinfast\\s+)?vf\\s*(?:e\\s*\\d{2}|\\d{1,2}|wild))\\b'),
    extractCode: (phrase) => /vf.*/.exec(phrase.toLowerCase().replace(/\s+/g, ''))?.[0] ?? '',
  },
  {
    familyToken: FAMILY.tesla,
    regex: pattern('(tesla\\s+(?:model\\s+[s3xy]|cybertruck|roadster|semi))\\b'),
    extractCode: firstWord('model\\s+[s3xy]|cybertruck|roadster|semi'),
  },
  {
    familyToken: FAMILY.nokia,
    regex: pattern(
      `(nokia\\s+(?:lumia\\s*\\d{3,4}|pureview(?:\\s*\\d{3,4})?|\\d{1,4}(?:\\s*pureview)?))${noCount('lần', 'mẫu')}`,
    ),
    extractCode: (phrase) => firstWord('\\d{1,4}')(phrase) || PUREVIEW,
  },
  {
    familyToken: FAMILY.vivo,
    regex: pattern('(vivo\\s+[vxyt]\\d{1,3}(?:\\s*(?:pro|ultra|fe|e|lite))?)\\b'),
    extractCode: firstWord('[vxyt]\\d{1,3}'),
  },
  {
    familyToken: FAMILY.xiaomi,
    regex: pattern(
      `((?:xiaomi|redmi(?:\\s+note)?|poco)\\s+[a-z]?\\d{1,3}[tcs]?(?:\\s*(?:ultra|pro|plus|lite))?)${noCount(...OTHER_UNITS)}`,
    ),
    extractCode: firstWord('[a-z]?\\d{1,3}[tcs]?'),
  },
  {
    familyToken: FAMILY.oppo,
    regex: pattern(
      '(oppo\\s+(?:find\\s+[xn]\\d{1,2}|reno\\s*\\d{1,2}|a\\d{1,3})(?:\\s*(?:pro|ultra|plus|f))?)\\b',
    ),
    extractCode: firstWord('[xn]\\d{1,2}|reno\\s*\\d{1,2}|a\\d{1,3}'),
  },
  {
    familyToken: FAMILY.huawei,
    regex: pattern('(huawei\\s+(?:mate|pura|p|nova)\\s*\\d{1,2}(?:\\s*(?:pro|ultra|xt|rs))?)\\b'),
    extractCode: firstWord('(?:mate|pura|p|nova)\\s*\\d{1,2}'),
  },
  {
    familyToken: FAMILY.pixel,
    regex: pattern(
      `((?:google\\s+)?pixel\\s+\\d{1,2}(?:\\s*(?:pro\\s*xl|pro|fold|a))?)${noCount('ngày', ...OTHER_UNITS)}`,
    ),
    extractCode: firstWord('\\d{1,2}'),
  },
  {
    familyToken: FAMILY.rtx,
    regex: pattern('((?:nvidia\\s+)?(?:geforce\\s+)?rtx\\s*\\d{4}(?:\\s*(?:ti|super))?)\\b'),
    extractCode: (phrase) => `${FAMILY.rtx}${digitsOf(phrase)}`,
  },
  {
    familyToken: FAMILY.gta,
    regex: pattern(`(gta\\s*\\d+|grand\\s+theft\\s+auto\\s+(?:vi|\\d+))${noCount('ngày', ...OTHER_UNITS)}`),
    extractCode: (phrase) => firstWord('vi|\\d+')(phrase).replace('vi', '6'),
  },
  {
    familyToken: FAMILY.playstation,
    regex: pattern('((?:playstation\\s*|ps)\\d(?:\\s*pro)?)\\b'),
    extractCode: digitsOf,
  },
  {
    familyToken: FAMILY.switch,
    regex: pattern('((?:nintendo\\s+)?switch\\s*\\d)\\b'),
    extractCode: digitsOf,
  },
  {
    familyToken: FAMILY.tineco,
    regex: pattern('(tineco\\s+[a-z]\\d+(?:\\s+[a-z]+)?)\\b'),
    extractCode: firstWord('[a-z]\\d+'),
  },
]

const SPECIFIC_PRODUCT_MODEL_REGEX = new RegExp(
  `\\b(?:${[
    '(?:iphone|galaxy|vivo|oppo|xiaomi|redmi|nokia|tineco|dyson|xperia|huawei|honor|macbook|ipad)\\s+[\\p{L}\\p{N}]',
    'pureview|skinspa|ps5|nintendo\\s+switch',
    '(?:gta|pixel|playstation)\\s*\\d',
    'vinfast\\s+vf\\s*\\d|vf\\s*\\d+\\b',
    '[a-z]*\\d+[a-z]*\\s+(?:ultra|pro|max|fe|plus|mini|lite|fold|flip|duo|supersteam)\\b',
    '[svxzamf]\\d{1,3}\\b',
  ].join('|')})`,
  'iu',
)

/** Whether a headline names one model of a product. */
export const namesProductModel = (headline: string): boolean => SPECIFIC_PRODUCT_MODEL_REGEX.test(headline)

/** Whether a text names a model that pictures can be told by, such as "Galaxy S25". */
export const namesExactModel = (text: string): boolean =>
  PRODUCT_MODEL_EXTRACTORS.some(({ regex }) => regex.test(text))
