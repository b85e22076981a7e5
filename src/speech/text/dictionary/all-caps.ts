import { PLACEHOLDER_RE } from './placeholders.ts'

const FEWEST_LETTERS = 6
const CONTEXT_REACH = 55

/** Whether a narration is written in capital letters. */
export function isAllCapsVietnameseSentence(text: string): boolean {
  const letters = text.replace(PLACEHOLDER_RE, '').replace(/[^\p{L}]/gu, '')
  return letters.length >= FEWEST_LETTERS && letters === letters.toUpperCase()
}

const AI_CONTEXT = [
  ...['CÔNG NGHỆ', 'TRÍ TUỆ', 'NHÂN TẠO', 'CHIP', 'MÔ HÌNH', 'CÔNG CỤ', 'CHATBOT', 'BOT', 'AGENT', 'SIÊU'],
  ...[
    'KỶ NGUYÊN',
    'LÀN SÓNG',
    'ỨNG DỤNG',
    'HỆ THỐNG',
    'TÍCH HỢP',
    'TẠO SINH',
    'VIDEO',
    'ẢNH',
    'GIỌNG',
    'NHẠC',
  ],
  ...['PHẦN MỀM', 'DỮ LIỆU', 'MÁY CHỦ', 'OPEN', 'GOOGLE', 'NVIDIA', 'APPLE', 'META', 'MICROSOFT', 'GEMINI'],
  ...[
    'GPT',
    'CLAUDE',
    'GROK',
    'DEEPSEEK',
    'COPILOT',
    'SORA',
    'LLM',
    'GPU',
    'NPU',
    'DATA',
    'CLOUD',
    'STARTUP',
  ],
  ...['TECH', 'TIN TỨC', 'XU HƯỚNG', 'CÁCH MẠNG', 'ROBOT', 'TỰ ĐỘNG'],
]

/** In capitals "AI" is also the Vietnamese word for "who"; near these words it is the technology. */
export const ALL_CAPS_AI_CONTEXT_RE = new RegExp(AI_CONTEXT.join('|').replaceAll(' ', '\\s+'), 'u')

/** Whether the "AI" at this place of an all-capitals text is the technology. */
export function isTechnologyNearby(text: string, index: number, length: number): boolean {
  const window = text.slice(Math.max(0, index - CONTEXT_REACH), index + length + CONTEXT_REACH)
  return ALL_CAPS_AI_CONTEXT_RE.test(window)
}
