import { expect, test } from 'vitest'
import { drawHighlightedParagraph } from './headline-drawing.ts'
import { parseHeadlineTokens, stripStrayHeadlineTags } from './headline-tokens.ts'
import { joinHeadlineWords, splitLongWordToFit, wrapHighlightedWords } from './headline-wrap.ts'
import { applyLocaleSubtitleCase, splitGraphemeClusters } from './letters.ts'
import { getSubtitleScriptProfile } from './script-profiles.ts'

/** Ten pixels a character. */
const meter = { measureText: (text: string) => ({ width: 10 * text.length }) as TextMetrics }

test.each([
  [undefined, 'Hello', 'vi', 'vi-VN'],
  ['pt_BR', 'Olá', 'pt', 'pt-BR'],
  [' EN-us ', undefined, 'en', 'en-US'],
  ['sw', '', 'vi', 'vi-VN'],
  ['vi', '東京', 'zh', 'zh-CN'],
  ['ja', '東京', 'ja', 'ja-JP'],
  ['zh', '東京の株', 'ja', 'ja-JP'],
  ['uk-UA', 'Київ', 'uk', 'uk-UA'],
  ['en', 'Київ', 'ru', 'ru-RU'],
  ['vi', 'Київ 東京 ไทย دبي', 'ar', 'ar-SA'],
])('a text for %s reading "%s" is written as %s', (target, sample, lang, locale) => {
  expect(getSubtitleScriptProfile(target, sample)).toMatchObject({ lang, locale })
})

test.each([
  ['istanbul', 'title', 'tr', 'İstanbul'],
  ['istanbul', 'title', undefined, 'Istanbul'],
  ['tin  MỚI nhất', 'title', 'vi', 'Tin  Mới Nhất'],
  ['ĐỘT ngột', 'lower', 'vi', 'đột ngột'],
  ['ไทย abc', 'upper', 'en', 'ไทย abc'],
  ['Tin', 'normal', 'vi', 'Tin'],
] as const)('"%s" in %s case for %s', (text, textCase, target, expected) => {
  expect(applyLocaleSubtitleCase(text, textCase, target)).toBe(expected)
})

test.each([
  ['Lãi < 5% hay > 9%', 'Lãi < 5% hay > 9%'],
  ['x < 5', 'x < 5'],
  ['a <b c', 'a  c'],
  ['Tin mới </hl', 'Tin mới '],
  ['<b class="x">Tin</b>', 'Tin'],
])('"%s" without stray tags', (raw, expected) => {
  expect(stripStrayHeadlineTags(raw)).toBe(expected)
})

test('runs of a headline', () => {
  const runs = (raw: string | undefined) =>
    parseHeadlineTokens(raw).map(({ text, highlighted }) => (highlighted ? `[${text}]` : text))
  expect(runs('Giá <hl>tăng 20%</hl>\r\nhôm nay')).toEqual(['Giá ', '[tăng 20%]', ' hôm nay'])
  expect(runs('<HL class=x>Nóng</HL>')).toEqual(['[Nóng]'])
  expect(runs('<hl>Nóng')).toEqual(['Nóng'])
  expect(runs('<hlx>a</hl> <hl>b</hl><hl>c</hl>')).toEqual(['a ', '[b]', '[c]'])
  expect(runs('  ')).toEqual([])
  expect(runs(undefined)).toEqual([])
})

test.each([
  ['ABC-DEF', 40, ['ABC-', 'DEF']],
  ['ABCDEFGH/IJ', 30, ['ABC', 'DEF', 'GH/', 'IJ']],
  ['ABC', 5, ['A', 'B', 'C']],
  // Every cluster holds a consonant with its vowel and tone marks.
  ['ที่นี่', 35, ['ที่', 'นี่']],
  ['東京都、大阪府', 30, ['東京', '都、', '大阪府']],
])('the word %s in pieces of %i pixels', (word, width, pieces) => {
  expect(splitLongWordToFit(meter, word, width)).toEqual(pieces)
})

test.each([
  ['Giá <hl>tăng 20%</hl> hôm nay', 130, 4, ['GIÁ TĂNG 20%', 'HÔM NAY']],
  ['một hai ba bốn năm', 40, 3, ['MỘT', 'HAI', 'BA…']],
  ['<hl>Hà Nội</hl>, Huế', 200, 4, ['HÀ NỘI, HUẾ']],
  // The comma would fit nowhere on the first line, so the word before it moves along.
  ['ở <hl>Hà Nội</hl>, Huế', 80, 4, ['Ở HÀ', 'NỘI, HUẾ']],
  ['<hl>東京</hl>、大阪', 200, 4, ['東京、大阪']],
  ['Environ 12 400 personnes', 120, 4, ['ENVIRON', '12 400', 'PERSONNES']],
  ['Gọi Mây <hl>0912 345 678</hl>, giao tận nhà', 170, 4, ['GỌI MÂY', '0912 345 678,', 'GIAO TẬN NHÀ']],
  ['', 100, 4, []],
])('lines of "%s" in %i pixels', (raw, width, maxLines, lines) => {
  expect(wrapHighlightedWords(meter, raw, width, maxLines).map(joinHeadlineWords)).toEqual(lines)
})

test('characters as a reader sees them', () => {
  expect(splitGraphemeClusters('a👨‍👩‍👧b')).toEqual(['a', '👨‍👩‍👧', 'b'])
  expect(splitGraphemeClusters('')).toEqual([])
})

/** Where a headline's words are drawn on a line from 100 to 500. */
function drawLine(raw: string, align?: 'left'): [text: string, x: number][] {
  const drawn: [string, number][] = []
  const ctx = {
    ...meter,
    save() {},
    restore() {},
    fillText: (text: string, x: number) => drawn.push([text, x]),
  }
  drawHighlightedParagraph(ctx as never, raw, {
    anchorX: align ? 100 : 300,
    startY: 0,
    maxWidth: 400,
    fontSize: 40,
    lineHeight: 50,
    baseColor: 'white',
    highlightColor: 'yellow',
    align,
  })
  return drawn
}

test('words run from left to right, in Arabic headlines from right to left', () => {
  expect(drawLine('tin <hl>mới</hl>, hay')).toEqual([
    ['TIN', 240],
    ['MỚI', 280],
    [',', 310],
    ['HAY', 330],
  ])
  expect(drawLine('أسعار <hl>النفط</hl>، اليوم', 'left')).toEqual([
    ['أسعار', 230],
    ['النفط', 170],
    ['،', 160],
    ['اليوم', 100],
  ])
})

test('Latin words and figures keep their order in an Arabic headline', () => {
  expect(drawLine('سعر iPhone 15 <hl>Pro</hl> اليوم', 'left')).toEqual([
    ['سعر', 300],
    ['PRO', 260],
    ['IPHONE 15', 160],
    ['اليوم', 100],
  ])
})

test('the line round the letters never has their own darkness', () => {
  const lines: [string, string][] = []
  const ctx = {
    ...meter,
    strokeStyle: '',
    save() {},
    restore() {},
    fillText() {},
    strokeText: (text: string) => lines.push([text, ctx.strokeStyle]),
  }
  const place = { anchorX: 300, startY: 0, maxWidth: 400, fontSize: 40, lineHeight: 50 }
  const colours = { baseColor: '#FFFFFF', highlightColor: '#111111', outlineColor: '#0F172A' }
  drawHighlightedParagraph(ctx as never, 'giá <hl>199k</hl>', { ...place, ...colours })
  expect(lines).toEqual([
    ['GIÁ', '#0F172A'],
    ['199K', '#FFFFFF'],
  ])
})
