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
  [
    'numbered things stand beside their photos in turn, whatever is said before, between and behind them',
    ['Ăn sáng phố cổ', '1. Bún chả 45k', 'Mở từ 7h', '2. Phở 70k', '3️⃣ Xôi 25k', 'Lưu lại nhé!'],
    ['IMG_1.jpg', 'IMG_2.jpg', 'IMG_3.jpg'],
    [0, 0, 0, 1, 2, 2],
  ],
  [
    'so do as many as the first line promises',
    ['3 mẫu túi mới về', 'Túi tote 199k', 'Túi đeo chéo 250k', 'Ba lô 320k', 'Gọi 0912 345 678'],
    ['IMG_1.jpg', 'IMG_2.jpg', 'IMG_3.jpg'],
    [0, 0, 1, 2, 2],
  ],
  [
    'a price promises nothing',
    ['2 triệu có ngay túi da', 'Da thật', 'May tay', 'Gọi ngay'],
    ['IMG_1.jpg', 'IMG_2.jpg'],
    undefined,
  ],
  [
    'nor does what the first line counts of one thing',
    ['Áo sơ mi 3 màu', 'Vải lụa mát', 'Đủ size', 'Giá 250k'],
    ['IMG_1.jpg', 'IMG_2.jpg', 'IMG_3.jpg'],
    undefined,
  ],
  ['names that say nothing choose nothing', ['Một', 'Hai', 'Ba'], ['IMG_1.jpg', 'IMG_2.jpg'], undefined],
])('%s', (_name, lines, files, photos) => {
  expect(photosOfLines(lines, files)).toEqual(photos)
})
