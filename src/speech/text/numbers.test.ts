import { describe, expect, test } from 'vitest'
import {
  readDecimalVi,
  readFractionDigitsVi,
  readIntegerVi,
  readMonthVi,
  readSmartNumberVi,
  readYearVi,
} from './rule-numbers.ts'
import {
  integerToVietnameseWords,
  isValidCalendarDayMonth,
  numericTokenToVietnameseWords,
  readDigitsIndividually,
  readFractionWordsNorm,
} from './sweep-numbers.ts'

describe('numbers of the rules', () => {
  test.each([
    ['12', 'mười hai'],
    ['0019', 'mười chín'],
    ['14', 'mười bốn'],
    ['15', 'mười lăm'],
    ['21', 'hai mươi mốt'],
    ['24', 'hai mươi tư'],
    ['-0', 'không'],
    ['+7', 'bảy'],
    ['1.2.3', 'một trăm hai mươi ba'],
    ['1005', 'một nghìn không trăm linh năm'],
    ['3 000 000 000', 'ba tỷ'],
    ['100000000000000000', 'một trăm triệu tỷ'],
    ['1000000000000000000', `một${' không'.repeat(18)}`],
    ['12a', '12a'],
    ['', ''],
  ])('%s is "%s"', (written, spoken) => {
    expect(readIntegerVi(written)).toBe(spoken)
  })

  test.each([
    ['-3', false, 'âm ba'],
    ['-0', false, 'âm không'],
    ['2,000,000,000', false, 'hai tỷ'],
    ['3.000.000.000', false, 'ba tỷ'],
    ['1,500', true, 'một nghìn năm trăm'],
    ['1,500', false, 'một phẩy năm không không'],
    ['1.500', false, 'một nghìn năm trăm'],
    ['0,500', true, 'không phẩy năm không không'],
    ['0.500', false, 'không phẩy năm không không'],
    ['1.234,5', false, 'một nghìn hai trăm ba mươi tư phẩy năm'],
    ['1,234.5', false, 'một nghìn hai trăm ba mươi tư phẩy năm'],
    ['12,34', false, 'mười hai phẩy ba mươi tư'],
    ['12,345', true, 'mười hai nghìn ba trăm bốn mươi lăm'],
  ])('%s, commas for thousands: %s, is "%s"', (written, allowCommaThousand, spoken) => {
    expect(readSmartNumberVi(written, { allowCommaThousand })).toBe(spoken)
  })

  test('months, years and decimals', () => {
    expect([readMonthVi(4), readMonthVi('04'), readMonthVi('14'), readMonthVi('09')]).toEqual([
      ...['tư', 'tư', 'mười bốn', 'chín'],
    ])
    expect(readYearVi('2025')).toBe('hai nghìn không trăm hai mươi lăm')
    expect([readFractionDigitsVi('239'), readFractionDigitsVi('05')]).toEqual(['hai ba chín', 'không năm'])
    expect(readDecimalVi('-1', '5', true)).toBe('âm một phẩy năm')
  })
})

describe('numbers of the last pass', () => {
  test.each([
    ['24', 'hai mươi bốn', 'hai mươi bốn'],
    ['302', 'ba trăm linh hai', 'ba trăm linh hai'],
    ['3006', 'ba nghìn không trăm linh sáu', 'ba nghìn không trăm linh sáu'],
    ['0936', 'không chín ba sáu', 'chín trăm ba mươi sáu'],
    ['000', 'không không không', 'không'],
    ['1000000000', 'một tỷ', 'một tỷ'],
    ['12345678901', 'một hai ba bốn năm sáu bảy tám chín không một', undefined],
    ['2003000000000', undefined, 'hai nghìn không trăm linh ba tỷ'],
    ['2000000000000000', undefined, 'hai triệu tỷ'],
    [`1${'0'.repeat(21)}`, undefined, 'một nghìn tỷ tỷ'],
    [`1${'0'.repeat(36)}`, undefined, 'một tỷ tỷ tỷ'],
    ['1a2', '1a2', '1a2'],
  ])('%s is "%s", as an amount "%s"', (written, plain, amount) => {
    if (plain) expect(integerToVietnameseWords(written)).toBe(plain)
    const asAmount = { stripLeadingZero: true, forceCardinal: true }
    if (amount) expect(integerToVietnameseWords(written, asAmount)).toBe(amount)
  })

  test.each([
    ['2.236.000', 'hai triệu hai trăm ba mươi sáu nghìn'],
    ['2,236,000', 'hai triệu hai trăm ba mươi sáu nghìn'],
    ['2.236,5', 'hai nghìn hai trăm ba mươi sáu phẩy năm'],
    ['2.600', 'hai nghìn sáu trăm'],
    ['2,236', 'hai phẩy hai ba sáu'],
    ['2,000', 'hai nghìn'],
    ['23,600', 'hai mươi ba nghìn sáu trăm'],
    ['2,36', 'hai phẩy ba mươi sáu'],
    ['3,06', 'ba phẩy không sáu'],
    ['1234.567', 'một nghìn hai trăm ba mươi bốn phẩy năm sáu bảy'],
    [' x ', 'x'],
  ])('%s with its separators is "%s"', (written, spoken) => {
    expect(numericTokenToVietnameseWords(written)).toBe(spoken)
  })

  test('fractions, digits and days of a month', () => {
    expect(readFractionWordsNorm('3', '4')).toBe('ba phần tư')
    expect(readFractionWordsNorm('10', '4')).toBe('mười phần bốn')
    expect(readFractionWordsNorm('5', '1000')).toBe('năm phần nghìn')
    expect(readDigitsIndividually('0-9')).toBe('không - chín')
    const days = [
      [29, 2],
      [31, 12],
      [30, 2],
      [31, 4],
      [0, 5],
      [12, 13],
    ] as const
    expect(days.map(([day, month]) => isValidCalendarDayMonth(day, month))).toEqual([
      ...[true, true, false, false, false, false],
    ])
  })
})
