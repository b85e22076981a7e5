import { expect, it } from 'vitest'
import type { Project, Scene } from '../records/index.ts'
import { patched } from '../values.ts'
import { findOutdatedFigure, headlineForLine, titleForLine, titleForText } from './corrected-line.ts'
import { keepLines } from './lines-as-left.ts'

const LINE = 'Có 2 người bị ngạt khói.'
const scene = (fields: Partial<Scene>) => ({ ttsSpokenText: LINE, displayHeadline: '', ...fields }) as Scene
const correct = (before: Scene, line: string): Scene => ({
  ...before,
  ...headlineForLine(before, line, 'vi-VN'),
  ttsSpokenText: line,
})

it('a headline that was made from its line is made anew, letter by letter', () => {
  let typed = scene({ headlineFrom: 'line', displayHeadline: 'CÓ <hl>2 NGƯỜI</hl> BỊ NGẠT KHÓI' })
  for (const line of ['', 'Có 5 người bị ngạt khói, 1 người tử vong.']) typed = correct(typed, line)
  expect(typed.displayHeadline).toContain('<hl>5 NGƯỜI</hl>')
  const goesOn = scene({ headlineFrom: 'before', displayHeadline: 'CHÁY NHÀ' })
  expect(correct(goesOn, 'và 5 người khác.').displayHeadline).toBe('CHÁY NHÀ')
})

it.each([
  ['2 NGƯỜI NHẬP VIỆN', 'Có 5 người bị ngạt khói.', '2'],
  ['2 NGƯỜI NHẬP VIỆN', 'Có 2 người đã ngạt khói.', undefined],
  ['CHÁY LÚC 3 GIỜ', 'Có 5 người bị ngạt khói.', undefined],
])(
  'a headline that somebody worded stays: "%s" over "%s" is outdated by %s',
  (displayHeadline, line, figure) => {
    const corrected = correct(correct(scene({ displayHeadline }), 'Có'), line)
    expect(corrected.displayHeadline).toBe(displayHeadline)
    expect(findOutdatedFigure(corrected)).toBe(figure)
  },
)

it.each([
  ['Vàng vượt 90 triệu', 'Vàng vượt 92,5 triệu.', 'Vàng vượt 92,5 triệu'],
  ['Vàng vượt 90 triệu ở…', 'Vàng vượt 92 triệu ở cả nước.', 'Vàng vượt 92 triệu ở…'],
  ['Vàng vượt 90 triệu', 'Vàng vượt triệu.', 'Vàng vượt 90 triệu'],
  ['Vàng vượt 90 triệu', 'Bạn tin không, vàng 92 triệu!', 'Vàng vượt 90 triệu'],
])('the title "%s" over "%s" becomes "%s"', (title, line, corrected) => {
  expect(titleForLine(title, line)).toBe(corrected)
})

it.each([
  ['Xăng lên 20.900 đồng từ 15 giờ.', 'Xăng lên 20.900 đồng'],
  ['Xăng lên 21.500 đồng từ 16 giờ.', 'Xăng lên 21.500 đồng'],
  ['Xăng lên 20.900 đồng từ 15 giờ. Dầu lên 18.000 đồng.', 'Xăng lên 20.900 đồng'],
  ['Xăng lại lên. Dầu lên 18.000 đồng.', 'Xăng lên 21.500 đồng'],
])('a title follows the price in its corrected text, if one took its place: "%s"', (text, title) => {
  expect(titleForText('Xăng lên 21.500 đồng', 'Xăng lên 21.500 đồng từ 15 giờ.', text)).toBe(title)
})

it.each([
  ['Việt Nam thắng 3-2 tối 5/1. Có 3 người đau, 5 người khóc.', 'Việt Nam thắng 3-2, 3 người đau'],
  ['Việt Nam thắng 2-1 tối 6/1. Có 5 người đau, 4 người khóc.', 'Việt Nam thắng 2-1, 5 người đau'],
  ['Việt Nam thắng 3-2 tối 5/1. Có 4 người khóc.', 'Việt Nam thắng 2-1, 5 người đau'],
])('a title takes no figure of something else: "%s"', (text, title) => {
  const before = 'Việt Nam thắng 2-1 tối 5/1. Có 5 người đau, 3 người khóc.'
  expect(titleForText('Việt Nam thắng 2-1, 5 người đau', before, text)).toBe(title)
})

it('the headline that she gave an opening stays with a new script, on all scenes that show its card', () => {
  const written = ['Từ 15/2 mở lại đường bay.', 'Cục Hàng không đã báo các nước.', 'Khách chờ từ lâu.'].map(
    (ttsSpokenText, index) =>
      scene({
        ...{
          id: `${index}`,
          index,
          ttsSpokenText,
          displayHeadline: index < 2 ? 'MỞ LẠI ĐƯỜNG BAY' : 'KHÁCH CHỜ',
        },
        ...(index === 1 && { headlineFrom: 'before' }),
      }),
  )
  const hers = patched(written[0]!, { displayHeadline: 'BAY TRỞ LẠI' })
  const film = { projectTitle: 'Mở lại đường bay', scenes: [hers], assets: [] } as Partial<Project> as Project
  const headlines = keepLines(written, film, 'another').map(({ displayHeadline }) => displayHeadline)
  expect(headlines).toEqual(['BAY TRỞ LẠI', 'BAY TRỞ LẠI', 'KHÁCH CHỜ'])
})
