import type { NewsPage } from './news-pages.ts'

/** Articles of three newspapers for runs that make many films. Each has its own text, date and photos. */

const PAPERS = [
  { host: 'bao-song.example', name: 'Báo Sông' },
  { host: 'tin-nui.example', name: 'Tin Núi' },
  { host: 'nhat-bao-bien.example', name: 'Nhật Báo Biển' },
]

const PLACES = [
  ['Cần Thơ', 'chợ nổi'],
  ['Hà Giang', 'phiên chợ'],
  ['Quy Nhơn', 'cảng cá'],
  ['Đà Lạt', 'vườn hoa'],
  ['Huế', 'làng nón'],
  ['Cà Mau', 'rừng đước'],
  ['Lào Cai', 'ruộng bậc thang'],
  ['Phú Quốc', 'làng chài'],
  ['Hội An', 'phố đèn lồng'],
  ['Buôn Ma Thuột', 'nương cà phê'],
] as const

function writeArticle(place: number, photoCount: number): NewsPage {
  const { host, name } = PAPERS[place % PAPERS.length]!
  const [town, sight] = PLACES[place % PLACES.length]!
  const title = `${town} mở lại ${sight} sau ba tháng tu sửa`
  const lines = [
    `Sáng nay, ${town} mở cửa trở lại ${sight} sau ba tháng tu sửa, sớm hơn kế hoạch mười ngày.`,
    `Hơn ${place + 2} nghìn người đã đến ${sight} trong buổi sáng đầu tiên, đông gấp đôi năm ngoái.`,
    `Thành phố chi ${place + 5} tỷ đồng để làm lại đường đi, hệ thống đèn và bến đỗ cho khách.`,
    `Bà Nguyễn Thị Lan, người buôn bán ở đây ${place + 20} năm, nói rằng chưa khi nào nơi này sạch như vậy.`,
    `Từ tuần sau, khách được vào cửa tự do mỗi sáng thứ Hai, các ngày khác giá vé vẫn giữ nguyên.`,
    `Chính quyền ${town} cho biết đợt tu sửa tiếp theo chỉ bắt đầu sau mùa du lịch hè.`,
  ]
  const photo = (number: number) =>
    number < photoCount
      ? `<figure><img src="/photos/bai-${place}-${number}.jpg" width="1200" height="800"><figcaption>${sight} ${number + 1}</figcaption></figure>`
      : ''
  return {
    address: `https://${host}/tin/bai-${place}.html`,
    html: `<!DOCTYPE html><html lang="vi"><head><meta charset="utf-8"><title>${title} - ${name}</title>
<meta property="og:title" content="${title}"><meta property="og:site_name" content="${name}">
<meta property="article:published_time" content="2026-03-${String(place + 1).padStart(2, '0')}T07:00:00+07:00"></head>
<body><article><h1>${title}</h1>${lines.map((line, number) => `<p>${line}</p>${photo(number)}`).join('')}</article></body></html>`,
  }
}

export const TEN_ARTICLES: readonly NewsPage[] = PLACES.map((_, place) =>
  writeArticle(place, place === 3 ? 0 : 3),
)
