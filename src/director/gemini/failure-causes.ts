import { RATE_LIMIT_RE, withoutKeys } from '../../host/index.ts'

const QUOTED_CHARS = 140

/** What the user reads when no attempt gave a script: why, and what helps. */
export function failureWarning(error: string): string {
  const quoted = withoutKeys(error).slice(0, QUOTED_CHARS).trim().replace(/\.+$/, '')
  return `AI chưa viết được kịch bản: ${causeOf(error)}. Bộ biên kịch ngoại tuyến đã viết thay. Chi tiết: ${quoted}`
}

/** Why no attempt gave a script, in a few words. */
export function causeOf(error: string): string {
  if (RATE_LIMIT_RE.test(error)) return 'Key Gemini đã hết hạn mức, hãy đợi ít phút hoặc thêm Key'
  if (/\b40[13]\b|api key/i.test(error)) return 'Key Gemini sai hoặc đã bị vô hiệu hóa, hãy thay Key'
  if (/fetch failed|unable to make request/i.test(error))
    return 'không kết nối được tới Gemini, hãy kiểm tra mạng'
  return 'dịch vụ AI đang gặp sự cố, hãy thử lại sau'
}
