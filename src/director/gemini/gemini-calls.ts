import { type GeminiClient, RATE_LIMIT_RE, refusesKey, statusOf } from '../../host/index.ts'
import { PRIMARY_MODEL, STABLE_MODEL } from '../../shared/index.ts'
import { compactShapeOf, type JsonSchema } from './response-schema.ts'

const RESEARCH_TIMEOUT_MS = 15_000
const DIRECTOR_TIMEOUT_MS = 20_000

const MODEL_FAILURE_RE =
  /404|not found|not supported|unknown model|models\/|timeout|timed out|aborted|abort|500|502|503|504|unavailable|overloaded/i

export type ContentPart =
  { type: 'text'; text: string } | { type: 'image' | 'audio'; data: string; mime_type: string }

export interface DirectorPrompt {
  systemInstruction: string
  parts: ContentPart[]
  schema: JsonSchema
}

interface ModelReply {
  output_text?: string
}

/** Tries a call with the model of the user's choice, then with the other one. */
export type ModelFallback = (
  call: (model: string) => Promise<ModelReply>,
) => Promise<{ result: ModelReply; usedModel: string }>

/** The service's id of a model choice. */
function normalizeOnlineModelChoice(choice: unknown): string {
  return choice === STABLE_MODEL ? STABLE_MODEL : PRIMARY_MODEL
}

/** The settings a model takes. */
function getGenerationConfigForModel(model: string) {
  return model === PRIMARY_MODEL ? { thinking_level: 'minimal' as const } : undefined
}

/** The model fallback of one run: once the chosen model has failed, all later calls begin with the other one. */
export function createModelFallback(choice: unknown): ModelFallback {
  const chosen = normalizeOnlineModelChoice(choice)
  const other = chosen === PRIMARY_MODEL ? STABLE_MODEL : PRIMARY_MODEL
  let preferAlternateModel = false
  return async (call) => {
    const [first, second] = preferAlternateModel ? [other, chosen] : [chosen, other]
    const attempt = async (model: string) => {
      try {
        return { result: await call(model), usedModel: model }
      } catch (error) {
        if (model === chosen && isModelFailure(error)) preferAlternateModel = true
        throw error
      }
    }
    try {
      return await attempt(first)
    } catch (error) {
      if (!isModelFailure(error)) throw error
      return attempt(second)
    }
  }
}

/** Whether another model may succeed; a matter of key, quota or request it can't help. */
function isModelFailure(error: unknown): boolean {
  const status = statusOf(error)
  if (refusesKey(error)) return false
  if (status === 404 || status >= 500) return true
  const text = error instanceof Error ? `${error.name} ${error.message}` : String(error)
  return !RATE_LIMIT_RE.test(text) && MODEL_FAILURE_RE.test(text)
}

/** Asks for the latest news on a topic, found with the service's web search. */
export function requestNewsResearch(client: GeminiClient, model: string, topic: string): Promise<ModelReply> {
  return client.interactions.create(
    {
      model,
      input: `Tìm các tin mới nhất, đáng tin cậy về chủ đề: "${topic}".

Viết bằng tiếng Việt, tối đa 400 từ, mỗi ý một dòng. Nêu rõ ai, việc gì, ở đâu, khi nào, các con số quan trọng và tên nguồn báo. Chỉ ghi điều mà nguồn đã đưa; điều nào các nguồn nói khác nhau thì ghi rõ là chưa thống nhất.`,
      tools: [{ type: 'google_search' }],
      generation_config: getGenerationConfigForModel(model),
      automatic_continuation: false,
      store: false,
    },
    { timeout_ms: RESEARCH_TIMEOUT_MS, retries: { strategy: 'none' } },
  )
}

/** Asks for a script. */
export function requestDirectorInteraction(
  client: GeminiClient,
  model: string,
  prompt: DirectorPrompt,
  note?: string,
): Promise<ModelReply> {
  const { systemInstruction, parts, schema } = prompt
  const knowsSchema = model === PRIMARY_MODEL
  return client.interactions.create(
    {
      model,
      system_instruction: knowsSchema
        ? systemInstruction
        : `${systemInstruction}\n\nChỉ trả lời bằng một đối tượng JSON hợp lệ, không kèm lời nào khác, theo đúng cấu trúc ${compactShapeOf(schema)}.`,
      input: buildDirectorInput(parts, note),
      generation_config: getGenerationConfigForModel(model),
      ...(knowsSchema
        ? { response_format: { type: 'text', mime_type: 'application/json', schema } as const }
        : {}),
      automatic_continuation: false,
      store: false,
    },
    { timeout_ms: DIRECTOR_TIMEOUT_MS, retries: { strategy: 'none' } },
  )
}

/** The input of a request: plain text when there is nothing to see or hear. */
function buildDirectorInput(parts: readonly ContentPart[], note?: string) {
  const [only] = parts
  if (parts.length === 1 && only?.type === 'text') return note ? `${only.text}\n\n${note}` : only.text
  const content = note ? [...parts, { type: 'text' as const, text: note }] : [...parts]
  return [{ type: 'user_input' as const, content }]
}
