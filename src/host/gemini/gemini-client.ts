import type { GoogleGenAI } from '@google/genai'

export type GeminiClient = GoogleGenAI

/** A Gemini client bound to one key. Its library takes a quarter of a second, so it loads at the first call. */
export async function createGeminiClient(apiKey: string): Promise<GeminiClient> {
  const { GoogleGenAI } = await import('@google/genai')
  return new GoogleGenAI({ apiKey, vertexai: false })
}
