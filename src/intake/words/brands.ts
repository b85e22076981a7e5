/*
 * Names are folded words. One that two tables need stands here once, as a constant: the families of product
 * models, the groups of competitors and the known brands speak of the same phones.
 */

export const FAMILY = {
  iphone: 'iphone',
  ipad: 'ipad',
  macbook: 'macbook',
  galaxy: 'galaxy',
  vinfast: 'vinfast',
  tesla: 'tesla',
  nokia: 'nokia',
  vivo: 'vivo',
  xiaomi: 'xiaomi',
  oppo: 'oppo',
  huawei: 'huawei',
  pixel: 'pixel',
  rtx: 'rtx',
  gta: 'gta',
  playstation: 'playstation',
  switch: 'switch',
  tineco: 'tineco',
} as const

export const APPLE = 'apple'
export const SAMSUNG = 'samsung'
/** What a phone of the Nokia family without a number is known by. */
export const PUREVIEW = 'pureview'
export const HMD = 'hmd'
export const ROCKSTAR = 'rockstar'
export const SCHNEIDER = 'schneider'

/** Brands, product lines, platforms and franchises. */
export const KNOWN_BRAND_TOKENS: ReadonlySet<string> = new Set([
  // Phones and computers.
  ...[FAMILY.iphone, FAMILY.ipad, FAMILY.macbook, FAMILY.galaxy, FAMILY.vivo, FAMILY.xiaomi, FAMILY.oppo],
  ...[FAMILY.huawei, FAMILY.pixel, FAMILY.nokia, APPLE, SAMSUNG, PUREVIEW, HMD, SCHNEIDER],
  ...['airpods', 'oneplus', 'realme', 'xperia', 'redmi', 'iqoo', 'jovi', 'honor', 'harmonyos', 'sony'],
  ...['asus', 'dell', 'lenovo', 'windows', 'intel', 'amd', 'nvidia', 'qualcomm', 'tsmc'],
  // Consoles and games.
  ...[
    FAMILY.playstation,
    FAMILY.gta,
    ROCKSTAR,
    'minecraft',
    'valorant',
    'xbox',
    'nintendo',
    'steam',
    'roblox',
  ],
  // Services and platforms.
  ...[
    'google',
    'microsoft',
    'openai',
    'chatgpt',
    'tiktok',
    'youtube',
    'facebook',
    'meta',
    'netflix',
    'amazon',
  ],
  ...['spacex', 'starlink', 'grab', 'shopee', 'zalo', 'momo', 'telegram'],
  // Cars and aircraft.
  ...[FAMILY.tesla, FAMILY.vinfast, 'honda', 'kia', 'mazda', 'bmw', 'audi', 'toyota', 'hyundai', 'ford'],
  ...['mercedes', 'yamaha', 'byd', 'boeing', 'airbus'],
  // At home and in the air.
  ...[FAMILY.tineco, 'skinspa', 'daikin', 'lg', 'philips', 'dyson', 'panasonic', 'dji'],
  // Companies of the country.
  ...['vingroup', 'vinhomes', 'viettel', 'vnpt', 'fpt', 'vng', 'vietjet', 'vinamilk', 'masan', 'thaco'],
  ...['vietcombank', 'techcombank', 'vietinbank', 'bidv', 'agribank', 'sacombank', 'petrolimex'],
  ...['mbbank', 'vpbank', 'acb', 'pnj', 'doji', 'mobifone', 'vinaphone', 'lazada'],
])

/** Words that go on a model's name. */
export const MODEL_QUALIFIER_TOKENS: ReadonlySet<string> = new Set([
  ...['ultra', 'fold', 'fe', 'se', 'lite', 'neo', 'note', 'super', 'gt', 'ti', 'buds', 'tab', 'studio'],
  ...['pro', 'max', 'plus', 'mini', 'air', 'flip', 'duo', 'xl', 'edge', 'turbo', 'prime', 'watch', 'series'],
  ...['auto', 'grand', 'classic', 'cup'],
])

/** Phone makers and what they make; a picture of one has no place in a story about another. */
export const COMPETITOR_BRAND_GROUPS: readonly { id: string; tokens: readonly string[] }[] = [
  { id: APPLE, tokens: [FAMILY.iphone, APPLE, FAMILY.macbook, 'ios', FAMILY.ipad, 'ipados'] },
  { id: SAMSUNG, tokens: [SAMSUNG, FAMILY.galaxy] },
  { id: FAMILY.vivo, tokens: [FAMILY.vivo, 'iqoo', 'jovi'] },
  { id: FAMILY.nokia, tokens: [HMD, PUREVIEW, FAMILY.nokia, 'lumia'] },
  { id: FAMILY.xiaomi, tokens: [FAMILY.xiaomi, 'redmi', 'poco'] },
  { id: FAMILY.oppo, tokens: [FAMILY.oppo, 'reno', 'coloros'] },
  { id: 'huawei', tokens: [FAMILY.huawei, 'harmonyos'] },
  { id: 'google_pixel', tokens: [FAMILY.pixel] },
  { id: 'sony_phone', tokens: ['xperia'] },
]
