import type { ApiKeyTestResult } from '../../shared/index.ts'

const KEY_TEST_MS = 8000

/** What an answer of Gemini means for a key. */
type KeyVerdict = Pick<ApiKeyTestResult, 'status' | 'message'>

const REFUSED: KeyVerdict = {
  status: 'invalid',
  message: 'Key sai hoặc đã bị vô hiệu hóa. Hãy tạo Key mới trong Google AI Studio.',
}

/** Judges the status code of Gemini's model list. */
function judgeKeyStatus(code: number, latencyMs: number): KeyVerdict {
  if (code >= 200 && code < 300) return { status: 'valid', message: `Key hoạt động tốt (${latencyMs} ms)` }
  if (code === 429)
    return {
      status: 'quota',
      message: 'Key đã hết hạn mức. Hãy thử lại sau ít phút hoặc dùng Key khác.',
    }
  if ([400, 401, 403].includes(code)) return REFUSED
  if (code >= 500)
    return {
      status: 'network',
      message: `Gemini đang gặp sự cố (mã ${code}). Key của bạn vẫn được giữ, hãy thử lại sau.`,
    }
  return { status: 'invalid', message: `Gemini không chấp nhận Key này (mã ${code})` }
}

/** Asks Gemini for its models with a key; never fails. */
export async function askWithKey(key: string): Promise<KeyVerdict & { latencyMs: number; code?: number }> {
  // A pasted sentence can't travel in a header.
  if (/[^\x20-\x7e]/.test(key)) return { ...REFUSED, code: 400, latencyMs: 0 }
  const base = process.env.GOOGLE_GEMINI_BASE_URL || 'https://generativelanguage.googleapis.com'
  const started = performance.now()
  const elapsed = () => Math.round(performance.now() - started)
  try {
    const response = await fetch(`${base.replace(/\/+$/, '')}/v1beta/models?pageSize=1`, {
      headers: { 'x-goog-api-key': key },
      // The key would travel along.
      redirect: 'manual',
      signal: AbortSignal.timeout(KEY_TEST_MS),
    })
    const latencyMs = elapsed()
    response.body?.cancel().catch(() => {})
    return { ...judgeKeyStatus(response.status, latencyMs), latencyMs, code: response.status }
  } catch (error) {
    const late = error instanceof Error && error.name === 'TimeoutError'
    const message = late
      ? 'Gemini không trả lời sau 8 giây. Hãy kiểm tra mạng rồi thử lại.'
      : 'Không kết nối được với Gemini. Hãy kiểm tra mạng rồi thử lại.'
    return { status: 'network', message, latencyMs: elapsed() }
  }
}
