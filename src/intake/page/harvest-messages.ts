import { BodyLimitError, networkFailure } from '../../host/index.ts'
import { diskErrorOf } from '../files/disk-error.ts'

export const MESSAGES = {
  refused: 'Địa chỉ không hợp lệ hoặc không được phép truy cập. Hãy dán liên kết đầy đủ của bài báo.',
  notAPage: 'Liên kết này không phải trang bài viết. Hãy tải file về máy rồi thêm vào dự án.',
  emptyPage: 'Trang này không có bài viết nào để làm video. Hãy dán liên kết của một bài cụ thể.',
  directVideo:
    'Không tải được video từ liên kết này (tối đa 65 MB, dài ít nhất 1,5 giây). Hãy tải về máy rồi thêm file vào dự án.',
  stopped: 'Đã dừng tải.',
  brokenVideo: 'Mạng ngắt khi đang tải video. Hãy thử lại.',
  status: (status: number) =>
    `HTTP ${status}: trang không trả về bài viết. Hãy mở thử liên kết trong trình duyệt rồi dán lại.`,
  unknownName: (host: string) => `Không tìm thấy trang ${host}. Hãy kiểm tra liên kết và kết nối mạng.`,
  timeout: (host: string) => `Trang ${host} không trả lời kịp. Hãy thử lại sau ít phút.`,
  network: (host: string) => `Không kết nối được với ${host}. Hãy thử lại sau ít phút.`,
  videoPlatform: (host: string) =>
    `Chưa hỗ trợ tải video từ ${host}. Hãy tải video về máy rồi thêm file vào dự án.`,
} as const

/** The host as a reader says it. */
export const hostLabel = (address: URL) => address.hostname.replace(/^www\./i, '')

/** The sentence for the user when reading an address failed. */
export function explainFailure(error: unknown, address: URL): string {
  const refusal = diskErrorOf(error)
  if (refusal) return refusal.message
  // Plain errors are the program's own and say it already; those of the network and the system do not.
  if (error instanceof Error && error.name === 'Error' && !('code' in error)) return error.message
  const host = hostLabel(address)
  if (error instanceof BodyLimitError)
    return error.reason === 'timeout' ? MESSAGES.timeout(host) : MESSAGES.notAPage
  const messages = {
    blocked: MESSAGES.refused,
    'unknown-name': MESSAGES.unknownName(host),
    timeout: MESSAGES.timeout(host),
    network: MESSAGES.network(host),
  }
  return messages[networkFailure(error)]
}
