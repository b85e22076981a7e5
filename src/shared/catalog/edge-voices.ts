import type { EdgeVoiceEntry } from '../records/index.ts'
import { SPECIAL_VOICE_NAMES, VOICE_REGION_LABELS } from './edge-voice-names.ts'
import { EDGE_VOICE_ROWS } from './edge-voice-rows.ts'

/** The built-in Edge voices of a language, the default voice first. */
export function edgeVoicesOf(languageCode: string): EdgeVoiceEntry[] {
  return (EDGE_VOICE_ROWS.get(languageCode) ?? []).map(([id, shortGender]) => {
    const locale = id.slice(0, id.lastIndexOf('-'))
    const gender = shortGender === 'f' ? 'female' : 'male'
    const name = SPECIAL_VOICE_NAMES.get(id) ?? plainName(id, locale, gender)
    return { id, name, gender, languageCode, locale }
  })
}

function plainName(id: string, locale: string, gender: EdgeVoiceEntry['gender']): string {
  const head = id.slice(locale.length + 1).replace(/(?:Multilingual|Expressive)?Neural$/, '')
  const separator = locale === 'fil-PH' ? '•' : '·'
  return `${head} (${gender === 'female' ? 'Nữ' : 'Nam'} ${separator} ${VOICE_REGION_LABELS.get(locale)})`
}
