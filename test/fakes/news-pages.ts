/**
 * Pages as Vietnamese news sites build them, with all that stands around and inside their articles. What the
 * studio should take out of each is told beside it.
 */
import { createHash } from 'node:crypto'

export interface NewsPage {
  address: string
  /**
   * A string is still text; a Buffer holds bytes already in the page's own encoding, as
   * `oldPortal` needs, and must not be encoded again.
   */
  html: string | Buffer
  /**
   * The old portal's value names no charset, so there the encoding is told only by the `meta` tag
   * inside the page.
   */
  contentType?: string
  /** How long the site thinks before it answers. */
  delayMs?: number
}

/**
 * `top` turns the names into links numbered by their place, from "/muc-0" on, while the old portal
 * joins them into one line of plain text.
 */
const MENU = [
  'Thời sự',
  'Thế giới',
  'Kinh doanh',
  'Giải trí',
  'Thể thao',
  'Pháp luật',
  'Giáo dục',
  'Sức khỏe',
]

/**
 * Title and description go into attributes unescaped, so a quotation mark must arrive as "&quot;",
 * as the large site passes it. The shared `og:image` is a general picture of the site, not a photo
 * of the article. The script holds a `fck_detail` block inside a string: a search through the raw
 * text would meet it before the real article, a parser sees only script.
 */
const head = (title: string, description: string, site: string, extra = '') => `<!DOCTYPE html>
<html lang="vi"><head><meta charset="utf-8"><title>${title} - ${site}</title>
<meta name="description" content="${description}">
<meta property="og:title" content="${title}"><meta property="og:description" content="${description}">
<meta property="og:site_name" content="${site}"><meta property="og:image" content="/chia-se/og-default.jpg">
${extra}
<style>.site-nav{display:flex}.fck_detail>p{margin:0}</style>
<script>window.dataLayer=[];function ads(){document.write('<div class="fck_detail"><p>Quảng cáo</p></div>')}</script>
</head>`

/**
 * Stands before the article, so its logo and links can be told apart by position alone; the
 * sharing bar and the related stories cannot.
 */
const top = (
  host: string,
) => `<header class="site-header"><a href="/"><img src="https://${host}/logo.svg" alt="Logo"></a>
<nav><ul>${MENU.map((name, place) => `<li><a href="/muc-${place}">${name}</a></li>`).join('')}</ul></nav></header>
<div class="breadcrumb"><a href="/">Trang chủ</a> &rsaquo; <a href="/muc-0">Thời sự</a></div>`

/**
 * Goes inside the article element, and its paragraph is a full sentence, so neither place nor
 * length marks it as foreign; the class name and the small icon do.
 */
const sharingBar = `<div class="social-share"><a href="#fb"><img src="/icons/fb.png" width="24"></a>
<p>Chia sẻ bài viết này lên mạng xã hội để bạn bè của bạn cùng đọc nhé.</p></div>`

/**
 * Three links with photos of 320 by 200 and sentences of their own, also placed inside the
 * article. In the large site real figures and text follow it, so reading cannot simply stop here.
 */
const related = (host: string) =>
  `<div class="box-relate"><h3>Tin liên quan</h3><ul>${[1, 2, 3]
    .map(
      (
        place,
      ) => `<li><a href="/tin-${place}"><img src="https://${host}/photos/lien-quan-${place}.jpg" width="320" height="200">
<p>Một tin khác mà tòa soạn muốn bạn đọc bấm vào, số ${place} trong danh sách này.</p></a></li>`,
    )
    .join('')}</ul></div>`

/**
 * Closes the `body` and `html` that `head` and the pages opened, so it has to come last.
 */
const bottom = `<footer class="footer-box"><p>Cơ quan chủ quản: Bộ Tin Thử. Giấy phép số 1/GP-BTT cấp ngày 01/01/2020.</p>
<p>Trang này dùng cookie. Đăng ký nhận bản tin mỗi sáng.</p></footer></body></html>`

/**
 * Covers the path and the width only. Changing "w=680" to "w=1020" therefore needs a new
 * signature, while `h`, `q`, `dpr` and `fit` do not count. A missing width is hashed as the word
 * "null".
 */
const sign = (path: string, width: string | null) =>
  createHash('md5').update(`${path} ${width} tin-thu`).digest('hex').slice(0, 22)

/** Whether a picture's address carries the signature that the large site gave it. */
export const isSigned = (address: URL) =>
  address.searchParams.get('s') === sign(address.pathname, address.searchParams.get('w'))

/**
 * The ampersands are written for HTML. Whoever takes the address without decoding "&amp;" gets a
 * parameter called "amp;s" instead of `s`, and `isSigned` then answers false. Names should be
 * plain ASCII without spaces, because `isSigned` hashes the percent-encoded path of the URL.
 */
const signed = (name: string, width: number) =>
  `https://anh.tin-thu.example/photos/${name}.jpg?w=${width}&amp;h=0&amp;q=100&amp;dpr=1&amp;fit=crop&amp;s=${sign(`/photos/${name}.jpg`, String(width))}`

/**
 * Both `src` and `srcset` hold the same tiny inline GIF; the photo is named only in `data-src` and
 * `data-srcset`, at 680 and, for 1.5x, 1020 pixels. The caption appears in `alt` and again as a
 * paragraph, so collecting every `p` of the article would mix captions into the text.
 */
const figure = (name: string, caption: string) => `<figure data-size="true" itemprop="associatedMedia image">
<div class="fig-picture"><picture>
<source data-srcset="${signed(name, 680)} 1x, ${signed(name, 1020)} 1.5x" srcset="data:image/gif;base64,R0lGODlhAQABAAAAACw=">
<img itemprop="contentUrl" class="lazy" alt="${caption}" src="data:image/gif;base64,R0lGODlhAQABAAAAACw=" data-src="${signed(name, 680)}">
</picture></div><figcaption><p class="Image">${caption}</p></figcaption></figure>`

/** A large site: late pictures with signed addresses. Three photos; the fourth is an agency's. */
const largeSite: NewsPage = {
  address: 'https://tin-thu.example/cau-song-mau-thong-xe-4712345.html',
  html: `${head(
    'Cầu Sông Mẫu thông xe sau ba năm &quot;thi công xuyên Tết&quot;',
    'Cây cầu dài 1,2 km nối hai bờ sông Mẫu được đưa vào sử dụng sáng 5/3.',
    'Tin Thử',
    '<meta property="article:published_time" content="2026-03-05T07:30:00+07:00">',
  )}<body>${top('tin-thu.example')}<section class="page-detail">
<h1 class="title-detail">Cầu Sông Mẫu thông xe sau ba năm "thi công xuyên Tết"</h1>
<article class="fck_detail">${sharingBar}
<p class="Normal">Sáng 5/3, hàng nghìn người dân đứng dọc hai bờ chờ đoàn xe đầu tiên đi qua cầu Sông Mẫu.</p>
${figure('cau-toan-canh', 'Cầu Sông Mẫu nhìn từ trên cao. Ảnh: Minh An')}
<p class="Normal">Công trình có vốn 1.850 tỷ đồng, rộng 24 m với bốn làn xe và hai lối đi bộ.</p>
${figure('xe-qua-cau', 'Đoàn xe đầu tiên qua cầu. Ảnh: Minh An')}
<p class="Normal">Theo Sở Xây dựng, cầu giúp rút ngắn 25 phút đi từ trung tâm tới khu công nghiệp phía đông.</p>
${related('tin-thu.example')}
${figure('cau-nuoc-ngoai', 'Một cây cầu tương tự ở nước ngoài. Ảnh: Reuters')}
${figure('pha-cu', 'Bến phà cũ trong ngày cuối hoạt động. Ảnh: Minh An')}
<p class="Normal">Bến phà cũ hoạt động từ năm 1985 sẽ ngừng đón khách sau ngày 10/3.</p>
<p class="author_mail"><strong>Minh An</strong></p></article></section>${bottom}`,
}

/**
 * The first two lines write most accented letters as entities, which are plain ASCII and pass the
 * encoder unchanged; the others become bytes of the old encoding. A reader has to decode both
 * kinds to get the whole text.
 */
const oldText = [
  'S&aacute;ng nay, b&atilde;o s&#7889; 3 &#273;&atilde; v&agrave;o b&#7901; v&agrave; suy y&#7871;u th&agrave;nh &aacute;p th&#7845;p nhi&#7879;t &#273;&#7899;i.',
  'M&#432;a l&#7899;n k&eacute;o d&agrave;i ở c&aacute;c t&#7881;nh ven bi&#7875;n, c&oacute; n&#417;i tr&ecirc;n 200 mm trong m&#7897;t &#273;&ecirc;m.',
  'Ngư dân đã đưa hơn 4.000 tàu thuyền vào nơi trú ẩn an toàn từ chiều hôm trước.',
  'Học sinh ở ba huyện được nghỉ học; điện lực cho biết sẽ có điện trở lại trước 18 giờ.',
  'Trung tâm dự báo khuyên người dân không ra khỏi nhà trong đêm nay và theo dõi các tin bão tiếp theo.',
]

/** Vietnamese for Windows writes a letter with its shape in one byte and its tone in another. */
function encodeWindows1258(text: string): Buffer {
  // Decoding all 256 byte values in order gives one character for each, so a character's index in
  // this string is its byte.
  const table = new TextDecoder('windows-1258').decode(Uint8Array.from({ length: 256 }, (_, byte) => byte))
  // NFD takes each letter apart, then shape and tone are put back separately: "ố" becomes "ô"
  // followed by U+0301, which ends as the bytes 244 and 236. The letter "đ" has no decomposition
  // and passes through whole. Text decoded from these bytes keeps its tones apart, so it equals
  // ordinary Vietnamese only after NFC.
  const spread = text.normalize('NFD').replace(/(\p{L})(\p{M}+)/gu, (_, letter: string, marks: string) => {
    // The five tone marks: grave, acute, tilde, hook above and dot below.
    const isTone = (mark: string) => '\u0300\u0301\u0303\u0309\u0323'.includes(mark)
    // Marks are picked by kind because their order varies: in "ậ" the dot below comes before the
    // circumflex, in "ố" the circumflex comes before the acute.
    const shape = [...marks].filter((mark) => !isTone(mark)).join('')
    // Only letter and shape are composed; with the tone included, NFC would give a single
    // character such as "ố", which the table lacks.
    return (letter + shape).normalize('NFC') + [...marks].filter(isTone).join('')
  })
  // A character missing from the table has index -1, which becomes 0 and then 63, the question
  // mark. Nothing throws, so a letter the encoding cannot hold shows up only as "?" in the page.
  return Buffer.from([...spread].map((character) => Math.max(0, table.indexOf(character)) || 63))
}

/** An old portal: one form around everything, lines instead of paragraphs, an old encoding. One photo. */
const oldPortal: NewsPage = {
  address: 'http://www.bao-cu.example/tin/bao-so-3.aspx?id=812',
  contentType: 'text/html',
  html: encodeWindows1258(`<html><head>
<meta http-equiv="Content-Type" content="text/html; charset=windows-1258"><base href="http://www.bao-cu.example/"><title>B&atilde;o s&#7889; 3 v&agrave;o b&#7901;</title></head>
<body><form name="aspnetForm" method="post" action="bao-so-3.aspx?id=812"><table width="100%"><tr><td>
<div class="menu">${MENU.join(' | ')}</div><div class="ngay">Thứ Năm, 5/3/2026</div>
<div id="ctl00_maincontent" class="detail-content"><img src="photos/bao-so-3.jpg" width="100%" border=0>
<div>${oldText.join('<br><br>\n')}</div>
<div class="tin-lien-quan"><a href="/tin/1">Các tin khác về thời tiết mà bạn có thể muốn đọc thêm hôm nay</a></div></div>
</td></tr></table></form></body></html>`),
}

/**
 * The photo's path is encoded in the `url` parameter, as in "url=%2Fphotos%2Ftau-dien.jpg". All
 * photos share the path "/_next/image", so comparing addresses without their query would take them
 * for one.
 */
const optimised = (name: string, width: number) =>
  `/_next/image?url=${encodeURIComponent(`/photos/${name}.jpg`)}&amp;w=${width}&amp;q=75`

/**
 * Unlike in `figure`, `src` is a real address despite the lazy loading, and it equals the wider
 * candidate of `srcset`. Both candidates name the same photo, so they count once.
 */
const picture = (name: string, caption: string) =>
  `<figure><img alt="${caption}" loading="lazy" width="1200" height="800" decoding="async" srcset="${optimised(name, 640)} 1x, ${optimised(name, 1920)} 2x" src="${optimised(name, 1920)}"><figcaption>${caption}</figcaption></figure>`

/**
 * Used twice: joined with "<br/>" in the JSON and as paragraphs around the pictures. The page
 * picks entries 0 to 2 by hand, so a fourth would appear in the JSON alone.
 */
const MODERN_TEXT = [
  'Một nhóm sinh viên vừa chế tạo thành công tàu chở khách chạy hoàn toàn bằng điện mặt trời.',
  'Con tàu chở được 12 người, chạy tám giờ liên tục và không thải khói xuống lòng hồ.',
  'Nhóm dự định đưa tàu vào phục vụ khách du lịch từ mùa hè năm nay.',
]

/** A modern site: its data in JSON, one script for all pictures. Two photos. */
const modernSite: NewsPage = {
  address: 'https://tin-moi.example/cong-nghe/tau-dien-mat-troi',
  html: `${head(
    'Sinh viên làm tàu điện mặt trời',
    'Con tàu chở 12 người, chạy tám giờ không cần xăng.',
    'Tin Mới',
    `<script type="application/ld+json">${JSON.stringify({
      '@context': 'https://schema.org',
      '@graph': [
        {
          '@type': 'NewsMediaOrganization',
          name: 'Tin Mới',
          image: 'https://tin-moi.example/photos/toa-soan.jpg',
        },
        { '@type': 'NewsArticle', articleBody: MODERN_TEXT.join('<br/>'), datePublished: '2026-03-04' },
      ],
    })}</script><meta itemprop="datePublished" content="2026-03-04T09:00:00Z">`,
  )}<body><div id="__next">${top('tin-moi.example')}<main><article>
<h1>Sinh viên làm tàu điện mặt trời</h1>${sharingBar}
<p>${MODERN_TEXT[0]}</p>${picture('tau-dien', 'Tàu chạy thử trên hồ')}<p>${MODERN_TEXT[1]}</p>
${picture('sinh-vien', 'Nhóm sinh viên bên con tàu')}<p>${MODERN_TEXT[2]}</p>${related('tin-moi.example')}
</article></main></div>${bottom}`,
}

/** A television station: an article with its own player, which plays a file and a recorded stream. */
const television: NewsPage = {
  address: 'https://truyen-hinh.example/video/le-hoi-den-long.htm',
  html: `${head(
    'Hàng nghìn đèn lồng thắp sáng phố cổ',
    'Lễ hội đèn lồng kéo dài ba đêm, mở cửa tự do.',
    'Truyền Hình Thử',
    '<meta property="article:published_time" content="2026-03-03">',
  )}<body>${top('truyen-hinh.example')}<article><div class="VCSortableInPreviewMode" type="VideoStream"
data-vid="https://media.truyen-hinh.example/video/clip.mp4" data-thumb="/photos/bia.jpg"></div>
<video controls><source src="https://media.truyen-hinh.example/stream/stream.m3u8" type="application/x-mpegURL"></video>
<script>var quang_cao = "https://ads.truyen-hinh.example/preroll/quang-cao.mp4"</script>
<p>Tối 3/3, phố cổ tắt đèn điện để hàng nghìn chiếc đèn lồng thắp sáng các con đường.</p>
<img src="/photos/den-long.jpg" alt="Đèn lồng trên phố" width="800" height="600">
<p>Ban tổ chức cho biết lễ hội năm nay đón gấp đôi lượng khách so với năm trước.</p></article>${bottom}`,
}

/**
 * The only way to these four pages from outside, as their constants are not exported; a new page
 * has to be added here too.
 */
export const NEWS_PAGES = { largeSite, oldPortal, modernSite, television } as const
