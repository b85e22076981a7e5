/** Words that numbers, dates, times and signs are made of. Every voice must be able to say them. */
export const WORDS = {
  hundred: 'trăm',
  tens: 'mươi',
  ten: 'mười',
  /** One, four and five after "hai mươi" and above; five also after "mười". */
  oneAfterTens: 'mốt',
  four: 'tư',
  five: 'lăm',
  /** Stands for the missing tens in "một trăm linh hai". */
  noTens: 'linh',
  minus: 'âm',
  plus: 'cộng',
  point: 'phẩy',
  /** Between numerator and denominator. */
  part: 'phần',
  /** Between the numbers of a ratio. */
  ratio: 'trên',
  dot: 'chấm',
  to: 'đến',
  about: 'khoảng',
  moreThan: 'hơn',
  times: 'nhân',
  equals: 'bằng',
  each: 'một',
  day: 'ngày',
  /** Before the first ten days of a month. */
  earlyDay: 'mùng',
  month: 'tháng',
  year: 'năm',
  hour: 'giờ',
  minute: 'phút',
  second: 'giây',
  dong: 'đồng',
  version: 'phiên bản',
  metre: 'mét',
} as const

/** The digits by their value. */
export const DIGITS_VI = ['không', 'một', 'hai', 'ba', 'bốn', 'năm', 'sáu', 'bảy', 'tám', 'chín'] as const

/** What follows a group of three digits, by the group's position from the right. */
export const SCALES_VI = ['', 'nghìn', 'triệu', 'tỷ', 'nghìn tỷ', 'triệu tỷ'] as const

/** The scales that are put together to longer ones. */
export const SCALE_UNITS = ['', 'nghìn', 'triệu', 'tỷ'] as const

/** How the letters of codes and plates are said. */
export const LETTERS_VI: Readonly<Record<string, string>> = {
  A: 'a',
  B: 'bê',
  C: 'xê',
  D: 'đê',
  Đ: 'đê',
  E: 'e',
  F: 'ép',
  G: 'gờ',
  H: 'hát',
  I: 'ai',
  J: 'gi',
  K: 'cây',
  L: 'lờ',
  M: 'em',
  N: 'en',
  O: 'ô',
  P: 'pê',
  Q: 'quy',
  R: 'rờ',
  S: 'ét',
  T: 'tê',
  U: 'u',
  V: 'vê',
  W: 'vê kép',
  X: 'ích',
  Y: 'y',
  Z: 'dét',
}
