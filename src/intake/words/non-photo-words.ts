import { anyOf, wholeWord } from '../../shared/index.ts'

/** Their words may be written together. */
const PHRASES = [
  // Papers of authorities.
  ...['gazette', 'parliament', 'statute', 'ordinance', 'legislation'],
  // Files, forms and slides.
  ...[
    'pdf',
    'ppt',
    'pptx',
    'powerpoint',
    'slideshare',
    'slide deck',
    'worksheet',
    'questionnaire',
    'template',
  ],
  ...['ebook', 'mockup', 'book cover', 'table of contents'],
  // Drawings and graphics.
  ...[
    'clipart',
    'clip art',
    'vector',
    'svg',
    'line art',
    'coloring page',
    'cartoon',
    'comic',
    'meme',
    'diagram',
  ],
  ...['flowchart', 'infographic', 'mind map', 'org chart', 'bar chart', 'pie chart', 'icon set', 'wireframe'],
  ...['outline map', 'blank map', 'sketch', 'qr code'],
  // Logos and mastheads.
  ...['logo design', 'newspaper logo', 'news logo', 'brand logo', 'channel logo', 'site logo', 'masthead'],
  ...[
    'logo báo',
    'báo thanh niên logo',
    'dân trí logo',
    'tuổi trẻ logo',
    'vnexpress logo',
    'vietnamnet logo',
  ],
  // Badges.
  ...['google news', 'google ưu tiên', 'các nguồn ưu tiên', 'chứng nhận tín nhiệm'],
  // Vietnamese documents, lessons and explainers.
  ...['văn bản gốc', 'mẫu đơn', 'biểu mẫu', 'sơ đồ tư duy', 'bảng giá chi tiết', 'khóa học tư duy'],
  ...['tư duy thiết kế đồ họa', 'tài sản công là gì', 'bán đấu giá tài sản', 'tập lái xe', 'mô phỏng lái xe'],
  // Adverts.
  ...['sữa vinamilk', 'vị ngon thượng hạng', 'banner quảng cáo', 'poster quảng cáo', 'flash sale'],
  ...['voucher giảm giá', 'mã khuyến mãi', 'khuyến mãi lớn', 'ưu đãi độc quyền', 'gọi taxi dễ dàng'],
  // Guides.
  ...['hướng dẫn cài đặt', 'hướng dẫn tìm lại', 'hướng dẫn chuyển tiền', 'hướng dẫn sử dụng'],
  ...['hướng dẫn cách kiểm tra', 'hướng dẫn đăng ký'],
  // Sites of auctions and of web design.
  ...['daugiaviet.vn', 'thiet ke web'],
]
const PHRASES_OF_SEPARATE_WORDS = [
  ...['acts of parliament', 'act of parliament', 'official document', 'application form', 'blank form'],
  ...['sample contract', 'black and white drawing', 'blueprint drawing', 'duo mobile', 'install duo'],
  ...['how to install', '2fa setup'],
]

/** Words beside a picture, or in its address, that tell that it is no photo of the news. */
export const NON_PHOTO_METADATA_REGEX = new RegExp(
  wholeWord(
    `(?:${[
      anyOf(PHRASES, '\\s*'),
      anyOf(PHRASES_OF_SEPARATE_WORDS),
      'ministry of law',
      'happy\\s*vietnam\\s*20\\d\\d',
      'giảm\\s*\\d+\\s*%',
      'two[- ]factor',
    ].join('|')})`,
  ),
  'iu',
)
