import { SCALES_VI, WORDS } from '../word-list.ts'

const YUAN = 'nhân dân tệ'

/** Currency codes by their small letters. */
export const FOREIGN_CODE_VI: Readonly<Record<string, string>> = {
  usd: 'đô la Mỹ',
  us$: 'đô la Mỹ',
  eur: 'ơ rô',
  gbp: 'bảng Anh',
  jpy: 'yên Nhật',
  krw: 'uôn Hàn Quốc',
  cny: YUAN,
  rmb: YUAN,
  ndt: YUAN,
  thb: 'bạt Thái',
  aud: 'đô la Úc',
  sgd: 'đô la Sing ga po',
  cad: 'đô la Ca na da',
  hkd: 'đô la Hồng Kông',
  twd: 'đài tệ',
  chf: 'phờ răng Thụy Sĩ',
}

export const FOREIGN_SYMBOL_VI: Readonly<Record<string, string>> = {
  $: 'đô la',
  '€': 'ơ rô',
  '£': 'bảng Anh',
  '¥': 'yên Nhật',
  '₩': 'uôn Hàn Quốc',
}

/** What is said for the words and letters that stand for thousands, millions and billions. */
export const CURRENCY_MAGNITUDE_MAP: Readonly<Record<string, string>> = {
  tr: SCALES_VI[2],
  triệu: 'triệu',
  trieu: SCALES_VI[2],
  tỷ: 'tỷ',
  tỉ: 'tỷ',
  ty: 'tỷ',
  nghìn: 'nghìn',
  ngàn: SCALES_VI[1],
  k: SCALES_VI[1],
  // English, as in "$50M".
  m: SCALES_VI[2],
  b: SCALES_VI[3],
}

export const DONG_MARKS = ['vnđ', 'vnd', WORDS.dong, 'đ', '₫'] as const
