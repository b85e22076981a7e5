import { expect, test } from 'vitest'
import { readArticle } from './article-facts.ts'

const read = (html: string) =>
  readArticle({ html, address: new URL('https://www.bao-mau.example/tin/bai-1') })

test('takes the text and the photos of an article, and nothing that stands around them', () => {
  const article = read(`<html><head>
    <meta property="og:title" content="Cầu mới thông xe &amp; đón khách">
    <meta property="og:site_name" content="Báo Mẫu">
    <meta property="article:published_time" content="2026-03-05T07:30:00+07:00">
    <meta property="og:description" content="Cây cầu dài 1,2 km được đưa vào sử dụng sáng nay.">
    </head><body><div class="fck_detail">
    <p>Sáng 5/3, cây cầu mới bắc qua sông chính thức cho xe chạy hai chiều.</p>
    <p>Xem thêm ảnh ở dưới.</p>
    <p>Trang này dùng cookie để ghi nhớ lựa chọn của người đọc.</p>
    <img src="https://anh.example/zoom/680_420/cau-1.jpg"><img src="https://anh.example/cau-1.jpg">
    <figure><img src="https://anh.example/hang.jpg"><figcaption>Ảnh: Reuters</figcaption></figure>
    <img src="https://anh.example/nho.jpg" width="219">
    <img src="https://anh.example/bao.jpg" alt="Báo Tuổi Trẻ Online">
    <img src="data:image/gif;base64,R0lGOD" data-src="https://anh.example/pha-cu.jpg">
    <div class="box-relate"><p>Cây cầu này là cây cầu thứ ba bắc qua sông trong mười năm qua.</p></div>
    <p>Người dân hai bờ không còn phải chờ phà như trước đây.</p>
    </div></body></html>`)
  expect(article).toMatchObject({
    title: 'Cầu mới thông xe & đón khách',
    siteName: 'NGUỒN: BÁO MẪU',
    publishedDateText: 'NGÀY 05/03/2026',
    text: [
      'Cây cầu dài 1,2 km được đưa vào sử dụng sáng nay.',
      '',
      'Sáng 5/3, cây cầu mới bắc qua sông chính thức cho xe chạy hai chiều.',
      'Người dân hai bờ không còn phải chờ phà như trước đây.',
    ].join('\n'),
  })
  expect(article.text).toHaveLength(174)
  expect(article.pictures.map(String)).toEqual([
    'https://anh.example/zoom/680_420/cau-1.jpg',
    'https://anh.example/pha-cu.jpg',
  ])
})
