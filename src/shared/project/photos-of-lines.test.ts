import { expect, it } from 'vitest'
import { photosOfLines } from './photos-of-lines.ts'

const GOODS = ['noi-chien-khong-dau.jpg', 'Máy xay Philips.png', 'am_sieu_toc_2.jpg']

it.each<[string, string[], string[], number[] | undefined]>([
  [
    'each product stands beside its own line, the opening beside the first, the call beside the last',
    ['Hàng mới về!', 'Nồi chiên 6 lít giá 990k', 'Máy xay giá 450k', 'Ấm siêu tốc 199k', 'Gọi ngay cho shop'],
    GOODS,
    [0, 0, 1, 2, 2],
  ],
  [
    'the order of the lines counts, not that of the files',
    ['Ấm siêu tốc', 'Nồi chiên'],
    GOODS.slice(0, 3),
    [2, 0],
  ],
  [
    'a photo that nobody names stands behind the one before it',
    ['Nồi chiên 990k', 'Giảm thêm 10%', 'Máy xay 450k'],
    ['noi-chien.jpg', 'IMG_2034.jpg', 'may-xay.jpg'],
    [0, 1, 2],
  ],
  [
    'two that fit as well are none',
    ['Áo len đỏ', 'Quần bò xanh'],
    ['ao-len-1.jpg', 'ao-len-2.jpg', 'quan-bo.jpg'],
    [0, 2],
  ],
  ['one word of several proves nothing', ['Máy giặt', 'Nồi'], ['may-xay-sinh-to.jpg', 'b.jpg'], undefined],
  ['names that say nothing choose nothing', ['Một', 'Hai', 'Ba'], ['IMG_1.jpg', 'IMG_2.jpg'], undefined],
])('%s', (_name, lines, files, photos) => {
  expect(photosOfLines(lines, files)).toEqual(photos)
})
