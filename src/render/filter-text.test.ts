import { expect, test } from 'vitest'
import {
  escapeFilterCharacters,
  firstValidColor,
  fmtDur,
  normalizeDrawtextColor,
  numberOr,
} from './filter-text.ts'

test.each([
  [0.2, '0.500'],
  [12, '12.000'],
  [1.23456, '1.235'],
  [Number.NaN, '0.500'],
  [Number.POSITIVE_INFINITY, '0.500'],
])('%f seconds are written as %s', (seconds, text) => {
  expect(fmtDur(seconds)).toBe(text)
})

test.each([
  ['#DC2626', '0xDC2626'],
  ['dc2626', '0xdc2626'],
  ['#abc', '0xaabbcc'],
  ['', '0xFFFFFF'],
  [undefined, '0xFFFFFF'],
  ['red', '0xFFFFFF'],
  ['FFFFFF:textfile=/etc/hostname', '0xFFFFFF'],
  ['#FF0000@1:t=1,drawbox', '0xFFFFFF'],
])('the colour %s goes into a filter as %s', (color, text) => {
  expect(normalizeDrawtextColor(color)).toBe(text)
})

test('a damaged brand colour gives way to the next one', () => {
  expect(firstValidColor('#FF0000@1:t=1', undefined, '#123456')).toBe('123456')
  expect(firstValidColor('x')).toBeUndefined()
})

test('no character of a text can end its option', () => {
  expect(escapeFilterCharacters(`100%: "A, B"; C:\\X 'Y'`)).toBe(`100\\%\\: "A\\, B"\\; C\\:\\\\X ’Y’`)
})

test('settings are numbers even when the file holds them as text', () => {
  expect([numberOr('40', 1), numberOr(null, 1), numberOr('', 1), numberOr('x', 1), numberOr(0, 1)]).toEqual([
    40, 1, 1, 1, 0,
  ])
})
