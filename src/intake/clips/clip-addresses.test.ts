import { expect, test } from 'vitest'
import { extractArticleVideosFromHtml, isCleanEditorialVideoUrl } from './clip-addresses.ts'

test('tells clips from adverts, counters and posters', () => {
  const clips = [
    '/a.mp4',
    ' https://a.example/x.M3U8?t=1 ',
    '/player/12',
    '/devastating-flood.mp4',
    '/google-pixel-10.mp4',
  ]
  const others = [
    '',
    'blob:https://a.example/video',
    'data:video/mp4;base64,A',
    '/a.mp4x',
    '/bai-viet',
    '/preroll/a.mp4',
    'https://vast.example.com/video.mp4',
    '/ads/vast/video.mp4',
    '/pixel.mp4',
    '/video/bia.jpg?w=1',
  ]
  expect(clips.filter((address) => !isCleanEditorialVideoUrl(address))).toEqual([])
  expect(others.filter(isCleanEditorialVideoUrl)).toEqual([])
})

test('finds the clips of a page once each, in the order of head, data, player and links', () => {
  const videos = (html: string) =>
    extractArticleVideosFromHtml(html, new URL('https://a.example/tin/')).map((address) =>
      address.replace('https://a.example', ''),
    )
  const data = (value: unknown) => `<script type="application/ld+json">${JSON.stringify(value)}</script>`
  const nested = (depth: number): unknown =>
    depth === 0 ? { contentUrl: '/sau.mp4' } : { video: nested(depth - 1) }
  expect(
    videos(`<meta name="twitter:player:stream" content="/4.mp4"><meta property="og:video:secure_url" content="/1.mp4">
      ${data({ contentUrl: '/player/2', embedUrl: 'https://a.example/nhung' })}${data({ contentUrl: '/1.mp4' })}
      <video src="/ngoai.mp4"></video><article><div><div></div></div><source src="/1.mp4"><img src="/video.mp4">
      <div data-vid="http://192.168.1.1/a.mp4"></div><div data-mp4="/5.mp4?a=1&amp;b=2"></div>
      <script>x = "https://a.example/6.webm"</script></article>`),
  ).toEqual(['/1.mp4', '/4.mp4', '/player/2', '/5.mp4?a=1&b=2'])
  expect([videos(data(nested(4))), videos(data(nested(5)))]).toEqual([['/sau.mp4'], []])
  const inBody = '<div class="fck_detail"><div>x</div><video data-src="/trong.mp4"></video></div>'
  expect(videos(`<video src="/ngoai.mp4"></video>${inBody}`)).toEqual(['/trong.mp4'])
})
