const EDGE_FORM = /^[a-z]{2,3}-[A-Z]{2}(?:-[a-z]+)?-[A-Za-z0-9]+Neural$/
export const isEdgeVoiceId = (id: string) => EDGE_FORM.test(id.trim())
export const inferLanguageFromEdgeVoiceId = (id: string) => /^[a-z]{2,3}-[A-Z]{2}/.exec(id.trim())?.[0]
export const toShortLangCode = (code: string) => code.trim().toLowerCase().split(/[-_]/)[0] || 'vi'
