/**
 * Makes the picture of the README by its own steps: the running studio fetches an article with the demo's pictures,
 * makes its film, and is photographed. `node scripts/make-readme-picture.ts`
 */
import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { startNewsSite } from '../test/fakes/news-site.ts'
import { launchPageBrowser } from '../test/page-browser.ts'
import { startStudio } from '../test/program.ts'
import { drawPictures } from './demos/draw-pictures.ts'
import { HEIGHT, WIDTH } from './demos/landscapes.ts'
import { ARTICLE_PICTURES } from './demos/pictures.ts'

const PICTURE = join(import.meta.dirname, '../resources/readme/studio.webp')
/** Hardly wider than the whole studio needs, so that its letters are large; each of its pixels has two by two points. */
const WINDOW = { width: 1280, height: 800, deviceScaleFactor: 2, mobile: false }
/**
 * Holds for each single wait on the page, so making the film must also end within it.
 */
const PATIENCE_MS = 60_000

/**
 * The ending `.example` is reserved, so the address belongs to no real site.
 */
const ADDRESS = 'https://bao-may-som.example/nam-suong-bien-may.html'
const TITLE = 'Nậm Sương đón mùa biển mây đẹp nhất mười năm'
/**
 * The place of a line picks its picture, so five lines need pictures 0 to 4.
 */
const TEXT = [
  'Nậm Sương vừa đón biển mây đẹp nhất mười năm qua.',
  'Từ 4 giờ sáng, hàng nghìn ngọn đèn đã nối nhau lên đỉnh núi để chờ mặt trời mọc.',
  'Mây tràn qua sườn núi, phủ kín những thửa ruộng bậc thang đang mùa nước đổ.',
  'Cả thị trấn kín phòng, nhưng các nhà nghỉ vẫn giữ nguyên giá như ngày thường.',
  'Biển mây còn trở lại vào cuối tuần này, khi đêm lạnh và trời quang.',
]

const drawer = await launchPageBrowser()
const photos = await drawPictures(drawer, ARTICLE_PICTURES)
await drawer.close()
const news = await startNewsSite(({ pathname }) => {
  // Compares only the path: `/nam-suong-bien-may.html` ends the address and gets the article,
  // while `/` does not.
  if (ADDRESS.endsWith(pathname))
    return { body: article(), headers: { 'content-type': 'text/html; charset=utf-8' } }
  // `/may-3.png` gives photo 3. For another path the number is NaN, the lookup gives undefined,
  // and so does the handler. The pattern takes one digit, so an eleventh picture would not be
  // found.
  const photo = photos[Number(/^\/may-(\d)\.png$/.exec(pathname)?.[1])]
  return photo && { body: photo, headers: { 'content-type': 'image/png' } }
})
const userData = await mkdtemp(join(tmpdir(), 'Lumetra-'))
const port = { TEST_NEWS_PORT: String(news.port) }
const studio = await startStudio(userData, port, 'test/studio-with-news.ts')
try {
  const { page } = studio
  page.setDefaultTimeout(PATIENCE_MS)
  // The protocol session sets the window's measures and later takes the picture as WebP, 2560 by
  // 1600 pixels at the scale of 2.
  const window = await page.context().newCDPSession(page)
  await window.send('Emulation.setDeviceMetricsOverride', WINDOW)
  await page.getByPlaceholder(/^Dán 1 hoặc nhiều link/).fill(ADDRESS)
  await page.getByRole('button', { name: 'Tải & Thêm Bài' }).click()
  await page.locator('.job').waitFor()
  await page.getByRole('button', { name: 'Tạo Kịch Bản & Voice' }).click()
  // Escape must wait for the dialog; pressed too early it would close nothing, and the dialog
  // would then stand in the way.
  await page.getByRole('dialog').waitFor()
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Xuất đang chọn' }).click()
  // This button is the sign that the export has come to its end.
  await page.getByRole('button', { name: 'Mở MP4' }).first().waitFor()
  // Each click waits for its button, so a notice that never appears fails the run instead of
  // leaving a different picture.
  for (const name of ['Dùng Offline', 'Đóng thông báo']) await page.getByRole('button', { name }).click()
  // The lines for places that platforms cover are no part of the film.
  await page.getByTitle(/lưới vùng an toàn/).click()
  // Takes the pointer off the last button, which would otherwise be photographed in its hover
  // look.
  await page.mouse.move(0, 0)
  const { data } = await window.send('Page.captureScreenshot', { format: 'webp', quality: 80 })
  await mkdir(dirname(PICTURE), { recursive: true })
  await writeFile(PICTURE, Buffer.from(data, 'base64'))
} finally {
  // The studio quits first, while its news site still answers and before its data folder is
  // deleted.
  await studio.quit()
  await news.stop()
  await rm(userData, { recursive: true, force: true })
}

function article(): string {
  const shown = TEXT.map(
    (line, place) =>
      `<p>${line}</p><figure><img src="/may-${place}.png" width="${WIDTH}" height="${HEIGHT}"></figure>`,
  )
  return `<!DOCTYPE html><html lang="vi"><head><meta charset="utf-8"><title>${TITLE}</title>
<meta property="og:title" content="${TITLE}"><meta property="og:site_name" content="Báo Mây Sớm"></head>
<body><article><h1>${TITLE}</h1>${shown.join('')}</article></body></html>`
}
