import { readFile } from 'node:fs/promises'
import { createGeminiClient, getCredentialService } from '../../host/index.ts'
import { TRANSCRIPT_MODELS } from '../../shared/index.ts'

/* What is said in a recording, written down by Gemini. */

/** For all keys and models together: the sample is ready, and she can type the words herself. */
const LIMIT_MS = 25_000
const SHORTEST_KEY = 15
const QUOTES = /^["'`“”\s]+|["'`“”\s]+$/g
const INSTRUCTION = `Hãy chép lại chính xác lời nói trong đoạn âm thanh này.
1. Chỉ trả về lời nói, không thêm bất cứ điều gì khác.
2. Giữ nguyên ngôn ngữ và từng từ như được nói; không dịch, không sửa, không tóm tắt.
3. Đặt dấu câu theo chỗ ngắt nghỉ.
4. Không ghi tên người nói, mốc thời gian, tiếng nhạc hay tiếng động.`

async function ask(key: string, model: string, sound: string, abortSignal: AbortSignal): Promise<string> {
  const client = await createGeminiClient(key)
  const parts = [{ inlineData: { mimeType: 'audio/wav', data: sound } }, { text: INSTRUCTION }]
  const answer = await client.models.generateContent({
    model,
    contents: [{ role: 'user', parts }],
    config: { temperature: 0.1, maxOutputTokens: 1024, abortSignal },
  })
  const written = answer.candidates?.[0]?.content?.parts ?? []
  return written
    .flatMap((part) => (part.text && !part.thought ? [part.text] : []))
    .join('')
    .replace(QUOTES, '')
}

/** The words of a WAV file; "" without a key, or when no model could write them down. */
export async function transcribeAudioWithGeminiPool(audioPath: string): Promise<string> {
  const keys = getCredentialService()
    .getRawKeys()
    .map((key) => key.trim())
    .filter((key) => key.length >= SHORTEST_KEY)
  if (!keys.length) return ''
  const sound = await readFile(audioPath, 'base64')
  const limit = AbortSignal.timeout(LIMIT_MS)
  for (const model of TRANSCRIPT_MODELS)
    for (const key of keys) {
      if (limit.aborted) return ''
      // A key or a model that refuses says nothing about the next one.
      const text = await ask(key, model, sound, limit).catch(() => '')
      if (text) return text
    }
  return ''
}
