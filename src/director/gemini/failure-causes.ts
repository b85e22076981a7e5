import { RATE_LIMIT_RE } from './gemini-calls.ts'

const KEY_IN_TEXT_RE =
  /\b(?:AIza|AQ\.)[\w-]{6,}|(?<![\w-])(?=[\w-]*\d)(?=[\w-]*[a-z])(?=[\w-]*[A-Z])[\w-]{24,}/g
const QUOTED_CHARS = 140

/** A text in which nobody can read an API key. */
export function withoutKeys(text: string): string {
  return text.replace(KEY_IN_TEXT_RE, '••••••')
}

/** What the user reads when no attempt gave a script: why, and what helps. */
export function failureWarning(error: string): string {
  const quoted = withoutKeys(error).slice(0, QUOTED_CHARS).trim().replace(/\.+$/, '')
  return `AI chưa viết được kịch bản: ${causeOf(error)}. Bộ biên kịch ngoại tuyến đã viết thay. Chi tiết: ${quoted}`
}

function causeOf(error: string): string {
  if (RATE_LIMIT_RE.test(error)) return 'Key Gemini đã hết hạn mức, hãy đợi ít phút hoặc thêm Key'
  if (/\b40[13]\b|api key/i.test(error)) return 'Key Gemini sai hoặc đã bị vô hiệu hóa, hãy thay Key'
  if (/fetch failed|unable to make request/i.test(error))
    return 'không kết nối được tới Gemini, hãy kiểm tra mạng'
  return 'dịch vụ AI đang gặp sự cố, hãy thử lại sau'
}
