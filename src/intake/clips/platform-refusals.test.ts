import { expect, test } from 'vitest'
import { explainRefusal } from './platform-refusals.ts'

const NOW = Date.UTC(2026, 11, 30)
const NEW = '2026.12.01'
const OLD = '2023.03.04'
const refuse = (error: string, version: string) => explainRefusal(error, 1, 'youtube.com', version, NOW)

test.each([
  ['unable to write data: [Errno 28] No space left on device', OLD, 'Ổ đĩa đã đầy'],
  ['Cannot write video metadata to JSON file /a/video.info.json', OLD, 'Ổ đĩa đã đầy'],
  ['[download] Got error: 17 bytes read, 9 more expected. Giving up after 10 retries', OLD, 'Mạng ngắt'],
  ['HTTP Error 429: Too Many Requests', OLD, 'youtube.com đang giới hạn lượt tải.'],
  ['[x] 1: Video UNAVAILABLE', OLD, 'Video này không còn trên youtube.com.'],
  ['Unsupported URL: http://a.example', OLD, 'Liên kết này không dẫn đến một video.'],
  [
    'Sign in to confirm your age',
    OLD,
    'yt-dlp trên máy là bản 2023.03.04, có thể đã quá cũ với youtube.com.',
  ],
  ['Sign in to confirm your age', NEW, 'youtube.com đòi đăng nhập để xem video này.'],
  ['not available in your country', NEW, 'Video này không xem được từ nơi bạn đang ở.'],
  ['HTTP Error 403: Forbidden', NEW, 'youtube.com không cho tải video này.'],
])('"%s" from the release %s is said as "%s"', (error, version, sentence) => {
  expect(refuse(`WARNING: HTTP Error 404\nERROR: ${error}`, version).startsWith(sentence)).toBe(true)
})

test('the end of what the downloader wrote stands behind the sentence', () => {
  const output = `ERROR: ${'x'.repeat(400)}end`
  expect(refuse(output, NEW).endsWith(`yt-dlp không thành công (1): ${output.slice(-260)}`)).toBe(true)
})
