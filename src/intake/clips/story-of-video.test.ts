import { expect, test } from 'vitest'
import { storyOfDescription, withoutHashtags } from './story-of-video.ts'

test('only the story of a description is read aloud', () => {
  const description = [
    'Mưa lớn làm ngập nhiều phố. #tin',
    '👉 Fanpage: https://kenh.example',
    '00:45 Đường ngập',
    '#thoisu #muabao',
  ]
  expect(storyOfDescription(description.join('\n'))).toBe('Mưa lớn làm ngập nhiều phố.')
})

test.each([
  ['Liên hệ quảng cáo: 0901 234 567', ''],
  ['© Kênh Thử 2026', ''],
  ['Theo dõi: fb.com/kenhthu', ''],
  ['Góp ý: toasoan@kenh.example', ''],
  ['(1:02:30) Kết thúc', ''],
  ['Giá xăng RON 95-III còn 20.500 đồng/lít.', 'Giá xăng RON 95-III còn 20.500 đồng/lít.'],
  ['Ở TP.HCM/Hà Nội #mưa lớn vẫn còn.', 'Ở TP.HCM/Hà Nội #mưa lớn vẫn còn.'],
])('"%s" is told as "%s"', (line, told) => {
  expect(storyOfDescription(line)).toBe(told)
})

test('a title loses its hashtags too', () => {
  expect(withoutHashtags('Ngập ở phố cổ #xuhướng #tin_nóng')).toBe('Ngập ở phố cổ')
})
