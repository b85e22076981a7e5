import { DISK_FULL } from '../files/disk-error.ts'
import { MESSAGES } from '../page/harvest-messages.ts'

/*
 * Why a platform's video did not come, in words for the user. What the downloader itself says is English, long, and
 * mostly a request to report a fault.
 */

export const DOWNLOAD_MESSAGES = {
  timeout: 'Tải video quá 90 giây. Phần đã tải vẫn còn, hãy bấm lại để tải tiếp.',
  tooLarge: 'Video lớn hơn 500 MB. Hãy chọn video ngắn hơn hoặc tự tải về máy.',
  noProgram: (site: string) =>
    `Máy chưa có yt-dlp nên chưa tải được video từ ${site}. Hãy đóng rồi mở lại Lumetra, hoặc tự tải video về máy.`,
} as const

const OLD_AFTER_DAYS = 90
const DAY_MS = 86_400_000
const DETAIL_CHARS = 260

interface Refusal {
  error: string
  site: string
  /** Of the downloader; its release day. */
  version: string
  now: number
}

const isOld = ({ version, now }: Refusal) => {
  const [year = 0, month = 1, day = 1] = version.split('.').map(Number)
  return now - Date.UTC(year, month - 1, day) > OLD_AFTER_DAYS * DAY_MS
}

/** The first row that fits counts. */
const SENTENCES: readonly [
  fits: RegExp | ((refusal: Refusal) => boolean),
  say: (refusal: Refusal) => string,
][] = [
  // The folder has just been made, so that nothing but a lack of room keeps files out of it.
  [/No space left on device|Cannot write/i, () => DISK_FULL],
  [/bytes read|timed out/i, () => MESSAGES.brokenVideo],
  [/HTTP Error (?:429|503)/i, ({ site }) => `${site} đang giới hạn lượt tải. Hãy thử lại sau ít phút.`],
  [
    /HTTP Error 404|unavailable|removed/i,
    ({ site }) => `Video này không còn trên ${site}. Hãy kiểm tra lại liên kết.`,
  ],
  [/Unsupported URL|not a video/i, () => 'Liên kết này không dẫn đến một video.'],
  [
    isOld,
    ({ site, version }) =>
      `yt-dlp trên máy là bản ${version}, có thể đã quá cũ với ${site}. Hãy cập nhật (xem README) rồi thử lại.`,
  ],
  [
    /--cookies|Sign in|login|private/i,
    ({ site }) =>
      `${site} đòi đăng nhập để xem video này. Nếu bạn có sẵn file video, hãy thêm file vào dự án.`,
  ],
  [/geo restriction|your country/i, () => 'Video này không xem được từ nơi bạn đang ở. Hãy chọn video khác.'],
  [
    () => true,
    ({ site }) => `${site} không cho tải video này. Nếu bạn có sẵn file video, hãy thêm file vào dự án.`,
  ],
]

/** The sentence for a download that ended without a video, and behind it the end of what the downloader wrote. */
export function explainRefusal(
  output: string,
  code: number | null,
  site: string,
  version: string,
  now = Date.now(),
): string {
  const error = output.split(/\r?\n/).findLast((line) => line.startsWith('ERROR:')) ?? ''
  const refusal = { error, site, version, now }
  const row = SENTENCES.find(([fits]) => (fits instanceof RegExp ? fits.test(error) : fits(refusal)))!
  return `${row[1](refusal)} yt-dlp không thành công (${code}): ${output.slice(-DETAIL_CHARS)}`.trim()
}
