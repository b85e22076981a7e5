import { EDGE_VOICE_BY_ID } from '../../shared/index.ts'

/** Voices that read any language; the plain ones read only English. */
const MULTILINGUAL = {
  male: ['en-US-BrianMultilingualNeural', 'en-US-AndrewMultilingualNeural'],
  female: ['en-US-EmmaMultilingualNeural', 'en-US-AvaMultilingualNeural'],
} as const

const VIETNAMESE = [...EDGE_VOICE_BY_ID.values()].filter(({ languageCode }) => languageCode === 'vi-VN')

/** The voices that may step in for one that stays silent, in the order in which they are tried. */
export function pickEdgeFallbackVoices(voiceId: string, gender = ''): string[] {
  const isVietnamese = voiceId.toLowerCase().startsWith('vi-vn-')
  const stepsIn = voiceId.includes('HoaiMy') ? 'male' : 'female'
  const compatriot = isVietnamese ? VIETNAMESE.find((voice) => voice.gender === stepsIn)?.id : undefined
  const pair = MULTILINGUAL[gender.toLowerCase().startsWith('m') ? 'male' : 'female']
  return [...new Set([...(compatriot ? [compatriot] : []), ...pair])].filter((id) => id !== voiceId)
}
